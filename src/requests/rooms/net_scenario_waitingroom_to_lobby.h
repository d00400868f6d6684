#pragma once
#include "net/request/net_scenario.h"

class NetComponent_LeaveRoom;

// From a room to the lobby's scene, of the player's own accord or not. PlayerInfo has the one that rooms use.
class NetScenario_WaitingroomToLobby : public NetScenario {
    COMPONENT(NetScenario_WaitingroomToLobby)
public:
    void OnCreate() override;
    void OnDestroy() override { m_Leave.reset(); }

    void Leave();
    void WaitForRecvLeaveRoom();  // the server puts the player out
    void ExcuteGotoLobby();       // finishes a leave that was put off

private:
    void Left();
    void Refused() { CallFailure(0); }

    Request<NetComponent_LeaveRoom> m_Leave;
};
