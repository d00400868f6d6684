#pragma once
#include "net/request/net_component_connect.h"
#include "net/request/net_scenario.h"

// Asks the game server of the previous run to log that run's session out. The request goes out under the key that every
// link starts with: the session it ends is all that it is about.
class NetComponent_DisconnectGameServer : public NetComponent_Connect {
public:
    explicit NetComponent_DisconnectGameServer(uint64_t sessionKey) : m_sessionKey(sessionKey) {}

private:
    void RecvConneted(bool isConnect) override;
    void RecvLogOut(Packet& packet);

    uint64_t m_sessionKey;
};

// Logs out a session that the previous run of the client left behind, from what the settings know of it.
class NetScenario_DisconnectGameServer : public NetScenario {
    COMPONENT(NetScenario_DisconnectGameServer)
public:
    void OnDestroy() override;

    // Whether the last session ended so recently that the server may still keep it.
    static bool IsNeeded();
    // Trying again while an attempt is under way takes that one's place.
    void ServerConnect();
    Callback<void()> delSuccessGameServerServerDisconnect;

private:
    void DiconnectGameServer();

    Request<NetComponent_DisconnectGameServer> m_DisconnectComponent;
};
