/*
 * Changes scenes in two steps. LoadScene checks the request, stops the present controller and puts
 * up the loading screen if one is wanted; a routine then waits until that screen is ready,
 * destroys the old scene and calls Load, which makes and starts the new controller. LoadingCheck
 * waits for that controller to complete and closes the loading screen. m_NowScene and m_SceneCtrl
 * lead to the present controller, and the calls that add or remove things pass through NowCtrl to
 * it.
 */
#include "app/scene_manager.h"

#include "app/log_tracer.h"
#include "app/scene_list.h"
#include "assets/my_asset_bundle_manager.h"
#include "assets/season_bg_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/background_types.h"
#include "core/screens/loading_process.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_manager.h"
#include "core/time/yielders.h"
#include "diag/debug.h"
#include "events/event_hub.h"
#include "platform/device/device.h"
#include "platform/device/settings.h"
#include "platform/scene/log.h"
#include "platform/ui/sprite.h"
#include "play/row/mode_row.h"
#include "room/menu/menu_bar_waitingroom.h"
#include "room/state/remembered_room.h"
#include "social/mail/mail_alert.h"

REFLECT(SceneManager, Component)

constinit Ref<SceneManager> SceneManager::m_instance;

// A scene without a row is no party game, which is why CheckIngame also holds for NONE.
bool SceneManager::IsPartyGame(SCENE scene) {
    const SceneEntry* entry = SceneEntry::Find(scene);
    return entry && entry->isPartyGame;
}

int SceneManager::GameMode() {
    return Settings::GetInt("GameMode");
}

void SceneManager::OnCreate() {
    Device::SetRunInBackground(true);
    Device::SetTargetFrameRate(60);
    m_instance = this;
    // Both must be found before the first LoadScene, because SetUIBG uses them without a test.
    m_BG = Scene::Find("BG")->Get<TextureWidget>();
    m_BGCam = Scene::Find("BGCam");
    LoadScene(SCENE::LOGIN, false, false);
}

void SceneManager::OnDisable() {
    SeasonBGManager::UnloadImage();
}

// ---- From one scene to the next

bool SceneManager::IsHeld() {
    return MailAlert::Inst() && MailAlert::Inst()->inviteProcess();
}

void SceneManager::LoadScene(SCENE scene, bool isLoading, bool Duplication) {
    if (IsHeld()) return;
    const SceneEntry* entry = SceneEntry::Find(scene);
    // Tested before anything is touched, so a refused call leaves the present scene running. Load
    // relies on this and looks up the entry and the class without testing again.
    if (!entry || !ClassInfo::Find(entry->controller)) {
        Log::Error("SCENE::{} has no controller in src/app/scene_list.cpp", EnumName(scene));
        return;
    }
    Ref<UIManager> ui = UIManager::Inst();
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    if (scene == SCENE::LOBBY && WaitingRoomState::Present()) WaitingRoomState::Inst()->iWaitingroomID = 0;
    // The lobby is always plain, the waiting room unless the player is in a ranking match room.
    // Without a PlayerInfo the waiting room counts as plain.
    bool isPlain = scene == SCENE::LOBBY || (scene == SCENE::WAITINGROOM && !(player && player->InRankingMatchRoom));
    if (ui && isPlain) ui->SetLoadingBg(BGType::None);
    if (m_LogTracer) m_LogTracer->m_isSended = false;
    // Has to come before the routines below are started, since it also stops the manager's own. A
    // load that was still waiting is dropped this way, and an earlier LoadingCheck can't close the
    // new loading screen.
    StopScene();
    // m_NowScene is still the scene being left; Load changes it later. The game's result is
    // therefore cleared on the way out of the waiting room, not on the way in.
    if (m_NowScene == SCENE::WAITINGROOM) {
        if (MenuBar_Waitingroom::IsUIHidden()) MenuBar_Waitingroom::Inst()->RestoreUI();
        if (player) player->isGameWin = false, player->inGameScore = 0;
    }
    if (isLoading && ui) {
        // Without a loading screen so far, the other routine puts it up itself, whatever
        // Duplication says.
        if (!ui->LoadingProgress()) {
            WaitingForPreLoadedUI(scene);
            return;
        }
        if (!Duplication) ui->Loading(true);
    }
    WaitingLoadingScreen(scene, isLoading);
}

