#pragma once
#include "modes/team/board/ts_score_team.h"

// One team's rows in a duel, in the order in which they dance.
class TS_Score_Dancefighter : public TS_Score_Team {
    COMPONENT(TS_Score_Dancefighter)
public:
    bool IsBlue() const { return m_isBlue; }
    void SetOrder(std::vector<int> slots, size_t players);  // whom it leaves out comes below
    int PlaceOf(int slot) const;                            // from 1, among those who are still there
    void CheckRank(bool isComplete) override;

private:
    bool m_isBlue = false;
    std::vector<int> m_order;
};
