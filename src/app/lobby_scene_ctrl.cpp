/*
 * Builds the lobby in one long coroutine, SceneProgress, which awaits its stages one after the
 * other behind the loading screen. PlayerInfo's m_isInit decides between the full build-up, with
 * managers and lasting screens, and a short refresh; the stages after that are shared.
 * LeaveRoomBehind has to run first, since it saves m_exitReason and m_isKicked, which the music
 * and the closing message need much later. KeepWayOut runs beside all this and offers the logo if
 * the build-up stops halfway.
 */
#include "app/lobby_scene_ctrl.h"

#include "app/scene_manager.h"
#include "app/server.h"
#include "app/update_info_define.h"
#include "assets/my_asset_bundle_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/model/title_manager.h"
#include "avatar/wardrobe/saved_looks/coordination_manager.h"
#include "core/rules/custom_function_scenes.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/juke_box.h"
#include "core/sound/sound_manager.h"
#include "core/stage/stage_loader.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "core/waiting/waits.h"
#include "data/inventory/item_manager.h"
#include "diag/debug.h"
#include "events/event_hub.h"
#include "lobby/avatar/character_window_ui.h"
#include "lobby/corner/new_item_list_ui.h"
#include "lobby/login/login_ui.h"
#include "lobby/rooms/room_list_ui.h"
#include "lobby/tutorial/tutorial_checker.h"
#include "net/link/network_manager.h"
#include "net/request/net_loading.h"
#include "platform/device/culture.h"
#include "platform/device/settings.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "requests/rooms/net_component_enter_room.h"
#include "requests/user_info_types.h"
#include "room/users/user_info_room.h"
#include "shop/doors/slot_shop_package.h"
#include "social/attendance/attendance_reward_ui.h"
#include "social/challenge/daily_challenge_manager.h"
#include "social/chat/chatting_manager.h"
#include "social/couple/couple_manager.h"
#include "social/fam/fam_manager.h"
#include "social/friends/msn_manager.h"
#include "social/mail/mail_alert.h"
#include "social/mail/mail_manager.h"
#include "social/mail/mail_popup.h"
#include "social/mail/mail_system.h"
#include "social/pets/net_component_pet.h"
#include "social/quests/quest_manager.h"
#include "social/ranking/ranking_manager.h"

REFLECT(LobbySceneCtrl, SceneCtrl)

static constexpr int STEPS = 30, FIRST_VISITS_OWN_STEPS = 17;

// One step a frame keeps the loading screen moving.
static Wait BuildUpStep() {
    UIManager::Inst()->IncreaseProgress();
    return EndOfFrame();
}

// None when it is there already, as after a lost link.
template <class T>
static Ref<T> MakeOnce(const char* name = T::StaticClass().name) {
    // A null result tells the caller that the object was there before, so an Init behind "if" runs
    // for new managers only. The search goes by the object's name, not by its type.
    return Scene::Find(name) ? nullptr : Ref<T>(Scene::Create(name).template Add<T>());
}

Routine LobbySceneCtrl::SceneProgress() {
    // Lives in this coroutine's frame. When the routine ends or is given up it goes too, and that
    // is what KeepWayOut waits for.
    Lifetime buildUp;
    KeepWayOut(buildUp);
    m_loadingObjectCount = STEPS;
    UIManager::Inst()->SetProgressCount(STEPS);
    LeaveRoomBehind();
    PlayerInfo::Inst()->LobbyOptionCheck();
    // Set at the end of FetchTheRest and cleared by GotoLobby, so a lost link leads through the
    // long branch again, where MakeOnce spares the managers that are still there.
    if (PlayerInfo::Inst()->m_isInit) {
        co_await RefreshPlayer();
    } else {
        co_await MakeManagers();
        co_await MakeSocialScreens();
        co_await FetchTheRest();
    }
    co_await EnterLobbyRoom();
    co_await OpenScreens();
    co_await WaitForAvatar();
    co_await OfferTutorial();
    co_await HoldFacebookAccount();
    co_await OfferAttendance();
    // With a tutorial, OfferTutorial has already called LoadingComplete.
    if (!m_hasTutorialRun) {
        co_await BuildUpStep();
        LoadingComplete();
    }
    NetworkManager::Inst()->EnterLobby(true);
    TellWhyPlayerIsBack();
    co_await NetComponent_Pet::OfPlayer()->ReqInfo(0);
    // Comes last, so that listeners find the lobby built and the request for the pet finished.
    EventHub::EndSceneChange();
}

