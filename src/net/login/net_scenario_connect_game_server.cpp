/*
 * Takes the player from a chosen server to the next scene. The scenario makes one connect request,
 * which opens the link, sends the log-in and reads the network key from the answer. The answer's
 * result code then decides: success goes on to the lobby or the gender selection, while a
 * restriction opens a warning window or, outside the log-in scene, leads back to the logo.
 * m_Complete is false while an attempt runs and blocks a second one.
 */
#include "net/login/net_scenario_connect_game_server.h"

#include "app/scene_manager.h"
#include "app/server.h"
#include "app/version.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_scenes.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "lobby/login/login_ui.h"
#include "lobby/login/login_warning_window.h"
#include "net/link/network_manager.h"
#include "net/login/edition.h"
#include "platform/device/settings.h"
#include "social/friends/msn_manager.h"

// ChangeScene is listed here because GotoScene has it called by its name.
REFLECT(NetScenario_ConnectGameServer, NetScenario, METHODS(ChangeScene))

void NetComponent_ConnectGameServer::OnComponent() {
    if (!m_ServerInfo) return;
    // OnComponent can run again on the same object, from RecvMSN for one; the flag keeps the
    // procedures from being added twice.
    if (!std::exchange(m_isListening, true)) {
        m_PacketListner.AddPacketProc(PacketType::SC_ANS_MSN, this, &NetComponent_ConnectGameServer::RecvMSN);
        m_PacketListner.AddPacketProc(PacketType::SC_ANS_NETWORKKEY, this,
                                      &NetComponent_ConnectGameServer::RecvNetworkKey);
    }
    // The present link is closed before the new address is set and connected.
    NetworkManager::Inst()->Disconnect();
    NetworkManager::Inst()->AwaitLogIn();  // also if whoever asked for it has gone before the link is there
    SetIP(m_ServerInfo->IP, m_ServerInfo->Port);
    NetComponent_Connect::OnComponent();
    // The next run logs out there if this one ends without having done so.
    Settings::SetString("GameServerIP", m_ServerInfo->IP);
    Settings::SetInt("GameServerPort", m_ServerInfo->Port);
}

void NetComponent_ConnectGameServer::RecvConneted(bool isConnect) {
    NetComponent_Connect::RecvConneted(isConnect);
    // A made connection is no success yet: that waits for the answer to the log-in.
    if (!isConnect) Failure();
}

void NetComponent_ConnectGameServer::Login(bool isAgreed) {
    if (!isAgreed) {
        NetworkManager::IsFail = true;
        return Failure();
    }
    const PlayerInfo& player = *PlayerInfo::Inst();
    bool isGuest = player.m_LoginType == LOGIN_TYPE::GUEST;
    // With no usable kind of log-in nothing is sent, and no callback is called from here.
    if (player.m_LoginType == LOGIN_TYPE::NONE || player.m_LoginType == LOGIN_TYPE::FAIL) return;
    // There is no network key to put in front, as this request is the one that asks for it.
    Packet packet(PacketType::CS_REQ_NETWORKKEY, false);
    packet.Write<uint8_t>(4);
    // A guest fills only the second of the three fields, a platform account the first and third.
    // Empty fields are still written in full, so the body is 1 + 3 * 200 + 100 = 701 bytes, or 705
    // with an edition number.
    packet.Write(isGuest ? "" : player.m_Email, 200);
    packet.Write(isGuest ? player.m_UDID : "", 200);
    packet.Write(isGuest ? "" : player.m_UniqueStr, 200);
    packet.Write(Version::NowVersion, 100);
    if (Edition() != 0) packet.Write<uint32_t>(uint32_t(Edition()));
    packet.Send();
}

