#pragma once
#include "server/team/team_game.h"

namespace Local {

// Three teams of a dealer and a healer against a boss. Odd missions are the dealers', who hurt it; whoever does so
// worst is struck. Even ones are the healers'. The class of a player is their team in the room.
class ExplorerFight : public TeamGame {
public:
    static constexpr uint8_t DEALER = 1, HEALER = 2;
    static constexpr uint8_t LIVES = 6;

    ExplorerFight(Room& room, Style style);

    void OnMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void OnSpectatorMessage(const Member& member, uint8_t subType) override;

    struct Team {
        uint8_t life = LIVES;
        bool isMarked = false;  // trapped: a failure costs twice as much
        uint8_t target = 0;
        uint32_t damage = 0;  // in the running turn
    };
    std::array<Team, 3> teams;
    uint32_t bossLife = 0, fullLife = 0;
    const uint32_t level;

protected:
    uint8_t ScoreMessage() const override { return 3; }
    bool ReportsTotals() const override { return true; }
    ScoreReport ReadScore(BodyReader& body) const override;
    void TellScore(const Performance& dancer, const ScoreReport& report) override;
    void OnOtherMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void Judge(uint32_t mission, const Entries& entries) override;
    bool IsResting(size_t mission) const override;
    void TellResult() override;

    // ---- The rules that Ruzizoz changes
    virtual bool IsOut(const Team& team) const { return team.life == 0; }
    virtual void Strike(Team& team, int times) const;
    virtual void Heal(Team& team) const;
    virtual void Mark(uint8_t nextTurn);  // for the next turn
    virtual uint8_t WorthOf(const Team& team, uint8_t grade) const { return grade; }
    virtual bool Succeeds(const Team& team, uint8_t role, uint8_t grade) const;
    virtual BodyWriter DescribeScore(const Team& team, BodyWriter score) const { return score; }
    virtual BodyWriter DescribeTeam(const Team& team) const;
    virtual uint32_t DamageOfHitTime(uint8_t rate, uint8_t role);
    virtual void EndHitTime() {}

    bool IsPerfectAsked() const;
    bool IsGood(uint8_t grade, bool mustBePerfect) const;
    Team* AnyLivingTeam();

private:
    struct Explorer {
        size_t team = 0;
        uint8_t role = DEALER;
        uint32_t damage = 0;  // or what healing was worth
        uint32_t score = 0;   // of the own turns
    };
    void TellRoster(const Member& asker) const;
    uint32_t DamageOf(uint8_t grade) const;
    void Relay(const Performance& dancer, uint32_t mission, uint8_t grade, uint32_t combo);
    void Hurt(uint32_t damage);
    void StrikeWorst(std::vector<std::pair<uint8_t, Team*>> failures);
    void TellTurn(uint8_t subType, uint32_t mission) const;
    uint8_t RateOfComputer() const;
    void BeginHitTime(double earliest, double latest);  // the seconds in which computer players report it
    void HitTime(const Member& member, uint8_t rate);
    void CloseHitTime();
    uint8_t Phase() const;
    bool IsDecided() const;

    static constexpr double SECONDS_OF_OUTCOME = 7;

    std::map<uint32_t, Explorer> m_explorers;
    std::set<uint32_t> m_tapped;  // who has reported the last hit time
    uint32_t m_mission = 0;       // the last one that was judged
    size_t m_hitTimeAfter = 0;    // so many missions of the song
};

// Teams have no lives but grow electric, until a hammer strikes them. Now and then one must reach a certain grade.
class RuzizozFight : public ExplorerFight {
public:
    static constexpr uint8_t MOST_ELECTRIC = 3;

    RuzizozFight(Room& room, Style style);

protected:
    bool IsOut(const Team& team) const override { return team.life > MOST_ELECTRIC; }
    void Strike(Team& team, int times) const override;
    void Heal(Team& team) const override { team.life = 0; }
    void Mark(uint8_t nextTurn) override;
    uint8_t WorthOf(const Team& team, uint8_t grade) const override;
    bool Succeeds(const Team& team, uint8_t role, uint8_t grade) const override;
    BodyWriter DescribeScore(const Team& team, BodyWriter score) const override;
    BodyWriter DescribeTeam(const Team& team) const override;
    uint32_t DamageOfHitTime(uint8_t rate, uint8_t role) override;
    void EndHitTime() override;

private:
    size_t m_fullGauges = 0;
};

}  // namespace Local
