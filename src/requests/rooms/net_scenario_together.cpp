/*
 * Brings the player to somebody else's room, or to the lobby, on this server or another. Follow
 * first asks where a named player is, while GotoMine is given the place; both lead to Goto, which
 * reads the target from the members. Goto changes the server or leaves the room, then opens the
 * lobby or lets Arrive try the room. The ways out pass through End, which destroys the whole
 * object, so one object serves one journey.
 */
#include "requests/rooms/net_scenario_together.h"

#include "app/scene_manager.h"
#include "app/server.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_scenes.h"
#include "core/rules/game_mode.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/sound/juke_box.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "lobby/rooms/room_list_ui.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "requests/feedback.h"
#include "requests/rooms/net_component_enter_room.h"
#include "requests/rooms/net_component_together.h"
#include "room/state/waitingroom_state.h"
#include "room/users/user_info_room.h"

REFLECT(NetScenario_Together, RoomJourney)

static bool IsPresentServer(uint32_t uid) {
    return Server::Inst()->m_NowServer && Server::Inst()->m_NowServer->UID == uid;
}

bool NetScenario_Together::MayLeaveToFollow() {
    return !PlayerInfo::Inst()->IsAnonymousMode() && !PlayerInfo::Inst()->InRankingMatchRoom;
}

// After a lost link the player goes another way. Without the event this one would go on beside it, or stay for ever.
void NetScenario_Together::OnCreate() {
    EventHub::OnGotoLobby_Func.Add(this, &NetScenario_Together::End);
    // Remembered so that Goto can tell a journey begun during a game from one that a game has
    // overtaken.
    m_isFromGame = UIManager::IngamePlaying;
}

void NetScenario_Together::End() {
    GotoLobby = false;
    Scene::Destroy(&Object());
}

Routine NetScenario_Together::Follow(std::string nickname) {
    Busy noTouch = Busy::NoTouch();
    m_Together = MakeRequest<NetComponent_Together>();
    m_Together->m_TagetName = nickname;
    bool isFound = co_await m_Together->WaitComplete();
    // Touches have to be free again here: the question below needs them, and Goto waits until
    // IsSettled finds them enabled.
    noTouch.End();
    if (!isFound && m_Together->IsAnswered) Feedback::Message(TextEnum::Together_NotLoginUser);
    if (!isFound || !MayGoTo(m_Together->Server_UID)) co_return End();
    bool isInLobby = m_Together->RoomNum == NetComponent_EnterRoom::LOBBY;
    if (isInLobby && !co_await AskYesOrNo(TextEnum::Together_AskGotoLobby)) co_return End();
    GotoMine(m_Together->Server_UID, m_Together->RoomNum, "");
}

// After the shop the lobby leaves the jukebox as it is, and a room's visitor comes with a silent one.
static void OpenLobbyScene() {
    if (!SoundManager::JukeBox()->IsTurnOn()) SoundManager::JukeBox()->TurnOn();
    SceneManager::Inst()->LoadScene(SCENE::LOBBY, true, false);
}

// Tells the player why not.
bool NetScenario_Together::MayGoTo(uint32_t serverUID) const {
    constexpr int HIGHEST_NOVICE = 5;
    // Servers 100 to 199 are for novices: level 5 may go to server 150, level 6 may not.
    bool isForNovices = serverUID >= 100 && serverUID <= 199;
    std::shared_ptr<ServerInfo> server = Server::Inst()->GetServer(serverUID);
    // The first reason that applies is the one told. A full server is no obstacle when the player
    // is on it already, as he needs no new place there.
    if (isForNovices && PlayerInfo::Inst()->m_Level > HIGHEST_NOVICE)
        Feedback::Message(TextEnum::Server_Error_Novice);
    else if (!server)
        Feedback::Message(TextEnum::Together_NotLoginUser);
    else if (server->UserCount >= FULL_SERVER && !IsPresentServer(serverUID))
        UIManager::Inst()->Popup_OK(TextEnum::Server_Full);
    else
        return true;
    return false;
}

void NetScenario_Together::GotoMine(uint32_t serverUID, int roomNumber, const std::string& password, Arrival callback) {
    ServerUID = serverUID;
    RoomNum = roomNumber;
    Password = password;
    callbackResult = std::move(callback);
    Goto();
}

static bool HasPutUpPrize() {
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    return room && room->IsMaster() && room->m_SelectMode() == GAMEMODE::ROOM_PUNCHING;
}

// Whatever leads elsewhere lets no touch through on its way.
static bool IsSettled() {
    return TouchCtrl::EnableUI() && !SceneManager::Inst()->Loading();
}

