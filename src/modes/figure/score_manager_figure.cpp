#include "play/stage/board/score_classic.h"
#include "play/stage/board/score_manager_classic.h"

// The board of a song on ice. Among equals the lower slot stands first.
class ScoreManager_Figure : public ScoreManager_Classic {
    COMPONENT(ScoreManager_Figure)
protected:
    void UpdateScore() override {
        std::ranges::sort(m_ScoreSorting, {}, [](const Ref<Score_Classic>& row) { return row->m_Slot; });
        ScoreManager_Classic::UpdateScore();
    }
};
REFLECT(ScoreManager_Figure, ScoreManager_Classic)
