/*
 * Stages the opening, the start and the end of a Bomb match by switching screens, the stage's
 * layer, camera and dancers together. Open hides the stage and the song screens, BeginPlay brings
 * them back, and Close clears the screen and shows the winner.
 */
#include "modes/bomb/bomb_ceremonies.h"

#include "app/scene_manager.h"
#include "avatar/render/layers.h"
#include "core/rules/custom_function_stage.h"
#include "core/screens/ui_manager.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/stage/stage_loader.h"
#include "modes/bomb/dancers/bomb_stage.h"
#include "modes/bomb/hud/bomb_manager.h"
#include "modes/outcome/song_screens.h"
#include "platform/scene/scene.h"
#include "play/stage/cameras/camera_ctrl_base.h"
#include "play/stage/light/spotlight_manager.h"
#include "room/custom_function_rooms.h"

namespace BombCeremonies {

static void Show(UITYPE type, bool isShown) {
    // A screen that isn't loaded is passed over.
    if (Ref<SceneObject> screen = UIManager::Inst()->UIObj(type)) screen->SetActive(isShown);
}

bool IsFamMatch() {
    return CustomFunction::CheckFamMode(GAMEMODE(SceneManager::GameMode()));
}

void Open(Ref<CameraCtrl_Base> camera) {
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_BS_Intro);
    ShowSongScreens(false);
    StageLoader::Inst()->SetLayer(Layers::Index(GameLayers::HIDDEN));
    if (camera) camera->OpeningCam(true);
    Scene::FindFirst<BombStage>()->Open();
}

void BeginPlay(Ref<CameraCtrl_Base> camera) {
    // If the HUD refuses, the opening stays as it is: no screen, layer or camera is changed.
    if (!BombManager::Find()->EndIntro()) return;
    Show(UITYPE::BOMB_INTRO, false);
    ShowSongScreens(true);
    StageLoader::Inst()->SetLayer(Layers::Index("Default"));
    if (camera) {
        camera->OpeningCam(false);
        camera->StartCamera();
    }
    Scene::FindFirst<BombStage>()->BeginPlay();
}

void ClearScreen() {
    Show(UITYPE::BOMB_INTRO, false);
    ShowSongScreens(false);
}

Routine Close(Ref<CameraCtrl_Base> camera) {
    constexpr double SECONDS_OF_EFFECT = 2.5;
    Ref<BombManager> hud = BombManager::Find();
    ClearScreen();
    // Open has put the stage on the hidden layer, and a match that ends before BeginPlay would
    // still have it there.
    StageLoader::Inst()->SetLayer(Layers::Index("Default"));  // a fam may have left while they met
    hud->StartOutro();
    if (camera) camera->EndingCam();
    CustomFunction::DarkChangeStage(true);
    Scene::FindFirst<BombStage>()->Close(hud->GetWinner());
    if (SpotlightManager::Inst()) SpotlightManager::Inst()->TurnOnSpotlight(SpotlightManager::ColorEnum::WHITE);
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_BS_Outro);
    // Plays the ending effect twice. Hiding it first makes the second showing a fresh activation;
    // with 2.5 seconds each, the routine lasts 5 seconds from here.
    for (int time = 0; time < 2; ++time) {
        Show(UITYPE::BOMB_ENDING_EFFECT, false);
        Show(UITYPE::BOMB_ENDING_EFFECT, true);
        co_await Seconds(SECONDS_OF_EFFECT);
    }
}

}  // namespace BombCeremonies
