/*
 * Sends the commands on room slots, turns the news of slots into events and messages, and keeps
 * the player's own slot number up to date. A command returns a Reply that stays open until
 * RecvSlot hears the next news, whoever caused it. That Reply tells only that news has come, while
 * a refusal goes to TellRefusal. PlayerInfo holds the own slot, which NoteOwnSlot writes from the
 * user record.
 */
#include "requests/rooms/net_component_waiting_room_slot.h"

#include "avatar/model/player_info.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"
#include "requests/feedback.h"

static constexpr Exchange SLOT_COMMAND{PacketType::CS_REQ_SLOT, PacketType::SC_BROADCAST_SLOT};
// Its answer tells nothing: the seats come with the room's options.
static constexpr Exchange VIP_SEAT{PacketType::CS_REQ_VIPSLOT, PacketType::SC_ANS_VIPSLOT};

NetComponent_WaitingRoomSlot::NetComponent_WaitingRoomSlot() {
    m_PacketListner.AddPacketProc(PacketType::SC_BROADCAST_SLOT, this, &NetComponent_WaitingRoomSlot::RecvSlot);
    m_PacketListner.AddPacketProc(PacketType::SC_NOTIFY_USERINFO, this, &NetComponent_WaitingRoomSlot::NoteOwnSlot);
}

// Also before the room is built: a KICK names only the slot, and with the one of the room before, the player would
// leave in somebody else's place, or stay when meant.
void NetComponent_WaitingRoomSlot::NoteOwnSlot(Packet& record) {
    PlayerInfo& player = *PlayerInfo::Inst();
    if (record.ReadAsUInt32() != player.m_UID) return;
    // These fields are read only to move on: the enter type and the slot stand behind them, and
    // the comma keeps the reads in order.
    record.ReadAsString(60), record.ReadAsByte(), record.ReadAsInt32(), record.ReadAsBoolean();
    player.m_EnterType = ENTER_TYPE(record.ReadAsByte());
    player.SlotNumber = record.ReadAsInt32();
}

Reply NetComponent_WaitingRoomSlot::Req(Command command, int slot, ENTER_TYPE list) {
    m_isNonMsg = false;
    SLOT_COMMAND.Request(uint8_t(command), uint8_t(list), uint8_t(slot)).Send();
    // While an answer is awaited, a further command shares the same Reply, so one piece of news
    // releases both.
    if (!m_isSand()) m_command = Expect();
    return m_command;
}

Reply NetComponent_WaitingRoomSlot::Req(Command command, int slot, bool isNonMsg) {
    Reply answer = Req(command, slot, ENTER_TYPE::PLAYER);
    // Set after the inner Req, which clears it for each new command.
    m_isNonMsg = isNonMsg;
    return answer;
}

void NetComponent_WaitingRoomSlot::Req_VIP(bool isIn, int seat) {
    VIP_SEAT.Request(uint8_t(isIn ? 1 : 2), uint8_t(seat)).Send();
}

static void TellUnknownSlotNews(const char* field, int value) {
    Feedback::Message(
        fmt::format("{} {} - {}", TextManager::GetText(TextEnum::WaitingRoom_Error_SlotUnknown), field, value));
}

void NetComponent_WaitingRoomSlot::TellRefusal(int command) {
    switch (command) {
        case CLOSE:
            // The exchange uses up the silence, so a later refused CLOSE is told again.
            if (!std::exchange(m_isNonMsg, false)) Feedback::Message(TextEnum::WaitingRoom_Error_SlotClose);
            return;
        case OPEN:
            return Feedback::Message(TextEnum::WaitingRoom_Error_SlotOpen);
        case KICK:
            if (!PlayerInfo::Inst()->IsAnonymousMode()) Feedback::Message(TextEnum::WaitingRoom_Error_SlotKick);
            return;
        case HAND_OVER:
            return Feedback::Message(TextEnum::WaitingRoom_Error_SlotHandover);
        default:
            return TellUnknownSlotNews("type", command);
    }
}

void NetComponent_WaitingRoomSlot::RecvSlot(Packet& packet) {
    enum { DONE = 1, REFUSED };
    int command = packet.ReadAsByte();
    int result = packet.ReadAsByte();
    auto list = ENTER_TYPE(packet.ReadAsByte());
    int slot = packet.ReadAsByte();
    if (result == REFUSED)
        TellRefusal(command);
    else if (result != DONE)
        TellUnknownSlotNews("result", result);
    else if (command == HAND_OVER)
        EventHub::UserInfoReflash();
    else if (command == KICK)
        PlayerInfo::Inst()->Banished(slot, list);
    else
        EventHub::ChangeSlot(command, slot, list);
    EventHub::ReactiveSlot();
    EventHub::ReflashNPCSlot();
    // Settled last, and in the same way for success and refusal, so that nobody waits on after a
    // refused command.
    m_command.Settle(true, DONE);
}
