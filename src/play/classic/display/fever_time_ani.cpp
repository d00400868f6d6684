/*
 * Blinks a notice between two sprites while a fever lasts, and switches the dance sign, both as
 * events tell it. Play puts the tweens back to their start, and Move sets them going a second
 * later.
 */
#include "play/classic/display/fever_time_ani.h"

#include "events/event_hub.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tween.h"

REFLECT(FeverTime_Ani, Component, FIELDS(m_Sprite, m_TweendPos, m_TweendScale), METHODS(Move))

void FeverTime_Ani::OnCreate() {
    m_DanceTime = Object().FindChild("DanceTime");
    m_Sprite->SetEnabled(false);
    DanceTime(false);
    EventHub::OnFeverTime.Add(this, &FeverTime_Ani::Play);
    EventHub::OnDanceTime.Add(this, &FeverTime_Ani::DanceTime);
}

void FeverTime_Ani::Play(bool _isPlay) {
    m_isPlay = _isPlay;
    m_Sprite->SetEnabled(_isPlay);
    if (!_isPlay) return;
    m_TweendPos->ResetToBeginning();
    m_TweendScale->ResetToBeginning();
    // Called by name, so Move must stay in the METHODS list above.
    CallLater("Move", 1);
}

void FeverTime_Ani::Move() {
    m_TweendPos->PlayForward();
    m_TweendScale->PlayForward();
}

void FeverTime_Ani::OnFrame() {
    constexpr float BLINK = 0.3f;
    // The blink time runs only while the notice plays.
    if (!m_isPlay || (m_Time += Time::Delta()) <= BLINK) return;
    m_Sprite->SetSpriteName(m_isFirstSprite ? "fever_notice_time02" : "fever_notice_time01");
    m_isFirstSprite = !m_isFirstSprite;
    m_Time = 0;
}

void FeverTime_Ani::DanceTime(bool _isDanceTime) {
    if (m_DanceTime) m_DanceTime->SetActive(_isDanceTime);
}
