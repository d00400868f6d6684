#pragma once
#include "platform/scene/component.h"

class Sprite;

// A countdown in digits, two for each unit. They turn yellow in the last five minutes.
class ShopDoorTimer : public Component {
    COMPONENT(ShopDoorTimer)
public:
    void SetTime(int days, int hours, int minutes, int seconds);

private:
    std::vector<Ref<Sprite>> m_digits;     // tens and units of days, hours, minutes and seconds
    std::vector<std::string> SpriteNames;  // of the digits 0 to 9
    std::array<int, 4> m_shown{-1, -1, -1, -1};
    bool under5Minutes = false;
};
