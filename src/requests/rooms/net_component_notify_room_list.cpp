/*
 * Turns the server's notices about listed rooms into OnAdd and OnDelete, and keeps no list itself.
 * A deletion needs just the room's number, while an addition is read whole by ReadListedRoom and
 * skipped with a warning if it is short or has an undeclared mode.
 */
#include "requests/rooms/net_component_notify_room_list.h"

#include "core/rules/game_mode.h"
#include "lobby/rooms/room_info.h"
#include "platform/scene/log.h"

NetComponent_NotifyRoomList::NetComponent_NotifyRoomList() {
    m_PacketListner.AddPacketProc(PacketType::SC_NOTIFY_ROOMLIST, this, &NetComponent_NotifyRoomList::RecvRoomList);
}

template <class Slot>
static std::vector<Slot> ReadListedSlots(Packet& packet, int count) {
    std::vector<Slot> slots(count);
    for (Slot& slot : slots) slot = Slot(packet.ReadAsByte());
    return slots;
}

// None for a record that is cut short.
static std::shared_ptr<RoomInfo> ReadListedRoom(Packet& packet, uint32_t server) {
    // The sum of the reads below: 60 for the name, 21 slot bytes, 2 flags and seven 4-byte
    // numbers, 28 in all. It must change with them, as ReadListedSlots checks no length itself.
    constexpr int RECORD_SIZE = 111;
    if (packet.Left() < RECORD_SIZE) return nullptr;
    auto room = std::make_shared<RoomInfo>(server);
    room->m_RoomID = packet.ReadAsInt32();
    room->m_isSecret = packet.ReadAsBoolean();
    room->m_isWait = !packet.ReadAsBoolean();
    room->m_RoomName = packet.ReadAsString(60);
    room->m_Mode = GAMEMODE(packet.ReadAsUInt32());
    room->m_WRType = room->m_WaitRoomID = packet.ReadAsUInt32();
    room->m_UserCount = packet.ReadAsInt32();
    room->m_SlotState = ReadListedSlots<SlotState>(packet, 6);
    room->m_ObserverCount = packet.ReadAsInt32();
    room->m_ObserverSlotState = ReadListedSlots<SlotState>(packet, 8);
    room->m_GhostCount = packet.ReadAsInt32();
    room->m_GhostSlotState = ReadListedSlots<SlotState>(packet, 1);
    // Skipped, but it must be read, or the genders would start four bytes early.
    packet.ReadAsUInt32();
    room->m_SlotGender = ReadListedSlots<SlotGender>(packet, 6);
    return room;
}

void NetComponent_NotifyRoomList::RecvRoomList(Packet& packet) {
    enum { ADD = 1, DELETE, ADD_ELSEWHERE, DELETE_ELSEWHERE };
    int kind = packet.ReadAsByte();
    if (kind < ADD || kind > DELETE_ELSEWHERE) return;
    // Kinds 3 and 4 carry a server number ahead of the rest, so it is read before the room.
    uint32_t server = kind >= ADD_ELSEWHERE ? packet.ReadAsUInt32() : 0;
    if (kind == DELETE || kind == DELETE_ELSEWHERE) return OnDelete(packet.ReadAsInt32(), server);

    std::shared_ptr<RoomInfo> room = ReadListedRoom(packet, server);
    if (!room || !IsDeclared(room->m_Mode)) return Log::Warning("A listed room makes no sense, and was skipped");
    OnAdd(room);
}
