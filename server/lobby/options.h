#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "server/world/kept.h"

namespace Local {

// Those of a player's settings that the device doesn't keep, and what it has told of itself.
struct PlayerOptions {
    static constexpr const char* NAME = "options";
    static constexpr size_t BONUS_SWITCHES = 13;

    std::vector<uint32_t> bonusSwitches = std::vector<uint32_t>(BONUS_SWITCHES);  // which bonus items are used
    uint32_t extraMacroPages = 0;
    std::string device;
    int32_t soundDelay = 0;  // in hundredths of a second
    KEPT(bonusSwitches, extraMacroPages, device, soundDelay)
};

}  // namespace Local
