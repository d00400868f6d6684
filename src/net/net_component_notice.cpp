#include "net/net_component_notice.h"

#include "avatar/player_info.h"
#include "events/event_hub.h"

NetComponent_Notice::NetComponent_Notice() {
    m_PacketListner.AddPacketProc(PacketType::SC_BROADCAST_NOTICE, this, &NetComponent_Notice::RecvNotice);
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_IQTOWER, this, &NetComponent_Notice::RecvIQTower);
}

void NetComponent_Notice::RecvNotice(Packet& packet) {
    if (PlayerInfo::Inst() && !PlayerInfo::Inst()->IsIngameChatting()) return;
    packet.ReadAsString(100);  // the sender
    std::string notice = packet.ReadAsString(packet.ReadAsUInt16() * 2);
    EventHub::NoticeMessage(notice);
    // pending: UIManager.Notice (notice, Normal)
}

void NetComponent_Notice::RecvIQTower(Packet& packet) {
    // pending: SceneManager.IsIngame (nothing in a game, except in the tower itself)
    if (packet.ReadAsByte() != 3) return;
    uint32_t uid = packet.ReadAsUInt32();
    if (PlayerInfo::Inst() && PlayerInfo::Inst()->m_UID == uid) return;
    // pending: UIManager.ItemNotice (TextEnum.Tower_Record with {0} the nickname, a text of 60 bytes, which follows
    // {1} the record, a u32)
}

NetComponent_LevelUp::NetComponent_LevelUp() {
    m_PacketListner.AddPacketProc(PacketType::SC_NOTIFY_LEVELUP, this, &NetComponent_LevelUp::RecvLevelUp);
}

void NetComponent_LevelUp::RecvLevelUp(Packet& packet) {
    uint32_t uid = packet.ReadAsUInt32();
    std::string nickname = packet.ReadAsString(60);
    uint32_t level = packet.ReadAsUInt32();
    EventHub::LevelUp(uid, nickname, int(level));
}
