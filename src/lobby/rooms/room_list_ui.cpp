/*
 * Holds the lobby's lists of rooms and shows them in one of two views, for playing or for talking.
 * The subscription feeds AddRoom and DeleteRoom, which change the sorted lists and set
 * m_hasChanged but leave the screen alone. OnLateFrame calls Setting once no finger has touched
 * the screen for a while, and Setting filters the lists and hands the result to m_Wrap. Rooms of
 * this server and the menus share m_RoomInfoDic, while rooms of other servers are kept apart in
 * m_anotherRoomInfoDic.
 */
#include "lobby/rooms/room_list_ui.h"

#include "core/rules/custom_function_modes.h"
#include "core/widgets/list_wraps.h"
#include "events/event_hub.h"
#include "net/link/network_manager.h"
#include "platform/scene/time.h"
#include "platform/ui/ui_input.h"
#include "play/row/mode_row.h"
#include "requests/net_component_recv_quiz_event_info.h"
#include "requests/rooms/net_scenario_room_list.h"

REFLECT(RoomListUI, Component,
        FIELDS(QuickMenuList, MeetingRoomMenu, RotationMenu, VaruvasShop, PackageShop, SerentaMenu, QuizMenu,
               SecretMenu, m_nobodyDances, m_nobodyTalks),
        METHODS(GameRoom, TalkRoom, CreateRoom, EnterRoomNumber, EnterQuick, SetMale, SetFemale, EnterRotationMode,
                EnterQuizEvent, GotoVaruvasShop))

void RoomListUI::OnCreate() {
    m_Inst = this;
    m_Wrap = Object().GetInChildren<RoomListWrap>(true);
    m_GameRoomButton = Object().FindChild("Button/RoomViewButton/GameRoom");
    m_TalkRoomButton = Object().FindChild("Button/RoomViewButton/TalkRoom");
    m_NetRoom = Object().Add<NetScenario_RoomList>();
    // The callbacks are added before ReqRoomList subscribes, so that the first rooms aren't
    // missed.
    m_NetRoom->OnAdd.Add(this, &RoomListUI::AddRoom);
    m_NetRoom->OnDelete.Add(this, &RoomListUI::DeleteRoom);
    ReqRoomList();
    NetComponent_RecvQuizEventInfo::OfPlayer();
    EventHub::OnQuizEventInfo.Add(this, &RoomListUI::OnQuizEventInfo);
}

void RoomListUI::OnDisable() {
    // Any of these may be gone by the time the screen is disabled, and without a connection there
    // is nobody to unsubscribe from.
    Ref<NetworkManager> network = NetworkManager::Inst();
    if (m_NetRoom && network && network->m_isConnectGameServer) m_NetRoom->Subscription(false);
}

// Nobody tells of rooms that have closed while the list wasn't subscribed to. The menus in it stay.
void RoomListUI::ReqRoomList() {
    // Menu entries have negative numbers, which is how they are told from rooms here and in
    // Setting.
    std::erase_if(m_RoomInfoDic, [](const Info& room) { return room->m_RoomID > 0; });
    m_anotherRoomInfoDic.clear();
    m_hasChanged = true;
    m_NetRoom->Subscription(true);
}

// Duels, challenges and the beat runner have their own ways in.
static bool IsNeverListed(GAMEMODE mode) {
    const ModeRow* row = ModeRow::Find(mode);
    return CustomFunction::IsLabMode(mode) || (row && !row->launch.startsFromRoom);
}

static bool EraseListedRoom(std::vector<RoomListUI::Info>& rooms, int id, uint32_t server) {
    // Number and server must both match, because two servers can each have a room of the same
    // number.
    return std::erase_if(rooms, [=](const auto& room) { return room->m_RoomID == id && room->m_ServerID == server; });
}

template <class Order>
static void PutListedRoom(std::vector<RoomListUI::Info>& rooms, const RoomListUI::Info& room, Order order) {
    // The old entry goes first, as an update may have changed its place in the order. The search
    // needs a list that is already sorted by the same key, so each list has to keep to one order:
    // SortValue here, ServerRoomID for other servers.
    EraseListedRoom(rooms, room->m_RoomID, room->m_ServerID);
    rooms.insert(std::ranges::upper_bound(rooms, std::invoke(order, room), {}, order), room);
}

