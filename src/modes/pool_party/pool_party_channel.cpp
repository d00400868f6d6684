/*
 * Turns the pool's packets into events and sends the melon reports. Score notices are merged into
 * a table by slot, which is then raised as a whole, while a bonus goes straight on to its
 * listeners.
 */
#include "modes/pool_party/pool_party_channel.h"

#include "avatar/model/player_info.h"
#include "events/event_hub.h"

static constexpr uint8_t SCORES = 1, HIT_TIME = 2;

void PoolPartyChannel::ReqHitTime(uint8_t isSuccess) const {
    if (!PlayerInfo::Inst()->IsObserver()) Send(HIT_TIME, isSuccess);
}

void PoolPartyChannel::RecvScore(uint8_t subType, Packet& packet) {
    constexpr int BONUS_BYTES = 5;
    if (subType == SCORES) return RecvPlayers(packet);
    if (subType != HIT_TIME || packet.Left() < BONUS_BYTES) return;
    // Read in a statement of its own, because C++ leaves open which argument of a call is
    // evaluated first.
    uint8_t slot = packet.ReadAsByte();
    EventHub::RecvHitTimePoolParty(slot, packet.ReadAsUInt32());
}

// A notice may name some only: the others are as they were.
void PoolPartyChannel::RecvPlayers(Packet& packet) {
    constexpr int ROW_BYTES = 15;
    // The second condition ends the loop at a row that is cut off, whatever the count says.
    for (int left = packet.ReadAsByte(); left > 0 && packet.Left() >= ROW_BYTES; --left) {
        size_t slot = packet.ReadAsByte();
        PoolPlayer player{.mission = packet.ReadAsUInt32(), .score = packet.ReadAsUInt32()};
        player.judge = ReadJudge(packet);
        player.combo = packet.ReadAsUInt32();
        auto state = PoolState(packet.ReadAsByte());
        player.state = state <= PoolState::FALLEN ? state : PoolState::UNKNOWN;
        // A row for an unknown slot is still read to its end, so that the next one starts at the
        // right byte.
        if (slot < m_players.size()) m_players[slot] = player;
    }
    EventHub::RecvScorePoolParty(m_players);
}

void PoolPartyChannel::ReadResultRow(Packet& packet, ResultSlot& row) {
    // The base reads its part first; the 4 bytes after it are those that ResultRowBytes adds.
    ModeChannel::ReadResultRow(packet, row);
    row.GainBeat = packet.ReadAsInt32();
}