Routine NetScenario_Together::Goto() {
    // An invitation may be accepted while the player is on another way, and two at once would end nowhere.
    co_await Within(4 * LONGEST_WAIT, IsSettled);
    if (UIManager::IngamePlaying && !m_isFromGame) co_return End();  // it has begun since, perhaps for a stake
    bool isHere = IsPresentServer(ServerUID);
    if (ServerUID == 0 || (!isHere && !Server::Inst()->GetServer(ServerUID))) {
        Feedback::Message(TextEnum::Together_NotLoginUser);
        co_return End();
    }
    // Room numbers are compared only on the present server; room 12 of another server is a
    // different room.
    if (isHere && Server::Inst()->m_RoomNum == RoomNum) {
        Feedback::Message(TextEnum::Together_SameRoom);
        co_return End();
    }
    // Asked before the busy state begins, since that would block the touch on the answer.
    if (HasPutUpPrize() && !co_await AskYesOrNo(TextEnum::RoomPunching_GiveUp)) co_return End();
    GotoLobby = true;
    Busy busy = Busy::SpinnerAndNoTouch();
    UIManager::Inst()->LoadingWall();
    if (!isHere) {
        co_await ChangeServer(Server::Inst()->GetServer(ServerUID));
        if (!IsLoggedIn()) {
            Log::Error("The server {} of the player to follow has refused the log-in", ServerUID);
            CustomFunction::GotoLogo();
            co_return End();
        }
        if (MakeCharacterIfNone()) co_return End();
        co_await Seconds(1);
        co_await CustomFunction::IUpdateServerAndEnterRoom(Object());
    } else if (!co_await LeaveRoom()) {
        // The player stays where he is and no new scene is loaded, so the loading wall is taken
        // down here.
        UIManager::Inst()->Loading(false);
        Feedback::Message(TextEnum::Popup_Room_Error_ExitRoom);
        co_return End();
    }

    if (RoomNum != NetComponent_EnterRoom::LOBBY) {
        co_await Arrive();
        co_return;
    }
    OpenLobbyScene();
    callbackResult(false);
    End();
}

Routine NetScenario_Together::Arrive() {
    PlayerInfo& player = *PlayerInfo::Inst();
    // The modes of the room left behind are cleared before the entry, so that none is carried into
    // the next room.
    player.InMeetingRoom = player.InRotationRoom = player.InRankingMatchRoom = player.Polymorph = false;
    player.nowRotationMode = RotationGameMode::NONE;
    UserInfo_Room::PolymorphData.clear();
    UserInfo_Room::OriginalUserInfoData.clear();

    bool isPlayer = co_await Enter(RoomNum, Password, ENTER_TYPE::PLAYER, false);
    // Only a room without a free slot is tried again as a spectator. EntryResult then tells of
    // this second try, and the branches below go by it.
    bool isSpectator = EntryResult() == NetComponent_EnterRoom::NO_FREE_SLOT &&
                       co_await Enter(RoomNum, Password, ENTER_TYPE::OBSERVER, false);
    if (isPlayer || isSpectator) {
        PlayerInfo::Inst()->m_isEnterRoom = true;
        // Only a player gets the quiz scene and the callback; a spectator gets the ordinary room
        // scene.
        OpenRoomScene(isPlayer && RoomNum == NetComponent_EnterRoom::QUIZ_SURVIVAL_ROOM);
        if (isPlayer) callbackResult(true);
    } else if (EntryResult() == NetComponent_EnterRoom::WRONG_PASSWORD) {
        co_await InputPassword();
    } else if (EntryResult() == Outcome::NO_ANSWER) {
        GoToLobbyAndSay(TextEnum::Popup_Room_Error_EnterRoom);
    } else if (EntryResult() != Outcome::LINK_LOST) {
        GoToLobbyAndSay(NetComponent_EnterRoom::RefusalText(EntryResult()));
    }
    End();
}

void NetScenario_Together::GoToLobbyAndSay(std::optional<TextEnum> message) {
    // Left with SceneManager before the load, because a message put up in the present scene could
    // go with it.
    if (message) SceneManager::Inst()->SetPopup(POPUPTYPE::MESSAGE, *message);
    OpenLobbyScene();
}

Routine NetScenario_Together::InputPassword() {
    Busy noTouch = Busy::NoTouch();
    // The present scene may have a list of its own. The wait is for a different one, as a question
    // put to the old list would vanish with its scene.
    Ref<RoomListUI> before = RoomListUI::Inst();
    GoToLobbyAndSay(std::nullopt);
    auto isBuilt = [before] {
        return RoomListUI::Inst() && RoomListUI::Inst() != before && !SceneManager::Inst()->Loading();
    };
    // RoomNum is still at hand because Arrive calls End only after this routine. If the lobby is
    // not built in time, nothing is asked.
    if (co_await Within(4 * LONGEST_WAIT, isBuilt)) RoomListUI::Inst()->AskForPassword(RoomNum);
}
