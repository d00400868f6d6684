#pragma once
#include <vector>

#include "play/bubble/chart/key_note_base_info.h"

class KeyNoteInfo;

// How a song's chart is cut into phases, and where its bonus window lies. Missions that are too short to stand alone
// count as one with their neighbours.
struct SongPlan {
    struct Start {  // of a mission that counts
        int note = 0;
        int phase = 1;
        bool isPhaseStart = false;
    };
    struct Bonus {
        int note = -1;  // the window opens after it; below 0 for none
        int missions = 0;
    };

    // An endless fight stays in `onlyPhase`; 0 for all three in a row.
    SongPlan(const KeyNoteInfo& chart, int onlyPhase = 0);
    const Start* StartAt(int note) const;
    // The longest quiet stretch after a dance time, if it has room for a mission.
    static Bonus FindBonus(const std::vector<KeyNoteRecord>& notes);

    std::vector<Start> starts;
};
