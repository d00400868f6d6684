#pragma once
#include "net/request/event_component.h"

#define EIQTOWERRESULT_LIST(X) X(None, 0) X(Success, 1) X(Fail, 2) X(Resurrection, 3)
ENUM(EIQTowerResult, EIQTOWERRESULT_LIST)

// Asks for the next question of the tower, and answers it.
class NetComponent_IQTower : public EventComponent_SuccessOrFailure {
public:
    enum Challenge : uint8_t { ACCEPTED = 1, NO_GOLD = 3 };

    Reply ReqChallenge();                     // its rest: a Challenge or an error in 8 bits, and the question in 32
    Reply ReqSelect(const std::string& str);  // its rest: an EIQTowerResult in 8 bits
};
