/*
 * Holds the timing windows of a song and grades a press by the first window that reaches it.
 */
#include "play/bubble/judge/note_rules.h"

#include <algorithm>
#include <cmath>

const NoteRules& NoteRules::Song() {
    static constexpr JudgeWindow WINDOWS[] = {{0.02f, eInGameJudgeType::Crazy},
                                              {0.1f, eInGameJudgeType::Wow},
                                              {0.2f, eInGameJudgeType::Cool},
                                              {0.3f, eInGameJudgeType::Bad}};
    // RULES keeps only a view of WINDOWS, so both must be static.
    static constexpr NoteRules RULES{.windows = WINDOWS};
    return RULES;
}

eInGameJudgeType NoteRules::Grade(float secondsOff, float frameTime) const {
    constexpr float USUAL_FRAME = 0.02f;
    float slack = forgivesSlowFrames ? std::max(frameTime - USUAL_FRAME, 0.f) : 0;
    // In a frame of 0.05 seconds the slack is 0.03, so a press 0.12 off still falls within 0.1 +
    // 0.03 and is Wow.
    for (const JudgeWindow& window : windows)
        if (std::abs(secondsOff) <= window.seconds + slack) return window.grade;
    return eInGameJudgeType::Miss;
}
