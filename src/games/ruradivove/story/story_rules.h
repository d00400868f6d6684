#pragma once
#include "games/ruradivove/kit/scoring.h"

class KeyNoteBaseInfo;

// The rules of the story that a song's chart decides, apart from everything that moves.
namespace StoryRules {

using Notes = std::vector<std::shared_ptr<KeyNoteBaseInfo>>;

constexpr float BARRIER_PIECE = 0.4f;  // the length of one rock, in the world's units
constexpr float LONG_RUN = 4.5f;       // from where enemies appear to the runner

// Seconds that an enemy takes for its way: it comes with the beat, faster in a faster song.
float BaseTime(int bpm);

// The rocks that a long note becomes.
struct Barrier {
    float length = 0;        // in rocks
    int pieces = 0;          // that stand
    bool isCrowded = false;  // a whole one would reach into the next long note's
    // With enemies that run so many units a second. The next note may be none.
    static Barrier Of(KeyNoteBaseInfo& note, KeyNoteBaseInfo* next, float speed);
};

JudgeType Judge(float secondsOff, float crazyRate, float judgeRate);

// A run without a fault, strike by strike. Its fever begins and never ends.
class PerfectRun {
public:
    static constexpr int LONGEST_BARRIER = 10;  // at least

    PerfectRun() = default;
    PerfectRun(const Notes& notes, float speed);

    void Strike();         // a note, or a tap of a chain
    void Hold(int beats);  // these are never doubled
    int combo = 0, score = 0;
    int longestBarrier = LONGEST_BARRIER;  // in rocks

    static int StrikeScore(int combo, bool isFever);

private:
    int m_gauge = 0;
    bool m_isFever = false;
};

}  // namespace StoryRules

// The player's run: what strikes bring, and the fever that doubles them. That is apart from the launcher's rage, which
// changes how everything looks.
struct StoryScore {
    int score = 0, combo = 0;
    JudgeCounts counts;
    bool isFever = false;
    int feverGauge = 0;

    // Gives what it has brought. Barriers neither feed the fever nor gain by it.
    int Strike(JudgeType judge, int worth, bool isBarrier);
    void LoseFever();  // an enemy has come through
};
