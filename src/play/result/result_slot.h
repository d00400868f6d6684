#pragma once
#include "room/room_types.h"

// The bits of ResultSlot::Flag. The unnamed ones only light a badge.
enum class ResultFlag {
    LevelUp = 0,
    TopRecord = 1,
    PersonalBest = 2,
    Magic = 3,  // the prize comes from a full magic gauge
    ExpBonus = 4,
    BeatBonus = 5,
    MagicBonus = 6,
    CoupleBonus = 7,
    FamBonus = 10,
    PremiumBonus = 12,
    LuckyCoin = 13,
};

// One player's line of a game's result. The server sends the numbers; the scoreboard adds who it is.
struct ResultSlot {
    static constexpr int NO_ITEM = -1;
    static constexpr int NPC_LEVEL = INT32_MIN;

    int Slot = 0;
    int Rank = 0;  // 1 is the winner
    uint32_t Score = 0;
    int Exp = 0;
    int Beat = 0;
    int Gold = 0;
    uint32_t MagicGauge = 0;  // after the game, up to 1000
    int ItemType = NO_ITEM;
    uint32_t ItemID = 0;
    int ItemExpration = 0;
    std::array<bool, 32> Flag{};
    std::string Name;
    int Level = 0;  // 0 when it isn't known
    bool IsPlayer = false;
    TEAM Team = TEAM::NONE;
    uint32_t LadderScore = 0;
    uint32_t AddLadderScore = 0;
    bool isScoreNegative = false;
    int GainBeat = 0;

    // Servers say "nothing" in both ways: with the type 255, and with the id 0.
    bool isGetItem() const { return ItemID != 0 && ItemType != NO_ITEM && ItemType != 255; }
    bool Has(ResultFlag flag) const { return Flag[size_t(flag)]; }
};

using ResultRows = std::vector<std::shared_ptr<ResultSlot>>;
