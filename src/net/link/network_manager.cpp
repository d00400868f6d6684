/*
 * Drives the link once per frame: OnFrame picks up a finished connection attempt, lets the client
 * read and write, hands each received packet to the answer desk and then to the listeners of its
 * type, and deals with a lost link last. UpdateSecurityKey shuts a gate in Send that lets only
 * log-in packets through, and SetKey opens it. While m_isConnectGameServer is set, a missing link
 * raises NetConnect(false); popups lead to the logo through GotoLogo.
 */
#include "net/link/network_manager.h"

#include "app/scene_manager.h"
#include "app/server.h"
#include "core/rules/custom_function_scenes.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/long_wait.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "lobby/login/login_text.h"
#include "net/link/link_socket.h"
#include "net/link/net_component_security_key.h"
#include "net/link/network_connet.h"
#include "net/login/net_component_notice.h"
#include "net/login/net_scenario_connect_game_server.h"
#include "platform/device/date_time.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "requests/net_component_invite.h"
#include "requests/net_component_notify.h"

REFLECT(NetworkManager, Component)

constinit Ref<NetworkManager> NetworkManager::s_instance;
constinit Event<void(bool)> NetworkManager::OnConnectCallback;

NetworkManager::NetworkManager() = default;
NetworkManager::~NetworkManager() = default;

void NetworkManager::OnCreate() {
    s_instance = this;
    Settings::MarkSecret("Network_Key");
    EventHub::OnNetConnect.Add(this, &NetworkManager::OnNetConnect);

    m_Security = MakeRequest<NetComponent_SecurityKey>(m_client);
    m_Security->SuccessCallback.Add(this, &NetworkManager::UpdateSecurityKey_Success);
    m_Security->FailureCallback.Add(this, &NetworkManager::UpdateSecurityKey_Failure);
    m_Notice = MakeRequest<NetComponent_Notice>();
    m_NetLevelUp = MakeRequest<NetComponent_LevelUp>();
    m_Notify = MakeRequest<NetComponent_Notify>();
}

void NetworkManager::OnStart() {
    m_PacketListner.AddPacketProc(PacketType::SC_NOTIFY_NETWORKKEYERR, this, &NetworkManager::ErrorNetworkKey);
}

void NetworkManager::OnDestroy() {
    m_Security.reset();
    m_Notice.reset();
    m_NetLevelUp.reset();
    m_Notify.reset();
    m_Invite.reset();
    // Its popup goes unanswered when something else leads to the logo.
    TouchCtrl::setPriorityTouchUI(false);
}

void NetworkManager::OnQuit() {
    if (!IsConnected()) return;
    // Built without the key, since the constructor would put it first: the code has to lead, as
    // BelongsToLogIn reads it there. Until a log-in has been taken, Send drops this packet.
    Packet packet(PacketType::CS_REQ_NETWORKKEY, false);
    packet.Write<uint8_t>(3);  // log-out
    packet.Write(m_Network_Key);
    Send(packet);
    m_client.Update();  // no further frame does it
}

// Dispatch comes before HandleLoss because closing the link clears RecvQueue, and with it the last
// messages of a server that is gone. IsFail is cleared first, so a value set by a callback during
// this frame lasts until the next.
void NetworkManager::OnFrame() {
    IsFail = false;
    FinishConnect();
    m_client.Update();
    Dispatch();
    HandleLoss();
    if (!m_desk.Update()) m_client.Close();
}

// ---- The session ----

void NetworkManager::SetKey(uint64_t key) {
    m_awaitsLogIn = false;
    m_Network_Key = key;
    // The next run logs this session out if it ends without having done so itself.
    Settings::SetString("Network_Key", std::to_string(key));
    Settings::SetString("Network_LastLiveTime", std::to_string(DateTime::Now().ToBinary()));
}

bool NetworkManager::Disconnect() {
    // Cleared so that HandleLoss doesn't raise NetConnect(false) for a link that was closed on
    // purpose.
    m_isConnectGameServer = false;
    m_Network_Key = 0;
    m_Connet.reset();
    m_client.Close();
    m_desk.CutOff();
    return true;
}

void NetworkManager::OnNetConnect(bool isConnect) {
    if (!isConnect) m_client.Close();
}

// Above everything else. The game's texts are not there yet on the log-in screen.
static void Tell(LoginTextEnum atLogin, TextEnum later) {
    if (!UIManager::Inst()) return;
    bool isLogin = NetworkManager::IsLoginScene();
    UIManager::Inst()->Popup_OK(isLogin ? LoginText::GetText(atLogin) : TextManager::GetText(later), 4, 10000);
}

