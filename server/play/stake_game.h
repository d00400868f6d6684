#pragma once
#include "server/play/channel_game.h"

namespace Local {

// A game for gold or beat. Everybody puts their stake into the pot at the start, which goes to whoever wins.
class StakeGame : public ChannelGame {
public:
    // The table knows what each number of players stakes.
    StakeGame(Room& room, const std::string& table, uint16_t modeForBeat = 0);
    StakeGame(Room& room, uint32_t stake);  // in gold
    void OnLeave(Member& member) override;

protected:
    void OnStartNamed() override;  // takes the stakes
    // The game is decided, and these share the pot. It is theirs also when they leave before the result.
    void Award(const std::vector<uint32_t>& winners);
    void Award(uint32_t winner, uint32_t share);
    // Without them a board game is over: its players' clients end it, and this where no person plays.
    virtual bool HasRivals() const { return true; }
    bool IsAwarded() const { return !m_shares.empty(); }
    bool HasWon(const Member& member) const { return m_shares.contains(member.Uid()); }
    // Pays, and gives what the game has brought the player in all.
    int32_t Settle(const Member& member);
    // The same as a line of the result.
    BodyWriter PayOut(const Member& member, size_t rank);
    // The rank is among those who are still there; but the first place stays that of whoever has won.
    uint8_t PlaceOf(const Member& member, size_t rank) const;
    uint32_t Stake() const { return m_stake; }
    // Every client proposes a seed. The first counts for all, and who is late with theirs hears it once more.
    void TellFirstSeed(const Member& member, uint32_t seed);

    uint32_t m_pot = 0;

private:
    uint32_t& Purse(const Member& member) const;
    void EndWithoutRivals();

    bool m_isForBeat = false;
    uint32_t m_stake = 0;
    std::optional<uint32_t> m_seed;
    std::map<uint32_t, uint32_t> m_paid, m_shares;
};

}  // namespace Local
