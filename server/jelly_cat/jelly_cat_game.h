#pragma once
#include "server/team/team_game.h"

namespace Local {

// Two teams send jelly cats at each other's tower. Everybody has a target of their own: who reaches it sends their cats
// and gets a harder one, with more of them. The best dancing fills a gauge, and then the tower fires.
class JellyCatGame : public TeamGame {
public:
    static constexpr int FULL_HP = 500;

    using TeamGame::TeamGame;

    void OnMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void OnSpectatorMessage(const Member& member, uint8_t subType) override;

    struct Tower {
        int hp = FULL_HP;
        uint32_t gauge = 0;
    };
    std::array<Tower, 2> towers;  // red, blue

protected:
    uint8_t ScoreMessage() const override { return 2; }
    ScoreReport ReadScore(BodyReader& body) const override;
    void OnOtherMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void Judge(uint32_t mission, const Entries& entries) override;

private:
    struct Target {
        uint8_t grade, cats;
    };
    const Target& TargetOf(uint32_t uid) const;
    BodyWriter DescribeTarget(uint32_t uid) const;
    uint32_t FullGauge() const;
    BodyWriter Towers() const;
    void TellStart(const Member& asker) const;
    void Fire();

    std::map<uint32_t, size_t> m_levels;  // of the players' targets, from 0 to 3
};

}  // namespace Local
