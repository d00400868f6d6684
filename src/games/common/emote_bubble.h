#pragma once
#include "games/common/emote_frames.h"
#include "platform/scene/component.h"

class Sprite;
struct EmotionAniInfo;

// An emote beside a portrait in a game: a ground over the slot and one or two marks, while the whole slot breathes.
class EmoteBubble : public Component {
    COMPONENT(EmoteBubble)
public:
    void OnCreate() override;
    void OnFrame() override;

    // In place of the last one. An emote without a bubble only lets the slot breathe.
    void Play(const EmotionAniInfo& emotion, bool breathes = true);
    void Breathe();
    void Stop();
    void SetRestScale(float scale) { m_restScale = scale; }  // around which the slot breathes

private:
    void Place();
    void ShowFrames(float time);

    Ref<Sprite> m_background, m_mark, m_drop;  // the marks lie in holders, which are placed
    Ref<SceneObject> m_slot;                   // breathes; the parent unless it is set
    bool m_isMirrored = false;                 // the slot stands on the other side
    bool m_laughsTheOtherWay = false;
    float m_breath = 0.07f;

    Emotes::Kind m_kind = Emotes::Kind::None;
    double m_began = 0, m_breathBegan = -1;
    float m_length = 0;
    float m_restScale = 1;
};
