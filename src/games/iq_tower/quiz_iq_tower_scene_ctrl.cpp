/*
 * Builds the visit in an order where later steps need the earlier ones. LoadStage finds
 * iqtowerMgr, CreateCharacter hands it the player's avatar, and then the screen and the manager
 * are given to each other. LoadingComplete comes after all of this, once the companions have been
 * created.
 */
#include "games/iq_tower/quiz_iq_tower_scene_ctrl.h"

#include "app/scene_manager.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/custom_function_looks.h"
#include "core/rules/custom_function_scenes.h"
#include "core/screens/ui_manager.h"
#include "core/waiting/waits.h"
#include "games/common/game_place.h"
#include "games/iq_tower/hud/iq_tower_ui.h"
#include "games/iq_tower/iq_tower_manager.h"
#include "platform/scene/scene.h"
#include "social/mail/mail_alert.h"

REFLECT(IQTowerConnectButton, Component, METHODS(OnClickIQTower))
REFLECT(Quiz_IQTowerSceneCtrl, SceneCtrl)

void IQTowerConnectButton::OnClickIQTower() {
    SceneManager::Inst()->LoadScene(SCENE::QUIZ_IQTOWER, true, false);
}

Routine Quiz_IQTowerSceneCtrl::SceneProgress() {
    constexpr int COMPANIONS = 12, STEPS = COMPANIONS + 5;
    Ref<UIManager> ui = UIManager::Inst();
    if (MailAlert::Inst()) MailAlert::Inst()->HideAlert();
    ui->SetProgressCount(STEPS);
    co_await LoadStage();
    co_await CreateCharacter();
    ui->IncreaseProgress("stage");
    co_await RequireUI(UITYPE::PLAYLIST_CONTROLLER);
    ui->IncreaseProgress("music");
    co_await RequireUI(UITYPE::IQTOWER_UI);
    auto screen = ui->UIObj(UITYPE::IQTOWER_UI)->GetInChildren<IQTowerUI>(true);
    screen->Initialize(iqtowerMgr);
    ui->IncreaseProgress("screen");
    co_await iqtowerMgr->Initialize(screen, COMPANIONS);
    ui->IncreaseProgress("companions");
    co_await Seconds(0.5);
    LoadingComplete();
}

Routine Quiz_IQTowerSceneCtrl::LoadStage() {
    Ref<SceneObject> stage = co_await LoadPlace(GamePlace::IqTower);
    AddObj(stage);
    if (stage) iqtowerMgr = stage->GetInChildren<IQTowerManager>(true);
    // SceneProgress uses iqtowerMgr unchecked after this, so a failure must not lead back there:
    // that path ends on Abandon, not on a co_return.
    if (iqtowerMgr) co_return;
    co_await NextFrame();  // a scene that has just begun closes all popups
    co_await TellAndWait(TextEnum::UnKnown_Error);
    CustomFunction::GotoLobby();
    co_await Abandon();
}

Routine Quiz_IQTowerSceneCtrl::CreateCharacter() {
    std::shared_ptr<UserInfo> user = PlayerInfo::Inst()->GetUserInfo();
    SceneObject& avatar = Scene::Create(user->NickName());
    AddObj(avatar);
    CharInfo& looks = avatar.Add<CharInfo>();
    Ref<CharCtrl> mover = avatar.Add<CharCtrl>();
    CustomFunction::InputCharInfo(looks, *user, true, false);
    // The outcome isn't looked at: if the looks are still loading after LONGEST_WAIT, the avatar
    // takes its place all the same and the visit goes on.
    co_await Within(LONGEST_WAIT, [body = Ref(looks)] { return !body->NowLoading(); });
    iqtowerMgr->SetCharcter(mover);
}
