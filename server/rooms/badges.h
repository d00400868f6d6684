#pragma once
#include "server/world/kept.h"

namespace Local {

// What the others in a room see of a player besides name, level and clothes. The families that award them write here.
struct Badges {
    static constexpr const char* NAME = "badges";

    uint32_t famUid = 0;
    std::string famName;
    uint32_t ladderGrade = 1;
    uint32_t title1 = 0, title2 = 0, title3 = 0;
    bool areTitlesKept = false;  // a new one changes nothing
    uint32_t iq = 1, icon = 0;
    uint32_t petLevel = 0;
    std::string petName;
    KEPT(famUid, famName, ladderGrade, title1, title2, title3, areTitlesKept, iq, icon, petLevel, petName)
};

}  // namespace Local
