#pragma once
#include "play/classic/classic_schedule.h"
#include "play/loop/play_loop.h"

class KeynoteBar_Classic;
class Ready_Classic;

// What the game and the lesson of the Classic style share: it takes the steps of a chart, works the bar, and judges
// presses into combo, score and fever. Missions count from 0.
class ClassicLoop : public PlayLoop {
    COMPONENT(ClassicLoop)
public:
    void OnEnable() override;
    void OnDisable() override;

    virtual void InputCtrl(INGAMECTRL_CLASSIC ctrl);
    const PatternManager_Classic& PatternManager() const { return *m_patternManager; }
    bool m_NowDouble() const { return IsDoubled(m_KeyPattern); }

    uint32_t m_Combo = 0;
    uint32_t PlayerScore = 0;

protected:
    // ---- The chart (classic_loop.cpp)
    void FindWidgets();
    void SetChart(PatternManager_Classic patterns);
    void StartMissions(int changeBeats);
    void OnPlayFrame() override { TakeDueSteps(); }
    void TakeDueSteps();
    double SongLength() const override;

    // ---- A mission's steps
    virtual void BeginMission(uint32_t mission);
    virtual void FirstMissionStart() {}  // the bar has appeared
    virtual void MissionStart() {}       // the same in every later mission
    virtual void WatchedMissionStart() {}
    virtual void Dance(uint32_t mission) {}
    virtual void MissionJudge(bool isDouble) = 0;
    virtual void NextMission();
    void DropMission();  // the running one is neither judged nor reported
    virtual void HideKeynotePanel();
    void EndBeat();

    // ---- Presses (classic_presses.cpp)
    virtual void BeatJudge();  // a slot closes
    virtual void InputSuccess();
    virtual void InputFailure();
    virtual void InputSuccessSpace(SPACE_JUDGE judge);
    virtual void InputFailureSpace();
    virtual void CulAS(uint32_t successCount, int total);
    virtual void CulAS(SPACE_JUDGE judge);
    virtual void AddCombo();
    void UpdateFever();  // at a mission's judgement
    virtual void FeverMode(bool isFever);
    double SpaceOffset() const;  // of a press now, from the current slot's ideal moment
    const KeyPattern_Classic& NowPattern() const;

    Ref<KeynoteBar_Classic> m_Keynote;
    Ref<Ready_Classic> m_Ready;
    std::optional<PatternManager_Classic> m_patternManager;
    std::shared_ptr<MusicInfo> m_NowPlayMusic;
    ClassicTempo m_tempo;
    std::vector<MissionKeys> m_Key;
    int m_spaceReferences = CLASSIC_SLOTS;  // with fewer, slots share them

    uint32_t m_NowMission = 0;
    MissionKeys m_KeyPattern;
    int m_NowSlot = 0;
    uint32_t m_NowKey = 0;  // hit so far in the slot
    bool m_isInputEnd = true;
    bool m_isJudgeComplete = false;  // of the slot
    bool m_PauseSkip = false;        // the mission passes unseen after a pause
    double m_TempSycn = 0;           // the time of the step that is being taken

    int m_Beat_Total_Value = 0;  // of the mission
    uint32_t m_MaxCombo = 0;
    bool m_isAll = true;   // no slot has failed
    int m_FeverCount = 0;  // successes towards the next fever
    int m_FeverTime = 0;   // judgements until the running one ends

private:
    void Take(const ClassicStep& step);
    void TakePlayed(const ClassicStep& step);
    void TakeWatched(const ClassicStep& step);
    float Lateness() const { return float(PlayLength() - m_TempSycn); }  // of the step that is being taken
    void ShowKeys(uint32_t mission);
    void ShowBar();
    void StartLine(const ClassicStep& step);
    void StartBeat();

    void PressKey(bool isRight);
    void PressSpace();
    void Fail();
    void SettleSlot();
    void ShowSlotJudge(SPACE_JUDGE judge);
    void Earn(uint32_t points, int beatValue);

    ClassicSchedule m_schedule;
    std::vector<MissionRole> m_roles;
    std::array<double, CLASSIC_SLOTS> m_spaceTimes{};  // each slot's ideal moment
    bool m_isStartMission = false;
};
