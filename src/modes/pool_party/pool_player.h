#pragma once
#include "play/judge_types.h"

// How somebody stands at the pool. Whoever has fallen in stays there.
enum class PoolState : uint8_t { UNKNOWN, SAFE, IN_DANGER, FALLEN };

// What the server has said of one slot last.
struct PoolPlayer {
    uint32_t mission = 0, score = 0;
    MISSION_JUDGE judge{};
    uint32_t combo = 0;
    PoolState state{};

    bool operator==(const PoolPlayer&) const = default;
};
