#pragma once
#include "platform/scene/scene_object.h"

class Sprite;

// The combo counter: it pops at every success, changes its colour as it grows, and fades when nothing comes.
class ComboRnd_Classic : public Component {
    COMPONENT(ComboRnd_Classic)
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    void Success(uint32_t _combo);
    void Failure() { SetCombo(0); }
    void Hide();
    void OnFeverTime(bool isFever);
    void SetCombo(uint32_t combo);
    void Pop();
    void Fade();

    Ref<SceneObject> m_Tr;
    std::array<Ref<Sprite>, 3> m_digits;  // the ones first
    Ref<Sprite> m_ComboSprite;
    uint32_t m_Combo = 0;
    float m_Scale = 1;  // at rest
    float m_VisibleTime = 0;
    bool m_isEffect = false;
    bool m_iceTime = false;  // a fever in the frozen world
};
