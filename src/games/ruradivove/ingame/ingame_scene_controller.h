#pragma once
#include "games/ruradivove/frame/scene_controller.h"

class PixelateEffect;
enum class UITYPE : int;

// What the games of the beat runner share: the song's clock, the flags of a run, and the hooks through which runner,
// enemies and displays reach the game.
class IngameSceneController : public SceneController {
    COMPONENT(IngameSceneController)
public:
    bool IsPaused = false;   // the clocks stand still
    bool IsPlaying = false;  // the song runs, and touches count

    // Seconds since the song or the intro began. They follow real time: only a pause stops them, and never the time
    // scale.
    float CurrentMusicTime() const { return Since(m_startedIngame); }
    float m_currentPlayTime() const { return Since(m_startedIntro); }

    void GotoNextScene() override;
    virtual void GoBack();                   // the back key, and the cross: the run has cost a coin, so it asks first
    virtual void Initialize(bool initUI) {}  // a run begins; called with true, then with false
    virtual Routine StartIngame();           // the run itself
    virtual Routine IntroMovement();
    virtual void InitCombo() {}  // the runner has been hurt
    virtual void OnBreakTime(bool isOn) {}
    virtual void GameOver() {}                  // the runner has fallen
    virtual void ShowResult(bool isSuccess) {}  // the run is over
    virtual void Retry();
    virtual Routine OnCameraEffect();  // the picture falls apart, a run begins anew, and it comes together again
    virtual Routine IWaitForNetwork();
    virtual Ref<SceneObject> AimTarget() { return nullptr; }  // at what the runner's effects fly

    void OnPause(bool isPaused) override;
    void OnDestroy() override;  // an override ends with this one

protected:
    void BeginSong();               // it plays from its start, and the clock with it
    void MoveClocks(double span);   // after a pause, by its length
    void LeaveGame(UITYPE screen);  // the common exit: silence, no song, and the screen goes
    void SetPixelation(bool isOn, float blocks);

    double m_pauseTime = 0, m_startedIntro = 0, m_startedIngame = 0;  // real seconds
    std::vector<Ref<PixelateEffect>> PixelCameras;
    Routine ingameCoroutine;  // StartIngame

private:
    float Since(double start) const;
    Routine KeepMusicInTime();

    Routine m_keepingTime;
};
