#pragma once

#include "platform/scene/callbacks.h"
#include "platform/scene/scene_object.h"

class PlayTween;
class UiArea;

// A switch that a tap turns on and off. Of the toggles with the same group number other than 0 at most one is on, and
// a tap doesn't turn that one off unless all may be off.
class Toggle : public Component {
    COMPONENT(Toggle)
public:
    bool IsOn() const { return m_isOn; }
    void Set(bool isOn, bool isTold = true);
    int Group() const { return m_group; }
    void SetGroup(int group) { m_group = group; }
    void SetCanBeNone(bool canBeNone) { m_canBeNone = canBeNone; }
    CallbackList& ChangeHandlers() { return m_onChange; }
    void SetValidator(Callback<bool(bool isOn)> mayChange) { m_mayChange = std::move(mayChange); }

    static Ref<Toggle> Current();            // the one whose handlers run
    static Ref<Toggle> ActiveOf(int group);  // the one that is on, or none

    void OnClick();
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnStart() override;

private:
    static constexpr int SIBLINGS = -1;  // a group that needs no number of its own: the toggles of one parent
    bool IsGroupedWith(const Toggle& other) const;
    void Change(bool isOn, bool isTold);
    void Show(bool isImmediate);

    bool m_isOn = false;  // also how it starts
    int m_group = 0;
    bool m_canBeNone = false;
    Ref<UiArea> m_mark;  // visible while it is on
    bool m_invertsMark = false;
    float m_fadeDuration = 0.15f;
    Ref<PlayTween> m_tween;   // forward when it turns on, in reverse when off
    CallbackList m_onChange;  // also run once at the start

    Callback<bool(bool)> m_mayChange;
    bool m_hasStarted = false;
};
