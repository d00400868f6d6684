#pragma once
#include "net/request/net_component_connect.h"
#include "net/request/net_scenario.h"

class LoginUI;
struct ServerInfo;

// Logs the account in to a game server, in place of whatever link there is. It disposes itself once it has reported.
class NetComponent_ConnectGameServer : public NetComponent_Connect {
public:
    void SetServerInfo(std::shared_ptr<ServerInfo> info) { m_ServerInfo = std::move(info); }

    int Result() const { return m_Result; }  // 1 leads to the lobby, 2 to the making of a character
    uint64_t Networkkey() const { return m_network_key; }
    // What a restricted account is told.
    bool IsPermanent() const { return m_permanent == 1; }
    const std::string& StartDayString() const { return m_StartDayString; }
    const std::string& EndDayString() const { return m_EndDayString; }
    int RestrictType() const { return m_RestrictType; }
    const std::string& Reason() const { return m_Reason; }

private:
    void OnComponent() override;
    void RecvConneted(bool isConnect) override;
    void Login(bool isAgreed) override;
    void RecvNetworkKey(Packet& packet);
    void RecvMSN(Packet& packet);
    void EnterServer();
    void ReportResult();

    std::shared_ptr<ServerInfo> m_ServerInfo;
    bool m_isListening = false;
    int m_Result = Outcome::NO_ANSWER;
    uint64_t m_network_key = 0;
    int m_permanent = 0;
    std::string m_StartDayString, m_EndDayString;
    int m_RestrictType = 1;
    std::string m_Reason;
};

// The last step of the log-in road: the game server, then the lobby or the making of a character.
class NetScenario_ConnectGameServer : public NetScenario {
    COMPONENT(NetScenario_ConnectGameServer)
public:
    void OnDestroy() override;

    // While a log-in is under way only the status line of the screen changes.
    void Connect(std::shared_ptr<ServerInfo> info, Ref<LoginUI> loginUI, bool Duplication);
    bool GiveUp();  // as if it had failed, if it is under way
    // The way on after a warning that the player has read.
    void RestrictSuccess();
    int ConnectResult() const { return m_ConnectResult; }  // the server's, or Outcome::NO_ANSWER

private:
    void SuccessConnect();
    void FailureConnect();
    void FailureResult(int result);
    void ShowProgress(float progress);
    void GotoScene();
    void ChangeScene();

    Request<NetComponent_ConnectGameServer> m_Connect;
    Ref<LoginUI> m_LoginUI;  // whose status line follows the log-in, if any
    bool m_Complete = true;
    bool m_isDuplication = false;  // the lobby is entered without the loading screen
    int m_ConnectResult = 0;
};
