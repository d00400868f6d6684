#pragma once
#include "room/sticks/stick.h"

// The stick that appears under a resting finger. UIRestore tells it of the touches, in pixels.
class PopJoystick : public Stick {
    COMPONENT(PopJoystick)
public:
    void OnCreate() override;

    void OnPop(glm::vec2 touch);
    void OnMovePos(glm::vec2 touch);
    void Stop(bool immediately);
    void Hide();

private:
    bool HasSomebodyToMove() const;
    void OnDeadZone() override { m_StickPos = glm::vec2(0); }
};
