#pragma once
#include "platform/scene/component.h"

// Moves the picture of the camera that it stands on aside while a window covers half of the screen.
class CamMove_Waitingroom : public Component {
    COMPONENT(CamMove_Waitingroom)
public:
    void OnCreate() override;
    void OnLateFrame() override;

private:
    void OpenPopup(bool isOpen) { m_isOpen = isOpen; }

    bool m_isOpen = false;
    float m_Gap = 0;  // the picture's left edge, as a part of the screen
};
