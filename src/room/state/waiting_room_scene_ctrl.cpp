/*
 * Builds the waiting room step by step while the loading bar is up, and takes it down again when
 * the scene is left. SceneProgress is one long coroutine: each step waits for its stage, screen or
 * server answer before the next begins, and Finish then switches the room to normal running. The
 * order matters, because m_notify, m_state and m_users are filled on the way and later steps use
 * them unchecked. A delayed call to TimeChecker watches over the build-up until Finish cancels it.
 * DestroyScene may come before the build-up is through.
 */
#include "room/state/waiting_room_scene_ctrl.h"

#include "app/player_prefs_manager.h"
#include "app/scene_manager.h"
#include "app/server.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/custom_function_scenes.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/juke_box.h"
#include "core/sound/sound_manager.h"
#include "core/stage/stage_loader.h"
#include "core/texts/text_enum.h"
#include "core/time/time_manager.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "net/request/reply.h"
#include "platform/device/settings.h"
#include "platform/scene/log.h"
#include "platform/stage/camera_effect.h"
#include "platform/template/templates.h"
#include "play/result/game_result.h"
#include "requests/rooms/net_scenario_waiting_room_notify.h"
#include "room/emotes/action_items/action_item_manager.h"
#include "room/emotes/emotion_manager.h"
#include "room/info/game_info_bar.h"
#include "room/menu/menu_bar_waitingroom.h"
#include "room/rotation/rotation_room_ui.h"
#include "room/start/net_waiting_room.h"
#include "room/start/start_button_ui.h"
#include "room/state/remembered_room.h"
#include "room/state/waitingroom_state.h"
#include "room/users/ride_seats.h"
#include "room/users/user_info_room.h"
#include "social/mail/mail_alert.h"

// TimeChecker is listed here because CallLater and CancelCalls name it by string, so a new name
// has to be changed in all those places together.
REFLECT(WaitingRoomSceneCtrl, SceneCtrl, METHODS(TimeChecker))

static bool HasRoomKindBoard() {
    // Asked twice, first to load the board and then in Finish to hand the screens to it. Both
    // answers must agree, since HandScreensToBoard uses the board unchecked.
    return PlayerInfo::Inst()->IsAnonymousMode() || PlayerInfo::Inst()->InRankingMatchRoom;
}

template <class T>
T& WaitingRoomSceneCtrl::MakeObject(const char* name) {
    SceneObject& object = Scene::Create(name);
    AddObj(object);
    return object.Add<T>();
}

Routine WaitingRoomSceneCtrl::SceneProgress() {
    Ref<UIManager> ui = UIManager::Inst();
    ActionItemManager::Init();
    CallLater("TimeChecker", CHECK_TIME);
    // Must equal the sum of all steps below: seven single ones and two of 2 in the last loop, 7 +
    // 4 = 11. Whoever adds or drops an IncreaseProgress has to change it too.
    m_loadingObjectCount = 11;
    ui->SetProgressCount(m_loadingObjectCount);
    for (Ref<GrayscaleEffect> effect : Scene::FindAll<GrayscaleEffect>()) Scene::Destroy(effect);
    if (!SceneManager::IsPreScene_Ingame() && SceneManager::PreScene() != SCENE::SHOP)
        PlayerInfo::Inst()->ResetExplorerRanker();
    // Comes before the board, because LoadRoomKindBoard already sends its request through
    // m_notify.
    m_notify = MakeObject<NetScenario_WaitingRoomNotify>("WaitingRoom_Notify");
    if (HasRoomKindBoard()) co_await LoadRoomKindBoard();
    co_await WaitForResultScreen();

    ui->IncreaseProgress();
    SilenceJukeBox();
    co_await LoadStage();

    ui->IncreaseProgress();
    AddObj(Templates::Create("Dummy/Walking_Zone"));
    Ref<SceneObject> camera = Templates::Create("Camera/WaitingRoom_Camera");
    camera->SetName("Main Camera");
    AddObj(camera);
    co_await RequireUI(UITYPE::SLOT_SIDE);

    ui->IncreaseProgress();
    // From here on a start of the game can be heard. Waitingroom_State keeps it until Finish calls
    // SetSceneLoadingComplete.
    m_state = MakeObject<Waitingroom_State>("Waitingroom_State");
    m_users = MakeObject<UserInfo_Room>("RoomUserInfo");
    MakeObject<Net_WaitingRoom>("Net_WaitingRoom");  // already now, so that no start goes unheard
    // The screens loaded after this find an option in m_state.
    co_await WaitForOption();

    ui->IncreaseProgress();
    co_await RequireUI(UITYPE::CHATWINDOW_WAITINGROOM);
    ui->IncreaseProgress();
    co_await RequireUI(UITYPE::MODE_SETTING);
    ui->IncreaseProgress();
    co_await RequireUI(UITYPE::START_BUTTON);
    co_await RequireUI(UITYPE::JOYSTICK);
    co_await RequireUI(UITYPE::EMOTION);
    ui->IncreaseProgress();
    co_await RequireUI(UITYPE::MENU_BAR_WAITINGROOM);

    // The avatars get a moment to dress.
    for (int pause = 0; pause < 2; ++pause) {
        ui->IncreaseProgress(2);
        co_await Seconds(0.5);
    }
    Finish();
}

