/*
 * Takes an account through the log-in server and turns what comes back into a success, a text or a
 * way back to the start. ServerConnect starts a clock and sets the component going; once the link
 * is agreed, Login sends the account and RecvLoginData stores the result. The component then calls
 * Success or Failure, which land in Success_Login and Failure_Login. When the clock runs out
 * first, TimeOut takes the failure road through GiveUp. One component serves repeated attempts, so
 * its result is cleared at the start of each.
 */
#include "net/login/net_scenario_connect_login_server.h"

#include "app/game_define.h"
#include "app/player_prefs_manager.h"
#include "app/update_info_define.h"
#include "app/version.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_scenes.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "lobby/login/login_text.h"
#include "net/link/network_manager.h"
#include "net/login/edition.h"
#include "net/request/net_loading.h"
#include "platform/device/settings.h"

// CallLater and CancelCalls name TimeOut by a string, so it has to stand in METHODS, and a new
// name must be changed in all these places.
REFLECT(NetScenario_ConnectLoginServer, NetScenario, METHODS(TimeOut))

static constexpr Exchange LOG_IN{PacketType::CS_REQ_LOGIN, PacketType::SC_ANS_LOGIN, 2};

void NetComponent_ConnectLoginServer::OnComponent() {
    // Failure_Login reads this result even when no answer came. Without the reset, an attempt that
    // times out would be told with the result of the one before.
    m_Result = Outcome::NO_ANSWER;
    NetComponent_Connect::OnComponent();
}

void NetComponent_ConnectLoginServer::Login(bool isAgreed) {
    // Nothing is sent and nobody is told here; the scenario's clock ends such an attempt.
    if (!isAgreed) return;
    const PlayerInfo& player = *PlayerInfo::Inst();
    Packet packet(PacketType::CS_REQ_LOGIN, false);
    // The packet is built by hand, so the kind goes in by hand too. The answer must begin with the
    // same byte, 2, or it isn't taken as the answer to this request.
    packet.Write<uint8_t>(LOG_IN.kind);
    packet.Write(player.m_Email, 200);
    packet.Write(player.m_UDID, 200);
    packet.Write(player.m_UniqueStr, 200);
    packet.Write(player.m_UniqueStr_old, 200);
    packet.Write("Android", 200);
    packet.Write(player.m_LoginPlatform, 200);
    packet.Write(player.m_DeviceUDID, 200);
    packet.Write("", 1000);  // what a server may want to know of the client; ours want nothing
    // Edition 0 leaves the field out instead of writing a zero, so the two numbers after it then
    // stand four bytes earlier.
    if (Edition() != 0) packet.Write<uint32_t>(uint32_t(Edition()));
    packet.Write<uint32_t>(1);
    packet.Write<uint32_t>(Version::BuildVersion);
    // In seconds. With a patience of 20, TimeOut gives up long before this limit, so the scenario
    // decides when to stop.
    constexpr double BEYOND_ANY_PATIENCE = 90;
    AskWith(LOG_IN, packet)
        .Limit(BEYOND_ANY_PATIENCE)
        .Quiet()
        .Then(this, &NetComponent_ConnectLoginServer::RecvLoginData);
}

void NetComponent_ConnectLoginServer::RecvLoginData(Outcome& outcome) {
    if (!outcome.IsAnswered()) return;  // the scenario's limit also covers the connecting
    m_Result = outcome.Result;
    Packet& packet = outcome.Rest;
    // The kind and the result are already taken off the front, so the rest begins with the uid.
    // These four are read in this order whatever the result is.
    uint32_t uid = packet.ReadAsUInt32();
    uint64_t key = packet.ReadAsUInt64();
    uint32_t level = packet.ReadAsUInt32();
    // Kept before the branch, because a failure can carry it: result 11 sends the caller to
    // Notice().
    m_Notice = packet.ReadAsString(1000);
    if (m_Result == 1) {
        PlayerInfo& player = *PlayerInfo::Inst();
        // The player, the preferences and the key are set before Success(), which starts the
        // caller's next step.
        player.m_UID = uid;
        player.m_Level = int(level);
        PlayerPrefsManager::BelongTo(uid);
        NetworkManager::Inst()->SetKey(key);
        Success();
    } else {
        Failure();
    }
    NetworkManager::Inst()->LoginSpinner.End();
}

// The result is still NO_ANSWER when nothing has come, and on the log-in screen Failure_Login
// turns that into the text about a slow network.
void NetComponent_ConnectLoginServer::GiveUp() {
    StopWaiting();
    NetworkManager::Inst()->Disconnect();
    NetworkManager::Inst()->LoginSpinner.End();
    Failure();
}

