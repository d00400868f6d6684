/*
 * Runs a Bubble song between two calls on the versus screen: Match opens it and calls back for the
 * lead-in, Finish closes it. The server's result comes by event in its own time and is kept in a
 * field, on which the ceremony waits.
 */
#include "modes/challenge/bubble_manager_challenge.h"

#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "modes/challenge/daily_challenge_result.h"
#include "play/bubble/char_manager_bubble.h"
#include "play/stage/board/score_manager_classic.h"
#include "social/challenge/daily_challenge_manager.h"

REFLECT(BubbleManager_Challenge, BubbleManager)

void BubbleManager_Challenge::OnCreate() {
    BubbleManager::OnCreate();
    EventHub::OnSetChallengeResult.Add(this, &BubbleManager_Challenge::ChallengeResult);
}

void BubbleManager_Challenge::StartBubbleMode() {
    m_versus = DailyChallengeResult::Find();
    m_versus->Init_Challenge(m_CharManager, m_ScoreMgr, m_CameraCtrl);
    m_versus->Match({this, &BubbleManager_Challenge::StartRankMatchMode});
}

void BubbleManager_Challenge::StartRankMatchMode() {
    // The game can end while the versus screen is still playing; then neither the DJ's line nor
    // the lead-in may begin.
    if (m_EndGame) return;
    DailyChallengeManager::Inst()->Ment(MentType::Intro, 5);
    ShowExitButton(true);
    StartLeadIn(RankingMatchResult::SECONDS_OF_CHALLENGE);
}

Routine BubbleManager_Challenge::Ceremony() {
    ShowExitButton(false);
    DailyChallengeManager::Inst()->CancelMent();
    // Zero means that no result has come, so one that arrived before the ceremony still counts
    // here.
    if (!co_await Within(LONGEST_WAIT, [this] { return m_isChallengeResult != 0; }))
        co_return GiveUp(TextEnum::Network_Slowness);
    co_await m_versus->Finish(m_isChallengeResult);
    RemoveNetwork();
}