// Puts one of three components on the same screen object; a meeting room is tested first, and what
// is neither meeting nor rotation gets the ranking board.
Routine WaitingRoomSceneCtrl::LoadRoomKindBoard() {
    co_await RequireUI(UITYPE::ROTATION_ROOM_UI);
    SceneObject& board = *UIManager::Inst()->UIObj(UITYPE::ROTATION_ROOM_UI);
    if (PlayerInfo::Inst()->InMeetingRoom)
        board.Add<MeetingRoomUI>();
    else if (PlayerInfo::Inst()->InRotationRoom)
        board.Add<RotationRoomUI>();
    else
        board.Add<RankingMatchRoomUI>();
    if (PlayerInfo::Inst()->IsAnonymousMode()) co_return;
    // With CreateRoom at 1 nothing is requested. Instead the requests that m_notify has already
    // gathered are passed on, now that the board is there.
    if (Settings::GetInt("CreateRoom") != 1) {
        m_notify->RequestRankingRoomTime();
        co_return;
    }
    std::vector<uint32_t> askers = m_notify->GetRequestRankingRoomTimeUserList();
    if (!askers.empty()) EventHub::ReceiveRequestRankingRoomTime(askers);
}

Routine WaitingRoomSceneCtrl::WaitForResultScreen() {
    if (PlayerInfo::Inst()->m_EnterType != ENTER_TYPE::PLAYER) co_return;
    // The outcome is not looked at, so the build-up goes on after LONGEST_WAIT even if the result
    // screen still wants to wait. Without a result screen it goes on at once.
    co_await Within(LONGEST_WAIT, [result = GameResult::Shown()] { return !result || !result->m_Wait(); });
}

// There are three outcomes: a room without songs gets the box switched on, a room with songs gets
// it switched off, and a room with songs that is entered from a game leaves it as it is.
void WaitingRoomSceneCtrl::SilenceJukeBox() const {
    RotationGameMode rotation = PlayerInfo::Inst()->nowRotationMode;
    bool hasNoSongs = Server::Inst()->currentServer() == ServerType::Quiz || rotation == RotationGameMode::DICE ||
                      rotation == RotationGameMode::YUT;
    JukeBox& box = *SoundManager::JukeBox();
    if (hasNoSongs && !box.IsTurnOn()) box.TurnOn();  // a room with songs of its own has switched it off
    if (!hasNoSongs && !SceneManager::IsPreScene_Ingame()) box.TurnOff();
}

Routine WaitingRoomSceneCtrl::LoadStage() {
    Ref<StageLoader> stages = StageLoader::Inst();
    while (true) {
        stages->LoadWaitingroom(0);
        // A next waiting room other than 0 without m_isDone counts as a failed load. If both hold,
        // the load counts as done.
        co_await Until([stages] { return stages->m_isDone || stages->GetNextWaitingRoom() != 0; });
        if (stages->m_isDone) co_return;
        co_await OfferRetry(TextEnum::WaitingRoom_StageFailed);
    }
}

Routine WaitingRoomSceneCtrl::WaitForOption() {
    while (true) {
        // Sends the request for the option anew on every round; the wait then watches m_isLoad for
        // at most Reply::LIMIT.
        m_state->Init();
        if (co_await Within(Reply::LIMIT, [this] { return m_state->m_isLoad; })) co_return;
        co_await OfferRetry(TextEnum::WaitingRoom_NoAnswer);
    }
}

// Callers take a return as a yes and simply loop. A no leads to the logo and gives up the build-up
// here.
Routine WaitingRoomSceneCtrl::OfferRetry(TextEnum question) {
    CancelCalls("TimeChecker");  // the player's own time is nothing to report
    if (!co_await AskYesOrNo(question)) {
        CustomFunction::GotoLogo();
        co_await Abandon();
    }
    // The full CHECK_TIME starts again: if a step fails after 170 seconds, the next try still has
    // 180.
    CallLater("TimeChecker", CHECK_TIME);
}

