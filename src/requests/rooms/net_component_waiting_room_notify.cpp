/*
 * Writes and reads the short notices that clients in a room pass to each other under one packet
 * type. The kind of a notice decides its fields, so a change to what a Send method writes must be
 * matched in the reader of that kind. An incoming notice is headed by the sender's uid; RecvNotify
 * reads that and the kind, then leaves the rest to the reader, which raises the event.
 */
#include "requests/rooms/net_component_waiting_room_notify.h"

#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "platform/device/text.h"

namespace {

// The numbers travel in the packet and run from STRENGTH = 1 to REFRESH_ROOM = 7, so a new kind
// belongs at the end.
enum RoomNoticeKind { STRENGTH = 1, ASK_STRENGTH, NEW_TITLES, ROOM_MESSAGE, ASK_ROOM_TIME, ROOM_TIME, REFRESH_ROOM };

template <class... Fields>
Packet RoomNotice(RoomNoticeKind kind, Fields... fields) {
    return Exchange{PacketType::CS_REQ_NOTIFYROOM, PacketType::SC_BROADCAST_NOTIFYROOM, kind}.Request(fields...);
}

// One byte counts its bytes.
void WriteShortText(Packet& packet, const std::string& whole) {
    // The byte count is twice the length: 127 units give 254, which still fits the byte, while 128
    // would give 256 and be written as 0.
    constexpr size_t MOST_UNITS = 127;
    std::string text = Text::Part(whole, 0, MOST_UNITS);
    packet.Write(uint8_t(2 * Text::Length(text)));
    packet.Write(std::string_view(text));
}

std::string ReadShortText(Packet& packet) {
    return packet.ReadAsString(packet.ReadAsByte());
}

void ReadStrength(Packet& packet) {
    int slot = packet.ReadAsByte();
    EventHub::RoomNotifyNetStrength(slot, packet.ReadAsByte());
}

void ReadNewTitles(uint32_t sender, Packet& packet) {
    // A braced list is read from left to right; as arguments of the call the three reads could
    // happen in any order.
    int titles[] = {packet.ReadAsInt32(), packet.ReadAsInt32(), packet.ReadAsInt32()};
    EventHub::ChangeTitle(sender, titles[0], titles[1], titles[2]);
}

void ReadRoomMessage(Packet& packet) {
    std::string message = ReadShortText(packet);
    std::string target = ReadShortText(packet);
    if (target.empty() || target == PlayerInfo::Inst()->m_Nickname) EventHub::RecvWaitingRoomMessage(message);
}

void PassOnTimeRequest(uint32_t sender) {
    if (EventHub::IsAddedReceiveRequestRankingRoomTimeMethod())
        return EventHub::ReceiveRequestRankingRoomTime({sender});
    EventHub::StockRequestRankingRoomTime(sender);
}

void ReadRoomTime(Packet& packet) {
    std::vector<uint32_t> uids(packet.ReadAsByte());
    for (uint32_t& uid : uids) uid = packet.ReadAsUInt32();
    // The time follows the uids, so 3 uids take 12 bytes after the count. A notice that ends
    // before the time raises no event.
    if (packet.Left() >= 4) EventHub::ChangeRankingRoomTime(uids, packet.ReadAsUInt32());
}

}  // namespace

NetComponent_WaitingRoomNotify::NetComponent_WaitingRoomNotify() {
    m_PacketListner.AddPacketProc(PacketType::SC_BROADCAST_NOTIFYROOM, this,
                                  &NetComponent_WaitingRoomNotify::RecvNotify);
}

void NetComponent_WaitingRoomNotify::SendStrength(int slot, int strength) {
    RoomNotice(STRENGTH, uint8_t(slot), uint8_t(strength)).Send();
}

void NetComponent_WaitingRoomNotify::ReqStrength() {
    RoomNotice(ASK_STRENGTH).Send();
}

// The uid is not written, since receivers take it from the head of the notice.
void NetComponent_WaitingRoomNotify::SendChangeTitle(uint32_t, int title1, int title2, int title3) {
    RoomNotice(NEW_TITLES, title1, title2, title3).Send();
}

void NetComponent_WaitingRoomNotify::SendWaitingRoomMessage(const std::string& message, const std::string& targetName) {
    Packet packet = RoomNotice(ROOM_MESSAGE);
    WriteShortText(packet, message);
    WriteShortText(packet, targetName);
    packet.Send();
}

void NetComponent_WaitingRoomNotify::RequestRankingRoomTime() {
    RoomNotice(ASK_ROOM_TIME).Send();
}

void NetComponent_WaitingRoomNotify::SendRankingRoomTime(const std::vector<uint32_t>& uids, uint32_t time) {
    Packet packet = RoomNotice(ROOM_TIME, uint8_t(uids.size()));
    for (uint32_t uid : uids) packet.Write(uid);
    packet.Write(time);
    packet.Send();
}

void NetComponent_WaitingRoomNotify::ReqRefreshRoomData() {
    RoomNotice(REFRESH_ROOM).Send();
}

void NetComponent_WaitingRoomNotify::RecvNotify(Packet& packet) {
    uint32_t sender = packet.ReadAsUInt32();
    int kind = packet.ReadAsByte();
    bool isOwn = sender == PlayerInfo::Inst()->m_UID;
    // Own notices about the time are dropped, so nobody answers his own request; the other kinds
    // are handled even when they are the player's own.
    if (isOwn && (kind == ASK_ROOM_TIME || kind == ROOM_TIME)) return;
    switch (kind) {
        case STRENGTH:
            return ReadStrength(packet);
        case ASK_STRENGTH:
            return EventHub::RoomReqAnsStrength();
        case NEW_TITLES:
            return ReadNewTitles(sender, packet);
        case ROOM_MESSAGE:
            return ReadRoomMessage(packet);
        case ASK_ROOM_TIME:
            return PassOnTimeRequest(sender);
        case ROOM_TIME:
            return ReadRoomTime(packet);
        case REFRESH_ROOM:
            return EventHub::RefreshRoomData();
    }
}
