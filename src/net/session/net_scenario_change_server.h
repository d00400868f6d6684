#pragma once
#include "net/request/net_scenario.h"

class NetComponent_ConnectGameServer;
class NetComponent_Disconnect;
struct ServerInfo;

// Moves the player to another game server: log-out, a pause in which the server lets go of the account, log-in.
class NetScenario_ChangeServer : public NetScenario {
    COMPONENT(NetScenario_ChangeServer)
public:
    void OnDestroy() override;
    void Connect(std::shared_ptr<ServerInfo> info);

private:
    void DisconnectSuccess();
    void TimeOut();
    void LoginConnect();
    void SuccessConnect();
    void FailureConnect();
    void EndConnect();
    void GotoLogo();

    Request<NetComponent_Disconnect> m_Disconnect;
    Request<NetComponent_ConnectGameServer> m_Connect;
    bool m_Complete = true;
    std::shared_ptr<ServerInfo> m_Info;
    Busy m_busy;
};
