#pragma once
#include "modes/figure/figure_rounds.h"
#include "play/classic/ingame_manager_classic.h"

class Figure_CharManager_Classic;
class Figure_MainManager;

// A Classic song on ice, in three rounds. After each of the first two, those who have danced all its missions perfectly
// show a spin, and at last the three best stand on the podium.
class Figure_ClassicManager : public InGameManager_Classic {
    COMPONENT(Figure_ClassicManager)
public:
    void OnCreate() override;

    int GetScoreMag(uint32_t reportedMission) const;
    void ForcedQuit();  // the game can't go on

protected:
    double SecondsUntilShown() const override { return GameLoop::SecondsUntilShown(); }  // before the music
    Routine LeadIn() override;
    void BeforeMusic() override;
    void OnMusicStarts() override;
    void StartCamera() override {}  // the intro goes on until the first mission
    void FirstMissionStart() override { MissionStart(); }
    void MissionStart() override;

    void CountGrade(MISSION_JUDGE grade) override;
    void OnMissionChanged(uint32_t mission) override;
    void DanceTime() override;
    void EndDanceTime() override;
    void EndLastBeat() override;

    void OnPlayEnds() override;
    Routine Ceremony() override;

private:
    void SettingStage();
    Routine Co_TimePrograss();
    Routine LastDance();
    void ShowRound();

    Ref<Figure_MainManager> m_mainMgr;
    Ref<Figure_CharManager_Classic> m_skaters;
    Ref<SceneObject> m_objAward;  // the stage's podium
    FigureRounds m_rounds;
    Routine m_coTimePrograss;
    double m_endSceneTime = 0;  // real time before which no result is shown
};
