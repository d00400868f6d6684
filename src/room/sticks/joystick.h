/*
 * Declares the fixed stick, which follows a single finger at a time.
 */
#pragma once
#include "room/sticks/stick.h"

// The stick that always stands in the room's corner.
class Joystick : public Stick {
    COMPONENT(Joystick)
public:
    static Ref<Joystick> Inst() { return inst; }
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

    void OnPress(bool isDown);
    void CancelTouch(bool immediately);
    // Lays the stick's plane on the ground: (0.5, 1) becomes (0.5, 0, 1).
    glm::vec3 StickPos() const { return {m_StickPos.x, 0, m_StickPos.y}; }

private:
    void SetPlayer(SceneObject* avatar);
    void Release();

    static inline Ref<Joystick> inst;

    bool m_Touch = false;
    // Means something only while m_Touch is set.
    int m_TouchIndex = 0;
};
