/*
 * Carries a run from loading to its end. WaitingForSceneLoading needs the chart that KeynoteCon
 * reads in its OnCreate; once the figures are loaded it starts StartIngame, which waits for the
 * entrance, the HUD and the starting time before the song begins. The run then ends there with the
 * song, or in GameOver. The light maps are swapped for as long as the scene exists.
 */
#include "games/ruradivove/lane/lane_scene_controller.h"

#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "games/ruradivove/ingame/runner_figure.h"
#include "games/ruradivove/lane/lane_keynote_controller.h"
#include "games/ruradivove/sound/rura_divove_sound_manager.h"

REFLECT(LaneSceneController, IngameSceneController,
        FIELDS(User, KeynoteCon, UserStartX, UserEndX, lightMapColorArray, lightMapDirArray))
REFLECT(LaneUserController, UserController)

// The lobby behind the game has baked light of its own.
void LaneSceneController::OnCreate() {
    std::vector<Lighting::LightMap> maps;
    // Colour and direction maps are paired by index; a missing direction map becomes null.
    for (size_t i = 0; i < lightMapColorArray.size(); ++i)
        maps.push_back({lightMapColorArray[i], i < lightMapDirArray.size() ? lightMapDirArray[i] : nullptr});
    // Must be kept before the next line replaces it, for OnDestroy to put back.
    m_lobbyLight = Lighting::LightMaps();
    Lighting::SetLightMaps(std::move(maps));
}

void LaneSceneController::OnDestroy() {
    Lighting::SetLightMaps(std::move(m_lobbyLight));
    IngameSceneController::OnDestroy();
}

Routine LaneSceneController::WaitingForSceneLoading() {
    if (KeynoteCon->Chart().notes.empty()) {
        UIManager::Inst()->Popup_OK(TextEnum::RuraDivove_MusicNone);
        co_return GotoNextScene();
    }
    Initialize(true);
    co_await Until([this] { return AreFiguresLoaded(); });
    Initialize(false);
    ingameCoroutine = StartIngame();
    LoadingComplete = true;
    SetPixelation(false, 0);
}

Routine LaneSceneController::StartIngame() {
    co_await Enter();
    co_await Until([this] { return IsHudReady(); });
    co_await AwaitTime();
    BeginSong();
    float length = RuraDivoveSoundManager::Inst()->BGMLenth();
    // A paused song can't end the run, but a cleared IsPlaying ends the wait even then.
    co_await Until([this, length] { return !IsPlaying || (!IsPaused && CurrentMusicTime() >= length); });
    IsPlaying = false;
    RuraDivoveSoundManager::Inst()->PauseBGM();
    ShowResult(true);
}

void LaneSceneController::GameOver() {
    IsPlaying = false;
    KeynoteCon->Halt();
    // Otherwise the routine would wake on the cleared IsPlaying and show the result of a finished
    // song.
    ingameCoroutine.Stop();
    if (Ref<RuraDivoveSoundManager> sound = RuraDivoveSoundManager::Inst()) sound->PauseBGM();
}

void LaneUserController::OnCreate() {
    IngameCon = Object().GetInParents<LaneSceneController>(true);
}

void LaneUserController::Initialize(glm::vec3 defaultPos, glm::vec3 walk, glm::vec3 idle, glm::vec3 dash) {
    UserController::Initialize(defaultPos, walk, idle, dash);
    Figure()->walkAngle = walk;
    Figure()->idleAngle = idle;
    Figure()->dashAngle = dash;
}
