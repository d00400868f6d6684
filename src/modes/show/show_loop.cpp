/*
 * Closes a show: the winning pair poses, name tags and speech balloons go, the screen turns to its
 * outro and the stage darkens under a white light. The routine then lasts five more seconds, so
 * whoever awaits it goes on only after that.
 */
#include "modes/show/show_loop.h"

#include "core/rules/custom_function_stage.h"
#include "events/event_hub.h"
#include "play/stage/cameras/camera_ctrl_base.h"
#include "play/stage/dancers/char_manager_ingame.h"

Routine HonourPair(Ref<CameraCtrl_Base> camera) {
    TEAM winner = SMTB_Score::Find()->GetWinnerTeam();
    Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find();
    // After a draw nobody poses, but the rest of the closing still runs.
    if (dancers && winner != TEAM::NONE) {
        dancers->ChangeAnimationController(true);
        dancers->PlayAni("CoupleWin", false, winner);
    }
    EventHub::HideNameTag(true);
    EventHub::SpeechBalloonSkip(true);  // the camera is too near for them; the chat's line shows what is said
    if (camera) camera->ResultCamera();
    SMTB_UI::Find()->TotalWinner(winner);
    CustomFunction::DarkChangeStage(true);
    if (Ref<SpotlightManager> light = SpotlightManager::Inst())
        light->TurnOnSpotlight(SpotlightManager::ColorEnum::WHITE);
    co_await Seconds(5);
}
