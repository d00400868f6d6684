#pragma once

#include "platform/scene/callbacks.h"
#include "platform/scene/scene_object.h"

#define TWEEN_METHOD_LIST(X) X(Linear, 0) X(EaseIn, 1) X(EaseOut, 2) X(EaseInOut, 3) X(BounceIn, 4) X(BounceOut, 5)
#define TWEEN_STYLE_LIST(X) X(Once, 0) X(Loop, 1) X(PingPong, 2)

// Moves a value from one end to the other over time; the classes in tweens.h say which value. It plays while it is
// enabled and disables itself at the end. Its place is the factor: 0 at the beginning, 1 at the end, shaped by the
// method and then by the curve, which may lead beyond both.
class Tween : public Component {
    COMPONENT(Tween)
public:
    // EaseIn starts slowly, EaseOut ends slowly, BounceIn arrives bouncing, BounceOut leaves bouncing.
    ENUM_IN_CLASS(Method, TWEEN_METHOD_LIST)
    ENUM_IN_CLASS(Style, TWEEN_STYLE_LIST)

    // Seconds before it starts, in either direction and after every reset.
    float Delay() const { return m_delay; }
    void SetDelay(float seconds) { m_delay = seconds; }
    float Duration() const { return m_duration; }
    void SetDuration(float seconds) { m_duration = seconds; }
    void SetMethod(Method method) { m_method = method; }
    Style GetStyle() const { return m_style; }
    void SetStyle(Style style) { m_style = style; }
    const Curve& GetCurve() const { return m_curve; }
    void SetCurve(Curve curve) { m_curve = std::move(curve); }
    int Group() const { return m_group; }  // tells apart the tweens that PlayTween plays
    void SetGroup(int group) { m_group = group; }
    // Run each time it ends, in either direction; never while it loops.
    CallbackList& FinishedHandlers() { return m_onFinished; }

    // Go on from where it stands.
    void PlayForward() { Play(true); }
    void PlayReverse() { Play(false); }
    void Play(bool isForward);
    void Toggle();            // turns round, or starts forward from the beginning
    void ResetToBeginning();  // of its present direction; whether it plays stays as it is
    void Finish();            // jumps to the end and tells it

    bool IsForward() const { return m_isForward; }
    float Factor() const { return m_factor; }
    void SetFactor(float factor) { m_factor = std::clamp(factor, 0.f, 1.f); }
    float AmountPerDelta() const;                        // how far the factor moves in one second; below 0 in reverse
    void Sample(float factor, bool isFinished = false);  // shows this place and stays where it is

    static Ref<Tween> Current();  // the one whose handlers run

    void OnFrame() override;
    void OnDisable() override;

protected:
    virtual void Apply(float factor, bool isFinished) = 0;
    void Restart(float duration, float delay);  // for the Begin operations: once, forward, from the beginning

private:
    void End();

    float m_delay = 0;
    float m_duration = 1;
    Method m_method = Method::Linear;
    Style m_style = Style::Once;
    Curve m_curve = Curve::Linear(0, 0, 1, 1);
    bool m_ignoresTimeScale = true;
    int m_group = 0;
    CallbackList m_onFinished;

    bool m_isForward = true;
    float m_factor = 0;
    bool m_hasStarted = false;  // the delay runs or has passed
    float m_waiting = 0;        // what is left of it
};
