#pragma once
#include "modes/ranking_match/ranking_match_result.h"

class ItemPicture;
class Widget;

// The two ends of a challenge's stage: player and DJ before the song, and after it who has won, and what that brings.
// It also watches the day: when that ends during the song, the game is over.
class DailyChallengeResult : public RankingMatchResult {
    COMPONENT(DailyChallengeResult)
public:
    static Ref<DailyChallengeResult> Find();
    void OnCreate() override;
    void OnDestroy() override;

    void Init_Challenge(Ref<CharManager_Ingame> charManager, Ref<ScoreManager_Classic> scoreManager,
                        Ref<CameraCtrl_Base> cameraCtrl);
    Routine Result_Challenge(int result) override;
    // What comes after the song: the result and the next step, or, for who has scored nothing, the lobby.
    Routine Finish(int result);
    bool GetTimeOver() const { return m_isTimeOver; }

protected:
    void StartIngame() override;
    void SetMatchingResult(bool isRight, const std::string& name, GENDER gender, int rank, int score, int add) override;
    void SetMatchingResult() override {}  // the names stay
    void DarkChangeStage(bool isDark) override;

private:
    void OnChallengeTimeOver();
    void SetReward();

    Ref<Sprite> RoundSprite;
    Ref<Widget> RewardWidget;
    Ref<ItemPicture> m_reward;
    Ref<Label> RewardLabel, ItemNameLabel;
    bool m_isPlayStart = false;
    bool m_isTimeOver = false;
};
