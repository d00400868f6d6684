/*
 * Runs two small flows on scene objects. One asks for the server list and destroys its object when
 * the answer comes; the other measures the ping and then sends it on. Both let go of their
 * requests in OnDestroy.
 */
#include "net/request/net_scenario_placed.h"

#include "core/waiting/waits.h"
#include "net/login/net_component_server_list.h"
#include "net/session/net_component_ping.h"
#include "platform/scene/scene.h"

REFLECT(NetScenario_Req_Server, Component)
REFLECT(NetScenario_LatencyCheck, Component, METHODS(Ping))

void NetScenario_Req_Server::OnStart() {
    com = MakeRequest<NetComponent_ReqServerList>();
    com->NextCallback.Add(this, &NetScenario_Req_Server::End);
    com->OnEvent();
}

void NetScenario_Req_Server::End() {
    Scene::Destroy(&Object());
}

void NetScenario_Req_Server::OnDestroy() {
    com.reset();
}

void NetScenario_LatencyCheck::OnCreate() {
    m_Ping = MakeRequest<NetComponent_Ping>();
    m_Latency = MakeRequest<NetComponent_Latency>();
}

void NetScenario_LatencyCheck::OnDestroy() {
    m_Ping.reset();
    m_Latency.reset();
}

void NetScenario_LatencyCheck::Ping() {
    CheckPing();
}

Routine NetScenario_LatencyCheck::CheckPing() {
    m_Ping->PingCheck();
    // Without a finished check within 15 seconds nothing is sent, so the server gets no unmeasured
    // value.
    if (co_await Within(Reply::LIMIT, [this] { return m_Ping->m_CheckComplete; })) m_Latency->Latency(m_Ping->ping);
}
