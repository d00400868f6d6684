/*
 * Runs what the beat runner's games have in common: the song's clock, the exit and the transition
 * to another run. BeginSong starts music and clock together, and a routine then pulls the music
 * back to the clock whenever they drift apart. A retry coarsens the picture, initializes the game,
 * waits for the network hook, sharpens the picture and only then starts the run. StartIngame,
 * IntroMovement and IWaitForNetwork just wait one frame here and are meant to be overridden.
 */
#include "games/ruradivove/ingame/ingame_scene_controller.h"

#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "games/ruradivove/frame/keynote_data.h"
#include "games/ruradivove/frame/qve_scene_manager.h"
#include "games/ruradivove/sound/rura_divove_sound_manager.h"
#include "platform/scene/time.h"
#include "platform/stage/camera_effect.h"

REFLECT(IngameSceneController, SceneController, FIELDS(PixelCameras), METHODS(Retry, GoBack))

float IngameSceneController::Since(double start) const {
    // During a pause the time stands at m_pauseTime, which has to be set along with IsPaused.
    // Started at 100 and paused at 130, the clock reads 30; on resuming at 150, MoveClocks(20)
    // makes the start 120, and it still reads 30.
    return float((IsPaused ? m_pauseTime : Time::RealSinceStart()) - start);
}

void IngameSceneController::BeginSong() {
    RuraDivoveSoundManager::Inst()->PlayBGM();
    m_startedIngame = Time::RealSinceStart();
    // Has to be true before the routine below starts, whose loop ends once it finds this false.
    IsPlaying = true;
    m_keepingTime = KeepMusicInTime();
}

// A busy computer plays gaps, and each would keep the rest of the song late. After a long frame it may be ahead.
Routine IngameSceneController::KeepMusicInTime() {
    constexpr float LONGEST_LAG = 0.02f, LONGEST_LEAD = 0.1f;
    for (; IsPlaying; co_await RealSeconds(1)) {
        Ref<RuraDivoveSoundManager> sound = RuraDivoveSoundManager::Inst();
        float now = CurrentMusicTime();
        if (IsPaused || !sound || now >= sound->BGMLenth()) continue;
        float lead = sound->PlayTime() - now;
        // With the clock at 10, music at 9.97 is moved, while music at 10.05 is left alone.
        if (lead < -LONGEST_LAG || lead > LONGEST_LEAD) sound->SetPlayTime(now);
    }
}

void IngameSceneController::MoveClocks(double span) {
    m_startedIntro += span;
    m_startedIngame += span;
}

// The notes go by the clock, which has run on while the device slept.
void IngameSceneController::OnPause(bool isPaused) {
    if (!isPaused && IsPlaying && RuraDivoveSoundManager::Inst())
        RuraDivoveSoundManager::Inst()->SetPlayTime(CurrentMusicTime());
}

void IngameSceneController::OnDestroy() {
    // The time scale is global, so a changed one would otherwise carry over to the next screen.
    Time::SetScale(1);
}

void IngameSceneController::GotoNextScene() {
    QVE_SceneManager::ChangeScene(RunnerScene::Menu);
}

void IngameSceneController::GoBack() {
    auto answered = [this](bool isYes) {
        if (isYes) GotoNextScene();
    };
    UIManager::Inst()->Popup_YesOrNo(TextEnum::Ingame_MSG_SingleModeExit, {this, answered});
}

void IngameSceneController::LeaveGame(UITYPE screen) {
    // This also ends KeepMusicInTime, which would otherwise go on correcting a song that has been
    // stopped.
    IsPlaying = false;
    ingameCoroutine.Stop();
    if (Ref<RuraDivoveSoundManager> sound = RuraDivoveSoundManager::Inst()) {
        sound->StopSoundEffect();
        sound->StopBGM();
    }
    KeynoteData::Info = nullptr;
    // Comes last, after everything that still needs this screen's members.
    UIManager::Inst()->Remove(screen);
}

// ---- A run, and the next one

Routine IngameSceneController::StartIngame() {
    co_await NextFrame();
}

Routine IngameSceneController::IntroMovement() {
    co_await NextFrame();
}

Routine IngameSceneController::IWaitForNetwork() {
    co_await NextFrame();
}

void IngameSceneController::Retry() {
    OnCameraEffect();
}

void IngameSceneController::SetPixelation(bool isOn, float blocks) {
    for (const Ref<PixelateEffect>& effect : PixelCameras) {
        effect->SetEnabled(isOn);
        effect->SetBlockCount(blocks);
    }
}

Routine IngameSceneController::OnCameraEffect() {
    constexpr int FINEST = 1024, MIDDLE = 512, COARSEST = 8, FAST = 32, SLOW = 8;  // blocks across, and steps a frame
    int blocks = FINEST;
    SetPixelation(true, float(blocks));
    while (blocks > COARSEST) {
        co_await NextFrame();
        // From 1024, 16 frames of 32 lead to 512 and 63 frames of 8 lead on to 8. Both marks are
        // hit exactly, and the way back takes the same steps in reverse.
        blocks -= blocks > MIDDLE ? FAST : SLOW;
        SetPixelation(true, float(blocks));
    }
    // The game is reset while the picture is at its coarsest, which hides the change.
    Initialize(true);
    Initialize(false);
    co_await IWaitForNetwork();
    while (blocks < FINEST) {
        co_await NextFrame();
        blocks += blocks < MIDDLE ? SLOW : FAST;
        SetPixelation(true, float(blocks));
    }
    SetPixelation(false, float(blocks));
    // Kept in the member so that LeaveGame can stop the run.
    ingameCoroutine = StartIngame();
}
