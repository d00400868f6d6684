#pragma once
#include "play/bubble/bubble_manager.h"

class RankingMatchResult;
struct RankingMatchResultInfo;

// A Bubble song of two players of the ladder. The versus screen opens it, and closes it in place of the result screen.
class BubbleManager_RankingMatch : public BubbleManager {
    COMPONENT(BubbleManager_RankingMatch)
public:
    void OnCreate() override;
    void ReadyBubbleMode(Ref<CharManager_Bubble> avatars, Ref<NetScenario_Ingame> net, Ref<CameraCtrl_Base> camera,
                         GAMEMODE mode) override;
    void StartBubbleMode() override;
    void StartRankMatchMode();  // the intro is over
    void ReserveQuitGame() override;

protected:
    bool SendsLeaderBack() const override { return true; }
    Routine Ceremony() override;
    bool EndsOnResultScreen() const override { return false; }

private:
    void SetRankingMatchResult(const std::vector<std::shared_ptr<RankingMatchResultInfo>>&) {
        m_InitedMatchingResult = true;
    }

    Ref<RankingMatchResult> m_versus;
    bool m_InitedRankingMatch = false;
    bool m_EndedRankingMatch = false;  // the opponent has left before that
    bool m_InitedMatchingResult = false;
};
