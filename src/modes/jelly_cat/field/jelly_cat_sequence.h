#pragma once
#include "platform/scene/component.h"

class Sprite;

// Shows some pictures of its sprite's atlas over and over.
class JellyCat_Sequence : public Component {
    COMPONENT(JellyCat_Sequence)
public:
    static constexpr float FOR_GOOD = 360;

    void OnFrame() override;
    // From the one named `name` and `first`, as in "Jelly_bomb_01", to `last`. Then nothing is shown.
    void Play(std::string name, int first, int last, float seconds = FOR_GOOD);

private:
    void ShowFrame();

    Ref<Sprite> sprite;
    float default_fps = 0.1f;  // seconds that each is shown
    std::string m_name;
    int m_first = 0, m_last = 0, index = 0;
    float PlayTime = 0, fps = 0;
};
