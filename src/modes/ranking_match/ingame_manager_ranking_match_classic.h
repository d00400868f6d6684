#pragma once
#include "play/classic/ingame_manager_classic.h"

class RankingMatchResult;
struct RankingMatchResultInfo;

// A Classic song of two players of the ladder. The versus screen times its start, and closes it in place of the result
// screen.
class InGameManager_RankingMatchClassic : public InGameManager_Classic {
    COMPONENT(InGameManager_RankingMatchClassic)
public:
    void OnCreate() override;
    void ForcedTermination() override;  // the opponent has left

protected:
    bool MayHideOthers() const override { return false; }
    Routine OnStartTimeKnown() override;
    Routine LeadIn() override;
    void BeforeMusic() override;
    Routine Ceremony() override;
    bool EndsOnResultScreen() const override { return false; }

private:
    void SetRankingMatchResult(const std::vector<std::shared_ptr<RankingMatchResultInfo>>&) {
        m_isInitedMatchingResult = true;
    }
    void SetUpVersus();
    void EndShow();

    Ref<RankingMatchResult> m_RankingMatchResult;
    bool m_isInitedMatchingResult = false;
    bool m_isEndedRankingMatch = false;  // before its time
};