void RoomListUI::SetRoomInfo(const Info& room) {
    PutListedRoom(m_RoomInfoDic, room, &RoomInfo::SortValue);
}

void RoomListUI::AddRoom(const Info& room) {
    if (!room || room->m_RoomID <= 0) return;
    m_hasChanged = true;
    bool isElsewhere = room->m_ServerID != 0;
    // A room that was listed before may have become one to skip, such as another server's room
    // that has begun to play, so its old entry is erased and not just left unrenewed.
    if (IsNeverListed(room->m_Mode) || room->IsSkipRoom())
        EraseListedRoom(isElsewhere ? m_anotherRoomInfoDic : m_RoomInfoDic, room->m_RoomID, room->m_ServerID);
    else if (isElsewhere)
        PutListedRoom(m_anotherRoomInfoDic, room, &RoomInfo::ServerRoomID);
    else
        SetRoomInfo(room);
}

void RoomListUI::DeleteRoom(int id, uint32_t serverNumber) {
    m_hasChanged = true;
    std::vector<Info>& rooms = serverNumber != 0 ? m_anotherRoomInfoDic : m_RoomInfoDic;
    // The number of entries left is noted for Setting, which scrolls when it next lays the list
    // out. A room that wasn't listed leaves no note.
    if (EraseListedRoom(rooms, id, serverNumber)) m_leftByClosed.push_back(int(rooms.size()));
}

void RoomListUI::ScrollAfterClosing(int left) {
    constexpr int FEWEST_TO_SCROLL = 5;
    // A row holds two rooms, so a row has gone only when an even number is left. With 6 left and a
    // bottom of 6 or more, the list scrolls up; with 7 the last row still has a room and nothing
    // moves; with 4 it goes to the top.
    if (left < FEWEST_TO_SCROLL)
        m_Wrap->ScrollTop();
    else if (left % 2 == 0 && m_Wrap->GetBottom() >= left)
        m_Wrap->ScrollUp();
}

RoomListUI::Info RoomListUI::GetRoomInfo(int id) const {
    auto room = std::ranges::find(m_RoomInfoDic, id, &RoomInfo::m_RoomID);
    return room == m_RoomInfoDic.end() ? nullptr : *room;
}

// Another room must not come under a finger that is about to touch one: a touch enters it.
void RoomListUI::OnLateFrame() {
    constexpr float CALM = 1;  // seconds after a touch
    // This is set again in each frame while a finger is down, so the second of calm begins when
    // the last one lifts. Direct calls of Setting don't wait for it.
    if (!UiInput::Fingers().empty()) m_calmUntil = Time::SinceStart() + CALM;
    if (m_hasChanged && Time::SinceStart() >= m_calmUntil) Setting();
}

void RoomListUI::Setting() {
    m_hasChanged = false;
    for (int left : std::exchange(m_leftByClosed, {})) ScrollAfterClosing(left);
    auto isInView = [this](const Info& room) {
        if (m_isPlayRoom) return CustomFunction::IsNormalRoom(room->m_Mode);
        return room->m_Mode == GAMEMODE::TALKROOM || room->m_Mode == GAMEMODE::ROOM_PUNCHING;
    };
    std::vector<Info> shown;
    std::ranges::copy_if(m_RoomInfoDic, std::back_inserter(shown), isInView);
    // Rooms of other servers are put after all of this server's, whatever their sort values.
    if (m_isPlayRoom) std::ranges::copy_if(m_anotherRoomInfoDic, std::back_inserter(shown), isInView);
    // Menus don't count as rooms, so the hint can appear although the list shows some.
    bool isEmpty = std::ranges::none_of(shown, [](const Info& room) { return room->m_RoomID > 0; });
    if (m_nobodyDances) m_nobodyDances->SetActive(isEmpty && m_isPlayRoom);
    if (m_nobodyTalks) m_nobodyTalks->SetActive(isEmpty && !m_isPlayRoom);
    m_Wrap->SetRoomInfo(shown);
    m_Wrap->DataUpdate();
}

void RoomListUI::ShowView(bool isPlayRoom) {
    m_isPlayRoom = isPlayRoom;
    // The wrap gets the entries of the new view before it is reset.
    Setting();
    m_Wrap->Reset();
    m_GameRoomButton->SetActive(isPlayRoom);
    m_TalkRoomButton->SetActive(!isPlayRoom);
}
