/*
 * Logs out a session that an earlier run may have left on a game server, using the address, port
 * and key kept in the settings. ServerConnect links up, RecvConneted sends the key, and the answer
 * runs the scenario's callback after the link is closed.
 */
#include "net/net_scenario_disconnect_game_server.h"

#include <charconv>

#include "net/network_manager.h"
#include "platform/device/date_time.h"
#include "platform/device/settings.h"

REFLECT(NetScenario_DisconnectGameServer, NetScenario)

namespace {

template <class T>
T NumberOf(const std::string& text) {
    // Text without a leading number, or with one too large for T, leaves the 0; "12ab" gives 12.
    T number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

}  // namespace

void NetComponent_DisconnectGameServer::RecvConneted(bool isConnect) {
    StopWaiting();
    if (!isConnect) return;
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_NETWORKKEY, this, &NetComponent_DisconnectGameServer::RecvLogOut);
    Packet packet(PacketType::CS_REQ_NETWORKKEY, false);
    packet.Write<uint8_t>(3);
    packet.Write(m_sessionKey);
    packet.Send();
}

// The answer's arrival is enough; its content isn't read.
void NetComponent_DisconnectGameServer::RecvLogOut(Packet&) { Success(); }

bool NetScenario_DisconnectGameServer::IsNeeded() {
    if (!Settings::Has("Network_LastLiveTime")) return false;
    DateTime last = DateTime::FromBinary(NumberOf<int64_t>(Settings::GetString("Network_LastLiveTime")));
    // A last sign of life 90 seconds ago still needs the log-out, one of 150 seconds ago doesn't.
    return (DateTime::Now() - last).TotalSeconds() < 120;
}

void NetScenario_DisconnectGameServer::OnDestroy() { m_DisconnectComponent.reset(); }

void NetScenario_DisconnectGameServer::ServerConnect() {
    NetworkManager::Inst()->Disconnect();
    std::string address = Settings::GetString("GameServerIP");
    // Without a stored address there is nothing to log out of, so the caller goes on at once.
    if (address.empty()) {
        if (delSuccessGameServerServerDisconnect) delSuccessGameServerServerDisconnect();
        return;
    }
    m_DisconnectComponent =
        MakeRequest<NetComponent_DisconnectGameServer>(NumberOf<uint64_t>(Settings::GetString("Network_Key")));
    m_DisconnectComponent->SuccessCallback.Add(this, &NetScenario_DisconnectGameServer::DiconnectGameServer);
    m_DisconnectComponent->SetIP(address, Settings::GetInt("GameServerPort"));
    m_DisconnectComponent->OnEvent();
}

void NetScenario_DisconnectGameServer::DiconnectGameServer() {
    NetworkManager::Inst()->Disconnect();
    if (delSuccessGameServerServerDisconnect) delSuccessGameServerServerDisconnect();
}
