/*
 * Ends a session left in the settings: ServerConnect drops the present link and connects to the
 * stored address, RecvConneted then sends the log-out, and its answer leads through Success to
 * DiconnectGameServer. That closes the link and calls delSuccessGameServerServerDisconnect.
 */
#include "net/session/net_scenario_disconnect_game_server.h"

#include "net/link/network_manager.h"
#include "platform/device/culture.h"
#include "platform/device/settings.h"

REFLECT(NetScenario_DisconnectGameServer, NetScenario)

void NetComponent_DisconnectGameServer::RecvConneted(bool isConnect) {
    StopWaiting();
    if (!isConnect) return;
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_NETWORKKEY, this, &NetComponent_DisconnectGameServer::RecvLogOut);
    Packet packet(PacketType::CS_REQ_NETWORKKEY, false);
    packet.Write<uint8_t>(3);
    // The stored key names the session to end, unlike NetworkManager::Network_Key, which
    // NetComponent_Disconnect sends.
    packet.Write(m_sessionKey);
    packet.Send();
}

// The content is not read: the arrival of the answer is enough.
void NetComponent_DisconnectGameServer::RecvLogOut(Packet&) {
    Success();
}

bool NetScenario_DisconnectGameServer::IsNeeded() {
    std::optional<int64_t> last = Culture::ParseLong(Settings::GetString("Network_LastLiveTime"));
    // A last sign of life 90 seconds ago gives true, 120 seconds ago false, and a missing or
    // unreadable time false.
    return last && (DateTime::Now() - DateTime::FromBinary(*last)).TotalSeconds() < 120;
}

void NetScenario_DisconnectGameServer::OnDestroy() {
    m_DisconnectComponent.reset();
}

void NetScenario_DisconnectGameServer::ServerConnect() {
    NetworkManager::Inst()->Disconnect();
    std::string address = Settings::GetString("GameServerIP");
    if (address.empty()) {
        // With no address there is nothing to log out from, so the caller goes on at once.
        if (delSuccessGameServerServerDisconnect) delSuccessGameServerServerDisconnect();
        return;
    }
    uint64_t sessionKey = Culture::ParseULong(Settings::GetString("Network_Key")).value_or(0);
    m_DisconnectComponent = MakeRequest<NetComponent_DisconnectGameServer>(sessionKey);
    m_DisconnectComponent->SuccessCallback.Add(this, &NetScenario_DisconnectGameServer::DiconnectGameServer);
    m_DisconnectComponent->SetIP(address, Settings::GetInt("GameServerPort"));
    m_DisconnectComponent->OnEvent();
}

void NetScenario_DisconnectGameServer::DiconnectGameServer() {
    NetworkManager::Inst()->Disconnect();
    if (delSuccessGameServerServerDisconnect) delSuccessGameServerServerDisconnect();
}
