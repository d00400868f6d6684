#pragma once
#include "net/request/event_component.h"

enum class FIGURE : int;

// Has the item of a blueprint made, for the player or as a gift, and ends a blueprint's waiting time for a price.
class NetComponent_CreateItem : public EventComponent {
public:
    NetComponent_CreateItem();
    Reply Create(int bpSlotNum, FIGURE figure);
    Reply Gift(const std::string& receiver, int bpSlotNum, FIGURE figure);
    Reply ResetTimer(int bpSlotNum, uint32_t price);

private:
    Reply Await(const Packet& request);
    void Recv(Packet& packet);

    Reply m_reply;
};
