/*
 * Sends the current key under the leading byte 3 and, when an answer with that byte arrives, drops
 * the link and forgets the room number.
 */
#include "net/session/net_component_disconnect.h"

#include "app/server.h"
#include "net/link/network_manager.h"

NetComponent_Disconnect::NetComponent_Disconnect() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_NETWORKKEY, this, &NetComponent_Disconnect::RecvResult);
}

void NetComponent_Disconnect::OnComponent() {
    Packet packet(PacketType::CS_REQ_NETWORKKEY, false);
    packet.Write<uint8_t>(3);
    packet.Write(NetworkManager::Network_Key());
    packet.Send();
    // The server will close the link, which is no loss now.
    NetworkManager::Inst()->m_isConnectGameServer = false;
}

void NetComponent_Disconnect::RecvResult(Packet& packet) {
    // Answers with another leading byte, such as the 2 of NetComponent_ConfirmNetworkKey, belong
    // to other requests.
    if (packet.ReadAsByte() != 3) return;
    NetworkManager::Inst()->Disconnect();
    if (Server::Inst()) Server::Inst()->m_RoomNum = -1;
    Next();
    Dispose();
}
