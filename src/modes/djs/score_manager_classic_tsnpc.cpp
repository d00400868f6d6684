/*
 * Lets the team board fill its rows, then overwrites the level in team B's.
 */
#include "modes/djs/score_manager_classic_tsnpc.h"

REFLECT(ScoreManager_Classic_TSNPC, ScoreManager_Classic_TS)

void ScoreManager_Classic_TSNPC::SetResult(const ResultRows& result) {
    ScoreManager_Classic_TS::SetResult(result);
    for (const auto& row : m_TeamBResult) row->Level = ResultSlot::NPC_LEVEL;
}
