/*
 * Builds the survival quiz scene in one routine, step by step, while the progress bar advances.
 * The quiz screen comes first, then the manager with its camera, the player's avatar and finally
 * the stage. The stage number is requested at the very beginning and arrives through
 * ChangeGameRoomOption while the other steps run, so little time is lost waiting for it.
 */
#include "games/quiz_survival/match/ingame_quiz_survival_scene_ctrl.h"

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/stage/stage_loader.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "games/quiz_survival/match/ingame_manager_quiz_survival.h"
#include "platform/scene/scene.h"
#include "platform/template/templates.h"
#include "requests/rooms/game_room_option.h"
#include "requests/rooms/net_component_game_room_option_change.h"
#include "social/mail/mail_alert.h"

REFLECT(InGame_QuizSurvivalSceneCtrl, SceneCtrl)

void InGame_QuizSurvivalSceneCtrl::ChangeGameRoomOption(const std::shared_ptr<GameRoomOption>& option) {
    StageID = option->m_Stage;
}

Routine InGame_QuizSurvivalSceneCtrl::SceneProgress() {
    // STEPS has to match the number of IncreaseProgress calls below: screen, songs, avatar, room
    // and stage.
    constexpr int STEPS = 5, ANY_STAGE = 0;
    constexpr glm::vec3 BEFORE_A_KID{0, 0.7f, -7.57f};
    Ref<UIManager> ui = UIManager::Inst();
    auto options = MakeRequest<NetComponent_GameRoomOptionChange>();
    // Listening starts before the request goes out, so that its answer can't be missed.
    EventHub::OnChangeGameRoomOption.Add(this, &InGame_QuizSurvivalSceneCtrl::ChangeGameRoomOption);
    options->ReqRoomOption();
    if (MailAlert::Inst()) MailAlert::Inst()->HideAlert();
    ui->SetProgressCount(STEPS);
    co_await RequireUI(UITYPE::INGAMEQUIZSURVIVAL_UI);
    ui->IncreaseProgress("screen");

    // The manager looks up the quiz screen in its OnCreate, so the screen must be loaded by now.
    Ref<IngameManager_QuizSurvival> manager =
        Scene::Create("IngameManager_QuizSurvival").Add<IngameManager_QuizSurvival>();
    Ref<SceneObject> camera = Templates::Create("Camera/M_S_Camera_Quiz_survival");
    Ref<SceneObject> marker = Templates::Create("Dummy/M_S_Dummy_QS");
    for (Ref<SceneObject> object : {Ref<SceneObject>(manager->Object()), camera, marker}) AddObj(object);
    manager->SetCamera(*camera);
    FIGURE figure = PlayerInfo::Inst()->m_Figure;
    if (figure == FIGURE::M3 || figure == FIGURE::F3) camera->SetLocalPosition(BEFORE_A_KID);
    co_await RequireUI(UITYPE::PLAYLIST_CONTROLLER);
    ui->IncreaseProgress("songs");

    Ref<SceneObject> avatar = manager->AddChar();
    // The avatar is placed on the marker only when it has finished loading.
    co_await Until([manager] { return !manager->CharRndering(); });
    avatar->SetPosition(marker->Position());
    avatar->SetRotation(marker->Rotation());
    manager->ShoesHeight();
    ui->IncreaseProgress("avatar");

    // A server that doesn't say which stage it is, or one that can't be had, keeps nobody from the quiz.
    co_await Within(LONGEST_WAIT, [this] { return StageID.has_value(); });
    // From here on a changed room option no longer alters StageID.
    EventHub::OnChangeGameRoomOption.Remove(this, &InGame_QuizSurvivalSceneCtrl::ChangeGameRoomOption);
    options.reset();
    ui->IncreaseProgress("room");
    Ref<StageLoader> stages = StageLoader::Inst();
    stages->LoadStage(StageID.value_or(ANY_STAGE));
    // Loading that stops without being done ends the wait too, so the player still gets into the
    // scene.
    co_await Until([stages] { return stages->m_isDone || !stages->isLoad(); });
    ui->IncreaseProgress("stage");
    LoadingComplete();
}