void NetScenario_ConnectLoginServer::OnCreate() {
    m_Component = MakeRequest<NetComponent_ConnectLoginServer>();
    m_Component->SuccessCallback.Add(this, &NetScenario_ConnectLoginServer::Success_Login);
    m_Component->FailureCallback.Add(this, &NetScenario_ConnectLoginServer::Failure_Login);
}

void NetScenario_ConnectLoginServer::OnDestroy() {
    m_Component.reset();
}

void NetScenario_ConnectLoginServer::ServerConnect(float patience) {
    // A server that can't be reached, refuses the keys or never answers says nothing by itself.
    CancelCalls("TimeOut");
    // An earlier clock has to be cancelled first: one of 20 seconds, started 15 seconds ago, would
    // end this new attempt after 5.
    CallLater("TimeOut", patience);
    m_Component->SetIP(UpdateInfoDefine::IP, GameDefine::Port);
    m_Component->OnEvent();
}

void NetScenario_ConnectLoginServer::TimeOut() {
    m_Component->GiveUp();
}

void NetScenario_ConnectLoginServer::Success_Login() {
    CancelCalls("TimeOut");
    CallSuccess();
}

static std::string FailureText(int result) {
    using Text = LoginTextEnum;
    static const std::map<int, Text> reasons = {
        {Outcome::NO_ANSWER, Text::Network_Slowness}, {3, Text::Login_Error_NotFindID}, {4, Text::Login_Error_Password},
        {5, Text::Login_Error_DistinguishNumber},     {6, Text::Login_Error_Block},     {7, Text::Login_Error_UniqueID},
        {8, Text::Login_Error_DeviceBlock},           {9, Text::Login_DeviceMax}};
    // A result without a text of its own is shown with its number: 10 gives the unknown-error text
    // followed by " : 10".
    auto reason = reasons.find(result);
    if (reason != reasons.end()) return LoginText::GetText(reason->second);
    return fmt::format("{} : {}", LoginText::GetText(Text::UnKnown_Error), result);
}

void NetScenario_ConnectLoginServer::Failure_Login() {
    CancelCalls("TimeOut");
    int result = m_Component->Result();
    if (result == 11 || result == 12) {
        CallFailure(result);
        return;
    }
    // Away from the log-in screen the popup's own button leads to the logo, and the stored
    // LoginType is kept. A missing answer, 8 and 9 have no entry here and show the unknown error.
    if (!NetworkManager::IsLoginScene()) {
        static const std::map<int, TextEnum> reasons = {{3, TextEnum::Login_Error_NotFindID},
                                                        {4, TextEnum::Login_Error_Password},
                                                        {5, TextEnum::Login_Error_DistinguishNumber},
                                                        {6, TextEnum::Login_Error_Block},
                                                        {7, TextEnum::Login_Error_UniqueID}};
        auto reason = reasons.find(result);
        // Whoever isn't let in has no server to go on with.
        if (UIManager::Inst())
            UIManager::Inst()->Popup_OK(reason == reasons.end() ? TextEnum::UnKnown_Error : reason->second,
                                        CustomFunction::GotoLogo);
        if (NetLoading::Inst()) NetLoading::Inst()->InitLoading();
        return;
    }
    if (UIManager::Inst()) UIManager::Inst()->Popup_OK(FailureText(result));
    // The other results, such as a block (6) or no answer at all, leave the stored LoginType
    // alone.
    bool isAccountWrong = result == 3 || result == 4 || result == 5 || result == 9;
    if (isAccountWrong) ResetLoginInfo();  // it must be chosen anew
    // Removing before adding keeps the handler enlisted once, even if a second failure comes
    // before the popup is closed.
    EventHub::OnSquence_PopupOK.Remove(this, &NetScenario_ConnectLoginServer::FailureLoginSquence);
    EventHub::OnSquence_PopupOK.Add(this, &NetScenario_ConnectLoginServer::FailureLoginSquence);
    TouchCtrl::setTouchUI(true);
}

void NetScenario_ConnectLoginServer::ResetLoginInfo() {
    Settings::Delete("LoginType");
}

void NetScenario_ConnectLoginServer::FailureLoginSquence() {
    // The event serves other popups as well. If the handler stayed, the next OK anywhere would
    // lead to the logo.
    EventHub::OnSquence_PopupOK.Remove(this, &NetScenario_ConnectLoginServer::FailureLoginSquence);
    CustomFunction::GotoLogo();
}
