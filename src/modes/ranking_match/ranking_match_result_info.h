#pragma once

// What a ranking match has brought one of its two players.
struct RankingMatchResultInfo {
    static constexpr uint8_t WIN = 1, LOSS = 3;

    uint32_t UID = 0;
    uint8_t Result = 0;
    uint32_t LadderRank = 0;
    uint32_t LadderScore = 0;
    uint32_t AddLadderScore = 0;
    uint32_t AddExp = 0;
    uint32_t AddBeat = 0;
};
