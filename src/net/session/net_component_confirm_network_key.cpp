/*
 * Exchanges the network key with the server: OnComponent sends the current key under the leading
 * byte 2, and RecvNetworkKey takes the answer that carries the same byte.
 */
#include "net/session/net_component_confirm_network_key.h"

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "net/link/network_manager.h"

NetComponent_ConfirmNetworkKey::NetComponent_ConfirmNetworkKey() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_NETWORKKEY, this, &NetComponent_ConfirmNetworkKey::RecvNetworkKey);
}

void NetComponent_ConfirmNetworkKey::OnComponent() {
    if (!PlayerInfo::Inst() || !PlayerInfo::Inst()->IsSendAlivePacket) return;
    Packet packet(PacketType::CS_REQ_NETWORKKEY, false);
    packet.Write<uint8_t>(2);
    packet.Write(NetworkManager::Network_Key());
    packet.Send();
}

void NetComponent_ConfirmNetworkKey::RecvNetworkKey(Packet& packet) {
    // The log-out requests use the same packet types with byte 3, so this byte tells whose answer
    // it is.
    if (packet.ReadAsByte() != 2) return;
    int result = packet.ReadAsByte();
    uint64_t key = packet.ReadAsUInt64();
    NetworkManager::Inst()->SetKey(key);
    // Any other result, or a 2 after NetComponent_Disconnect has cleared m_isConnectGameServer,
    // reports neither success nor failure.
    if (result == 1) {
        Success();
    } else if (result == 2 && NetworkManager::Inst()->m_isConnectGameServer) {
        if (UIManager::Inst()) UIManager::Inst()->Popup_OK(TextEnum::NetworkKey_Error);
        EventHub::NetConnect(false);
        Failure();
    }
}
