/*
 * Shows a team's beats as four digit sprites, which are redrawn when the count changes or the team
 * turns out to be the player's own.
 */
#include "modes/show/board/smtb_score_beat.h"

#include "app/resources_file_define.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tween.h"

REFLECT(SMTB_Score_Beat, Component, FIELDS(m_Count, m_TweenScale))

std::array<int, 4> DigitsOfBeats(int count) {
    // Leading zeros stay: 56 gives 0, 0, 5, 6.
    return {count / 1000, count / 100 % 10, count / 10 % 10, count % 10};
}

void SMTB_Score_Beat::SetPlayer() {
    m_isPlayer = true;
    ShowDigits();
}

void SMTB_Score_Beat::SetBeatCount(int count) {
    // The same count again doesn't restart the pop.
    if (std::exchange(m_NowBeat, count) == count) return;
    m_TweenScale->ResetToBeginning();
    m_TweenScale->PlayForward();
    ShowDigits();
}

void SMTB_Score_Beat::ShowDigits() {
    std::array<int, 4> digits = DigitsOfBeats(m_NowBeat);
    for (size_t i = 0; i < digits.size(); ++i)
        m_Count[i]->SetSpriteName(ResourcesFileDefine::Ingame_SMTB::GetSMTB_BeatScoreString(digits[i], m_isPlayer));
}
