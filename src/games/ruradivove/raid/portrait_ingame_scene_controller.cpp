/*
 * Fits the lane game to the raid: it holds the view upright for as long as the scene lives, resets
 * the raid's parts, and names the boss as the target to aim at. Success leads to the next scene,
 * failure to a retry.
 */
#include "games/ruradivove/raid/portrait_ingame_scene_controller.h"

#include "core/screens/ui_type.h"
#include "games/ruradivove/kit/screen_fitting.h"
#include "games/ruradivove/lane/lane_keynote_controller.h"
#include "games/ruradivove/raid/boss_controller.h"
#include "games/ruradivove/raid/portrait_ui_controller.h"

REFLECT(PortraitIngameSceneController, LaneSceneController, FIELDS(UICon, Boss))

void PortraitIngameSceneController::OnCreate() {
    LaneSceneController::OnCreate();
    GameViewOrientationChanger::ChangeGameView(true);
}

void PortraitIngameSceneController::OnDestroy() {
    GameViewOrientationChanger::ChangeGameView(false);
    LaneSceneController::OnDestroy();
}

UITYPE PortraitIngameSceneController::Screen() const {
    return UITYPE::BEAT_RUNNER_INGAME_PORTRAIT;
}

// A reset has two halves, and a full one needs both calls: true resets the display and the notes,
// false the runner and the boss.
void PortraitIngameSceneController::Initialize(bool initUI) {
    if (initUI) {
        UICon->Initialize();
        KeynoteCon->Initialize();
    } else {
        // UserStartX is a place along z in spite of its name. Enter moves the runner from there to
        // UserEndX on the same axis.
        User->Initialize({0, 0, UserStartX}, {0, 0, 0}, {0, 0, 0}, {0, -30, 0});
        Boss->Initialize();
    }
}

Routine PortraitIngameSceneController::Enter() {
    co_await User->EntryAnimation({0, 0, UserEndX});
}

bool PortraitIngameSceneController::IsHudReady() const {
    return UICon->LoadingComplete;
}

void PortraitIngameSceneController::InitCombo() {
    UICon->InitCombo();
}

void PortraitIngameSceneController::ShowResult(bool isSuccess) {
    if (isSuccess)
        GotoNextScene();
    else
        Retry();
}

Ref<SceneObject> PortraitIngameSceneController::AimTarget() {
    return Boss->Object();
}
