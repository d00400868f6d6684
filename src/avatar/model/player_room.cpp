/*
 * Handles the player's side of rooms: slot commands, leaving and being banished, the seats of a
 * shared ride, and the delay between guesses at a room. Slot commands go through m_NetSlot and,
 * until InitWaitingRoomSlot has made it, do nothing or return an empty Reply. The leave calls go
 * through m_NetToLobby, which must be set before them. Delays and counts are kept by room number
 * in m_roomPunching.
 */
#include "app/scene_manager.h"
#include "app/server.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "data/catalogue/item_records.h"
#include "events/event_hub.h"
#include "net/link/packet.h"
#include "platform/device/culture.h"
#include "platform/scene/scene.h"
#include "requests/rooms/net_component_waiting_room_slot.h"
#include "requests/rooms/net_scenario_together.h"
#include "requests/rooms/net_scenario_waitingroom_to_lobby.h"
#include "room/state/waitingroom_state.h"
#include "social/mail/mail_manager.h"

// Returns whether the ranker was added; one already listed gives false.
bool PlayerInfo::AddExplorerRanker(uint32_t uid) {
    if (std::ranges::count(m_explorerRankerList, uid)) return false;
    m_explorerRankerList.push_back(uid);
    return true;
}

void PlayerInfo::RemoveExplorerRanker(uint32_t uid) {
    std::erase(m_explorerRankerList, uid);
}

void PlayerInfo::InitWaitingRoomSlot() {
    if (!m_NetSlot) m_NetSlot = MakeRequest<NetComponent_WaitingRoomSlot>();
}

// False until InitWaitingRoomSlot has run, and for as long as m_isSand() holds.
bool PlayerInfo::IsRequstReady() const {
    return m_NetSlot && !m_NetSlot->m_isSand();
}

void PlayerInfo::SetVIPSlot(bool isIn, int slot) {
    if (m_NetSlot) m_NetSlot->Req_VIP(isIn, slot);
}

Reply PlayerInfo::KickUser(int slotNumber) {
    return m_NetSlot ? m_NetSlot->Req(NetComponent_WaitingRoomSlot::KICK, slotNumber, ENTER_TYPE::PLAYER) : Reply();
}

Reply PlayerInfo::KickUser_Observer(int slotNumber) {
    return m_NetSlot ? m_NetSlot->Req(NetComponent_WaitingRoomSlot::KICK, slotNumber, ENTER_TYPE::OBSERVER) : Reply();
}

Reply PlayerInfo::MasterChange(int slotNumber) {
    return m_NetSlot ? m_NetSlot->Req(NetComponent_WaitingRoomSlot::HAND_OVER, slotNumber, ENTER_TYPE::PLAYER)
                     : Reply();
}

static NetComponent_WaitingRoomSlot::Command LockCommand(bool onLock) {
    return onLock ? NetComponent_WaitingRoomSlot::CLOSE : NetComponent_WaitingRoomSlot::OPEN;
}

Reply PlayerInfo::SlotLock(bool onLock, int slotNumber, bool isNonMsg) {
    return m_NetSlot ? m_NetSlot->Req(LockCommand(onLock), slotNumber, isNonMsg) : Reply();
}

Reply PlayerInfo::SlotLock_Observer(bool onLock, int slotNumber) {
    return m_NetSlot ? m_NetSlot->Req(LockCommand(onLock), slotNumber, ENTER_TYPE::OBSERVER) : Reply();
}

void PlayerInfo::LeaveWaitingRoom() {
    m_NetToLobby->Leave();
}

void PlayerInfo::WaitForRecvLeaveRoom() {
    m_NetToLobby->WaitForRecvLeaveRoom();
}

void PlayerInfo::Banished(int slotNumber, ENTER_TYPE enterType) {
    // The number alone does not decide: the kind of entry must match as well.
    if (slotNumber != SlotNumber || enterType != m_EnterType) return;
    // The shared scenario is already on its way to the lobby, so a second exit must not start.
    if (auto together = Scene::FindFirst<NetScenario_Together>(); together && together->GotoLobby) return;
    EventHub::ClearYesOrNoSquence();
    WaitingRoomExit = 1;
    // A scene that is still loading is stopped before the wait for the leave begins.
    if (SceneManager::Inst()->Loading()) SceneManager::Inst()->StopScene();
    WaitForRecvLeaveRoom();
}

void PlayerInfo::CallExcuteGotoLobby(Callback<void()> finish) {
    // Comes first, because m_coroutine has room for one routine.
    CancalGotoLobby();
    m_coroutine = iExcuteGotoLobby(std::move(finish));
}

// Waits in turn for the purchase, the mail sequence and the scene load to end. The routine owns
// finish, which therefore lasts through the waits; after a lost connection it is not called.
Routine PlayerInfo::iExcuteGotoLobby(Callback<void()> finish) {
    co_await Until([this] { return !NowBuying; });
    co_await Until([] { return !MailManager::IsRunningSequence(); });
    co_await Until([] { return !SceneManager::Inst()->Loading(); });
    if (!SceneManager::Inst()->IsDisconneted) finish();
}

