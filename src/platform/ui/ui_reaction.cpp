/*
 * Turns what an object hears about touches, hovering, selection and activation into reactions: a
 * message to an object, a sound, or a run of tweens. The shared base filters each event by its
 * trigger and passes on whether it is the on or the off turn. Messages and sounds are finished at
 * once, while tweens are remembered and watched frame by frame until they end.
 */
#include "platform/ui/ui_reaction.h"

#include "platform/audio/audio_clip.h"
#include "platform/audio/audio_source.h"
#include "platform/scene/scene.h"
#include "platform/ui/tween.h"
#include "platform/ui/ui_tools.h"

REFLECT(UiReaction, Component, FIELDS(m_trigger), METHODS(OnClick, OnDoubleClick, OnPress, OnHover, OnSelect))
REFLECT(ButtonMessage, UiReaction, FIELDS(m_target, m_operation, m_includesChildren))
REFLECT(ButtonSound, UiReaction, FIELDS(m_clip, m_volume, m_pitch), METHODS(Play))
REFLECT(PlayTween, UiReaction,
        FIELDS(m_target, m_group, m_direction, m_resets, m_includesChildren, m_ifInactive, m_deactivation,
               m_onFinished),
        METHODS(Play))

void UiReaction::Hear(UiTrigger both, UiTrigger on, UiTrigger off, bool isOn) {
    if (!IsEnabled() && both != UiTrigger::Activate) return;  // messages reach disabled components too
    // A trigger for both turns passes the turn on; one for a single turn always reacts as on. So a
    // release gives React(false) with Press, but React(true) with PressUp.
    if (m_trigger == both)
        React(isOn);
    else if (m_trigger == (isOn ? on : off))
        React(true);
}

void ButtonMessage::React(bool isOn) {
    if (m_operation.empty()) return;
    SceneObject& target = m_target ? *m_target : Object();
    Value sender(&Object());
    if (m_includesChildren)
        target.BroadcastMessage(m_operation, std::span(&sender, 1));
    else
        target.SendMessage(m_operation, std::span(&sender, 1));
}

void ButtonSound::React(bool isOn) {
    static Ref<AudioSource> s_speaker;
    if (!m_clip || m_volume <= 0) return;
    // One speaker serves all button sounds and outlives scene loads; it is made at first use, and
    // again if it has gone.
    if (!s_speaker) {
        SceneObject& object = Scene::Create("Interface Sounds");
        Scene::KeepOnLoad(object);
        s_speaker = object.Add<AudioSource>();
    }
    s_speaker->SetPitch(m_pitch);
    s_speaker->PlayOnce(m_clip, m_volume);
}

std::vector<Ref<Tween>> PlayTween::Tweens() const {
    const SceneObject& target = m_target ? *m_target : Object();
    std::vector<Ref<Tween>> tweens = m_includesChildren ? target.GetAllInChildren<Tween>(true) : target.GetAll<Tween>();
    std::erase_if(tweens, [this](Ref<Tween> tween) { return tween->Group() != m_group; });
    return tweens;
}

void PlayTween::Play(bool isForward) {
    SceneObject& target = m_target ? *m_target : Object();
    if (!target.IsActive()) {
        if (m_ifInactive == IfInactive::DoNothing) return;
        UiTools::SetActive(target, true);
    }
    m_playing.clear();
    for (Ref<Tween> tween : Tweens()) {
        m_playing.push_back(tween);
        if (m_direction == Direction::Toggle) {
            tween->Toggle();
        } else {
            // The off turn reverses the set direction: with Reverse, true plays backward and false
            // plays forward.
            tween->Play(isForward == (m_direction == Direction::Forward));
        }
        if (m_resets) tween->ResetToBeginning();
    }
}

void PlayTween::OnFrame() {
    if (m_playing.empty()) return;
    bool isForward = true;
    for (const Ref<Tween>& tween : m_playing) {
        if (!tween) continue;
        // One tween still running postpones the end for the whole group.
        if (tween->IsEnabled()) return;
        isForward = tween->IsForward();
    }
    // Emptied before the handlers run, so that one which calls Play again keeps its new list.
    m_playing.clear();
    if (m_deactivation == (isForward ? Deactivation::AfterForward : Deactivation::AfterReverse))
        (m_target ? *m_target : Object()).SetActive(false);
    m_onFinished.Run();
}
