#pragma once
#include "net/request/net_component_connect.h"
#include "net/request/net_scenario.h"

// Logs the account in to the log-in server. The link stays open, for the lists that follow.
class NetComponent_ConnectLoginServer : public NetComponent_Connect {
public:
    int Result() const { return m_Result; }
    const std::string& Notice() const { return m_Notice; }
    // Ends an attempt that leads nowhere.
    void GiveUp();

private:
    void OnComponent() override;
    void Login(bool isAgreed) override;
    void RecvLoginData(Outcome& outcome);

    int m_Result = 0;
    std::string m_Notice;
};

// The log-in with the texts and ways back that its failures need. The caller hears of success, and of the failures that
// it handles itself: a notice (11) and a platform account that is not signed in (12).
class NetScenario_ConnectLoginServer : public NetScenario {
    COMPONENT(NetScenario_ConnectLoginServer)
public:
    void OnCreate() override;
    void OnDestroy() override;

    void ServerConnect(float patience);  // seconds
    const std::string& Notice() const { return m_Component->Notice(); }

private:
    void Success_Login();
    void Failure_Login();
    void TimeOut();
    void ResetLoginInfo();
    void FailureLoginSquence();

    Request<NetComponent_ConnectLoginServer> m_Component;
};
