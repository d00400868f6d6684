#pragma once
#include "platform/scene/component.h"

class Sprite;

// Shows one picture after another, each for its own time.
class SpriteAni : public Component {
    COMPONENT(SpriteAni)
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    Ref<Sprite> m_Sprite;
    std::vector<std::string> m_SpriteName;
    std::vector<float> m_Frame;  // how long, in 30ths of a second; from the creation on in seconds
    size_t m_Index = 0;
    float m_Temp = 0;
};
