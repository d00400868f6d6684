#pragma once
#include "server/team/team_game.h"

namespace Local {

// Everybody is locked in, and a bomb ticks. Each grade opens the first closed lock of its kind, and in a hit time a key
// opens more. Who is free wins or loses time for all by each mission; who isn't soon costs some.
class PrisonGame : public TeamGame {
public:
    PrisonGame(Room& room, Style style);

    struct Prisoner {
        uint8_t openLocks = 0;  // bit by bit
        bool isFree = false;
        int wonSeconds = 0;
    };
    std::map<uint32_t, Prisoner> prisoners;  // by uid
    std::vector<uint8_t> locks;              // the grade that each asks for
    uint8_t bombSeconds = 0;                 // at the start
    uint8_t mostSeconds = 0;                 // that it can have
    int64_t bombEnd = 0;                     // as server time; 0 while it doesn't tick yet

    bool IsBombOver() const;

protected:
    uint8_t ScoreMessage() const override { return GRADES; }
    ScoreReport ReadScore(BodyReader& body) const override;
    void OnStartNamed() override;
    void OnMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void OnOtherMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void Judge(uint32_t mission, const Entries& entries) override;
    void TellResult() override;
    uint64_t MeritOf(const Performance& dancer) const override;
    BodyWriter DescribeResult(const Performance& dancer, int rank, const Reward& reward) override;

private:
    enum Message : uint8_t { INIT = 1, GRADES, HIT_TIME, GAME_OVER };
    uint8_t AllLocks() const { return uint8_t((1 << locks.size()) - 1); }
    std::string TextOf(int64_t time) const;
    void LightFuse();
    void LimitBomb();
    void MoveBomb(int seconds);
    int SecondsFor(uint8_t grade) const;
    void Open(Prisoner& prisoner, uint8_t openLocks);
    void PlayHitTime(const Member& member, uint8_t openLocks, bool isExploded);
    void TellPrisoners(uint8_t subType, const Entries& entries = {}) const;
    void EndWithoutPeople();

    const uint32_t m_level;
    uint32_t m_missions = 0;  // judged so far
    uint32_t m_hitTimes = 0;  // that reports were numbered over
    bool m_isLost = false;
};

}  // namespace Local
