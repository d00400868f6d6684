/*
 * Moves a factor between 0 and 1 over time and hands each place, shaped by method and curve, to
 * the derived class through Apply. Play and Restart enable the component; OnFrame then counts off
 * the delay, moves the factor and calls Sample. A run in style Once leads to End, which shows the
 * last place, disables the tween and runs the handlers, in that order. Disabling clears
 * m_hasStarted, so the next run waits for its delay again.
 */
#include "platform/ui/tween.h"

#include "platform/scene/time.h"
#include "platform/ui/handlers.h"

REFLECT(Tween, Component,
        FIELDS(m_delay, m_duration, m_method, m_style, m_curve, m_ignoresTimeScale, m_group, m_onFinished),
        METHODS(PlayForward, PlayReverse, Play, Toggle, ResetToBeginning, Finish))

static Ref<Tween> s_currentTween;

Ref<Tween> Tween::Current() {
    return s_currentTween;
}

// HEIGHT is 2.75 squared, so the first piece reaches 1 just at t = STEP. The other pieces are the
// same parabola with its lowest point at 0.75, 0.9375 and 0.984375, and each meets its neighbour
// at 1.
static float BounceTween(float t) {
    // Four falls, each lower than the one before.
    constexpr float STEP = 1 / 2.75f, HEIGHT = 7.5625f;
    if (t < STEP) return HEIGHT * t * t;
    if (t < 2 * STEP) return t -= 1.5f * STEP, HEIGHT * t * t + 0.75f;
    if (t < 2.5f * STEP) return t -= 2.25f * STEP, HEIGHT * t * t + 0.9375f;
    return t -= 2.625f * STEP, HEIGHT * t * t + 0.984375f;
}

static float ShapeTween(Tween::Method method, float t) {
    constexpr float PI = glm::pi<float>();
    switch (method) {
        case Tween::Method::Linear:
            return t;
        case Tween::Method::EaseIn:
            return 1 - std::cos(t * PI / 2);
        case Tween::Method::EaseOut:
            return std::sin(t * PI / 2);
        case Tween::Method::EaseInOut:
            return t - std::sin(t * 2 * PI) / (2 * PI);
        case Tween::Method::BounceIn:
            return BounceTween(t);
        case Tween::Method::BounceOut:
            return 1 - BounceTween(1 - t);
    }
    return t;
}

void Tween::Sample(float factor, bool isFinished) {
    factor = std::clamp(factor, 0.f, 1.f);
    // The ends are exact, whatever the method makes of them.
    float shaped = factor == 0 || factor == 1 ? factor : ShapeTween(m_method, factor);
    Apply(m_curve.IsEmpty() ? shaped : m_curve.At(shaped), isFinished);
}

float Tween::AmountPerDelta() const {
    float amount = m_duration > 0 ? 1 / m_duration : 1000;
    return m_isForward ? amount : -amount;
}

void Tween::Play(bool isForward) {
    m_isForward = isForward;
    if (!IsEnabled()) SetEnabled(true);
    // It may be drawn before its first frame comes.
    if (m_delay <= 0) Sample(m_factor);
}

void Tween::Toggle() {
    // At factor 0 it goes forward whatever its direction was, since in reverse it would be over at
    // once.
    Play(m_factor > 0 ? !m_isForward : true);
}

void Tween::ResetToBeginning() {
    m_hasStarted = false;
    m_factor = m_isForward ? 0.f : 1.f;
    Sample(m_factor);
}

void Tween::Finish() {
    m_factor = m_isForward ? 1.f : 0.f;
    End();
}

void Tween::Restart(float duration, float delay) {
    m_duration = duration;
    m_delay = delay;
    m_style = Style::Once;
    m_method = Method::Linear;
    m_curve = Curve::Linear(0, 0, 1, 1);
    m_isForward = true;
    m_factor = 0;
    m_hasStarted = false;
    SetEnabled(true);
    // With nothing to wait for, the end shows before this returns, and the finished handlers don't
    // run.
    if (duration <= 0 && delay <= 0) {
        m_factor = 1;
        Sample(1, true);
        SetEnabled(false);
    }
}

void Tween::OnDisable() {
    m_hasStarted = false;
}

void Tween::End() {
    Sample(m_factor, true);
    // First, so that a handler can play it again.
    SetEnabled(false);
    CurrentScope scope(s_currentTween, this);
    m_onFinished.Run();
}

void Tween::OnFrame() {
    float delta = m_ignoresTimeScale ? Time::UnscaledDelta() : Time::Delta();
    if (!m_hasStarted) {
        m_hasStarted = true;
        m_waiting = m_delay;
        // The first frame only starts the clock: its delta covers time before the tween began.
        delta = 0;
    }
    if (m_waiting > 0) {
        m_waiting -= delta;
        if (m_waiting > 0) return;
        // What the frame has left after the delay goes to the motion: 0.1 waiting and a delta of
        // 0.25 leave 0.15.
        delta = -m_waiting;
        m_waiting = 0;
    }
    m_factor += m_duration > 0 ? AmountPerDelta() * delta : m_isForward ? 1.f : -1.f;
    bool isOver = m_isForward ? m_factor >= 1 : m_factor <= 0;
    if (isOver && m_style == Style::Once) {
        m_factor = m_isForward ? 1.f : 0.f;
        End();
        return;
    }
    if (isOver && m_style == Style::Loop) {
        // Keeps the part beyond the end: 1.25 goes on at 0.25, and -0.25 in reverse at 0.75.
        m_factor -= std::floor(m_factor);
    } else if (isOver) {
        // A long frame may hold several turns.
        float way = std::fmod(std::abs(m_isForward ? m_factor : 1 - m_factor), 2.f);
        // From 1 to 2 it is on its way back: forward at 1.25 gives 0.75 in reverse, while 2.25 has
        // turned twice and gives 0.25, still forward.
        bool isBack = way >= 1;
        way = isBack ? 2 - way : way;
        m_factor = m_isForward ? way : 1 - way;
        if (isBack) m_isForward = !m_isForward;
    }
    Sample(m_factor);
}
