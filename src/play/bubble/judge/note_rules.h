#pragma once
#include <span>

#include "play/judge_types.h"

// A press that is at most so many seconds off its note gets the grade.
struct JudgeWindow {
    float seconds;
    eInGameJudgeType grade;
};

// How notes are judged and shown: a song has one setting, a lesson another.
struct NoteRules {
    static constexpr float SHOWN_EARLY = 0.7f;  // a note appears so long before its time
    static constexpr float MISSED_LATE = 0.3f;  // and is missed so long after it

    std::span<const JudgeWindow> windows;  // the narrowest first
    bool forgivesSlowFrames = true;        // what a frame takes beyond 20 ms widens every window
    float opensEarly = 0.3f;               // before that the head is dim and takes no touch
    float ringSeconds = 0.7f;              // the ring closes from its full width in this time
    int ringEndWidth = 135;
    bool pointsAcrossMissions = false;  // a mission's last note has an arrow too
    // Long and chain notes leave a beginner time. A long note is looked at on its ticks alone, and a chain that has
    // been begun may be finished until its end. In return a press outside the windows loses the note at once.
    bool isPatient = false;

    eInGameJudgeType Grade(float secondsOff, float frameTime) const;

    static const NoteRules& Song();
};