void NetworkManager::ErrorNetworkKey(Packet&) {
    // The flag goes down below, so a repeated notice ends here, and HandleLoss raises no
    // NetConnect(false) when the server then drops the link.
    if (m_isFirstLogin || !m_isConnectGameServer) return;
    m_isConnectGameServer = false;
    EventHub::NetConnect(true);
    Tell(LoginTextEnum::Login_Error_Duplication, TextEnum::Login_Error_Duplication);
    // Removed first so that GotoLogo is registered once, however many popups come before the
    // player answers.
    EventHub::OnSquence_PopupOK.Remove(this, &NetworkManager::GotoLogo);
    EventHub::OnSquence_PopupOK.Add(this, &NetworkManager::GotoLogo);
    TouchCtrl::setPriorityTouchUI(true);  // as for the network popup
}

bool NetworkManager::IsLoginScene() {
    return SceneManager::NowScene() == SCENE::LOGIN;
}

// ---- Connecting ----

void NetworkManager::SetIPAdress(std::string ip, int port) {
    IP = std::move(ip);
    PORT = port;
}

void NetworkManager::Connect() {
    m_client.Close();
    m_desk.CutOff();
    m_Connet = std::make_unique<NetworkConnet>(IP, PORT);
}

void NetworkManager::FinishConnect() {
    if (!m_Connet || !m_Connet->IsDone()) return;
    // Emptied before the callbacks run, so that a Connect from one of them is kept and can be
    // recognised below.
    std::unique_ptr<LinkSocket> socket = std::exchange(m_Connet, nullptr)->TakeSocket();
    bool isConnected = socket != nullptr;
    if (isConnected) m_client.Open(std::move(socket));
    OnConnectCallback(isConnected);
    // A failure is told twice, unless its first hearer has started the next attempt: that one has hearers of its own.
    if (!isConnected && !m_Connet) OnConnectCallback(false);
}

void NetworkManager::UpdateSecurityKey() {
    // Shuts the gate in Send before the first request goes out.
    m_awaitsLogIn = true;
    m_Security->OnEvent();
}
void NetworkManager::UpdateSecurityKey_Success() {
    EventHub::SecurityKeyUpdate(true);
}
void NetworkManager::UpdateSecurityKey_Failure() {
    EventHub::SecurityKeyUpdate(false);
}

// ---- Messages ----

Packet::Packet(PacketType type, bool useNetworkKey) : Packet() {
    SetType(type);
    // The key leads the body, ahead of whatever the caller writes; it is 0 before a log-in and
    // after Disconnect.
    if (useNetworkKey) Write(NetworkManager::Network_Key());
}

void Packet::Send() const {
    if (Ref<NetworkManager> manager = NetworkManager::Inst()) manager->Send(*this);
}

static bool BelongsToLogIn(Packet packet) {
    constexpr uint8_t LOG_IN = 4;
    switch (packet.Type()) {
        case PacketType::CS_REQ_KEY:
        case PacketType::CS_REQ_INTERIMKEY:
        case PacketType::CS_REQ_MASTERSERVER:
        case PacketType::CS_REQ_LOGIN:
            return true;
        case PacketType::CS_REQ_NETWORKKEY:
            // Reading moves the cursor, which is why the packet comes as a copy. A first byte of 4
            // passes, the 3 from OnQuit doesn't.
            packet.BeginRead();
            return packet.ReadAsByte() == LOG_IN;
        default:
            return false;
    }
}

bool NetworkManager::Send(Packet packet) {
    if (!IsConnected()) {
        // Not when a handler already waits for a popup's OK, else each failed send would raise
        // another popup.
        if (m_isConnectGameServer && !EventHub::Squence_PopupOK_HaveEvent()) ShowNetworkPopup();
        return false;
    }
    // Screens and songs of the link before don't know yet that it is gone, and a player may quit at any moment.
    if (m_awaitsLogIn && !BelongsToLogIn(packet)) return false;
    m_client.SendQueue.push_back(std::move(packet));
    return true;
}

void NetworkManager::AddListener(PacketType type, PacketListener& listener) {
    m_listenerTable[uint16_t(type)].push_back(listener);
}

void NetworkManager::RemoveListener(PacketType type, PacketListener& listener) {
    auto& listeners = m_listenerTable[uint16_t(type)];
    // Searches from the back, so of several entries the newest goes: A, B, A becomes A, B.
    // next(last).base() is the forward iterator to the element found.
    auto last = std::find(listeners.rbegin(), listeners.rend(), &listener);
    if (last != listeners.rend()) listeners.erase(std::next(last).base());
}

void NetworkManager::Dispatch() {
    // An error in a handler leaves the rest for the next frame.
    while (!m_client.RecvQueue.empty()) {
        // Taken off the queue before handling: a handler that throws won't meet the same packet
        // again, and one that closes the link clears the queue without destroying this packet.
        Packet packet = std::move(m_client.RecvQueue.front());
        m_client.RecvQueue.pop_front();
        Dispatch(packet);
    }
}

