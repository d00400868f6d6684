#pragma once
#include "play/judge_types.h"

class Packet;

// What a judgement says of one player.
struct JudgedPlayer {
    enum class Tells { Judged, StateAndJudged };

    uint8_t slot = 0;
    uint32_t mission = 0, score = 0;
    MISSION_JUDGE judge{};
    uint32_t combo = 0;
    bool isOut = false, isJudged = false;

    bool operator==(const JudgedPlayer&) const = default;

    // Their count, and the rows that are really there.
    static std::vector<JudgedPlayer> ReadAll(Packet& packet, Tells tells);
    static JudgedPlayer Read(Packet& packet, uint8_t slot, Tells tells);  // behind the slot
    static int RowBytes(Tells tells);                                     // without the slot
};
