#pragma once
#include "games/lab/lab_visit.h"
#include "support/loop_bench.h"
#include "thumbs.h"

// A raid or a duel with the computer on its own, without the menu and servers: a runner who has chosen a song.
class RunBench : public LoopBench {
public:
    explicit RunBench(UITYPE type, int level = 1);  // of the opponent
    ~RunBench();

    bool Open();  // the screen, until the song begins

    Thumbs thumbs{bench};

private:
    UITYPE m_type;
    LabVisit m_visit;  // only for the way it turns the display
};