// Runs in one go without waiting. A start that was kept is launched a frame after
// SetSceneLoadingComplete, so the remaining lines are done before it.
void WaitingRoomSceneCtrl::Finish() {
    EventHub::EndSceneChange();
    TimeManager::Inst()->Waitingroom();
    m_users->CharInfoRefresh();
    if (HasRoomKindBoard()) HandScreensToBoard();
    m_state->m_isReqDualRideInfo = true;
    EmotionManager::Inst()->SendDualRideInfo();
    m_state->SetSceneLoadingComplete();
    WelcomeBack();
    if (UserInfo_Room::PolymorphData.empty()) m_notify->ReqRefreshRoomData();
    LoadingComplete();

    // The text lies in the player's settings, so it is emptied once shown; otherwise it would come
    // up again in the next room.
    if (std::string whale = PlayerPrefsManager::GetWhaleResultMsg(); !whale.empty()) {
        EventHub::SystemMessage(whale);
        PlayerPrefsManager::SetWhaleResultMsg("");
    }
    m_users->ShowVvipEffect();
    CancelCalls("TimeChecker");
    if (MailAlert::Inst()) MailAlert::Inst()->ShowAlert();
}

// A game may have begun while the player was in the shop.
void WaitingRoomSceneCtrl::WelcomeBack() const {
    // A reference, so that the reset below reaches the stored flag. WaitingRoomState is a
    // different type from the Waitingroom_State in m_state.
    bool& runsWithoutPlayer = WaitingRoomState::Inst()->runsWithoutPlayer;
    if (SceneManager::PreScene() != SCENE::SHOP)
        runsWithoutPlayer = false;
    else if (m_state->IsPlayerReady())  // nobody goes shopping ready: the answer tells the player, who may leave then
        StartButtonUI::Inst()->TakeReadyBack();
    else if (runsWithoutPlayer)
        UIManager::Inst()->Popup_Message(TextEnum::Popup_Room_NotWaitingRoom);
}

// Such rooms choose and start by themselves.
void WaitingRoomSceneCtrl::HandScreensToBoard() const {
    Ref<UIManager> ui = UIManager::Inst();
    // Relies on finding whichever of the three boards was added under this one type.
    Ref<RotationRoomUI> board = ui->UIObj(UITYPE::ROTATION_ROOM_UI)->Get<RotationRoomUI>();
    board->m_startButton = StartButtonUI::Inst();
    board->m_menuBar = MenuBar_Waitingroom::Inst();
    ui->UIObj(UITYPE::CHATWINDOW_WAITINGROOM)->GetInChildren<GameInfoBar>(true)->Object().SetActive(false);
    // The screens are only hidden, not removed, as the board goes on using the start button and
    // the menu bar.
    for (UITYPE screen : {UITYPE::SLOT_SIDE, UITYPE::MODE_SETTING, UITYPE::START_BUTTON, UITYPE::MENU_BAR_WAITINGROOM})
        if (ui->Loaded(screen)) ui->UIObj(screen)->SetActive(false);
}

// Only writes to the log; the build-up itself keeps running.
void WaitingRoomSceneCtrl::TimeChecker() {
    Log::Error("WaitingRoomSceneCtrl.TimeChecker() : {}", UIManager::Inst()->GetProgressCount());
}

void WaitingRoomSceneCtrl::DestroyScene() {
    ActionItemManager::Clear();
    // There is no state yet if the scene is left early, for example after a no to the retry in
    // LoadStage.
    if (m_state) RememberNames();
    // For the others, who would stay seated while the look changes in the shop.
    if (Ref<EmotionManager> emotes = EmotionManager::Inst()) emotes->SendDualRide_Unload(0);
    SceneCtrl::DestroyScene();
    SoundManager::Inst()->RandomPlay_End();
    StageLoader::Inst()->DestroyStage();
    // The result screen can still be loaded, because WaitForResultScreen only waits for it and
    // never closes it.
    if (UIManager::Inst()->Loaded(UITYPE::GAMERESULT)) {
        if (MailAlert::Inst()) MailAlert::Inst()->ShowAlert();
        SceneManager::Inst()->RemoveUI_AddScene(UITYPE::GAMERESULT);
        UIManager::Inst()->Remove(UITYPE::GAMERESULT);
    }
    // The seats come as pointers, so the zeros land in PlayerInfo itself.
    for (uint32_t* seat : SeatsOf(*PlayerInfo::Inst())) *seat = 0;
}

// For windows that offer the room's members while the player is in the shop.
void WaitingRoomSceneCtrl::RememberNames() const {
    // Players come first, then spectators, without the local player: two players, one of them
    // local, and one spectator give two names. The old list is replaced whole, so being alone
    // leaves it empty.
    std::vector<std::string> names;
    for (const auto* users : {&m_state->m_UserDic, &m_state->m_ObserverDic})
        for (const auto& [uid, user] : *users)
            if (!user->IsPlayer()) names.push_back(user->NickName());
    PlayerInfo::Inst()->m_userNameListInRoom = std::move(names);
}