void NetworkManager::Dispatch(const Packet& packet) {
    m_isAnswer = m_desk.Deliver(packet);
    auto entry = m_listenerTable.find(uint16_t(packet.Type()));
    if (entry == m_listenerTable.end()) return;
    std::erase(entry->second, nullptr);
    m_dispatchList = entry->second;  // who comes or goes meanwhile changes nothing for this message
    // The copy may hold listeners destroyed by an earlier handler; their references read as null
    // and are passed over.
    for (const Ref<PacketListener>& listener : m_dispatchList)
        if (listener) listener->ProcessPacket(packet);
}

// ---- Requests for others ----

void NetworkManager::OnMailAlert() {
    m_Invite.reset();  // else both would hear each invitation
    m_Invite = MakeRequest<NetComponent_Invite>();
}
void NetworkManager::OnIntive(const std::string& userName, const std::string& message) {
    Ref<Server> server = Server::Inst();
    if (!m_Invite || !server || !server->m_NowServer) return;
    m_Invite->ReqInvite(userName, server->m_NowServer->UID, server->m_RoomNum, server->m_RoomPassword, message);
}
void NetworkManager::OnReqLobbyUserList(Callback<void(const std::vector<std::string>&)> callback) {
    if (m_Invite) m_Invite->ReqLobbyUserList(std::move(callback));
}
// m_Notify exists from OnCreate to OnDestroy, so unlike the calls to m_Invite this one and those
// below make no test and must stay within that time.
void NetworkManager::RequestNotify(uint8_t type) {
    m_Notify->ReqNotify(type);
}
void NetworkManager::ReqPolymorph(uint32_t eventUID) {
    m_Notify->ReqPolymorph(eventUID);
}
void NetworkManager::ReqUseResearch() {
    m_Notify->ReqUseResearch();
}
void NetworkManager::ReqRedizUridePunchChangeLevel(const std::string& catName, int catType, int catLevel) {
    m_Notify->ReqRedizUridePunchChangeLevel(catName, catType, catLevel);
}
void NetworkManager::ReqRedizUridePunchChangeState(const std::string& catName, int catType, int catLevel, int state) {
    m_Notify->ReqRedizUridePunchChangeState(catName, catType, catLevel, state);
}

// ---- Losing the link ----

void NetworkManager::HandleLoss() {
    // True once per loss: Close below drops the socket but leaves the state Failed. A server that
    // ends the link itself raises no popup here.
    if (m_client.GetState() == NetClient::State::Failed && m_client.IsConnected()) {  // else it has been told
        ShowNetworkPopup();
        m_lossShown = Busy::NoTouch();
    }
    if (m_client.GetState() != NetClient::State::Running) m_client.Close();
    if (!IsConnected()) m_desk.CutOff();
    // Told every frame until somebody takes the player off the game server.
    if (!IsConnected() && m_isConnectGameServer) EventHub::NetConnect(false);
}

void NetworkManager::ShowNetworkPopup() {
    EventHub::OnSquence_PopupOK.Remove(this, &NetworkManager::GotoLogo);
    EventHub::OnSquence_PopupOK.Add(this, &NetworkManager::GotoLogo);
    // The popup is the only way on, so it takes touches even while the interface takes none.
    TouchCtrl::setPriorityTouchUI(true);
    Tell(LoginTextEnum::Network_Slowness, TextEnum::Network_Slowness);
}

void NetworkManager::GotoLogo() {
    // Unregisters itself, or the OK of an unrelated later popup would lead to the logo too.
    EventHub::OnSquence_PopupOK.Remove(this, &NetworkManager::GotoLogo);
    TouchCtrl::setPriorityTouchUI(false);
    CustomFunction::GotoLogo();
}

// ---- The same account logged in elsewhere ----

void NetworkManager::Connect_Duplication() {
    // With the flag down, losing the old link raises no NetConnect(false) while the new log-in
    // runs.
    m_isConnectGameServer = false;
    m_Network_Key = 0;
    nccs = Scene::Create("fff").Add<NetScenario_ConnectGameServer>();
    nccs->SuccessCallback.Add(this, &NetworkManager::EndDuplication);
    // Emptying nccs ends the wait in WatchDuplication, so a failure shows one popup and not two.
    nccs->FailureCallback.Add(this, &NetworkManager::EndDuplication);
    nccs->FailureCallback.Add(this, &NetworkManager::ShowNetworkPopup);
    nccs->Connect(Server::Inst()->m_NowServer, nullptr, true);
    WatchDuplication();
}

// A server that takes the link and stays silent lets the log-in wait for ever.
Routine NetworkManager::WatchDuplication() {
    // True when nccs went null in time, by success or failure; otherwise the silent server is
    // treated like a failure.
    bool isOver = co_await Within(LONGEST_ANSWER, [this] { return !nccs; });
    if (isOver) co_return;
    EndDuplication();
    ShowNetworkPopup();
}

void NetworkManager::EndDuplication() {
    if (nccs) Scene::Destroy(&nccs->Object());
}
