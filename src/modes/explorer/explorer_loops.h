#pragma once
#include "modes/hit_time/hit_time_loops.h"

class Explorer_MainManager;

// What the loops of both styles do alike in a fight with a boss. Players dance in the turns of their class and watch
// the others. Missions count from 1, without the hit time.
template <class Loop>
class ExplorerLoop : public Loop {
public:
    void EndGame() override;  // the boss still stands when the song is over

protected:
    Routine BeforePing() override;
    Routine OnStartTimeKnown() override;
    void OnMusicStarts() override;
    void OnHitTime(float seconds) override;
    void OnNoHitTime() override { this->ReportHitTime(0); }  // as without a tap
    void ReportMission(const MissionReport& report) override;
    void OnPlayEnds() override;
    Routine Ceremony() override;
    MissionRole RoleInTurn(uint32_t number) const;
    static MISSION_JUDGE WorthOf(MISSION_JUDGE grade);  // who has died in a mission has missed it

    Ref<Explorer_MainManager> m_mainMgr;
};

class Explorer_ClassicManager : public ExplorerLoop<ClassicHitTimeLoop> {
    COMPONENT(Explorer_ClassicManager)
public:
    void EndEarly() override;

protected:
    Routine Load() override;
    MissionRole RoleIn(uint32_t mission) override;
    void FirstMissionStart() override { MissionStart(); }
    void MissionStart() override;
    void WatchedMissionStart() override { MissionStart(); }
    MISSION_JUDGE GradeMission(bool isDouble) override { return WorthOf(ExplorerLoop::GradeMission(isDouble)); }
    uint32_t TakeReportNumber() override { return Number(m_NowMission); }
    void OnMissionWatched(uint32_t mission) override;
    void EndDanceTime() override;
    void OnEndMissed() override { EndGame(); }

private:
    uint32_t Number(uint32_t mission) const;

    std::optional<uint32_t> m_SkipedMission;  // the hit time's
};

class Explorer_BubbleManager : public ExplorerLoop<BubbleHitTimeLoop> {
    COMPONENT(Explorer_BubbleManager)
public:
    void EndEarly() override;

protected:
    MissionRole RoleIn(uint32_t mission) override { return RoleInTurn(mission); }
    void OnMissionBegins(uint32_t mission, MissionRole role) override;
    void OnMissionWatched(uint32_t mission) override;
    void SendScore(uint32_t score, MISSION_JUDGE judge, uint32_t combo) override;
};

class Explorer_Ruzizoz_ClassicManager : public Explorer_ClassicManager {
    COMPONENT(Explorer_Ruzizoz_ClassicManager)
};

class Explorer_Ruzizoz_BubbleManager : public Explorer_BubbleManager {
    COMPONENT(Explorer_Ruzizoz_BubbleManager)
};
