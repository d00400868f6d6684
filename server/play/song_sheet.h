#pragma once
#include "server/play/career.h"

namespace Local {

// What the tables say of a song in one style. Times are seconds from the music's start.
struct SongSheet {
    SongSheet(const Tables& tables, Style style, uint32_t id);  // an unknown song has no missions

    Style style;
    uint32_t id;
    double seconds = 0;
    uint32_t maxScore = 0;
    uint32_t firstMission;           // as reports number it
    std::vector<double> judgeTimes;  // of each mission; a Bubble chart is no table, so its missions are spread evenly
    std::vector<std::vector<int>> slots;  // of each Classic mission: how many keys each has, 0 for a space
};

}  // namespace Local
