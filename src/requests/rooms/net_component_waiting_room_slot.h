#pragma once
#include "net/request/event_component.h"
#include "room/room_types.h"

// What the master does to slots, and the seats of a premium room. Screens use it through PlayerInfo.
class NetComponent_WaitingRoomSlot : public EventComponent {
public:
    enum Command : uint8_t { CLOSE = 1, OPEN, KICK, HAND_OVER };  // EventHub::ChangeSlot tells the first two

    NetComponent_WaitingRoomSlot();

    // The next news of any slot answers all commands that are out.
    Reply Req(Command command, int slot, ENTER_TYPE list);
    Reply Req(Command command, int slot, bool isNonMsg);  // a player's slot; may keep quiet about a refused CLOSE
    void Req_VIP(bool isIn, int seat);
    bool m_isSand() const { return m_command.IsWaiting(); }

private:
    void RecvSlot(Packet& packet);
    void NoteOwnSlot(Packet& record);
    void TellRefusal(int command);

    Reply m_command;
    bool m_isNonMsg = false;
};
