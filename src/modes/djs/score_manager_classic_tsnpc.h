#pragma once
#include "modes/team/board/score_manager_classic_ts.h"

// The board of players and DJs, who have no level.
class ScoreManager_Classic_TSNPC : public ScoreManager_Classic_TS {
    COMPONENT(ScoreManager_Classic_TSNPC)
public:
    void SetResult(const ResultRows& result) override;
};
