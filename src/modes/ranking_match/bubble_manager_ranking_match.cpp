/*
 * Puts the versus screen around a Bubble song. ReadyBubbleMode sets the screen up, StartBubbleMode
 * reports readiness and shows it, and its callback StartRankMatchMode starts the lead-in. After
 * the song, Ceremony waits for the result event and lets the same screen show the outcome.
 */
#include "modes/ranking_match/bubble_manager_ranking_match.h"

#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "modes/ranking_match/ranking_match_result.h"
#include "play/bubble/char_manager_bubble.h"
#include "play/net/net_scenario_ingame.h"

REFLECT(BubbleManager_RankingMatch, BubbleManager)

void BubbleManager_RankingMatch::OnCreate() {
    BubbleManager::OnCreate();
    EventHub::OnSetRankingMatchResult.Add(this, &BubbleManager_RankingMatch::SetRankingMatchResult);
}

void BubbleManager_RankingMatch::ReadyBubbleMode(Ref<CharManager_Bubble> avatars, Ref<NetScenario_Ingame> net,
                                                 Ref<CameraCtrl_Base> camera, GAMEMODE mode) {
    BubbleManager::ReadyBubbleMode(avatars, net, camera, mode);
    m_versus = RankingMatchResult::Find();
    m_versus->Init(avatars, m_ScoreMgr, camera);
}

void BubbleManager_RankingMatch::StartBubbleMode() {
    if (m_EndedRankingMatch) {
        // With false only the stage comes back; the game screens stay hidden, as no song follows.
        m_versus->EndVersus(false);
        return EndBubbleMode();
    }
    m_InitedRankingMatch = true;
    if (m_Net) m_Net->SendReadyToPlay();
    m_versus->SetDisplayTime(RankingMatchResult::SECONDS_OF_INTRO);
    m_versus->Match({this, &BubbleManager_RankingMatch::StartRankMatchMode});
}

void BubbleManager_RankingMatch::StartRankMatchMode() {
    // The game can end while the intro runs, and its callback must not start a song then.
    if (m_EndGame) return;
    m_versus->EndVersus(true);
    StartLeadIn(RankingMatchResult::SECONDS_OF_INTRO);
}

void BubbleManager_RankingMatch::ReserveQuitGame() {
    if (m_InitedRankingMatch) return EndBubbleMode();
    // Before the intro a quit is only noted, and StartBubbleMode acts on it.
    m_EndedRankingMatch = true;
}

Routine BubbleManager_RankingMatch::Ceremony() {
    if (!co_await Within(LONGEST_WAIT, [this] { return m_InitedMatchingResult && m_versus; }))
        co_return GiveUp(TextEnum::Network_Slowness);
    co_await m_versus->Result();
    RemoveNetwork();
}
