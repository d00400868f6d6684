#pragma once
#include "net/request/event_component.h"

// Logs out from the game server. The answer closes the link, leads on to NextCallback and ends the component.
class NetComponent_Disconnect : public EventComponent_OneWay {
public:
    NetComponent_Disconnect();

private:
    void OnComponent() override;
    void RecvResult(Packet& packet);
};
