#pragma once
#include "play/judge_types.h"

class Packet;

// What a judgement says of each player, column by column, as the hub passes it on.
struct ScoreColumns {
    enum class Tells { Judged, StateAndJudged };

    std::vector<uint32_t> mission, score;
    std::vector<uint8_t> slot;
    std::vector<MISSION_JUDGE> judge;
    std::vector<uint32_t> combo;
    std::vector<bool> isOut, isJudged;

    // Their count, and the rows that are really there.
    void Read(Packet& packet, Tells tells);
    void ReadRow(Packet& packet, uint8_t slotNum, Tells tells);  // behind the slot
    static int RowBytes(Tells tells);                            // without the slot
    void Raise(bool isComplete) const;                           // as RecvScore_TS
};
