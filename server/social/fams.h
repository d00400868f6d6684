#pragma once
#include "server/world/kept.h"

namespace Local {

// A fam as everybody sees it. Its members carry it among their Badges.
struct Fam {
    uint32_t uid = 0;
    std::string name;
    uint32_t level = 1, points = 0;
    uint32_t masterUid = 0;
    uint32_t gold = 0, silver = 0, bronze = 0;  // its medals
    uint32_t cash = 0, beat = 0;                // its funds
    KEPT(uid, name, level, points, masterUid, gold, silver, bronze, cash, beat)
};

struct Fams {
    static constexpr const char* NAME = "fams";
    std::vector<Fam> all;
    KEPT(all)
};

}  // namespace Local
