#include "requests/rooms/room_journey.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_scenes.h"
#include "core/screens/ui_manager.h"
#include "core/waiting/waits.h"
#include "net/login/net_scenario_connect_game_server.h"
#include "net/session/net_component_disconnect.h"
#include "requests/rooms/net_component_enter_room.h"
#include "requests/rooms/net_component_leave_room.h"
#include "room/state/remembered_room.h"
#include "room/state/waitingroom_state.h"
#include "room/users/user_info_room.h"

REFLECT(RoomJourney, NetScenario)

// It may be put off for as long as a scene loads, so it has no limit but that of its answer.
Awaitable<bool> RoomJourney::LeaveRoom() {
    m_Leave = MakeRequest<NetComponent_LeaveRoom>();
    m_Leave->OnEvent();
    auto isCutOff = [] { return SceneManager::Inst() && SceneManager::Inst()->IsDisconneted; };
    return {[leave = m_Leave, isCutOff] { return leave->Complete || isCutOff(); },
            [leave = m_Leave] { return leave->Complete && leave->Result == 1; }};
}

// The old room's screens stay until the next scene. They would take the next room's members and options for theirs: get
// ready or watch there unasked, and keep its options for the player's own rooms.
static void GiveUpOldRoom() {
    if (WaitingRoomState::Present()) WaitingRoomState::Inst()->runsWithoutPlayer = false;  // the old room's game
    Ref<Waitingroom_State> old = Waitingroom_State::Inst();
    if (!old) return;
    if (Ref<UserInfo_Room> members = UserInfo_Room::Inst()) members->Exit();
    for (auto* users : {&old->m_UserDic, &old->m_ObserverDic}) users->erase(PlayerInfo::Inst()->m_UID);
}

Awaitable<bool> RoomJourney::Enter(int room, const std::string& password, ENTER_TYPE type, bool tellsRefusal) {
    GiveUpOldRoom();
    m_Enter = MakeRequest<NetComponent_EnterRoom>();
    m_Enter->SetRoom(room, password, type);
    m_Enter->MessageSkip(!tellsRefusal);
    return m_Enter->WaitComplete();
}

Awaitable<bool> RoomJourney::EnterLobby() {
    return Enter(NetComponent_EnterRoom::LOBBY, "", ENTER_TYPE::PLAYER);
}

int RoomJourney::EntryResult() const {
    return m_Enter ? m_Enter->Result : 0;
}

Awaitable<bool> RoomJourney::LogOut() {
    m_Connect.reset();
    m_Disconnect = MakeRequest<NetComponent_Disconnect>();
    return m_Disconnect->WaitComplete();
}

Awaitable<bool> RoomJourney::LogIn(std::shared_ptr<ServerInfo> server) {
    m_Connect = MakeRequest<NetComponent_ConnectGameServer>();
    m_Connect->SetServerInfo(std::move(server));
    return m_Connect->WaitComplete();
}

Routine RoomJourney::ChangeServer(std::shared_ptr<ServerInfo> server) {
    if (!co_await LogOut()) co_return;
    co_await Seconds(2);
    if (!co_await LogIn(server)) m_Connect.reset();
}

bool RoomJourney::IsLoggedIn() const {
    return m_Connect && (m_Connect->Result() == 1 || m_Connect->Result() == 2);
}

bool RoomJourney::MakeCharacterIfNone() {
    if (!m_Connect || m_Connect->Result() != 2) return false;
    SceneManager::Inst()->LoadScene(SCENE::SELECTGENDER, false, false);
    return true;
}

void RoomJourney::OpenRoomScene(bool isQuizSurvival) {
    SceneManager::Inst()->LoadScene(isQuizSurvival ? SCENE::QUIZ_SURVIVAL : SCENE::WAITINGROOM, true, false);
}

// It belongs to the interface, because the journey may be gone before the popup is.
static Routine RestartAfterPopup(UIManager&, TextEnum text) {
    co_await TellAndWait(text);
    CustomFunction::GotoLogo();
}

void RoomJourney::TellAndRestart(TextEnum text) {
    if (UIManager::Inst()) RestartAfterPopup(*UIManager::Inst(), text);
}
