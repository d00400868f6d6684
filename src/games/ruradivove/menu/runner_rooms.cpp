/*
 * Talks to the server about the rooms in which the games are booked. The handlers only note what
 * was said, in flags and lists; the routines send a request and wait until those notes say what
 * they need. Notes must therefore be cleared before the request goes out, or an old answer would
 * pass for the new one. A game alone goes through UseHiddenRoom, SetOptions and Start, while a
 * duel first looks for an open room and then joins it or opens its own. A step that fails abandons
 * the whole routine that called it.
 */
#include "games/ruradivove/menu/runner_rooms.h"

#include "app/server.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/long_wait.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "games/ruradivove/frame/qve_scene_manager.h"
#include "lobby/rooms/room_list_ui.h"
#include "platform/device/chance.h"
#include "platform/device/settings.h"
#include "requests/feedback.h"
#include "requests/rooms/game_room_option.h"
#include "requests/rooms/net_component_create_room.h"
#include "requests/rooms/net_component_game_room_option_change.h"
#include "requests/rooms/net_component_notify_room_list.h"
#include "requests/rooms/net_component_notify_user_list.h"
#include "requests/rooms/net_component_ready.h"
#include "requests/rooms/net_scenario_room_list.h"

REFLECT(RunnerRooms, RoomJourney)

// Every client has the same ones, so they keep out only those who aren't in the beat runner.
static std::string HiddenPassword() {
    return Settings::GetString("RuraDivove_HiddenPassword", "&QX_PLUME%");
}
static std::string DuelPassword() {
    return Settings::GetString("RuraDivove_VersusPassword", "&QX_MANTLE%");
}
static std::string DuelEntryPassword() {
    return Settings::GetString("RuraDivove_VersusEntryPassword", "_QX_MANTLE_");
}

void RunnerRooms::OnCreate() {
    m_netReqRoom = MakeRequest<NetComponent_ReqRoomList>();
    m_netNotifyRoom = MakeRequest<NetComponent_NotifyRoomList>();
    m_netCreateRoom = MakeRequest<NetComponent_CreateRoom>();
    m_netRoomOption = MakeRequest<NetComponent_GameRoomOptionChange>();
    m_netUserList = MakeRequest<NetComponent_NotifyUserList>();
    m_netReady = MakeRequest<NetComponent_Ready>();
    // Handlers are attached to the requests, so these have to be made first.
    m_netNotifyRoom->OnAdd.Add(this, &RunnerRooms::OnAddRoom);
    m_netNotifyRoom->OnDelete.Add(this, &RunnerRooms::OnDeleteRoom);
    m_netUserList->OnAddUser.Add(this, &RunnerRooms::OnAddUser);
    EventHub::OnRemoveUser.Add(this, &RunnerRooms::OnRemoveUser);
    EventHub::OnReady.Add(this, &RunnerRooms::OnReady);
    EventHub::OnGo.Add(this, &RunnerRooms::OnGo);
    EventHub::OnGameStart.Add(this, &RunnerRooms::OnStartGame);
    EventHub::OnChangeGameRoomOption.Add(this, &RunnerRooms::OnGameRoomOption);
}

void RunnerRooms::OnDestroy() {
    m_netReqRoom.reset();
    m_netNotifyRoom.reset();
    m_netCreateRoom.reset();
    m_netRoomOption.reset();
    m_netUserList.reset();
    m_netReady.reset();
}

// ---- What the server says

void RunnerRooms::OnAddRoom(const std::shared_ptr<RoomInfo>& room) {
    // A room told again replaces its old entry instead of standing there twice. One that is no
    // longer a duel drops out this way.
    OnDeleteRoom(room->m_RoomID, room->m_ServerID);
    if (room->m_Mode == GAMEMODE::QVE_VERSUS) m_roomInfo.push_back(room);
}

void RunnerRooms::OnDeleteRoom(int id, uint32_t serverNumber) {
    // Room numbers are compared together with their server, as two servers may use the same one.
    std::erase_if(m_roomInfo,
                  [&](const auto& room) { return room->m_RoomID == id && room->m_ServerID == serverNumber; });
}

void RunnerRooms::OnAddUser(const std::shared_ptr<UserInfo>& user) {
    // The player's own entry tells only the slot. Everything below is about the opponent.
    if (user->m_UID == QVE_SceneManager::UID) {
        QVE_SceneManager::UserSlot = uint8_t(user->m_SlotNum);
        return;
    }
    // Somebody has come, so an earlier departure no longer counts.
    m_hasOpponentLeft = false;
    QVE_SceneManager::EnumyName = user->NickName();
    QVE_SceneManager::EnumyLevel = user->Level;
    QVE_SceneManager::EnumySlot = uint8_t(user->m_SlotNum);
}