void NetComponent_ConnectGameServer::RecvNetworkKey(Packet& packet) {
    // NetComponent_RegistNetworkKey uses the same message type with 5 as its first byte, so
    // answers that do not open with 4 are left alone.
    if (packet.ReadAsByte() != 4) return;
    m_Result = packet.ReadAsByte();
    // Only these results are read for a key and restriction details; after any other, such as 4 or
    // 9, the fields keep their earlier values.
    bool hasDetails = m_Result == 1 || m_Result == 2 || (m_Result >= 5 && m_Result <= 8) || m_Result == 10;
    if (hasDetails) {
        m_network_key = packet.ReadAsUInt64();
        m_permanent = packet.ReadAsByte();
        m_StartDayString = packet.ReadAsString(60);
        m_EndDayString = packet.ReadAsString(60);
        m_RestrictType = packet.ReadAsByte();
        m_Reason = packet.ReadAsString(1000);
        // A banned account gets a key, but no place on the server.
        if (m_Result != 5 && m_Result != 6) EnterServer();
    }
    TimeManager::ReloadTime();
    ReportResult();
    Dispose();
}

void NetComponent_ConnectGameServer::EnterServer() {
    NetworkManager& manager = *NetworkManager::Inst();
    manager.SetKey(m_network_key);
    manager.SetServerName(m_ServerInfo->ServerName);
    manager.m_isConnectGameServer = true;
    if (Server::Inst()) Server::Inst()->m_NowServer = m_ServerInfo;
}

void NetComponent_ConnectGameServer::ReportResult() {
    constexpr int chatBlock = 6;
    switch (m_Result) {
        case 1:
            // In the log-in scene a chat block counts as a failure first, so that the player sees
            // the warning; RestrictSuccess can then carry on to the lobby. Elsewhere the log-in
            // succeeds with chatting blocked.
            if (NetworkManager::IsLoginScene() && m_RestrictType == chatBlock) return Failure(1);
            // Assigned in both cases, so a block from an earlier log-in is lifted when the new
            // answer has none.
            PlayerInfo::Inst()->m_isBlockChatting = m_RestrictType == chatBlock;
            return Success();
        case 2:
            return Success();
        case 5:
        case 6:
        case 7:
        case 8:
        case 10:
            // Outside the log-in scene the player is sent to the logo instead, and neither Success
            // nor Failure is called.
            if (NetworkManager::IsLoginScene()) return Failure(m_Result);
            CustomFunction::GotoLogo();
            return;
        case 9:
            return Failure(9);
        default:
            // The log-in screen says it with a button that leads on.
            if (UIManager::Inst() && !LoginUI::Inst())
                UIManager::Inst()->Popup_Message(m_Result == 4 ? TextEnum::Version_Error : TextEnum::UnKnown_Error);
            return Failure();
    }
}

// The messenger may still know the account from a session that ended badly; then the log-in starts again.
void NetComponent_ConnectGameServer::RecvMSN(Packet& packet) {
    if (MSNManager::Inst()) return;  // then it is that one's business
    if (packet.ReadAsByte() != 1) return;
    // Skipped only to reach the byte behind it.
    packet.ReadAsString(60);
    if (packet.ReadAsByte() == 2) OnComponent();
}

void NetScenario_ConnectGameServer::OnDestroy() {
    m_Connect.reset();
}

void NetScenario_ConnectGameServer::Connect(std::shared_ptr<ServerInfo> info, Ref<LoginUI> loginUI, bool Duplication) {
    // These two are taken over even when an attempt is running and the call ends below, so the
    // running attempt uses the new values.
    m_isDuplication = Duplication;
    m_LoginUI = loginUI;
    ShowProgress(0.7f);
    // Returns if an attempt is still open. ChangeScene and FailureConnect set the flag again.
    if (!std::exchange(m_Complete, false)) return;
    // The callbacks are added only to a new request; adding them to one that is kept would make
    // them run twice.
    if (!m_Connect) {
        m_Connect = MakeRequest<NetComponent_ConnectGameServer>();
        m_Connect->SuccessCallback.Add(this, &NetScenario_ConnectGameServer::SuccessConnect);
        m_Connect->FailureCallback.Add(this, &NetScenario_ConnectGameServer::FailureConnect);
        m_Connect->FailureCallbackResult.Add(this, &NetScenario_ConnectGameServer::FailureResult);
    }
    ShowProgress(0.8f);
    // The server must be set before OnEvent, because OnComponent does nothing without one.
    m_Connect->SetServerInfo(std::move(info));
    m_Connect->OnEvent();
}

