#pragma once
#include "play/judge_types.h"

// What a mission is to the local player.
enum class MissionRole {
    Plays,
    Watches,  // the avatars dance it, but no notes come
    SitsOut,  // nothing happens
};

struct MissionReport {
    uint32_t mission = 0;
    uint32_t score = 0;
    MISSION_JUDGE judge = MISSION_JUDGE::MISS;
    int feverCount = 0;
    uint32_t combo = 0;

    bool operator==(const MissionReport&) const = default;
};

// How the local player did, for the result.
struct PlayTally {
    std::array<uint32_t, 5> grades{};  // how often each was given, the best first
    uint32_t maxCombo = 0;

    bool operator==(const PlayTally&) const = default;
};
