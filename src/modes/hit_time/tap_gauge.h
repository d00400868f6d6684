#pragma once
#include "platform/scene/scene_object.h"

class Sprite;

// Fills with every tap of a hit time, and flashes under the finger. It is the touch area's component.
class TapGauge : public Component {
    COMPONENT(TapGauge)
public:
    void OnStart() override;

    void Begin(double taps);  // that fill it
    float End();              // gives how full it is, 0 to 1
    void Tap();               // also the area's button
    void OnPress(bool isPressed);

    float Rate() const { return m_rate; }

private:
    Routine Flash();

    Ref<Sprite> m_gauge, m_flash;
    std::vector<std::string> m_flashes;  // its pictures, one after the other
    double m_tapsNeeded = 0;
    int m_taps = 0;
    float m_rate = 0;
    bool m_isOn = false;
    Routine m_flashing;
};
