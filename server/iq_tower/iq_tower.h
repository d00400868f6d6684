#pragma once
#include "server/world/family.h"

namespace Local {

// How high a player has climbed. The present floor is what the badges call the IQ.
struct Climb {
    static constexpr const char* NAME = "climb";

    uint32_t best = 1;
    KEPT(best)
};

// A tower whose every floor asks a question for gold. Whoever is right goes up; whoever is wrong falls, unless heaven
// helps.
class IqTower : public Family {
public:
    explicit IqTower(GameWorld& world);

    struct Fate {
        uint32_t helpPercent = 15, bigFallPercent = 25;  // of the wrong answers
    } fate;
    uint32_t QuestionOf(const GameAccount& account) const;  // that they were asked; 0 for none

private:
    enum Message : uint8_t { CHALLENGE = 1, ANSWER };
    void Challenge(Request& request);
    void Answer(Request& request);
    uint32_t Floors() const { return uint32_t(world.Tables.Rows("tbl_reward_iq").size()); }
    uint32_t PriceOf(GameAccount& account);
    uint32_t Fall(uint32_t floor);

    std::map<uint32_t, uint32_t> m_questions;  // by uid
};

}  // namespace Local
