#pragma once
#include "play/chart_records.h"
#include "play/loop/loop_rules.h"

// What presses are worth.
namespace ClassicScoring {

struct Worth {
    uint32_t points = 0;  // for the score
    int beatValue = 0;    // for the mission's grade

    bool operator==(const Worth&) const = default;
};

// None for a key that either button hits: it is judged by its time.
std::optional<INGAMECTRL_CLASSIC> ButtonFor(KEYNOTETYPE_CLASSIC key);
// `offset`: seconds after the ideal moment.
SPACE_JUDGE JudgeSpace(double offset, std::span<const SpaceWindow> windows);
// Of a slot of `total` keys that failed after `hit`. None where the bar has no mark for it.
std::optional<SPACE_JUDGE> JudgeFailedKeys(uint32_t hit, int total);

Worth OfKeys(uint32_t hit, int total);
Worth OfSpace(SPACE_JUDGE judge);
uint32_t ComboBonus(uint32_t combo);
MISSION_JUDGE GradeMission(int beatValue, bool isDouble, float wowPercent);

}  // namespace ClassicScoring
