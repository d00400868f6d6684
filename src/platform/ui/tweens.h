#pragma once

#include "platform/ui/tween.h"

class AudioSource;
class Camera;
class PictureWidget;
class UiArea;
class Widget;

// Each kind moves one value of its object. Begin(object, duration, to) starts from the present value and uses the
// object's tween of this kind again when it has one, with the handlers that this has.
template <class T>
class ValueTween : public Tween {
public:
    const T& From() const { return m_from; }
    void SetFrom(const T& from) { m_from = from; }
    const T& To() const { return m_to; }
    void SetTo(const T& to) { m_to = to; }
    T Value() const { return Read(); }
    void SetValue(const T& value) { Write(value); }

protected:
    virtual T Read() const = 0;
    virtual void Write(const T& value) = 0;
    void Apply(float factor, bool) override { Write(Between(m_from, m_to, factor)); }

    template <class Kind>
    static Kind& Start(SceneObject& object, float duration, const T& to, float delay) {
        Ref<Kind> tween;
        for (Ref<Kind> present : object.GetAll<Kind>())
            if (present->Group() == 0 && !tween) tween = present;
        if (!tween) tween = &object.Add<Kind>();
        tween->m_from = tween->Read();
        tween->m_to = to;
        if constexpr (requires { tween->TakeShortWay(); }) tween->TakeShortWay();
        tween->Restart(duration, delay);
        return *tween;
    }

    T m_from{}, m_to{};

private:
    static T Between(const T& from, const T& to, float factor) {
        if constexpr (std::is_same_v<T, Color>)
            return Mix(from, to, factor);
        else
            return from * (1 - factor) + to * factor;
    }
};

#define TWEEN_CLASS_(Kind, T)                                                               \
    COMPONENT(Kind)                                                                         \
public:                                                                                     \
    static Kind& Begin(SceneObject& object, float duration, const T& to, float delay = 0) { \
        return Start<Kind>(object, duration, to, delay);                                    \
    }                                                                                       \
                                                                                            \
protected:                                                                                  \
    friend class ValueTween<T>;                                                             \
    T Read() const override;                                                                \
    void Write(const T& value) override;

class TweenPosition : public ValueTween<glm::vec3> {
    TWEEN_CLASS_(TweenPosition, glm::vec3)
private:
    bool m_isInWorld = false;  // else within the parent
};

// Through the angles as they are written, so that 0 to 360 is a whole turn.
class TweenRotation : public ValueTween<glm::vec3> {
    TWEEN_CLASS_(TweenRotation, glm::vec3)
public:
    void TakeShortWay();  // starts from the same turn, written so that the end is near
};

class TweenScale : public ValueTween<glm::vec3> {
    TWEEN_CLASS_(TweenScale, glm::vec3)
public:
    TweenScale() { m_from = m_to = glm::vec3(1); }
};

// Of the widget or panel on its object, else of the first one below it.
class TweenAlpha : public ValueTween<float> {
    TWEEN_CLASS_(TweenAlpha, float)
public:
    TweenAlpha() { m_from = m_to = 1; }

private:
    UiArea* Target() const;
    mutable Ref<UiArea> m_area;
};

class TweenColor : public ValueTween<Color> {
    TWEEN_CLASS_(TweenColor, Color)
};

class TweenWidth : public ValueTween<float> {
    TWEEN_CLASS_(TweenWidth, float)
public:
    TweenWidth() { m_from = m_to = 100; }
};

class TweenHeight : public ValueTween<float> {
    TWEEN_CLASS_(TweenHeight, float)
public:
    TweenHeight() { m_from = m_to = 100; }
};

// How much of a filled picture is drawn.
class TweenFill : public ValueTween<float> {
    TWEEN_CLASS_(TweenFill, float)
public:
    TweenFill() { m_from = m_to = 1; }
};

class TweenVolume : public ValueTween<float> {
    TWEEN_CLASS_(TweenVolume, float)
public:
    TweenVolume() { m_from = m_to = 1; }
};

class TweenFieldOfView : public ValueTween<float> {
    TWEEN_CLASS_(TweenFieldOfView, float)
public:
    TweenFieldOfView() { m_from = m_to = 45; }
};

class TweenOrthographicSize : public ValueTween<float> {
    TWEEN_CLASS_(TweenOrthographicSize, float)
public:
    TweenOrthographicSize() { m_from = m_to = 1; }
};

#undef TWEEN_CLASS_