void RunnerRooms::OnRemoveUser(uint32_t uid) {
    m_readyUserList.erase(uid);
    if (uid != QVE_SceneManager::UID) m_hasOpponentLeft = true;
}

void RunnerRooms::OnReady(uint32_t uid, bool isReady) {
    // Leaves only others in the list, so the player's own ready can't pass for the opponent's.
    if (uid == QVE_SceneManager::UID) return;
    if (isReady)
        m_readyUserList.insert(uid);
    else
        m_readyUserList.erase(uid);
}

// The player has been told why.
void RunnerRooms::OnGo(bool success) {
    // A success isn't noted, because AwaitStart waits for the start itself.
    if (!success) m_isRefused = true;
}

// ---- Steps of all games

bool RunnerRooms::IsInRoom() const {
    // Rooms count from 1; 0 is the lobby and -1 is nowhere.
    return Server::Inst()->m_RoomNum > 0;
}

// Who has left a duel is nowhere, not even in the lobby.
Routine RunnerRooms::LeavePlace() {
    constexpr int NOWHERE = -1;
    // The lobby is left as well as a room; only -1 has nothing to leave. A failure ends here, so
    // no room is created from inside another.
    if (Server::Inst()->m_RoomNum != NOWHERE && !co_await LeaveRoom()) co_await Abandon();
}

Routine RunnerRooms::Subscribe(bool isSubscribed) {
    m_netReqRoom->Subscription(isSubscribed);
    if (!co_await m_netReqRoom->WaitComplete()) {
        TellAndRestart(TextEnum::RuraDivove_RoomList_Failed);
        // Nothing after Abandon is reached, so the player is told before it.
        co_await Abandon();
    }
    // Changed only after the answer, so a failed request leaves the flag as it was.
    QVE_SceneManager::SubscriptionRoomList = isSubscribed;
}

Routine RunnerRooms::CreateRoom(GAMEMODE mode, std::string password) {
    // Name and password are kept, because SetOptions sends them again with each song.
    QVE_SceneManager::RoomName = "RuraDivove_" + QVE_SceneManager::NickName;
    QVE_SceneManager::RoomPassword = password;
    m_netCreateRoom->SetRoom(QVE_SceneManager::RoomName, password, mode);
    if (co_await m_netCreateRoom->WaitComplete()) co_return;
    TellAndRestart(TextEnum::Popup_Room_Error_CreateRoom);
    co_await Abandon();
}

// The room tells its options at other times too, so these are known by what they say.
Routine RunnerRooms::SetOptions(GAMEMODE mode, int song) {
    // What an earlier game left here must not count as the answer.
    m_option = nullptr;
    m_netRoomOption->ChangeRoomOptionRuraDivove(mode, QVE_SceneManager::RoomName, QVE_SceneManager::RoomPassword, song);
    // Both mode and song have to match: if song 12 was sent, a message that still names song 7 is
    // passed over.
    bool isSet = co_await Needed(
        [this, mode, song] { return m_option && m_option->m_Mode == mode && m_option->m_MusicID() == song; });
    if (!isSet) co_await Abandon();
}

Routine RunnerRooms::Start() {
    // Cleared before Go is sent. A start left over from the last game would end the wait at once.
    m_onStartGame = m_isRefused = false;
    m_netReady->Reset();
    m_netReady->Go();
    co_await AwaitStart();
}

// In a duel it takes as long as the other player's phone needs.
Routine RunnerRooms::AwaitStart() {
    // An opponent who goes counts only in a duel, and only until the start has come.
    auto isAlone = [this] { return m_isForDuel && m_hasOpponentLeft && !m_onStartGame; };
    auto isOver = [this, isAlone] { return m_onStartGame || m_isRefused || isAlone(); };
    bool stays = co_await AsLongAsItTakes(isOver, TextEnum::Ingame_MSG_SingleModeExit);
    if (stays && isAlone()) Feedback::Message(TextEnum::RankingMatch_DisconnectPlayer);
    // Also reached when the player has chosen not to wait any longer. Whatever ended the wait,
    // only a start that wasn't refused goes on.
    if (!m_onStartGame || m_isRefused) co_await Abandon();
    QVE_SceneManager::TakeStartTime();
    // Who has watched in the last room counts as a spectator until the next one says otherwise.
    PlayerInfo::Inst()->m_EnterType = ENTER_TYPE::PLAYER;
}

