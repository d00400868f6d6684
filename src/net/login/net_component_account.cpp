#include "net/login/net_component_account.h"

#include "core/rules/custom_function_scenes.h"
#include "net/link/network_manager.h"
#include "net/request/net_loading.h"

NetComponent_RegistNetworkKey::NetComponent_RegistNetworkKey() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_NETWORKKEY, this,
                                  &NetComponent_RegistNetworkKey::RecvRegistResult);
}

void NetComponent_RegistNetworkKey::SetRegistData(LOGIN_TYPE type, const std::string& email,
                                                  const std::string& uniqueStr) {
    m_email = email;
    m_uniqueStr = uniqueStr;
    m_accountCompany = CustomFunction::GetAccountCompany(type);
}

void NetComponent_RegistNetworkKey::SendRegistKey() {
    Packet packet(PacketType::CS_REQ_NETWORKKEY, false);
    packet.Write<uint8_t>(5);
    packet.Write(NetworkManager::Network_Key());
    packet.Write(m_email, 200);
    packet.Write(m_uniqueStr, 200);
    packet.Write("Android", 200);
    packet.Write(m_accountCompany, 200);
    packet.Send();
}

void NetComponent_RegistNetworkKey::RecvRegistResult(Packet& packet) {
    if (packet.ReadAsByte() == 5) Next(packet.ReadAsByte());
}

NetComponent_Secession::NetComponent_Secession() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_SECESSION, this, &NetComponent_Secession::RecvResult);
}

void NetComponent_Secession::OnComponent() {
    if (NetLoading::Inst()) NetLoading::Inst()->StartLoading();
    Packet(PacketType::CS_REQ_SECESSION, true).Send();
}

void NetComponent_Secession::RecvResult(Packet& packet) {
    if (NetLoading::Inst()) NetLoading::Inst()->EndLoadingImmediately(false);
    int result = packet.ReadAsByte();
    if (result == 1)
        Success();
    else
        Failure(result);
}
