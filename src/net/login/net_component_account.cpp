/*
 * Builds the requests that link an account to a platform and that delete an account. SetRegistData
 * must come before SendRegistKey, which writes the stored texts.
 */
#include "net/login/net_component_account.h"

#include "core/rules/custom_function_scenes.h"
#include "net/link/network_manager.h"

void NetComponent_RegistNetworkKey::SetRegistData(LOGIN_TYPE type, const std::string& email,
                                                  const std::string& uniqueStr) {
    m_email = email;
    m_uniqueStr = uniqueStr;
    m_accountCompany = CustomFunction::GetAccountCompany(type);
}

void NetComponent_RegistNetworkKey::SendRegistKey() {
    constexpr uint8_t REGISTER = 5;
    // The key is not put first automatically, because the body has to open with REGISTER.
    Packet packet(PacketType::CS_REQ_NETWORKKEY, false);
    packet.Write(REGISTER);
    packet.Write(NetworkManager::Network_Key());
    // Each text field takes exactly 200 bytes, room for 100 UTF-16 units, whatever the text's
    // length.
    packet.Write(m_email, 200);
    packet.Write(m_uniqueStr, 200);
    packet.Write("Android", 200);
    packet.Write(m_accountCompany, 200);
    AskWith({PacketType::CS_REQ_NETWORKKEY, PacketType::SC_ANS_NETWORKKEY, REGISTER}, packet)
        .Costs()
        .Then(this, [this](Outcome& outcome) { Next(outcome.Result); });
}

void NetComponent_Secession::OnComponent() {
    Report(Ask({PacketType::CS_REQ_SECESSION, PacketType::SC_ANS_SECESSION}).Spinner());
}
