/*
 * Fits the versus screen into the course of a Classic song. Once the start time is known the
 * screen is set up, LeadIn shows it for the time that is left, and its callback starts the game.
 * The ceremony waits for the result event and then plays the outcome on the same screen, also when
 * the match was decided during loading.
 */
#include "modes/ranking_match/ingame_manager_ranking_match_classic.h"

#include "app/scene_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "modes/ranking_match/ranking_match_result.h"
#include "play/classic/char_manager_classic.h"
#include "play/net/net_scenario_ingame.h"
#include "play/stage/light/spotlight_manager.h"

REFLECT(InGameManager_RankingMatchClassic, InGameManager_Classic)

void InGameManager_RankingMatchClassic::OnCreate() {
    EventHub::OnSetRankingMatchResult.Add(this, &InGameManager_RankingMatchClassic::SetRankingMatchResult);
    InGameManager_Classic::OnCreate();
}

// ---- The start

void InGameManager_RankingMatchClassic::SetUpVersus() {
    // Both the normal start and a ceremony during loading come here, and only the first call sets
    // the screen up.
    if (m_RankingMatchResult) return;
    m_RankingMatchResult = RankingMatchResult::Find();
    m_RankingMatchResult->Init(m_CharMgr, m_ScoreMgr, m_CameraCtrl);
}

Routine InGameManager_RankingMatchClassic::OnStartTimeKnown() {
    m_CharMgr->ImplementRemoveUser();
    SetUpVersus();
    co_await Seconds(0.5);
    if (m_EndGame) co_await Abandon();  // the ceremony ends the loading
}

Routine InGameManager_RankingMatchClassic::LeadIn() {
    if (m_EndGame) co_return;
    m_NowLoading = false;
    m_Net->SendReadyToPlay();
    // Time already gone since the start is taken off the intro: after 1.5 seconds it runs 1.5
    // seconds shorter.
    m_RankingMatchResult->SetDisplayTime(RankingMatchResult::SECONDS_OF_INTRO - float(SinceStart()));
    m_RankingMatchResult->Match({this, [this] { StartGame(); }});
}

void InGameManager_RankingMatchClassic::BeforeMusic() {
    m_RankingMatchResult->EndVersus(true);
    InGameManager_Classic::BeforeMusic();
}

// ---- The end

void InGameManager_RankingMatchClassic::EndShow() {
    if (Ref<SpotlightManager> light = Spotlight()) light->OffSpotlightImmediate_WhileShowTime();
}

void InGameManager_RankingMatchClassic::ForcedTermination() {
    // A second call, or one after the result has arrived, changes nothing.
    if (m_isEndedRankingMatch || m_isInitedMatchingResult) return;
    EndShow();
    m_isEndedRankingMatch = true;
    InGameManager_Classic::ForcedTermination();
}

Routine InGameManager_RankingMatchClassic::Ceremony() {
    EventHub::FeverTime(false);
    EndShow();
    if (!co_await Within(LONGEST_WAIT, [this] { return m_isInitedMatchingResult; }))
        co_return GiveUp(TextEnum::Network_Slowness);
    co_await WaitOrLeave([this] { return !m_CharMgr->Loading && !m_CharMgr->Loading_Dance; });
    // A match can be decided while it loads. Its result is not to begin behind the loading screen.
    if (std::exchange(m_NowLoading, false)) {
        // The flag is still set only if LeadIn didn't get as far as clearing it, so the screen may
        // not have been set up yet.
        SetUpVersus();
        m_RankingMatchResult->EndVersus(false);
    }
    // The wait is bounded and its outcome ignored: the result is shown even if loading hasn't
    // finished by then.
    co_await Within(LONGEST_WAIT, [] { return !SceneManager::Inst()->Loading(); });
    co_await m_RankingMatchResult->Result();
}