bool PlayerInfo::IsMultiRideName(std::string_view name) {
    return Culture::ToLower(name).find("mtr") != std::string::npos;
}

AccessoryInfo* PlayerInfo::GetMultiRideTable() const {
    for (const auto& [type, info] : m_Acc)
        if (IsMultiRideName(info->FileName)) return info;
    return nullptr;
}

// The order is the seating order, with the master first. SitsFrom and m_isMultiRidePickUp count on
// it.
std::array<uint32_t, 6> PlayerInfo::GetMultiRideUserUID() const {
    return {m_DualRideMasterUID, m_DualRideSlaveUID, m_multiRide3rdUID,
            m_multiRide4rdUID,   m_multiRide5rdUID,  m_multiRide6rdUID};
}

// In this seat, counted from 1, or one behind it.
bool PlayerInfo::SitsFrom(int seat) const {
    auto seats = GetMultiRideUserUID();
    // Seat 3 starts the search at index 2, so it covers seats 3 to 6. The seat must be at least 1.
    return std::find(seats.begin() + seat - 1, seats.end(), m_UID) != seats.end();
}

bool PlayerInfo::m_isMultiRidePickUp() const {
    auto seats = GetMultiRideUserUID();
    // The first seat is the master's, so only those behind it count as picked up; 0 marks an empty
    // seat.
    return m_isMultiRide() && std::any_of(seats.begin() + 1, seats.end(), [](uint32_t uid) { return uid != 0; });
}

// The master looks for the slave, and everyone else for the master. Failing that, a player in
// seats 3 to 6 still counts if the owner's ride has a multi-ride name.
bool PlayerInfo::OnDualRideMasterAndSlave() const {
    uint32_t other = m_isDualRideMaster() ? m_DualRideSlaveUID : m_DualRideMasterUID;
    return other != 0 || (IsMultiRideName(m_OwnerDualRideAni) && SitsFrom(3));
}

// Other players' looks are asked of the waiting room, so in any other scene the answer is false.
bool PlayerInfo::IsMasterMultiRide(uint32_t uid) const {
    Ref<Waitingroom_State> room = SceneManager::NowScene() == SCENE::WAITINGROOM ? Waitingroom_State::Inst() : nullptr;
    auto user = room ? room->GetUserInfo(uid) : nullptr;
    return user && std::ranges::any_of(user->m_FigureChar.GetAcc(),
                                       [](const AccessoryInfo* info) { return IsMultiRideName(info->FileName); });
}

// The delay is one second less than the count: 1 guess gives none, 4 give 3, and 20 are cut to 11
// and give 10. A count of 0 gives -1, which the routine below turns into 0.
void PlayerInfo::SetRoomPunchingDelay(int roomNumber, int count) {
    constexpr int MOST_GUESSES = 11;
    count = std::min(count, MOST_GUESSES);
    m_roomPunching[roomNumber] = {.delay = float(count - 1), .count = count};
    WaitForRoomPunchingDelay(roomNumber);
}

Routine PlayerInfo::WaitForRoomPunchingDelay(int roomNumber) {
    while (m_roomPunching[roomNumber].delay > 0) {
        co_await Seconds(1);
        // The entry is looked up again after each wait, since InitRoomPunchingCount may have
        // erased it in the meantime.
        m_roomPunching[roomNumber].delay -= 1;
    }
    m_roomPunching[roomNumber].delay = 0;
}

float PlayerInfo::GetRoomPunchingDelay(int roomNumber) const {
    // Searching instead of indexing adds no entry for a room that was never guessed at.
    auto room = m_roomPunching.find(roomNumber);
    return room == m_roomPunching.end() ? 0 : room->second.delay;
}

int PlayerInfo::GetRoomPunchingCount(int roomNumber) const {
    auto room = m_roomPunching.find(roomNumber);
    return room == m_roomPunching.end() ? 0 : room->second.count;
}

void PlayerInfo::InitRoomPunchingCount(int roomNumber) {
    m_roomPunching.erase(roomNumber);
}

void PlayerInfo::RoomPunchingEventResult(uint8_t type, Packet& packet) {
    constexpr uint8_t ROOM_WAS_OPENED = 1;
    if (type != ROOM_WAS_OPENED) return;
    uint32_t server = packet.ReadAsUInt32();
    int room = int(packet.ReadAsUInt32());
    // Not used, but it must be read so that the nickname is taken from the right place.
    packet.ReadAsUInt32();
    std::string nickname = packet.ReadAsString(60);
    std::string serverName = Server::Inst()->GetServerName(server);
    if (!serverName.empty())
        UIManager::Inst()->Notice(TextEnum::RoomPunching_Notice, NoticeType::Normal, {nickname, serverName});
    // Clears the room's delay and count, even when the server has no name and no notice was shown.
    SetRoomPunchingDelay(room, 0);
}
