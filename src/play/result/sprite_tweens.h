#pragma once
#include "platform/scene/component.h"

class TweenPosition;
class TweenScale;

#define SCALETYPE_LIST(X) X(Custom, 0) X(EaseIn, 1) X(EaseOut, 2) X(EaseInOut, 3) X(BounceIn, 4) X(BounceOut, 5)
ENUM(ScaleType, SCALETYPE_LIST)

// In these, a curve's key is time, value, slope before and slope after.

// Pops its sprite in, or out.
class J5W_ScaleSprite : public Component {
    COMPONENT(J5W_ScaleSprite)
public:
    void OnCreate() override;
    void SetScaleType();
    void Reset();
    void OnScaleSprite();
    void EndScaleSprite();  // as if it had played
    float Length() const { return Delay + Duration; }

private:
    ScaleType Type = ScaleType::Custom;
    bool ToUp = false;
    float Duration = 0, Delay = 0;
    std::vector<glm::vec4> CustomFrame;
    Ref<TweenScale> m_scale;
};

// Spins its sprite while it jumps. It can't be seen before.
class J5W_SpineJumpSprite : public Component {
    COMPONENT(J5W_SpineJumpSprite)
public:
    void OnCreate() override;
    void SetSpineJumpType();
    void Reset();
    void OnSpineJumpSprite();
    float Length() const { return Delay + Duration; }

private:
    float Duration = 0, Delay = 0, Height = 0;
    std::vector<glm::vec4> SpineFrame, JumpFrame;
    Ref<TweenPosition> m_position;
    Ref<TweenScale> m_scale;
};

// For whoever tunes them: a button that plays all of both kinds below its object.
class J5W_GuiController : public Component {
    COMPONENT(J5W_GuiController)
public:
    void OnStart() override;
    void Run();

private:
    Routine Co_WaitForScale();

    float Delay = 0;  // between the last pop and the jumps
    std::vector<Ref<J5W_ScaleSprite>> m_scaleSprites;
    std::vector<Ref<J5W_SpineJumpSprite>> m_spineJumpSprites;
    bool m_runningCoroutine = false;
};
