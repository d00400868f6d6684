#pragma once
#include "platform/scene/component.h"

class Label;
class ParticleScalerByScreen;
class ParticleSystem;
class Sprite;
class TextureAsset;
class TweenPosition;
struct NpcDjData;

// A DJ's card. It waits below the screen and slides into its place.
class NPCMode_IntroUI_Slot : public Component {
    COMPONENT(NPCMode_IntroUI_Slot)
public:
    void Init(const NpcDjData& npctable, glm::vec3 pos);
    void Play(float delay);
    float Stagger() const;  // seconds from one card to the next
    void OnFxPlay();        // it has arrived

private:
    Ref<TextureAsset> m_Tex;
    Ref<Sprite> m_Rank, m_Lv;
    Ref<Label> m_name;
    Ref<ParticleScalerByScreen> m_pss;
    std::vector<Ref<ParticleSystem>> m_ps;
    Ref<TweenPosition> m_tw;
    glm::vec3 m_pos{0};
};
