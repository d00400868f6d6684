#pragma once
#include "net/link/net_client.h"
#include "net/request/answer_desk.h"
#include "net/request/event_component.h"
#include "platform/scene/component.h"

class NetComponent_Invite;
class NetComponent_LevelUp;
class NetComponent_Notice;
class NetComponent_Notify;
class NetComponent_SecurityKey;
class NetScenario_ConnectGameServer;
class NetworkConnet;

// The client's one connection to the servers. Each frame it moves the link's bytes and hands every message that has
// arrived to whoever listens to its type; a link that breaks ends in a popup and on the way back to the logo.
class NetworkManager : public Component {
    COMPONENT(NetworkManager)
public:
    NetworkManager();
    ~NetworkManager() override;
    static Ref<NetworkManager> Inst() { return s_instance; }

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;
    void OnQuit() override;

    // The session. These values outlive the manager.
    static uint64_t Network_Key() { return m_Network_Key; }
    static const std::string& ServerName() { return m_ServerName; }
    void SetKey(uint64_t key);
    void SetServerName(std::string name) { m_ServerName = std::move(name); }
    void EnterLobby(bool isEnter) { m_isFirstLogin = !isEnter; }
    bool m_isConnectGameServer = false;  // logged in to a game server: losing the link now matters to the player
    static inline bool IsFail = false;   // the last attempt to connect failed; holds until the next frame

    // Connecting. A new attempt takes the place of an earlier one, whose outcome nobody hears. The outcome is told
    // in a later frame, and a failure twice.
    void SetIPAdress(std::string ip, int port);
    void Connect();
    static Event<void(bool isConnect)> OnConnectCallback;
    bool IsConnected() const { return m_client.IsConnected(); }
    bool Disconnect();
    void Connect_Duplication();
    Busy LoginSpinner;  // of whoever begins a log-in; the log-in server's answer ends it

    // Messages. Until a server has taken the log-in, nothing else goes to it: it would end the link.
    bool Send(Packet packet);  // whether it goes out
    bool AwaitsLogIn() const { return m_awaitsLogIn; }
    void AwaitLogIn() { m_awaitsLogIn = true; }  // until SetKey
    void AddListener(PacketType type, PacketListener& listener);
    void RemoveListener(PacketType type, PacketListener& listener);
    AnswerDesk& Desk() { return m_desk; }
    bool IsDispatchingAnswer() const { return m_isAnswer; }

    // Requests that others send without a component of their own.
    void OnMailAlert();  // invitations can be sent and received from then on
    void OnIntive(const std::string& userName, const std::string& message);
    void OnReqLobbyUserList(Callback<void(const std::vector<std::string>&)> callback);
    void RequestNotify(uint8_t type);
    void ReqPolymorph(uint32_t eventUID);
    void ReqUseResearch();
    void ReqRedizUridePunchChangeLevel(const std::string& catName, int catType, int catLevel);
    void ReqRedizUridePunchChangeState(const std::string& catName, int catType, int catLevel, int state);

    // Agrees the link's keys with the server; the outcome is the event SecurityKeyUpdate.
    void UpdateSecurityKey();

    // The log-in screen has texts and popups of its own, since the game's are not loaded yet.
    static bool IsLoginScene();

private:
    void FinishConnect();
    void Dispatch();
    void Dispatch(const Packet& packet);
    void HandleLoss();
    void ShowNetworkPopup();
    void GotoLogo();
    void OnNetConnect(bool isConnect);
    void ErrorNetworkKey(Packet& packet);
    void UpdateSecurityKey_Success();
    void UpdateSecurityKey_Failure();
    void EndDuplication();
    Routine WatchDuplication();

    static Ref<NetworkManager> s_instance;
    static inline uint64_t m_Network_Key = 0;
    static inline std::string m_ServerName;

    std::string IP;
    int PORT = 20001;
    NetClient m_client;
    std::unique_ptr<NetworkConnet> m_Connet;  // the attempt under way
    bool m_isFirstLogin = true;
    bool m_awaitsLogIn = false;

    std::unordered_map<uint16_t, std::vector<Ref<PacketListener>>> m_listenerTable;
    std::vector<Ref<PacketListener>> m_dispatchList;
    PacketListener m_PacketListner;
    AnswerDesk m_desk;
    bool m_isAnswer = false;
    Busy m_lossShown;  // until the player has gone back to the logo

    Request<NetComponent_SecurityKey> m_Security;
    Request<NetComponent_Notice> m_Notice;
    Request<NetComponent_LevelUp> m_NetLevelUp;
    Request<NetComponent_Notify> m_Notify;
    Request<NetComponent_Invite> m_Invite;  // none before the mail alert
    Ref<NetScenario_ConnectGameServer> nccs;
};
