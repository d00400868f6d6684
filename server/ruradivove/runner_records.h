#pragma once
#include "server/world/game_world.h"

namespace Local {

constexpr uint32_t ARCADE_COIN = 15;  // the runner stands in an arcade, and takes one for each run

// Who of all players was the first to run a song to its end, and who did it best.
struct SongRunners {
    uint32_t firstUid = 0, bestUid = 0;  // 0 as long as nobody has
    uint32_t bestScore = 0;
    KEPT(firstUid, bestUid, bestScore)
};

struct RunnerRecords {
    static constexpr const char* NAME = "runnerRecords";
    std::map<uint32_t, SongRunners> songs;
    KEPT(songs)
};

}  // namespace Local
