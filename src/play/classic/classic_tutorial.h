#pragma once
#include "platform/scene/callback.h"
#include "play/classic/classic_loop.h"

enum class UITYPE : int;

// The practice charts of the Classic lesson: no server, no avatars, no grades. It goes by the music's own position, and
// every space that is near enough is perfect. Combo, score and fever carry over from chart to chart.
class Classic_Tutorial : public ClassicLoop {
    COMPONENT(Classic_Tutorial)
public:
    void OnCreate() override;
    void OnDestroy() override {}  // the lobby's music may be playing again

    // The first practice: its screens stand `depth` above their usual place. `ended` is called after every chart.
    void TutorialID(int id, int depth, Callback<void()> ended);
    void TutorialID(int id);  // each later one
    void DestroyTutorial();   // with its object
    double PlayLength() const override;
    void EndGame() override { EndPlay(Music::PlaysOn, EndRequest::Later); }
    void InputCtrl(INGAMECTRL_CLASSIC ctrl) override;

    std::pair<int, int> Round() const;  // the mission, of how many

    bool IsLoading = true;   // StartGame may be called once it is false
    bool HasFailed = false;  // a screen, the chart or its music can't be had, and the player has been told

private:
    Routine Loading(int id, int depth);
    Routine LoadChart(int id);
    Routine Raise(UITYPE type, int depth);
    Routine FailToLoad();
    void BeforeMusic() override;
    void OnMusicStarts() override;
    void OnResumed(double) override {}
    void MissionJudge(bool isDouble) override;
    void CulAS(uint32_t, int) override {}
    void CulAS(SPACE_JUDGE) override {}
    void OnPlayEnds() override;
    PlayTally Tally() const override { return {.maxCombo = m_MaxCombo}; }

    Callback<void()> m_ended;
    Ref<SceneObject> m_inputArea;
};
