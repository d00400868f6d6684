/*
 * Passes a mission's patterns, lines and beats on to the places of the bar, and sets off the lamp
 * and the base on each beat. Slots of the second half share the places of the first, while the
 * climbing lines are looked up by the full slot number. Patterns are set first, then each slot is
 * started and ended; in a doubled mission NextKeynote puts the second half into places whose first
 * beat has passed.
 */
#include "play/classic/bar/keynote_bar_classic.h"

#include "app/resources_file_define.h"
#include "events/event_hub.h"
#include "platform/ui/sprite.h"
#include "play/classic/bar/beat_pulse.h"
#include "play/classic/bar/beat_rnd_classic.h"
#include "play/classic/bar/climbing_lines.h"
#include "play/classic/bar/line_rnd_classic.h"

REFLECT(KeynoteBar_Classic, Component, FIELDS(m_SpaceCheck, LineTemp, m_Lamp, m_Base, m_BaseAni, m_LuckCoinSprite))

void KeynoteBar_Classic::OnCreate() {
    Ref<SceneObject> bar = Object().FindChild("KeynoteBar");
    m_KeynoteBarWidget = bar->Get<Widget>();
    for (int place = 0; place < CLASSIC_PLACES; ++place) {
        m_BeatRnd[place] = bar->FindChild(fmt::format("Keynote {}", place + 1))->Get<BeatRnd_Classic>();
        m_LineRnd[place] = bar->FindChild(fmt::format("Line {}", place + 1))->Get<LineRnd_Classic>();
    }
    EnableKeynoteBar(false);
    EventHub::OnEndMission.Add(this, &KeynoteBar_Classic::EndMission);
    EventHub::OnFeverTime.Add(this, &KeynoteBar_Classic::FeverTime);
    EventHub::OnSetBPM.Add(this, &KeynoteBar_Classic::SetBPM);
    EventHub::OnHideKeynote.Add(this, &KeynoteBar_Classic::OnHideKeynote);
}

BeatRnd_Classic& KeynoteBar_Classic::Keys(int slot) const {
    // With four places, slot 5 gives 5 % 4 = 1, the place that slot 1 had.
    return *m_BeatRnd[slot % CLASSIC_PLACES];
}

LineRnd_Classic& KeynoteBar_Classic::Line(int slot) const {
    return *m_LineRnd[slot % CLASSIC_PLACES];
}

void KeynoteBar_Classic::EnableKeynoteBar(bool enable) {
    // Only the alpha changes, so the places can be filled while the bar is hidden.
    m_KeynoteBarWidget->SetAlpha(enable ? 1 : 0);
    m_LuckCoinSprite->SetAlpha(enable && m_enableLuckyCoinSprite ? 1 : 0);
}

void KeynoteBar_Classic::SetKeynote(int _slot, const KeyPattern_Classic& _pattern) {
    if (_pattern.IsSpace)
        Keys(_slot).SetBeat();
    else
        Keys(_slot).SetBeat(_pattern.Count, _pattern.Key);
    Line(_slot).SetLine(_pattern.IsSpace);
    // Set here but not cleared for an ordinary pattern, so one lucky slot is enough for the
    // mission. The sprite follows at the next EnableKeynoteBar.
    if (_pattern.IsLuckyCoin) m_enableLuckyCoinSprite = true;
}

// The pattern is taken by value because the routine runs on after the call, when the caller's
// patterns may have changed.
Routine KeynoteBar_Classic::NextKeynote(int _slot, KeyPattern_Classic _pattern, float late) {
    // Only the first wait is shortened, which puts both steps back on the beat: 0.1 s late with
    // beats of 0.5 s, it waits 0.4 s and then 0.5 s.
    co_await Seconds(m_BeatTerm - late);
    Keys(_slot).HideBeat();
    co_await Seconds(m_BeatTerm);
    SetKeynote(_slot, _pattern);
}

void KeynoteBar_Classic::LineStart(int _slot, bool _isSpace, float late) {
    if (_isSpace)
        m_SpaceCheck.at(_slot)->StartLine(late);
    else
        LineTemp.at(_slot)->StartLine(late);
}

void KeynoteBar_Classic::StartBeat(int _slot, bool _isSpace) {
    Line(_slot).StartLineEffectBeat(_isSpace);
    Keys(_slot).StartSlot();
    m_Lamp->Play();
    m_BaseAni->Play();
}

void KeynoteBar_Classic::EndBeat(int _slot, bool _isSpace) {
    Line(_slot).EndLineEffectBeat(_isSpace);
    Keys(_slot).EndSlot();
}

void KeynoteBar_Classic::SuccessBeat(int _slot, uint32_t _beatCount) {
    Keys(_slot).SuccessBeat(_beatCount);
}

void KeynoteBar_Classic::FailureBeat(int _slot, uint32_t _beatCount) {
    Keys(_slot).FailureBeat(_beatCount);
}

void KeynoteBar_Classic::SuccessSpace(int _slot) {
    Keys(_slot).SuccessSpace();
}

void KeynoteBar_Classic::FailureSpace(int _slot) {
    Keys(_slot).FailureSpace();
}

void KeynoteBar_Classic::EndMission() {
    StopRoutines();  // after a long frame, a second half would be drawn over the next mission
    m_LuckCoinSprite->SetAlpha(0);
    m_enableLuckyCoinSprite = false;
}

void KeynoteBar_Classic::FeverTime(bool _isFever) {
    using Names = ResourcesFileDefine::InGame_Classic;
    for (Ref<Sprite> base : m_Base) base->SetSpriteName(_isFever ? Names::Fever_Base : Names::Nomal_Base);
}
