#pragma once
#include "platform/scene/routine.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "play/judge_types.h"

class CountNumber;
class JudgeEffect_Bubble;

// What stands between the missions of a Bubble song: the count-down, the grade, and the banner of a dance time.
class MissionManager : public Component {
    COMPONENT(MissionManager)
public:
    static Ref<MissionManager> Inst() { return m_Inst; }
    void OnCreate() override;
    void Init(float beatTime, int depth);  // the seconds of one number

    // When the count-down is over, the loop begins the mission.
    void StartMission(uint32_t missionNumber, int missionComboCount, bool visibleCount);
    void CancelMission();
    void EndMission(MISSION_JUDGE judge, bool onEnable);  // `onEnable` asks for a grade that the rules hold back
    uint32_t GetMission() const { return mMissionNumber; }

    void StartDanceTime();
    void EndDanceTime();

private:
    Routine ShowCount(uint32_t missionNumber, int missionComboCount, bool visibleCount);
    void PlayBanner(Curve curve);
    void OnHideKeynote(bool hide);

    static Ref<MissionManager> m_Inst;
    Ref<CountNumber> Count;
    Ref<Sprite> DanceTimeSprite;
    Ref<TweenScale> DanceTimeScale;
    Ref<JudgeEffect_Bubble> JudgeEffect;
    bool mIsFirstMission = true;
    bool m_isBannerShown = false;
    uint32_t mMissionNumber = 0;
    Routine m_countDown;
};
