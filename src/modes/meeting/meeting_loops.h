#pragma once
#include "modes/meeting/meeting_turns.h"
#include "modes/outcome/closing_loop.h"
#include "play/bubble/bubble_manager.h"
#include "play/classic/ingame_manager_classic.h"

class CameraCtrl_Meeting;

// What the loops of both styles do alike at a meeting: whose turn it is says who plays a mission, and a vote follows
// the song.
template <class Loop>
class MeetingLoop : public ClosingLoop<Loop> {
public:
    void SetNetScenario(Ref<NetScenario_Ingame> net) override;
    void UpdateTopSlot() override {}  // nobody leads

protected:
    Routine BeforePing() override;
    MissionRole RoleIn(uint32_t mission) override;
    void ReportMission(const MissionReport& report) override;
    Routine Close() override;

    virtual MeetingGenderType Part() const;  // whose turns the player dances
    virtual bool IsShowTime() const = 0;     // the best have the stage, and nobody proposes
    void MoveOn(int moves);
    Ref<CameraCtrl_Meeting> MeetingCamera() const;
    void AimCamera();  // at the player's couple
};

class IngameManager_MeetingClassic : public MeetingLoop<InGameManager_Classic> {
    COMPONENT(IngameManager_MeetingClassic)
protected:
    void OnMusicStarts() override;
    void OnMissionBegins(uint32_t mission, MissionRole role) override;
    void OnMissionChanged(uint32_t mission) override;
    uint32_t TakeReportNumber() override { return m_NowMission; }
    void MissionEnd() override;
    bool IsShowTime() const override { return m_isDanceTime; }
    void DanceTime() override;
    void EndDanceTime() override;

private:
    void ShowTurn(uint32_t mission);
    Routine StageDanceTime();

    Routine m_show;
};

class BubbleManager_Meeting : public MeetingLoop<BubbleManager> {
    COMPONENT(BubbleManager_Meeting)
public:
    void AllStopBubbleMode() override;

protected:
    void OnMissionBegins(uint32_t mission, MissionRole role) override;
    void DrawKeynote(size_t index) override;
    void SendScore(uint32_t score, MISSION_JUDGE judge, uint32_t combo) override;
    void OnMissionWatched(uint32_t) override { DanceTime(); }
    void WaitForRecvScore(float) override {}  // the light comes by the clock
    MeetingGenderType Part() const override;
    bool IsShowTime() const override { return IsDanceTime(); }

private:
    Routine DanceTime();

    uint32_t m_drawnMission = 0;
};
