#pragma once
#include "play/classic/ingame_manager_classic.h"

class DailyChallengeResult;

// A Classic song against a DJ's record. The versus screen times its start, and closes it in place of the result screen.
class InGameManager_ChallengeClassic : public InGameManager_Classic {
    COMPONENT(InGameManager_ChallengeClassic)
public:
    void OnCreate() override;

protected:
    Routine LeadIn() override;
    void BeforeMusic() override;
    Routine Ceremony() override;
    bool EndsOnResultScreen() const override { return false; }

private:
    void ChallengeResult(int result) { m_isChallengeResult = result; }

    Ref<DailyChallengeResult> m_MatchAnimation;
    int m_isChallengeResult = 0;  // until the server's has come
};
