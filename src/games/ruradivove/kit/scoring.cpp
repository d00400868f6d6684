/*
 * Turns judgements and combos into points and harm through tables of percentages, and tallies a
 * run's judgements.
 */
#include "games/ruradivove/kit/scoring.h"

namespace {

// The table below is indexed by the enum's value, so its rows must keep the order of JudgeType.
struct JudgeShare {
    int score, damage;  // per cent
};
// By JudgeType.
constexpr JudgeShare JUDGE_SHARES[] = {{0, 100}, {0, 0}, {30, 50}, {50, 80}, {100, 100}, {120, 120}};

struct ComboFactor {
    int combo, percent;
};
// Highest combo first, since WithCombo takes the first row that fits: a combo of 55 makes 450 of
// 300, one of 9 changes nothing.
constexpr ComboFactor COMBO_FACTORS[] = {{90, 190}, {70, 170}, {50, 150}, {30, 130}, {10, 110}};

}  // namespace

int Scoring::Share(JudgeType judge, int score) {
    // Multiplies before it divides, or the share would be lost to rounding: Bad leaves 300 * 30 /
    // 100 = 90.
    return score * JUDGE_SHARES[size_t(judge)].score / 100;
}

int Scoring::DamageShare(JudgeType judge, int power) {
    return power * JUDGE_SHARES[size_t(judge)].damage / 100;
}

int Scoring::WithCombo(int score, int combo) {
    for (const ComboFactor& factor : COMBO_FACTORS)
        if (combo >= factor.combo) return score * factor.percent / 100;
    return score;
}

void JudgeCounts::Add(JudgeType judge, int count) {
    switch (judge) {
        case JudgeType::Crazy:
            crazy += count;
            return;
        case JudgeType::Wow:
            wow += count;
            return;
        case JudgeType::Cool:
            cool += count;
            return;
        case JudgeType::Bad:
            bad += count;
            return;
        case JudgeType::Miss:
            miss += count;
            return;
        case JudgeType::None:
            return;
    }
}
