#pragma once
#include "net/request/event_component.h"

// Friends, requests and blocks on the wire. Whatever arrives, asked for or not, goes to MSNManager, which owns it.
class NetComponent_MSN : public EventComponent_SuccessOrFailure {
public:
    NetComponent_MSN();

    Reply ReqUserList();
    Reply ReqBlockList();
    Reply AddBlock(const std::string& name);
    Reply RemoveBlock(uint32_t uid);
    Reply AddFriend(const std::string& name);
    Reply AcceptFriend(uint32_t uid);
    Reply RemoveFriend(uint32_t uid);  // also refuses a request

private:
    Reply AskAbout(int kind, uint32_t uid);
    void RecvMSN(Packet& packet);
    void RecvUserList(Packet& packet);
    void RecvBlockList(Packet& packet);
    void RecvChange(int kind, Packet& packet);
};
