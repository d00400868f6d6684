#pragma once
#include "core/waiting/busy.h"
#include "net/request/event_component.h"
#include "platform/scene/scene_object.h"
#include "social/challenge/daily_challenge_info.h"

class NetScenario_DailyChallenge;
struct ChallengeReward;

// The day's challenge: its five stages, fetched when the player looks at them, and what the DJs say. How far the player
// has come is in PlayerInfo. It lasts as long as the main scene.
class DailyChallengeManager : public Component {
    COMPONENT(DailyChallengeManager)
public:
    using Stage = std::shared_ptr<DailyChallengeInfo>;

    static Ref<DailyChallengeManager> Inst() { return m_Inst; }
    void OnCreate() override;
    void OnDestroy() override;
    void OnPause(bool isPaused) override;

    void Open();  // its window
    bool Available() const { return m_isAvailable; }
    void TimeOver();                          // the stages are another day's
    void Forget() { m_isAvailable = false; }  // and so is the player's place

    Stage GetStage(int stage) const;  // none for one that hasn't been fetched
    Stage NowStageInfo() const;
    const std::shared_ptr<ChallengeReward>& Reward() const { return m_Reward; }  // for all five
    bool FreePass() const;                                                       // the player needn't dance this one

    Reply ReqFreePass();
    Routine Continue(bool isItemUse, Callback<void()> onSuccess);  // a lost stage can be danced again

    // What the DJ of the present stage says, so many seconds from now.
    void Ment(MentType type, float delay);
    void CancelMent();
    void IntroMent();
    void ScoreHighMent();
    void ScoreLowMent();

private:
    Routine OpenWindow();
    Routine ReqInfo();
    bool CanPay() const;
    void Say(std::vector<std::string> DJInfo::*lines);

    static inline Ref<DailyChallengeManager> m_Inst;
    std::array<Stage, DailyChallengeInfo::STAGES> m_Info;
    std::shared_ptr<ChallengeReward> m_Reward;
    std::shared_ptr<NetScenario_DailyChallenge> m_Net;
    bool m_isAvailable = false;
    int TempDay = 0;  // when the client was put away
    Routine m_opening;
};
