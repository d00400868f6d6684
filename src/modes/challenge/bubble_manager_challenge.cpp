#include "modes/challenge/bubble_manager_challenge.h"

#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "play/stage/board/score_manager_classic.h"

REFLECT(BubbleManager_Challenge, BubbleManager)

void BubbleManager_Challenge::OnCreate() {
    BubbleManager::OnCreate();
    EventHub::OnSetChallengeResult.Add(this, &BubbleManager_Challenge::ChallengeResult);
}

void BubbleManager_Challenge::StartBubbleMode() {
    // pending: DailyChallengeResult.Init_Challenge (avatars, board, camera), and Match, which takes over the next call
    StartRankMatchMode();
}

void BubbleManager_Challenge::StartRankMatchMode() {
    if (m_EndGame) return;
    // pending: DailyChallengeManager.Ment (MentType::Intro, 5 s)
    ShowExitButton(true);
    StartLeadIn();
}

Routine BubbleManager_Challenge::Ceremony() {
    ShowExitButton(false);
    // pending: DailyChallengeManager.CancelMent
    if (!co_await Within(LONGEST_WAIT, [this] { return m_isChallengeResult != 0; }))
        co_return GiveUp(TextEnum::Network_Slowness);
    if (m_ScoreMgr->GetScore(0) == 0) {
        // pending: DailyChallengeResult.Invalidity
        co_return;
    }
    // pending: DailyChallengeResult.Result_Challenge (m_isChallengeResult; awaited)
    // pending: DailyChallenge_End.Init (m_isChallengeResult; on the scene's new object "DC_End", the stage on
    // "Default")
    RemoveNetwork();
}
