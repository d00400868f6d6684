#pragma once
#include "server/play/career.h"

namespace Local {

struct BubbleNote {
    int presses = 1, ticks = 0;
};

// What the tables say of a song in one style. Times are seconds from the music's start.
struct SongSheet {
    SongSheet(const Tables& tables, Style style, uint32_t id);  // an unknown song has no missions

    Style style;
    uint32_t id;
    double seconds = 0;
    double beatSeconds = 0;  // of a Bubble chart, which counts long notes in these
    uint32_t maxScore = 0;
    uint32_t firstMission;                       // as reports number it
    std::vector<double> judgeTimes;              // of each mission
    std::vector<std::vector<int>> slots;         // of each Classic mission: how many keys each has, 0 for a space
    std::vector<std::vector<BubbleNote>> notes;  // of each Bubble mission
};

}  // namespace Local
