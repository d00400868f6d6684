#pragma once
#include "net/request/event_component.h"

// Keeps the session alive and renews its key. Success means that the server still knows the player.
class NetComponent_ConfirmNetworkKey : public EventComponent_SuccessOrFailure {
public:
    NetComponent_ConfirmNetworkKey();

private:
    void OnComponent() override;
    void RecvNetworkKey(Packet& packet);
};