// A build-up that is given up has told the player, unless that message went down with the scene before.
Routine LobbySceneCtrl::KeepWayOut(Ref<Entity> buildUp) {
    // Ends in both cases, after a finished build-up and after one given up; Complete() below tells
    // them apart.
    co_await Until([buildUp] { return !buildUp; });
    co_await Seconds(1);
    if (Complete() || UIManager::Inst()->IsAsking()) co_return;
    UIManager::Inst()->Popup_OK(TextManager::GetText(TextEnum::UserinfoUpdate_Failure), 4, 10000,
                                CustomFunction::GotoLogo);
}

// ---- Coming in

void LobbySceneCtrl::LeaveRoomBehind() {
    PlayerInfo& player = *PlayerInfo::Inst();
    player.InMeetingRoom = player.InRotationRoom = player.InRankingMatchRoom = player.Polymorph = false;
    player.nowRotationMode = RotationGameMode::NONE;
    UserInfo_Room::PolymorphData.clear();
    UserInfo_Room::OriginalUserInfoData.clear();

    SceneManager& scenes = *SceneManager::Inst();
    // Taken and reset in one go, so that the next visit doesn't show the same reason again.
    m_exitReason = std::exchange(player.WaitingRoomExit, 0);
    // Covers both being sent out of a room and a lost link. In the second case m_exitReason may
    // still be 0.
    m_isKicked = m_exitReason != 0 || scenes.IsDisconneted;
    if (std::exchange(scenes.IsDisconneted, false))
        scenes.DestroyAllTempList();
    else
        scenes.ClearAllTempList();
    // A player who came back in the usual way keeps the prearranged screens. The rest undoes what
    // an interrupted room may have left: a loading sign, a stage, touch switched off.
    if (!m_isKicked) return;
    UIManager::Inst()->RemovePrearrangedUI();
    if (NetLoading::Inst()) NetLoading::Inst()->InitLoading();
    if (Ref<StageLoader> stage = Scene::FindFirst<StageLoader>()) stage->DestroyStage();
    TouchCtrl::setTouchUI(true);
}

// Without it the player is told, and goes back to the logo.
static Routine FetchLadder() {
    if (!co_await ItemManager::Fetch(USERINFO_TYPE::LADDER_INVEN, false)) co_await Abandon();
}

Routine LobbySceneCtrl::RefreshPlayer() {
    if (Server::Inst()->m_isChangeServer) {
        // The mark falls only after the update is through; one that is given up leaves it set.
        co_await CustomFunction::IUpdateServerAndEnterRoom(Object());
        Server::Inst()->m_isChangeServer = false;
    } else {
        co_await FetchLadder();
    }
    // Makes up for the steps that this visit skips: 10 in MakeManagers and 7 in MakeSocialScreens.
    // The other 13 are 3 in EnterLobbyRoom, 7 in OpenScreens and 1 each in WaitForAvatar,
    // HoldFacebookAccount and SceneProgress, 30 in all. Whoever adds or removes a BuildUpStep has
    // to adjust STEPS, and for the first two routines FIRST_VISITS_OWN_STEPS as well.
    UIManager::Inst()->IncreaseProgress(FIRST_VISITS_OWN_STEPS);
}

// ---- The first visit