Routine RunnerRooms::GoBack() {
    // From room 7 this leaves and then enters the lobby, from -1 it only enters, and in the lobby
    // it does neither.
    if (Server::Inst()->m_RoomNum != 0) {
        if (IsInRoom() && !co_await LeaveRoom()) co_await Abandon();
        if (!co_await EnterLobby()) {
            TellAndRestart(TextEnum::EnterRoom_Error_ToLobby);
            co_await Abandon();
        }
    }
    // The list is asked for only if a game had switched it off, and if the lobby's list is there
    // to show it.
    if (!std::exchange(QVE_SceneManager::SubscriptionRoomList, true) && RoomListUI::Inst())
        RoomListUI::Inst()->ReqRoomList();
}

// ---- Alone

Routine RunnerRooms::UseHiddenRoom(GAMEMODE mode) {
    if (QVE_SceneManager::SubscriptionRoomList) co_await Subscribe(false);
    // A replay stays in its room, and SetOptions tells it the new song. The flag alone isn't
    // enough, since the room may have been left in the meantime.
    if (m_isHiddenRoom && IsInRoom()) co_return;
    // Otherwise AwaitStart could take a departure noted in an earlier duel for this game's.
    m_isForDuel = false;
    co_await LeavePlace();
    co_await CreateRoom(mode, HiddenPassword());
    // Set only after the room exists, as a failed CreateRoom doesn't come back here.
    m_isHiddenRoom = true;
}

// ---- Against another player

// Two who begin at the same moment would both find nobody, and wait side by side. So each looks for another while.
Routine RunnerRooms::LookForDuels() {
    // The new subscription names all open rooms again, so old entries could only be out of date.
    m_roomInfo.clear();
    if (QVE_SceneManager::SubscriptionRoomList) co_await Subscribe(false);  // only who is new hears of all rooms
    co_await Subscribe(true);
    // Ends early once a duel is found. If one player draws 1.5 seconds and the other 3.2, the
    // second still listens for 1.7 seconds in which the first one's room can appear.
    co_await Within(double(Chance::Cosmetic().Float(1, 4)), [this] { return WaitingDuel(); });
    co_await Subscribe(false);
}

// Into another room, whatever this one is. Nothing that was said of its players counts there.
Routine RunnerRooms::LeaveForDuel() {
    m_isHiddenRoom = false;
    co_await LeavePlace();
    m_isForDuel = true;
    // Cleared after the old room is left, because leaving it may itself bring messages about its
    // players.
    m_onStartGame = m_isRefused = m_hasOpponentLeft = false;
    m_readyUserList.clear();
    m_option = nullptr;
}

const RoomInfo* RunnerRooms::WaitingDuel() const {
    constexpr int FULL = 6;
    for (const auto& room : m_roomInfo) {
        bool isHere = room->m_ServerID == 0;
        // Five players still let one in, six don't. The list owns the room, so the pointer holds
        // only until its entry is removed and shouldn't be kept over a wait.
        if (isHere && room->m_isWait && room->Entryable() && room->m_UserCount < FULL) return room.get();
    }
    return nullptr;
}

Awaitable<bool> RunnerRooms::JoinDuel() {
    // There must be a waiting duel, since the result is used unchecked. PlayVersus asks for it
    // before coming here.
    return Enter(WaitingDuel()->m_RoomID, DuelEntryPassword(), ENTER_TYPE::PLAYER, false);
}

Routine RunnerRooms::AskForSong() {
    m_netRoomOption->ReqRoomOption();
    // A duel without a song isn't enough, as its master may not have named one yet. LeaveForDuel
    // has emptied m_option, so this can't be the last room's answer.
    bool isNamed = co_await Needed(
        [this] { return m_option && m_option->m_Mode == GAMEMODE::QVE_VERSUS && m_option->m_MusicID() > 0; });
    if (!isNamed) co_await Abandon();
}

Routine RunnerRooms::OpenDuel() {
    // Needs no mark of its own, because LeaveForDuel has already set m_isForDuel.
    return CreateRoom(GAMEMODE::QVE_VERSUS, DuelPassword());
}

int RunnerRooms::SongOfRoom() const {
    // Gives 0 until the room has told its options. AskForSong makes sure of a real number before
    // TakeSongOfRoom reads it.
    return m_option ? m_option->m_MusicID() : 0;
}

void RunnerRooms::GetReady() {
    // The master's OpenDuel waits for this before it starts the game.
    m_netReady->Ready(true);
}
