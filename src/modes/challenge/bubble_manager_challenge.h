#pragma once
#include "play/bubble/bubble_manager.h"

class DailyChallengeResult;

// A Bubble song against a DJ's record. The versus screen opens it, and closes it in place of the result screen.
class BubbleManager_Challenge : public BubbleManager {
    COMPONENT(BubbleManager_Challenge)
public:
    void OnCreate() override;
    void StartBubbleMode() override;
    void StartRankMatchMode();  // the intro is over

protected:
    Routine Ceremony() override;
    bool EndsOnResultScreen() const override { return false; }

private:
    void ChallengeResult(int result) { m_isChallengeResult = result; }

    Ref<DailyChallengeResult> m_versus;
    int m_isChallengeResult = 0;  // until the server's has come
};
