#pragma once
#include "net/request/event_component.h"

// A new name in place of one that the server has forbidden. Refusals come with the server's result.
class NetComponent_PenaltyName : public EventComponent_SuccessOrFailure {
protected:
    void Rename(const Exchange& exchange, const std::string& name);
};

class NetComponent_PenaltyNickname : public NetComponent_PenaltyName {
public:
    void ReqPenaltyNickname(const std::string& nickName);
};

class NetComponent_PenaltyFamname : public NetComponent_PenaltyName {
public:
    void ReqPenaltyFamname(const std::string& famName);
};
