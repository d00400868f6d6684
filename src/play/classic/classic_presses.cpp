/*
 * Turns the player's presses into hits, failures, points, combo and fever. InputCtrl finds the key
 * that is wanted now and hands the press to PressKey or PressSpace; these settle the slot through
 * the Input methods and pay it out through CulAS. BeatJudge fails a slot that no press has
 * settled. They share m_NowSlot, m_NowKey and the flags of SettleSlot, which keep a slot from
 * being judged twice.
 */
#include "app/game_define.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "events/event_hub.h"
#include "play/classic/bar/keynote_bar_classic.h"
#include "play/classic/classic_loop.h"
#include "play/classic/classic_scoring.h"

void ClassicLoop::InputCtrl(INGAMECTRL_CLASSIC ctrl) {
    // Touches come first in a frame: a slot may have opened or closed since the last one.
    if (m_isStartGame) TakeDueSteps();
    if (m_isInputEnd || m_PauseSkip || m_EndGame) return SoundManager::Inst()->PlaySE(eSoundEffect::SE_Snap);
    if (m_NowSlot >= CLASSIC_SLOTS || m_NowKey >= NowPattern().Key.size()) return;
    if (auto wanted = ClassicScoring::ButtonFor(NowPattern().Key[m_NowKey]))
        PressKey(ctrl == *wanted);
    else
        PressSpace();
}

void ClassicLoop::PressKey(bool isRight) {
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_Snap);
    if (isRight)
        InputSuccess();
    else
        InputFailure();
    // Pays once per slot, when it ends: a failure for the keys hit before it, a success only on
    // the last key. InputSuccess has already moved m_NowKey on, so after the third hit of three it
    // equals Count.
    if (!isRight || int(m_NowKey) == NowPattern().Count) CulAS(m_NowKey, NowPattern().Count);
}

void ClassicLoop::PressSpace() {
    SPACE_JUDGE judge = ClassicScoring::JudgeSpace(SpaceOffset(), m_rules.spaceWindows);
    SoundManager::Inst()->PlaySE(judge == SPACE_JUDGE::BEAT_100 ? eSoundEffect::SE_Clap2 : eSoundEffect::SE_Clap1);
    if (judge == SPACE_JUDGE::BEAT_MISS) return InputFailureSpace();
    InputSuccessSpace(judge);
    CulAS(judge);
}

double ClassicLoop::SpaceOffset() const {
    // Negative is early, positive is late. m_spaceReferences must not be 0, and slots beyond it
    // share the times of the first ones.
    return PlayLength() - m_spaceTimes[m_NowSlot % m_spaceReferences];
}

void ClassicLoop::BeatJudge() {
    if (m_isJudgeComplete) return;
    if (NowPattern().IsSpace) return InputFailureSpace();
    InputFailure();
    CulAS(m_NowKey, NowPattern().Count);
}

// ---- A slot's outcome

void ClassicLoop::InputSuccess() {
    AddCombo();
    m_Keynote->SuccessBeat(m_NowSlot, m_NowKey);
    if (int(++m_NowKey) < NowPattern().Count) return;
    SettleSlot();
    ShowSlotJudge(SPACE_JUDGE::BEAT_100);
}

void ClassicLoop::InputFailure() {
    Fail();
    m_Keynote->FailureBeat(m_NowSlot, m_NowKey);
    if (auto judge = ClassicScoring::JudgeFailedKeys(m_NowKey, NowPattern().Count)) ShowSlotJudge(*judge);
}

void ClassicLoop::InputSuccessSpace(SPACE_JUDGE judge) {
    AddCombo();
    m_Keynote->SuccessSpace(m_NowSlot);
    SettleSlot();
    ++m_NowKey;
    ShowSlotJudge(judge);
}

void ClassicLoop::InputFailureSpace() {
    Fail();
    m_Keynote->FailureSpace(m_NowSlot);
    ShowSlotJudge(SPACE_JUDGE::BEAT_MISS);
}

void ClassicLoop::Fail() {
    m_isAll = false;
    m_Combo = 0;
    SettleSlot();
    EventHub::InputFailure();
}

void ClassicLoop::SettleSlot() {
    m_isInputEnd = true;
    m_isJudgeComplete = true;
}

void ClassicLoop::ShowSlotJudge(SPACE_JUDGE judge) {
    // In a doubled mission a slot of the first half shares its place with one of the second, so
    // its mark has to go again.
    bool isPlaceNeededAgain = m_NowDouble() && m_NowSlot < CLASSIC_PLACES;
    EventHub::BeatJudge(m_NowSlot, judge, isPlaceNeededAgain);
}

// ---- Points, combo and fever

void ClassicLoop::CulAS(uint32_t successCount, int total) {
    auto [points, beatValue] = ClassicScoring::OfKeys(successCount, total);
    Earn(points, beatValue);
}

void ClassicLoop::CulAS(SPACE_JUDGE judge) {
    auto [points, beatValue] = ClassicScoring::OfSpace(judge);
    Earn(points, beatValue);
}

void ClassicLoop::Earn(uint32_t points, int beatValue) {
    // Fever doubles the points but not the beat value, so it can't lift a mission's grade. The
    // combo bonus in AddCombo isn't doubled either.
    PlayerScore += m_FeverTime != 0 ? 2 * points : points;
    m_Beat_Total_Value += beatValue;
}

void ClassicLoop::AddCombo() {
    m_MaxCombo = std::max(m_MaxCombo, ++m_Combo);
    // Hits during a fever don't count towards the next one.
    if (m_FeverTime == 0) ++m_FeverCount;
    PlayerScore += ClassicScoring::ComboBonus(m_Combo);
    EventHub::InputSuccess(m_Combo);
}

void ClassicLoop::UpdateFever() {
    if (!m_rules.hasFever) return;
    // m_FeverTime counts calls of this method, not seconds.
    if (m_FeverTime > 0) {
        if (--m_FeverTime == 0) FeverMode(false);
    } else if (m_FeverCount >= ClassicDefine::FeverCount) {
        FeverMode(true);
    }
}

void ClassicLoop::FeverMode(bool isFever) {
    EventHub::FeverTime(isFever);
    if (isFever)
        m_FeverTime = GameDefine::Fever_Length;
    else
        m_FeverCount = 0;
}