Routine LobbySceneCtrl::MakeManagers() {
    PlayerInfo::Inst()->InitWaitingRoomSlot();
    PlayerInfo::Inst()->InitNetComponents();
    UIManager::Inst()->SetProgressCount(STEPS + 1);
    MakeOnce<TitleManager>();
    co_await BuildUpStep();
    if (Ref<ItemManager> items = MakeOnce<ItemManager>()) items->Init();
    co_await BuildUpStep();
    if (Ref<QuestManager> quests = MakeOnce<QuestManager>()) quests->Init();
    co_await BuildUpStep();
    MakeOnce<FamManager>();
    co_await BuildUpStep();
    MakeOnce<DailyChallengeManager>();
    co_await BuildUpStep();
    MakeOnce<CoupleManager>();
    // Server types up to RC in the enum's order also get the ping screen.
    if (UpdateInfoDefine::TYPE <= UpdateInfoDefine::ServerType::RC) co_await RequireLastingUI(UITYPE::PING);
    co_await BuildUpStep();
    // Goes by a name that differs from its class, so a search for the class name wouldn't find it.
    MakeOnce<MyAssetBundleManager>("AssetBundleManager");
    co_await BuildUpStep();
    co_await RequireLastingUI(UITYPE::COUPLE_MAIL_POPUP);
    co_await BuildUpStep();
    co_await CustomFunction::IUpdateServerAndEnterRoom(Object());
    co_await BuildUpStep();
    // Unlike the managers above, one that is already there is initialised again.
    Ref<CoordinationManager> looks = Scene::FindFirst<CoordinationManager>();
    if (looks)
        looks->Init();  // another device may have changed them since
    else
        looks = MakeOnce<CoordinationManager>();
    // There is no time limit here: the build-up goes on only when CompleteInit is set.
    co_await Until([looks] { return looks->CompleteInit; });
    co_await BuildUpStep();
}

Routine LobbySceneCtrl::MakeSocialScreens() {
    co_await RequireLastingUI(UITYPE::CHARACTER_WINDOW_LOADING);
    co_await BuildUpStep();
    // Neither a missing messenger nor a slow one stops the build-up; the outcome of the wait isn't
    // looked at.
    if (Ref<MSNManager> messenger = MSNManager::Inst()) {
        messenger->Init();
        co_await Within(LONGEST_WAIT, [messenger] { return messenger->IsInit(); });
    }
    co_await BuildUpStep();
    for (UITYPE type : {UITYPE::CHARACTERINFO, UITYPE::MAIL_ALERT, UITYPE::MAIL_SYSTEM, UITYPE::MAIL_POPUP})
        if (!UIManager::Inst()->Loaded(type)) co_await RequireLastingUI(type);  // the log-in has not got it
    // Takes components out of two of the screens that the loop above has made sure of, so it can't
    // move before it.
    MailManager::Inst()->Init(UIManager::Inst()->UIObj(UITYPE::MAIL_SYSTEM)->Get<MailSystem>(),
                              UIManager::Inst()->UIObj(UITYPE::MAIL_POPUP)->Get<MailPopup>());
    co_await BuildUpStep();
    MailAlert::Inst()->InitAlert();
    co_await BuildUpStep();
    MakeOnce<ChattingManager>();
    co_await BuildUpStep();
    co_await RequireLastingUI(UITYPE::FULLCHAT_WINDOW);
    co_await BuildUpStep();
    co_await RequireLastingUI(UITYPE::SHOUT_POPUP);
    co_await RequireLastingUI(UITYPE::BOAST_POPUP);
    co_await BuildUpStep();
}

Routine LobbySceneCtrl::FetchTheRest() {
    co_await RequireLastingUI(UITYPE::VOVIX_UI);
    co_await FetchLadder();
    co_await ItemManager::Func()->UpdateWareHouseInfo();
    // Set only when everything has been fetched. A build-up given up earlier leaves it false, and
    // the next one starts from the beginning.
    PlayerInfo::Inst()->m_isInit = true;
    co_await EndOfFrame();
}

// ---- Every visit

