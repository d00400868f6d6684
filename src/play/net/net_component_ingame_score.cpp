/*
 * Passes the running mode's score and result messages between the game and the channel its row
 * names. The constructor picks the channel and both packet handlers use it, once IsForThisMode has
 * read the mode in front.
 */
#include "play/net/net_component_ingame_score.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "play/net/mode_channel.h"
#include "play/row/mode_row.h"

NetComponent_IngameScore::NetComponent_IngameScore() {
    PlayerInfo::Inst()->ObserverScore = 0;  // the last song's; not every mode counts one
    const ModeRow* row = ModeRow::Current();
    m_channel = row && row->channel ? row->channel() : MakeChannel<ModeChannel>();
    // Set from here because the factory takes no arguments; until then Mode() gives the zero
    // value.
    m_channel->m_gameMode = GAMEMODE(SceneManager::GameMode());
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_GAMEMODE, this, &NetComponent_IngameScore::RecvScore);
    m_PacketListner.AddPacketProc(PacketType::SC_NOTIFY_GAMERESULT, this, &NetComponent_IngameScore::RecvResult);
}

// Defined where ModeChannel is complete, as unique_ptr needs that to delete it.
NetComponent_IngameScore::~NetComponent_IngameScore() = default;

void NetComponent_IngameScore::SendScore(const MissionReport& report) {
    if (PlayerInfo::Inst()->IsObserver())
        m_channel->ObserveScore(report);
    else
        m_channel->SendScore(report);
}

bool NetComponent_IngameScore::IsForThisMode(Packet& packet) const {
    // Moves the packet on by two bytes, so call it once and first.
    return GAMEMODE(packet.ReadAsUInt16()) == m_channel->Mode();
}

void NetComponent_IngameScore::RecvScore(Packet& packet) {
    if (!IsForThisMode(packet)) return;
    uint8_t subType = packet.ReadAsByte();
    m_channel->RecvScore(subType, packet);
}

void NetComponent_IngameScore::RecvResult(Packet& packet) {
    if (IsForThisMode(packet)) m_channel->RecvResult(packet);
}
