#pragma once
#include "games/lab/lab_visit.h"
#include "support/loop_bench.h"
#include "support/thumbs.h"

// A raid or a duel with the computer on its own, without the menu and servers: a runner who has chosen a song.
class RunBench : public LoopBench {
public:
    explicit RunBench(UITYPE type, int level = 1, int song = SONG);  // the opponent's level
    ~RunBench();

    bool Open();            // the screen, until the song begins
    void Choose(int song);  // each game takes the last one away

    Thumbs thumbs{bench};

private:
    UITYPE m_type;
    LabVisit m_visit;  // only for the way it turns the display
};
