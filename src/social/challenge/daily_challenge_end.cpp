/*
 * Leads the player from a finished stage to the next one, another try or the lobby. Begin starts
 * Progress, which asks its questions one after another and waits for each answer. The running
 * routine is kept in m_progress, so that TimeOver, called by the event or by BeginTimeOver, can
 * break it off and put its own message in its place.
 */
#include "social/challenge/daily_challenge_end.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "social/challenge/daily_challenge_manager.h"
#include "social/challenge/net_scenario_daily_challenge_play.h"
#include "social/challenge/popup_daily_challenge_retry.h"

REFLECT(DailyChallenge_End, Component)

DailyChallenge_End& DailyChallenge_End::Create() {
    SceneObject& object = Scene::Create("DC_End");
    SceneManager::Inst()->GameObject_AddScene(object);
    return object.Add<DailyChallenge_End>();
}

void DailyChallenge_End::Begin(int result) {
    DailyChallenge_End& end = Create();
    end.m_progress = end.Progress(result);
}

void DailyChallenge_End::BeginTimeOver() {
    Create().TimeOver();
}

void DailyChallenge_End::OnCreate() {
    EventHub::OnChallengeTimeOver.Add(this, &DailyChallenge_End::TimeOver);
}

// A stage without a record to dance against is passed at once, so there may be several questions.
Routine DailyChallenge_End::Progress(int result) {
    using enum TextEnum;
    Ref<DailyChallengeManager> day = DailyChallengeManager::Inst();
    if (!day->Available()) co_return NetScenario_DailyChallenge_Play::GoToLobby();
    bool goesOn = false, isPassed = false;
    // A lost stage skips the loop: the popup's answer decides whether to play again.
    if (result == LOST) goesOn = co_await Popup_DailyChallengeRetry::Ask(ChallengePopupType::Retry);
    while (result != LOST) {
        // Fetched before every question, since the last stage or a free pass may have changed the
        // day's state.
        co_await ItemManager::Fetch(USERINFO_TYPE::DAILY_INFO);
        if (PlayerInfo::Inst()->NowDailyState == DailyChallenge_State::SUCCESS) {
            co_await Popup_DailyChallengeRetry::Ask(
                ChallengePopupType::OK,
                isPassed ? DailyChallenge_Popup_AllSuccess_FreePass : DailyChallenge_Popup_AllSuccess);
            goesOn = false;
            break;
        }
        goesOn = co_await Popup_DailyChallengeRetry::Ask(
            ChallengePopupType::YesOrNo,
            isPassed ? DailyChallenge_Popup_FreePass_Ingame : DailyChallenge_Popup_NextStage);
        // A yes to a stage with a record leaves the loop and plays it; one without is passed, and
        // the question comes again for what follows.
        if (!goesOn || !day->FreePass()) break;
        isPassed = bool(co_await day->ReqFreePass());
        if (isPassed) continue;
        co_await TellAndWait(DailyChallenge_Error01);
        goesOn = false;
        break;
    }
    // Looked up after the questions, because the current stage may have moved meanwhile; null
    // leads to the lobby.
    DailyChallengeManager::Stage stage = day->NowStageInfo();
    if (!goesOn || !stage) co_return NetScenario_DailyChallenge_Play::GoToLobby();
    co_await Object().Add<NetScenario_DailyChallenge_Play>().PlayChallenge_Continue(stage);
}

void DailyChallenge_End::TimeOver() {
    // Stopped first, or an answer to the old question could still start a stage.
    m_progress.Stop();
    m_progress = TellTimeOver();
}

Routine DailyChallenge_End::TellTimeOver() {
    co_await Popup_DailyChallengeRetry::Ask(ChallengePopupType::OK, TextEnum::DailyChallenge_Popup_TimeOver);
    NetScenario_DailyChallenge_Play::GoToLobby();
}
