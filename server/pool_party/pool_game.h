#pragma once
#include "server/team/team_game.h"

namespace Local {

// Everybody stands at the edge of a pool. Who fails a mission is in danger, and who fails the next one too falls in. In
// a hit time each melon that bursts is worth some beats.
class PoolGame : public TeamGame {
public:
    enum State : uint8_t { SAFE = 1, IN_DANGER, FALLEN };

    PoolGame(Room& room, Style style);

    std::map<uint32_t, State> states;      // by uid
    std::map<uint32_t, uint32_t> bonuses;  // that each has won

protected:
    uint8_t ScoreMessage() const override { return SCORES; }
    bool ReportsTotals() const override { return true; }
    void Judge(uint32_t mission, const Entries& entries) override;
    void OnOtherMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    BodyWriter DescribeResult(const Performance& dancer, int rank, const Reward& reward) override;

private:
    enum Message : uint8_t { SCORES = 1, MELON };
    void Burst(const Member& member);

    std::set<uint32_t> m_burst;  // whose melon has burst since the last mission
};

}  // namespace Local
