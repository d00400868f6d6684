#pragma once
#include "net/request/event_component.h"

// A new name in place of one that the server has forbidden. Failures come with the server's result.
class NetComponent_PenaltyNickname : public EventComponent_SuccessOrFailure {
public:
    NetComponent_PenaltyNickname();
    void ReqPenaltyNickname(const std::string& nickName);

private:
    void RecvPenaltyNickname(Packet& packet);
};

class NetComponent_PenaltyFamname : public EventComponent_SuccessOrFailure {
public:
    NetComponent_PenaltyFamname();
    void ReqPenaltyFamname(const std::string& famName);

private:
    void RecvPenaltyFamname(Packet& packet);
};
