#pragma once
#include "net/request/event_component.h"

// Tells of a rare item that somebody has won.
class NetComponent_UniqueItemTake : public EventComponent_SuccessOrFailure {
public:
    NetComponent_UniqueItemTake();

private:
    void RecvUniqueItemTake(Packet& packet);
};
