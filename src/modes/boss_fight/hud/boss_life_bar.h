#pragma once
#include "platform/scene/scene_object.h"

class Sprite;

// What is left of a boss. A hit flashes, and a second later what it has cost is gone.
class BossLifeBar : public Component {
    COMPONENT(BossLifeBar)
public:
    void OnCreate() override;

    void Show(float part);  // at once
    void Drop(float part, Callback<void()> settled);

private:
    void Fill(float part);
    Routine Settle(Callback<void()> settled);

    Ref<Sprite> m_bar, m_lost, m_flash;
    std::vector<std::string> m_pictures;  // of the bar: up to a quarter, up to a half, more
    bool m_isSliding = false;
    Routine m_settling;
};