Routine LobbySceneCtrl::EnterLobbyRoom() {
    co_await RankingManager::Inst()->ReqExplorerRanking();
    co_await BuildUpStep();
    MailAlert::Inst()->ShowAlert();
    EventHub::ShowShoutPopup();
    co_await BuildUpStep();
    // Nothing is sent when the player already counts as being in the lobby. Otherwise the request
    // goes out and the build-up continues without waiting for the answer.
    if (Server::Inst()->m_RoomNum != NetComponent_EnterRoom::LOBBY) {
        // The member keeps the request alive until one of the two callbacks lets go of it.
        m_Enter = MakeRequest<NetComponent_EnterRoom>();
        m_Enter->SuccessCallback.Add(this, &LobbySceneCtrl::SuccessEnter);
        m_Enter->FailureCallback.Add(this, &LobbySceneCtrl::FailureEnter);
        m_Enter->SetRoom(NetComponent_EnterRoom::LOBBY, "", ENTER_TYPE::PLAYER);
        m_Enter->OnEvent();
    }
    co_await BuildUpStep();
}

void LobbySceneCtrl::SuccessEnter() {
    DEBUG::Log("방입장 성공");
    m_Enter.reset();
}

// A refusal is only logged; the build-up isn't stopped by it.
void LobbySceneCtrl::FailureEnter() {
    DEBUG::Log("방입장 실패");
    m_Enter.reset();
}

Routine LobbySceneCtrl::OpenScreens() {
    constexpr double SHOP_DOORS_LIMIT = 3;  // a door that hears nothing stays shut
    Ref<UIManager> ui = UIManager::Inst();
    // An event may put other screens in the place of the usual ones. The types are looked up once
    // here, so that loading and waiting below mean the same screen.
    const UITYPE menuBar = ui->GetEventUI(UITYPE::MENU_BAR_LOBBY), tag = ui->GetEventUI(UITYPE::LOBBY_TAG);
    const UITYPE chat = ui->GetEventUI(UITYPE::CHAT_WINDOW);
    // These four begin to load side by side; the RequireUI calls further down then wait for them
    // one by one. Waiting right here would load them in turn.
    LoadUI(chat, false);
    LoadUI(menuBar, false);
    LoadUI(ui->GetEventUI(UITYPE::ROOM_LIST), false);
    LoadUI(tag, false);
    co_await RequireUI(UITYPE::CHARACTER_WINDOW);
    // Started before the other screens are waited for, so that the avatar can get ready meanwhile;
    // WaitForAvatar looks at the same window later.
    ui->UIObj(UITYPE::CHARACTER_WINDOW)->GetInChildren<CharacterWindowUI>(true)->Rendering();
    co_await BuildUpStep();
    co_await RequireUI(chat);
    co_await BuildUpStep();
    co_await RequireUI(menuBar);
    co_await BuildUpStep();
    co_await RequireUI(ui->GetEventUI(UITYPE::ROOM_LIST));
    co_await BuildUpStep();

    // Without an answer the clock goes on as the log-in has set it.
    TimeManager::ReloadTime();
    co_await Within(Reply::LIMIT, [] { return !TimeManager::NowLoading(); });
    // RoomListUI is used from here on, which is why the room list had to be waited for above. The
    // wait ends at once when there are no doors or they aren't shown, else when they are ready or
    // after 3 seconds.
    Ref<ShopPackageSlot> doors = RoomListUI::Inst()->SetShopPackage();
    // Doors on a page that isn't turned up begin to look when it is.
    co_await Within(SHOP_DOORS_LIMIT, [doors] { return !doors || !doors->IsActive() || doors->IsInit(); });
    RoomListUI::Inst()->SetRotationMode();
    co_await BuildUpStep();
    co_await RequireUI(tag);
    Ref<NewItemListUI> newItems = Scene::FindFirst<NewItemListUI>();
    // A list that is missing, or goes away during the wait, counts as done.
    co_await Within(LONGEST_WAIT, [newItems] { return !newItems || newItems->AllIconLoaded(); });
    RoomListUI::Inst()->RefreshMenuList();
    co_await BuildUpStep();
    // The second step in a row belongs to the 7 of this routine; without it the count would end
    // one short of STEPS.
    co_await BuildUpStep();
}

