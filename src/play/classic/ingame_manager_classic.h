#pragma once
#include "play/classic/classic_loop.h"

class CharManager_Classic;

// A Classic song danced in a room, and the base of every Classic mode. The scene seeds the shared generator, adds it,
// hands it camera and requests, and waits while m_NowLoading.
class InGameManager_Classic : public ClassicLoop {
    COMPONENT(InGameManager_Classic)
public:
    void OnCreate() override;
    void OnDestroy() override;

    void SetCameraCtrl(Ref<CameraCtrl_Base> ctrl) override;
    // Ends the game before its time: the missions that weren't reached are misses.
    virtual void ForcedTermination() { Terminate(EndRequest::Now); }
    void EndEarly() override { ForcedTermination(); }
    bool NowDanceTime() const { return m_isDanceTime; }
    uint32_t NowDanceMission() const { return m_NowDanceMission; }
    PlayTally Tally() const override;

protected:
    // ---- Loading: Load, BeforePing, the ping, OnStartTimeKnown, LeadIn
    virtual float CameraSpeed(float bpm) const;
    virtual void InitAvatars();
    virtual Routine Load();
    virtual bool MayHideOthers() const { return true; }  // by the player's option
    Routine LoadSong();                                  // who awaits it goes on only with it
    double SecondsUntilShown() const override;
    virtual Routine LeadIn();                            // leads to StartGame
    void BeforeMusic() override;
    void OnMusicStarts() override;
    virtual void StartCamera();

    // ---- Missions
    MissionRole RoleIn(uint32_t mission) override;
    void BeginMission(uint32_t mission) override;
    void Dance(uint32_t mission) override;
    void NextMission() override;
    // Fever, GradeMission, ReportMission, CountGrade, CutCamera, MissionEnd.
    void MissionJudge(bool isDouble) override;
    virtual MISSION_JUDGE GradeMission(bool isDouble);
    virtual uint32_t TakeReportNumber();
    virtual void CountGrade(MISSION_JUDGE grade);
    virtual void CutCamera();
    virtual void MissionEnd() {}
    void LuckyCoin();
    virtual void DanceTime();  // has begun
    virtual void EndDanceTime();

    // ---- Pauses and the end
    void OnResumed(double pauseLength) override;
    virtual void OnEndMissed() { ForcedTermination(); }  // the song has ended in a pause
    virtual void SkipMission();
    void Terminate(EndRequest request);
    void OnPlayEnds() override;
    virtual void RemoveIngameUI();
    void SendEndRequest() override;
    Routine Ceremony() override;

    Ref<CharManager_Classic> m_CharMgr;
    std::vector<int> m_DanceNum, m_FailNum;  // by mission
    uint32_t m_NowDanceMission = 0;          // the last that has begun
    uint32_t m_SendMission = 1;
    uint32_t m_Wow = 0, m_Cool = 0, m_Normal = 0, m_Bad = 0, m_Miss = 0;
    bool m_isDanceTime = false;

private:
    Routine LoadingCheck();
    void CountDanceTime();
    uint32_t& Counter(MISSION_JUDGE grade);

    double m_skipLastsUntil = 0;
    int m_DanceTimeCount = 0;        // missions since the last one
    int m_DanceTiemSkipMission = 0;  // missions left of this one
};
