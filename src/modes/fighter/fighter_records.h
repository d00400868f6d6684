#pragma once
#include "play/judge_types.h"
#include "room/room_types.h"

// What the server says of one player: the place in the team's order before the song, and the rest after each round.
struct DanceFighter_RecvUser {
    int slot = 0;
    TEAM team = TEAM::NONE;
    int order = 0;

    uint32_t score = 0;
    int wincount = 0;  // rounds won in a row
    MISSION_JUDGE judge = MISSION_JUDGE::MISS;
    bool judgeCheck = false;  // the report came in time
};

// How the duel stands after a round. The red team comes first.
struct DanceFighter_RecvScore {
    std::array<int, 2> roundScore{}, keynoteScore{}, crazyScore{};
    std::array<uint32_t, 2> nextPlayerUID{};
    std::vector<DanceFighter_RecvUser> user;
};
