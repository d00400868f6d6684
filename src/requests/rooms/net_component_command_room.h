#pragma once
#include "net/request/event_component.h"

// Asks about the room's mode. The answer is a success with the type and its value; there is no failure.
class NetComponent_CommandRoom : public EventComponent_SuccessOrFailure {
public:
    enum DataType { ExplorerModeLevel = 1 };

    NetComponent_CommandRoom();
    void ReqExplorerModeLevel() { OnEvent(); }

private:
    void OnComponent() override;
    void RecvCommand(Packet& packet);
};
