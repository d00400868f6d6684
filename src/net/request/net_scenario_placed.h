#pragma once
#include "platform/scene/component.h"

class NetComponent_Latency;
class NetComponent_Ping;
class NetComponent_ReqServerList;

// Flows that a scene's data places on an object; no code starts them.

// Fetches the server list once, then removes its object.
class NetScenario_Req_Server : public Component {
    COMPONENT(NetScenario_Req_Server)
public:
    void OnStart() override;
    void OnDestroy() override;

private:
    void End();
    std::shared_ptr<NetComponent_ReqServerList> com;
};

// Measures the way to the server and tells the server how long it is.
class NetScenario_LatencyCheck : public Component {
    COMPONENT(NetScenario_LatencyCheck)
public:
    void OnCreate() override;
    void OnDestroy() override;
    void Ping();

private:
    Routine CheckPing();

    std::shared_ptr<NetComponent_Ping> m_Ping;
    std::shared_ptr<NetComponent_Latency> m_Latency;
};
