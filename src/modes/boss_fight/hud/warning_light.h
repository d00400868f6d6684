#pragma once
#include "platform/scene/component.h"

// Glows around the screen while there is danger, once for a hit, and for good when the player is dead.
class WarningLight : public Component {
    COMPONENT(WarningLight)
public:
    void OnFrame() override;

    void Blink();
    void BlinkOnce();  // also when it should blink on
    void Stay(bool isLit);

private:
    float m_time = 0;
    bool m_isBlinking = false, m_isOnce = false;
};
