#pragma once
#include "server/play/channel_game.h"

namespace Local {

// A game for gold or beat. Everybody puts their stake into the pot at the start, which goes to whoever wins.
class StakeGame : public ChannelGame {
public:
    // The table knows what each number of players stakes.
    StakeGame(Room& room, const std::string& table, uint16_t modeForBeat = 0);
    StakeGame(Room& room, uint32_t stake);  // in gold

protected:
    void OnStartNamed() override;  // takes the stakes
    // Pays, and gives what the game has brought the player in all.
    int32_t Settle(const Member& member, uint32_t share);
    // The same as a line of the result.
    BodyWriter PayOut(const Member& member, size_t rank, uint32_t share);
    uint32_t Stake() const { return m_stake; }
    // Every client proposes a seed. The first counts for all, and who is late with theirs hears it once more.
    void TellFirstSeed(const Member& member, uint32_t seed);

    uint32_t m_pot = 0;

private:
    uint32_t& Purse(const Member& member) const;

    bool m_isForBeat = false;
    uint32_t m_stake = 0;
    std::optional<uint32_t> m_seed;
    std::map<uint32_t, uint32_t> m_paid;
};

}  // namespace Local