bool NetScenario_ConnectGameServer::GiveUp() {
    // False means that there was no attempt to end.
    if (!m_Connect) return false;
    FailureConnect();
    return true;
}

void NetScenario_ConnectGameServer::ShowProgress(float progress) {
    if (m_LoginUI) m_LoginUI->SetLabel(LoginTextEnum::Login_Str03, progress);
}

void NetScenario_ConnectGameServer::SuccessConnect() {
    m_ConnectResult = m_Connect->Result();
    GotoScene();
}

void NetScenario_ConnectGameServer::RestrictSuccess() {
    // Overrides the stored result with 1, so that ChangeScene loads the lobby despite the
    // restriction.
    m_ConnectResult = 1;
    GotoScene();
}

void NetScenario_ConnectGameServer::GotoScene() {
    ShowProgress(1);
    TimeManager::ReloadTime();
    CallLater("ChangeScene", 0.2f);
}

void NetScenario_ConnectGameServer::ChangeScene() {
    // Result 2 leads to the gender selection and 1 to the lobby; with any other no scene is
    // loaded, but the attempt is still closed below.
    if (m_ConnectResult == 2) {
        if (SceneManager::Inst()) SceneManager::Inst()->LoadScene(SCENE::SELECTGENDER, false, false);
    } else if (m_ConnectResult == 1) {
        if (SceneManager::Inst()) SceneManager::Inst()->LoadScene(SCENE::LOBBY, true, m_isDuplication);
    }
    CallSuccess();
    m_Connect.reset();
    m_Complete = true;
}

void NetScenario_ConnectGameServer::FailureConnect() {
    // The result has to be read before the request is released.
    m_ConnectResult = m_Connect->Result();
    m_Connect.reset();
    // Set before CallFailure, so that whoever hears of the failure can call Connect again at once.
    m_Complete = true;
    CallFailure();
}

// Only explains the result in a window. It does not release m_Connect itself; RestrictSuccess, by
// way of ChangeScene, or GiveUp does that.
void NetScenario_ConnectGameServer::FailureResult(int result) {
    const NetComponent_ConnectGameServer& answer = *m_Connect;
    m_ConnectResult = answer.Result();
    Ref<LoginWarningWindow> window = LoginWarningWindow::Open();
    using Layout = LoginWarningWindow::Layout;
    auto show = [&](Layout layout, int type, const std::string& text) {
        window->Init(int(layout));
        // A type of -1 leaves the window's type unset.
        if (type >= 0) window->SetType(type);
        window->SetText(text);
    };
    // Without the seconds.
    std::string period = answer.StartDayString().substr(0, 16) + " ~ \n" + answer.EndDayString().substr(0, 16);
    int kind = answer.RestrictType();
    switch (result) {
        case 1:
            return show(Layout::Continue, 6,
                        TextManager::GetText(TextEnum::Restrict_Community, answer.Reason(), period));
        // A ban without end puts a fixed text in place of the dates and then shares the window of
        // result 6.
        case 5:
            period = TextManager::GetText(TextEnum::Restrict_DayForever);
            [[fallthrough]];
        case 6:
            return show(Layout::Exit, kind, TextManager::GetText(TextEnum::Restrict_ID, answer.Reason(), period));
        case 7:
            return show(Layout::Rename, kind, TextManager::GetText(TextEnum::Restrict_Nickname));
        case 8:
            return show(Layout::Rename, kind, TextManager::GetText(TextEnum::Restrict_Famname));
        case 10:
            return show(Layout::Rename, kind, TextManager::GetText(TextEnum::LongtimeNoSee_NameChange));
        // Results without a text of their own show their number: 9 ends the message with "9".
        default:
            return show(Layout::Exit, -1, TextManager::GetText(TextEnum::ErrorCode2) + std::to_string(result));
    }
}
