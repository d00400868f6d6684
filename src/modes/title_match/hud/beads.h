#pragma once
#include "platform/scene/scene_object.h"

class Sprite;
class TweenAlpha;

// Every third Wow is worth a bead. The gauge only shows it: the server counts.
class BeadWindow : public Component {
    COMPONENT(BeadWindow)
public:
    void OnStart() override;

private:
    void Reset();
    void AddGauge();
    Routine AddBead();

    Ref<Sprite> m_Gauge, m_Effect;
    Ref<TweenAlpha> m_EffectTween;
    int m_NowGaude = 0;
};

// A number of beads in up to three digits.
class BeadCount : public Component {
    COMPONENT(BeadCount)
public:
    void SetCount(uint32_t count);

private:
    Ref<Sprite> m_Bead100, m_Bead10, m_Bead1;
};

// How many votes somebody has. It pops at each.
class BeadCount_Slot : public Component {
    COMPONENT(BeadCount_Slot)
public:
    void OnFrame() override;
    void SetCount(uint32_t count);

private:
    Ref<Sprite> m_Bead10, m_Bead1;
    float m_TagetScale = 1.2f, m_Speed = 0.5f;
    enum class Pop { Idle, Grows, Shrinks } m_PlayState = Pop::Idle;
};