// The old scene stays until the loading screen covers it.
Routine SceneManager::WaitingLoadingScreen(SCENE scene, bool isLoading) {
    // A missing UIManager counts as ready, so that a scene can load before there is one.
    co_await Until([] { return !UIManager::Inst() || !UIManager::Inst()->IsTextureLoading(); });
    DestroyScenes();
    Load(scene, isLoading);
}

// The first loading screen of a run fetches its picture first.
Routine SceneManager::WaitingForPreLoadedUI(SCENE scene) {
    UIManager::Inst()->Loading(true);
    auto isReady = [] {
        // Asked anew each time, because there was no screen yet when the routine was started.
        Ref<LoadingProcess> screen = UIManager::Inst()->LoadingProgress();
        return !UIManager::Inst()->IsTextureLoading() && (!screen || screen->CompleteNoticeTexture());
    };
    while (!isReady()) co_await Yielders::EndOfFrame();
    DestroyScenes();
    Load(scene, true);
}

void SceneManager::StopScene() {
    Ref<SceneCtrl> controller = NowCtrl();
    if (!controller) return;
    controller->StopScene();
    StopRoutines();
}

void SceneManager::DestroyScenes() {
    // The map is emptied before the first controller goes. Meanwhile IsBetweenScenes is true, and
    // whatever a DestroyScene asks of the manager through NowCtrl finds no controller and does
    // nothing, instead of changing the list that is being walked.
    for (auto& [scene, controller] : std::exchange(m_SceneCtrl, {})) {
        if (!controller) continue;
        controller->DestroyScene();
        Scene::Destroy(&controller->Object());
        Yielders::ClearSecond();
    }
    if (UIManager::Inst()) UIManager::Inst()->SetClickButton(nullptr);
}

void SceneManager::Load(SCENE scene, bool isLoading) {
    // What it says of a full device would lie over each new scene, and end the game.
    if (MyAssetBundleManager::Inst()) MyAssetBundleManager::Inst()->SaveFile(false);
    // From LOGIN to LOBBY, m_PreScene becomes LOGIN and m_NowScene LOBBY. This comes before the
    // controller starts, which may ask for either.
    m_PreScene = std::exchange(m_NowScene, scene);
    // Whoever is called away from a game hears no end of it.
    if (IsMenu(scene) && std::exchange(UIManager::IngamePlaying, false)) {
        // The exchange has cleared the flag, so this happens once per game. On the way to a scene
        // that isn't a menu the flag is left alone.
        IsEndIngame = true;
        EventHub::ShowShoutPopup();
    }
    if (Ref<SoundManager> sound = SoundManager::Inst()) {
        sound->BGMVolume(1);
        sound->ChangeSound(scene);
    }

    const SceneEntry& entry = *SceneEntry::Find(scene);
    // INGAME_FIGURE_CLASSIC, for one, gets an object "FigureGrandprix_ClassicSceneCtrl" that
    // carries the class Figure_ClassicSceneCtrl.
    SceneObject& object = Scene::Create(entry.object ? entry.object : entry.controller);
    // The cast is not checked: each class named in the table must derive from SceneCtrl.
    auto& controller = static_cast<SceneCtrl&>(object.Add(*ClassInfo::Find(entry.controller)));
    SetUIBG(entry);
    // Entered before it starts, so that what the controller adds through the manager while it
    // builds already reaches it.
    m_SceneCtrl[scene] = controller;
    controller.StartScene();
    if (UIManager::Inst()) UIManager::Inst()->AllPopupClose();
    // The request stays set until CloseLoading. If this scene is replaced before it is ready, the
    // next one gets the popup.
    if (m_isSetPopup) controller.SetPopup(m_PopupType, m_PopupText);
    LoadingCheck(controller, isLoading);

    bool isWatching = PlayerInfo::Inst() && PlayerInfo::Inst()->m_EnterType == ENTER_TYPE::OBSERVER;
    bool hasKeyNotes = CheckIngame(scene) && ModeRow::PlayedIn(scene).buildUp.hasKeyNotes;
    // Goes through the new controller, so the button is taken down with the scene.
    if (isWatching && hasKeyNotes) CreateUI_AddScene(UITYPE::SET_VISIBLE_KEYNOTEBUTTON);
}

