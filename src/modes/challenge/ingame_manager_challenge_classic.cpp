/*
 * Runs a Classic song whose start hangs on the versus screen: LeadIn opens it, and its callback
 * starts the game. After the song the ceremony waits for the server's result, which an event
 * leaves in a field, and passes it to the same screen. LeadIn must therefore have found that
 * screen before Ceremony uses it.
 */
#include "modes/challenge/ingame_manager_challenge_classic.h"

#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "modes/challenge/daily_challenge_result.h"
#include "play/classic/char_manager_classic.h"
#include "play/stage/board/score_manager_classic.h"
#include "play/stage/light/spotlight_manager.h"
#include "social/challenge/daily_challenge_manager.h"

REFLECT(InGameManager_ChallengeClassic, InGameManager_Classic)

void InGameManager_ChallengeClassic::OnCreate() {
    EventHub::OnSetChallengeResult.Add(this, &InGameManager_ChallengeClassic::ChallengeResult);
    InGameManager_Classic::OnCreate();
}

Routine InGameManager_ChallengeClassic::LeadIn() {
    co_await Seconds(0.5);
    m_MatchAnimation = DailyChallengeResult::Find();
    m_MatchAnimation->Init_Challenge(m_CharMgr, m_ScoreMgr, m_CameraCtrl);
    // Cleared only when the versus screen has been filled, and before it begins to play.
    m_NowLoading = false;
    m_MatchAnimation->Match({this, [this] { StartGame(); }});
}

void InGameManager_ChallengeClassic::BeforeMusic() {
    InGameManager_Classic::BeforeMusic();
    DailyChallengeManager::Inst()->Ment(MentType::Intro, 5);
    ShowExitButton(true);
}

Routine InGameManager_ChallengeClassic::Ceremony() {
    ShowExitButton(false);
    DailyChallengeManager::Inst()->CancelMent();
    if (Ref<SpotlightManager> light = Spotlight()) light->OffSpotlightImmediate();
    // A result may come before or during this wait, as the field keeps it; zero means none yet. If
    // the time runs out, the versus screen is never asked to finish.
    if (!co_await Within(LONGEST_WAIT, [this] { return m_isChallengeResult != 0; }))
        co_return GiveUp(TextEnum::Network_Slowness);
    co_await m_MatchAnimation->Finish(m_isChallengeResult);
}
