#pragma once
#include "play/judge_types.h"

// The grade that opens a lock stands on it.
namespace ExplorerZodaRazo_Define {
constexpr std::array<const char*, 8> JudgeSpriteNames = {"judge_miss",   "judge_bad",     "judge_normal",
                                                         "judge_cool",   "judge_wow",     "Judge_ALLCOMBO",
                                                         "Judge_ALLWOW", "Judge_ALLCRAZY"};
}

using LockTypes = std::vector<uint8_t>;  // each lock's MISSION_JUDGE
constexpr uint8_t BROKEN_OUT = 2;        // the state of a player who is free