Routine SceneManager::LoadingCheck(Ref<SceneCtrl> controller, bool useLoading) {
    // A controller counts as complete until it is started, so this must follow StartScene. The
    // wait also ends if the controller is destroyed.
    co_await Until([controller] { return !controller || controller->Complete(); });
    if (useLoading) CloseLoading();
}

void SceneManager::CloseLoading() {
    m_isSetPopup = false;
    if (UIManager::Inst()) UIManager::Inst()->Loading(false);
}

// Kept here because the next controller doesn't exist yet. A later call replaces an earlier one.
void SceneManager::SetPopup(POPUPTYPE type, TextEnum text) {
    m_isSetPopup = true;
    m_PopupType = type;
    m_PopupText = text;
}

// The new picture is set before the old one is unloaded, so the widget no longer holds what goes.
// Login leaves the background camera as it was; Default turns it on and None turns it off.
void SceneManager::SetUIBG(const SceneEntry& entry) {
    using Background = SceneEntry::Background;
    if (entry.background == Background::Login) {
        m_BG->SetTexture(SeasonBGManager::LoadLoginBackground());
    } else if (entry.background == Background::Default) {
        m_BG->SetTexture(SeasonBGManager::LoadDefaultBackground());
        m_BG->SetSize(1280, 720);
    } else {
        m_BG->SetTexture(nullptr);
    }
    if (entry.background != Background::Login) {
        m_BGCam->SetActive(entry.background == Background::Default);
        SeasonBGManager::UnloadLoginBackground();
    }
    if (entry.background != Background::Default) SeasonBGManager::UnloadDefaultBackground();
}

// Destroys the objects, where ClearAllTempList only forgets them. Those already gone are skipped.
void SceneManager::DestroyAllTempList() {
    for (const Ref<SceneObject>& object : std::exchange(m_TempList, {}))
        if (object) Scene::Destroy(object.Get());
}

// ---- The present scene's controller

Ref<SceneCtrl> SceneManager::NowCtrl() const {
    // Finds nothing between two scenes, or after SetNowScene has named a scene that was not loaded
    // here.
    auto found = m_SceneCtrl.find(m_NowScene);
    if (found != m_SceneCtrl.end() && found->second) return found->second.Get();
    DEBUG::Log("현재씬의 컨트롤을 찾을수 없습니다");
    return nullptr;
}

// Also false between two scenes, when there is no controller; IsBetweenScenes tells that case.
bool SceneManager::Loading() const {
    Ref<SceneCtrl> controller = NowCtrl();
    return controller && !controller->Complete();
}

void SceneManager::GameObject_AddScene(Ref<SceneObject> obj) {
    if (Ref<SceneCtrl> controller = NowCtrl()) controller->AddObj(obj);
}

void SceneManager::GameObject_RemoveScene(Ref<SceneObject> obj) {
    if (Ref<SceneCtrl> controller = NowCtrl()) controller->RemoveObj(obj);
}

void SceneManager::CreateUI_AddScene(UITYPE type, bool blockTouch) {
    if (Ref<SceneCtrl> controller = NowCtrl()) controller->LoadUI(type, blockTouch);
}

void SceneManager::RemoveUI_AddScene(UITYPE type) {
    if (Ref<SceneCtrl> controller = NowCtrl()) controller->RemoveUI(type);
}

void SceneManager::CreatePopup_AddScene(UITYPE type) {
    if (Ref<SceneCtrl> controller = NowCtrl()) controller->LoadPopup(type);
}

void SceneManager::RemovePopup_AddScene(UITYPE type) {
    if (Ref<SceneCtrl> controller = NowCtrl()) controller->RemovePopup(type);
}

void SceneManager::LoadedUI_AddScene(UITYPE type) {
    if (Ref<SceneCtrl> controller = NowCtrl()) controller->AddUI(type);
}
