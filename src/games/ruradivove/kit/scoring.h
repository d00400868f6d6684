#pragma once
#include "platform/scene/enums.h"

// How well a note was struck.
#define RUNNER_JUDGE_LIST(X) X(None, 0) X(Miss, 1) X(Bad, 2) X(Cool, 3) X(Wow, 4) X(Crazy, 5)
ENUM(JudgeType, RUNNER_JUDGE_LIST)

// What a strike is worth, in all games of the beat runner. Everything counts in whole numbers and rounds down.
namespace Scoring {

constexpr int SINGLE = 300;     // a note
constexpr int BEAT_HELD = 200;  // a beat of one that is held

int Share(JudgeType judge, int score);        // what the judgement leaves of a score
int WithCombo(int score, int combo);          // the combo counts the strike itself
int DamageShare(JudgeType judge, int power);  // and of the harm that a strike does to an opponent

}  // namespace Scoring

// A run's judgements.
struct JudgeCounts {
    int crazy = 0, wow = 0, cool = 0, bad = 0, miss = 0;
    void Add(JudgeType judge, int count = 1);
    int Hits() const { return crazy + wow + cool + bad; }
};
