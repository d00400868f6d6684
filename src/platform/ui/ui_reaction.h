#pragma once

#include "platform/scene/callbacks.h"
#include "platform/scene/scene_object.h"

class AudioClip;
class Tween;

#define UI_TRIGGER_LIST(X) \
    X(Click, 0)            \
    X(DoubleClick, 1)      \
    X(Press, 2)            \
    X(PressDown, 3)        \
    X(PressUp, 4)          \
    X(Hover, 5)            \
    X(HoverOver, 6)        \
    X(HoverOut, 7)         \
    X(Select, 8) X(Selected, 9) X(Deselected, 10) X(Activate, 11) X(Activated, 12) X(Deactivated, 13) X(Never, 14)
ENUM(UiTrigger, UI_TRIGGER_LIST)

// Does something when its object is touched. Press, Hover, Select and Activate stand for both of their turns.
class UiReaction : public Component {
    COMPONENT(UiReaction)
public:
    UiTrigger Trigger() const { return m_trigger; }
    void SetTrigger(UiTrigger trigger) { m_trigger = trigger; }

    void OnClick() { Hear(UiTrigger::Click, UiTrigger::Click, UiTrigger::Click, true); }
    void OnDoubleClick() { Hear(UiTrigger::DoubleClick, UiTrigger::DoubleClick, UiTrigger::DoubleClick, true); }
    void OnPress(bool isOn) { Hear(UiTrigger::Press, UiTrigger::PressDown, UiTrigger::PressUp, isOn); }
    void OnHover(bool isOn) { Hear(UiTrigger::Hover, UiTrigger::HoverOver, UiTrigger::HoverOut, isOn); }
    void OnSelect(bool isOn) { Hear(UiTrigger::Select, UiTrigger::Selected, UiTrigger::Deselected, isOn); }
    void OnEnable() override { Hear(UiTrigger::Activate, UiTrigger::Activated, UiTrigger::Deactivated, true); }
    void OnDisable() override { Hear(UiTrigger::Activate, UiTrigger::Activated, UiTrigger::Deactivated, false); }

protected:
    // `isOn` is false for the second turn of a trigger that has two.
    virtual void React(bool isOn) = 0;

    UiTrigger m_trigger = UiTrigger::Click;

private:
    void Hear(UiTrigger both, UiTrigger on, UiTrigger off, bool isOn);
};

// Calls an operation by name on another object, and on those below it if asked.
class ButtonMessage : public UiReaction {
    COMPONENT(ButtonMessage)
public:
    void Set(Ref<SceneObject> target, std::string operation) {
        m_target = target;
        m_operation = std::move(operation);
    }

protected:
    void React(bool isOn) override;

private:
    Ref<SceneObject> m_target;  // none: its own object
    std::string m_operation;
    bool m_includesChildren = false;
};

// Plays a sound, which goes on when the touched object disappears.
class ButtonSound : public UiReaction {
    COMPONENT(ButtonSound)
public:
    void SetClip(std::shared_ptr<AudioClip> clip) { m_clip = std::move(clip); }
    void Play() { React(true); }

protected:
    void React(bool isOn) override;

private:
    std::shared_ptr<AudioClip> m_clip;
    float m_volume = 1;
    float m_pitch = 1;
};

#define PLAY_DIRECTION_LIST(X) X(Reverse, -1) X(Toggle, 0) X(Forward, 1)
#define IF_INACTIVE_LIST(X) X(DoNothing, 0) X(ActivateFirst, 1)
#define DEACTIVATION_LIST(X) X(AfterReverse, -1) X(Never, 0) X(AfterForward, 1)

// Plays the tweens of a group on an object. A trigger with two turns plays them there and back.
class PlayTween : public UiReaction {
    COMPONENT(PlayTween)
public:
    ENUM_IN_CLASS(Direction, PLAY_DIRECTION_LIST)
    ENUM_IN_CLASS(IfInactive, IF_INACTIVE_LIST)
    ENUM_IN_CLASS(Deactivation, DEACTIVATION_LIST)

    void SetTarget(Ref<SceneObject> target) { m_target = target; }
    void SetGroup(int group) { m_group = group; }
    void SetDirection(Direction direction) { m_direction = direction; }
    void Play(bool isForward);
    CallbackList& FinishedHandlers() { return m_onFinished; }  // once all of them have ended

    void OnFrame() override;

protected:
    void React(bool isOn) override { Play(isOn); }

private:
    std::vector<Ref<Tween>> Tweens() const;

    Ref<SceneObject> m_target;  // none: its own object
    int m_group = 0;
    Direction m_direction = Direction::Forward;
    bool m_resets = false;  // starts from the beginning each time
    bool m_includesChildren = false;
    IfInactive m_ifInactive = IfInactive::DoNothing;
    Deactivation m_deactivation = Deactivation::Never;  // of the target, once it has ended
    CallbackList m_onFinished;

    std::vector<Ref<Tween>> m_playing;
};
