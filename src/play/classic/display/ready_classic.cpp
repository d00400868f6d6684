/*
 * Counts the beats before a mission on one sprite. Each beat's end is reckoned from the moment the
 * count should have begun, so a late start passes over the beats already gone and keeps the others
 * in time.
 */
#include "play/classic/display/ready_classic.h"

#include "events/event_hub.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(Ready_Classic, Component)

void Ready_Classic::OnCreate() {
    m_ReadySprite = Object().Get<Sprite>();
    Hide();
    EventHub::OnSetBPM.Add(this, &Ready_Classic::SetBPM);
    EventHub::OnFeverTime.Add(this, &Ready_Classic::FeverTime);
    EventHub::OnRoundComplete.Add(this, &Ready_Classic::Hide);
    EventHub::OnSkipMission.Add(this, &Ready_Classic::SkipMission);
    EventHub::OnHideKeynote.Add(this, &Ready_Classic::OnHideKeynote);
}

Routine Ready_Classic::Ready_4(bool _double, float late) {
    // 1 is plain, 2 doubled, 3 fever and 4 both.
    int series = 1 + (_double ? 1 : 0) + (m_isFever ? 2 : 0);
    double began = Time::RealSinceStart() - late;
    // While missions are skipped the count runs on unseen.
    if (!m_SkipMission) m_ReadySprite->SetAlpha(1);
    for (int beat = 1; beat <= 4; ++beat) {
        m_ReadySprite->SetSpriteName(fmt::format("note_timer_type{}_{:02}", series, beat));
        double end = began + beat * m_BeatTerm;
        co_await Until([end] { return Time::RealSinceStart() >= end; });
    }
    Hide();
}

void Ready_Classic::Hide() {
    m_ReadySprite->SetAlpha(0);
}

void Ready_Classic::SkipMission(bool _skipStart) {
    m_SkipMission = _skipStart;
    if (_skipStart) Hide();
}
