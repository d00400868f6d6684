#pragma once
#include "play/bubble/judge/note_judge.h"
#include "play/loop/play_loop.h"

class CharManager_Bubble;
class InGame_KeyNote;
class NoteField;

// The loop of the Bubble style, and the base of its modes. It stands on the object "Bubble Manager" of the Bubble
// screen and plays the chart that is loaded when it is created.
class BubbleManager : public PlayLoop {
    COMPONENT(BubbleManager)
public:
    static constexpr float FixedMissionMinInterval = 5;  // seconds between the reports within a long mission

    static Ref<BubbleManager> Inst() { return m_Inst; }
    void OnCreate() override;
    void OnDisable() override;
    void OnDestroy() override;

    // ---- The build-up calls these in this order. Camera and avatars may be none.
    void SetParticles(Ref<SceneObject> touchEffects);  // its children "Single Effect" and "Drag Effect"
    virtual void ReadyBubbleMode(Ref<CharManager_Bubble> avatars, Ref<NetScenario_Ingame> net,
                                 Ref<CameraCtrl_Base> camera, GAMEMODE mode);
    virtual void StartBubbleMode();

    // ---- Missions, counted from 1
    float CurrentTime() const { return float(PlayLength()); }
    uint32_t GetCurrentMission() const { return m_CurrentMission; }
    bool IsPlayingKeynote() const { return m_isPlayingKeynote; }  // from a count-down's end to the grade
    bool GetTouchedKeynote() const { return m_TouchedKeynote; }   // from a first note to the next dance time
    void SetTouchedKeynote(bool isTouched) { m_TouchedKeynote = isTouched; }
    // The count-down calls these at its end.
    void InitUpdateTime();
    virtual void OnFixedCamera(uint32_t mission, int missionComboCount);

    // ---- Dance time: it begins with a show-time note, and is staged once the spotlight has its leader.
    bool IsDanceTime() const { return m_isDanceTime; }
    void SetDanceTime(bool isDanceTime);
    virtual void StartShowTime();
    virtual void EndShowTime();
    float GetWaitNextKeynoteTime() const;  // seconds until one before the next count-down

    // ---- The end
    void EndBubbleMode() { EndGame(); }
    virtual void AllStopBubbleMode();  // before the song is over
    void EndEarly() override { AllStopBubbleMode(); }
    void ForcedEnd(bool sendEndPacket) override;
    void RemoveIngameUI();  // music and notes stop, but the game goes on
    void ClearKeyNoteList();
    virtual void ReserveQuitGame() {}  // all others have left a game that needs them

protected:
    // The music follows by itself, so long after the agreed start as the scene's last pause, the mode's own show of
    // `seconds` and the rules' lead-in take.
    void StartLeadIn(double seconds = 0);

    virtual void OnDanceTime(bool isDanceTime) {}
    virtual void WaitForRecvScore(float duration);  // a dance time of so many seconds begins
    virtual bool SendsLeaderBack() const;           // to their place, when a dance time ends
    virtual void OffSpotlight();                    // a count-down is near
    virtual void StartMission(uint32_t mission);    // its count-down
    virtual void DrawKeynote(size_t index);
    virtual void OnJudged(eInGameJudgeType grade);
    virtual void OffFixedCamera();
    virtual void SendScore(uint32_t score, MISSION_JUDGE judge, uint32_t combo);  // `score` is the song's total

    void OnMusicStarts() override;
    void OnPlayFrame() override;
    void OnResumed(double pauseLength) override;
    void OnPlayEnds() override;
    double SongLength() const override;
    PlayTally Tally() const override;
    void Leave() override;

    int MissionComboCount(uint32_t mission) const;
    bool IsDanceMission(uint32_t mission) const;

    Ref<CharManager_Bubble> m_CharManager;
    Ref<NoteField> m_field;
    uint32_t m_CurrentMission = 0;
    MissionRole m_role = MissionRole::Plays;  // in the mission that was announced last

private:
    void SetLuckyCoin();
    KeyNoteRecord SetKeyNoteList();
    Routine DrawSequence();
    Routine AnnounceMission(uint32_t mission, float countDownTime);
    void BeginLate(uint32_t mission);
    void EnterMission(uint32_t mission);
    void ChooseRole(uint32_t mission);
    void PassOver(size_t index);
    Routine WatchToTheEnd(KeyNoteRecord last, bool endsSong);
    void UpdateScore();

    void NotePressed(InGame_KeyNote& note, eInGameJudgeType grade);
    void NoteJudged(InGame_KeyNote& note, const Judgement& judgement);
    void NoteMissed(InGame_KeyNote& note);
    void Count(InGame_KeyNote& note, const Judgement& judgement);
    void MissionPlayed(InGame_KeyNote& note);
    void JudgeMission();

    static Ref<BubbleManager> m_Inst;
    std::vector<float> m_MissionIntervalList;  // what no report has covered yet of each mission's span
    std::vector<int> m_MissionComboList;
    std::vector<uint32_t> m_DanceTimeList;
    size_t m_nextNote = 0;
    uint32_t m_announcedMission = 0;
    uint32_t m_countedMission = 0;      // the one whose combo is being counted
    std::optional<double> m_reportDue;  // on the play clock
    uint32_t m_reportedScore = 0;
    double m_songLength = 0;
    bool m_isDanceTime = false;
    bool m_IsFirstMission = true;
    bool m_isPlayingKeynote = false;
    bool m_TouchedKeynote = false;
    Routine m_drawing, m_watching;
};
