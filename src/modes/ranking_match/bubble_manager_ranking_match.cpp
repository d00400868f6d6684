#include "modes/ranking_match/bubble_manager_ranking_match.h"

#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "play/net/net_scenario_ingame.h"

REFLECT(BubbleManager_RankingMatch, BubbleManager)

void BubbleManager_RankingMatch::OnCreate() {
    BubbleManager::OnCreate();
    EventHub::OnSetRankingMatchResult.Add(this, &BubbleManager_RankingMatch::SetRankingMatchResult);
    // pending: RankingMatchResult.Init (in ReadyBubbleMode, with m_CharManager, m_ScoreMgr and m_CameraCtrl)
}

void BubbleManager_RankingMatch::StartBubbleMode() {
    if (m_EndedRankingMatch) {
        // pending: RankingMatchResult.EndVersus (false)
        return EndBubbleMode();
    }
    m_InitedRankingMatch = true;
    if (m_Net) m_Net->SendReadyToPlay();
    // pending: RankingMatchResult.SetDisplayTime (6.7 s), and Match, which takes over the next call
    StartRankMatchMode();
}

void BubbleManager_RankingMatch::StartRankMatchMode() {
    if (m_EndGame) return;
    // pending: RankingMatchResult.EndVersus (true)
    StartLeadIn();
}

void BubbleManager_RankingMatch::ReserveQuitGame() {
    if (m_InitedRankingMatch) return EndBubbleMode();
    m_EndedRankingMatch = true;
}

Routine BubbleManager_RankingMatch::Ceremony() {
    if (!co_await Within(LONGEST_WAIT, [this] { return m_InitedMatchingResult; }))
        co_return GiveUp(TextEnum::Network_Slowness);
    // pending: RankingMatchResult.Result (awaited)
    // pending: SoloRank.UIHide (true, of the screen SOLO_RANK)
    RemoveNetwork();
}
