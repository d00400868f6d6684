/*
 * Listens for messages that arrive unasked and turns them into events and on-screen notices. The
 * constructors subscribe the procedures, and each procedure reads its fields in the order in which
 * they lie in the message.
 */
#include "net/login/net_component_notice.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"

NetComponent_Notice::NetComponent_Notice() {
    m_PacketListner.AddPacketProc(PacketType::SC_BROADCAST_NOTICE, this, &NetComponent_Notice::RecvNotice);
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_IQTOWER, this, &NetComponent_Notice::RecvIQTower);
}

void NetComponent_Notice::RecvNotice(Packet& packet) {
    // Without a PlayerInfo the notice is still shown.
    if (PlayerInfo::Inst() && !PlayerInfo::Inst()->IsIngameChatting()) return;
    // The result is dropped, but the read is needed to reach the length that follows.
    packet.ReadAsString(100);  // the sender
    // The length counts UTF-16 units of two bytes: 12 means 24 bytes.
    std::string notice = packet.ReadAsString(packet.ReadAsUInt16() * 2);
    EventHub::NoticeMessage(notice);
    if (UIManager::Inst()) UIManager::Inst()->Notice(notice, NoticeType::Normal);
}

void NetComponent_Notice::RecvIQTower(Packet& packet) {
    SCENE scene = SceneManager::NowScene();
    if (scene > SCENE::SERVER_SELECT && scene != SCENE::QUIZ_IQTOWER) return;  // any other game, party games too
    if (packet.ReadAsByte() != 3) return;
    uint32_t uid = packet.ReadAsUInt32();
    // The player's own record is not announced to them.
    if (PlayerInfo::Inst() && PlayerInfo::Inst()->m_UID == uid) return;
    uint32_t record = packet.ReadAsUInt32();
    // 60 bytes hold up to 30 UTF-16 units; the field keeps that width for shorter names.
    std::string nickname = packet.ReadAsString(60);
    if (UIManager::Inst())
        UIManager::Inst()->ItemNotice(TextManager::GetText(TextEnum::Tower_Record, nickname, record));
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
