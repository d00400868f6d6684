#pragma once

#include "platform/render/keys.h"
#include "platform/scene/callbacks.h"
#include "platform/ui/widget.h"

#define BAR_DIRECTION_LIST(X) X(LeftToRight, 0) X(RightToLeft, 1) X(BottomToTop, 2) X(TopToBottom, 3)

// Shows a value from 0 to 1 by how much of its foreground is drawn.
class ProgressBar : public Component {
    COMPONENT(ProgressBar)
public:
    ENUM_IN_CLASS(Direction, BAR_DIRECTION_LIST)

    float Value() const;  // on a step, when there are any
    void Set(float value, bool isTold = true);
    void SetSteps(int steps) { m_steps = steps; }  // 0: any value
    void SetDirection(Direction direction) { m_direction = direction, Show(); }
    float Alpha() const;
    void SetAlpha(float alpha);
    Ref<Widget> Foreground() const { return m_foreground; }
    void SetForeground(Ref<Widget> widget) { m_foreground = widget; }
    Ref<Widget> Background() const { return m_background; }
    void SetBackground(Ref<Widget> widget) { m_background = widget; }
    CallbackList& ChangeHandlers() { return m_onChange; }
    static Ref<ProgressBar> Current();  // the one whose handlers run

    void OnCreate() override { Show(); }

protected:
    bool IsUpright() const { return m_direction == Direction::BottomToTop || m_direction == Direction::TopToBottom; }
    bool IsReversed() const { return m_direction == Direction::RightToLeft || m_direction == Direction::TopToBottom; }
    virtual void Show();
    void ShowPart(float from, float to);  // of the foreground, along the bar

    Ref<Widget> m_foreground, m_background;
    Ref<SceneObject> m_thumb;  // moves along the foreground
    Direction m_direction = Direction::LeftToRight;
    float m_value = 1;
    int m_steps = 0;
    CallbackList m_onChange;
};

// A progress bar that a finger sets: on its own touch box, its foreground's or its thumb's.
class Slider : public ProgressBar {
    COMPONENT(Slider)
public:
    CallbackList& ReleaseHandlers() { return m_onRelease; }

    void OnPress(bool isPressed);
    void OnDrag(glm::vec2 delta);
    void OnKey(Key key);
    void OnStart() override;

protected:
    // Where the finger is along the bar, from 0 to 1.
    float ValueUnderFinger() const;
    virtual void Follow();

    CallbackList m_onRelease;

private:
    void Listen(Ref<SceneObject> object);
};

// Shows which part of a content a scroll view shows, and scrolls it: the value is the place, the size the part.
class ScrollBar : public Slider {
    COMPONENT(ScrollBar)
public:
    float Size() const { return m_size; }
    void SetSize(float size);

    void OnPress(bool isPressed);

protected:
    void Show() override;
    void Follow() override;

private:
    float m_size = 1;
    float m_grip = 0;  // where the finger holds the visible part
};