// The lobby can do without an avatar that never gets dressed.
Routine LobbySceneCtrl::WaitForAvatar() {
    constexpr double PATIENCE = 60;
    Ref<CharacterWindowUI> view =
        UIManager::Inst()->UIObj(UITYPE::CHARACTER_WINDOW)->GetInChildren<CharacterWindowUI>();
    // Running out of time only logs what is still loading. A window that is gone ends the wait as
    // well.
    if (!co_await Within(PATIENCE, [view] { return !view || !view->NowLoading(); }))
        Log::Error("{}", view->GetLoadingCheck());
    co_await BuildUpStep();
}

// ---- What greets the player

Routine LobbySceneCtrl::OfferTutorial() {
    // One mark per player and device: uid 123 gives "Tutorial123", so another account on the same
    // phone has its own first visit.
    std::string key = fmt::format("Tutorial{}", PlayerInfo::Inst()->m_UID);
    bool isFirstVisit = !Settings::Has(key);
    // Written before the tutorial begins, so leaving it halfway doesn't bring it back. The mark is
    // also set when the quest isn't open, and then this device doesn't offer it later.
    if (isFirstVisit) Settings::SetInt(key, 1);
    m_hasTutorialRun = isFirstVisit && QuestManager::Inst()->IsOpen(QuestID::BUBBLE_LESSON);
    if (!m_hasTutorialRun) {
        UpdateMusic(m_isKicked);
        co_return;
    }
    Ref<TutorialChecker> starter = Scene::Create("TutorialChecker").Add<TutorialChecker>();
    AddObj(starter->Object());
    // The loading screen has to go before the tutorial can be played. m_hasTutorialRun keeps
    // SceneProgress from finishing the loading a second time.
    LoadingComplete();
    co_await starter->CheckStart();
}

// The shop has let the jukebox play on, or stay silent.
void LobbySceneCtrl::UpdateMusic(bool isKicked) {
    JukeBox* box = SoundManager::JukeBox();
    // After an ordinary visit to the shop a silent jukebox stays silent; from any other scene, or
    // after a kick or a lost link, it is turned on.
    if (box && !box->IsTurnOn() && (SceneManager::PreScene() != SCENE::SHOP || isKicked)) box->TurnOn();
}

// A build without that sign-in makes its players move their account first.
Routine LobbySceneCtrl::HoldFacebookAccount() {
    // Reads the platform anew at each call, since AccountChanger::Close changes it while the wait
    // below is running.
    auto isFacebook = [] { return Culture::EqualsIgnoreCase(PlayerInfo::Inst()->m_LoginPlatform, "facebook"); };
    if (!LoginUI::m_isFaceBookActive && isFacebook()) {
        // Touch and a finished loading screen are needed here, or the player couldn't get at the
        // warning to link the account.
        TouchCtrl::setTouchUI(true);
        UIManager::Inst()->WarningWindow(UIManager::CONSTRUCTION);
        LoadingComplete();
        // Has no time limit: the greeting and the rest of SceneProgress wait until the account has
        // moved.
        co_await Until([isFacebook] { return !isFacebook(); });
    }
    co_await BuildUpStep();
}

Routine LobbySceneCtrl::OfferAttendance() {
    if (AttendanceRewardUI::WasShownToday()) co_return;
    // Held until this routine ends, so that no touch reaches the lobby while the attendance screen
    // is loading.
    Busy noTouch = Busy::NoTouch();
    co_await LoadScreen(UITYPE::ATTENDANCE_REWORD, ScreenLife::Lasting);
}

void LobbySceneCtrl::TellWhyPlayerIsBack() {
    // 0 means there is nothing to tell, as after a lost link alone. 1 is a kick from the room; any
    // other number gives the general error text.
    if (m_exitReason == 0) return;
    UIManager::Inst()->Popup_Message(m_exitReason == 1 ? TextEnum::WaitingRoom_Msg_Kicked : TextEnum::UnKnown_Error);
}
