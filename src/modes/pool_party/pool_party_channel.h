#pragma once
#include "modes/pool_party/pool_player.h"
#include "play/net/mode_channel.h"

// Players report their missions and the melons that they have burst. The server says who is in danger, who falls, and
// what a melon was worth.
class PoolPartyChannel : public ModeChannel {
public:
    static constexpr int SLOTS = 6;

    void ReqHitTime(uint8_t isSuccess) const;
    void RecvScore(uint8_t subType, Packet& packet) override;

protected:
    int ResultRowBytes() const override { return ModeChannel::ResultRowBytes() + 4; }
    void ReadResultRow(Packet& packet, ResultSlot& row) override;

private:
    void RecvPlayers(Packet& packet);

    std::vector<PoolPlayer> m_players = std::vector<PoolPlayer>(SLOTS);  // by slot
};
