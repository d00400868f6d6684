/*
 * Turns what the lane controller reports about a duel's notes into actions on the duel scene.
 * Struck and held notes are scored through the UI's SetScore, while a missed one bypasses it: the
 * runner records the miss, the combo is cleared and the scene gets a request with code 0.
 * IngameCon has to be a VersusIngameSceneController, since Duel casts it statically.
 */
#include "games/ruradivove/versus/versus_keynote_controller.h"

#include "games/ruradivove/versus/versus_ingame_scene_controller.h"
#include "games/ruradivove/versus/versus_ui_controller.h"
#include "games/ruradivove/versus/versus_user_controller.h"

REFLECT(VersusKeynoteController, LaneKeynoteController, FIELDS(ViewRate))

VersusIngameSceneController& VersusKeynoteController::Duel() const {
    return static_cast<VersusIngameSceneController&>(*IngameCon);
}

void VersusKeynoteController::TellMotion(RunnerMotion motion) {
    Duel().ReqMotion(motion);
}

void VersusKeynoteController::OnStruck(size_t index, JudgeType judge) {
    Duel().MoveEnumy(RunnerMotion::Attack);
    Duel().UICon->SetScore(judge, 1, Scoring::SINGLE, index, Chart().notes[index]);
}

void VersusKeynoteController::OnMissed(size_t index) {
    const LaneNote& note = Chart().notes[index];
    Duel().Runner().MissKeynoteParticle(index, note.lane, 1);
    Duel().InitCombo();
    Duel().ReqGameMode(uint16_t(index + 1), 0, uint16_t(note.length));
}

void VersusKeynoteController::OnHoldBegun(size_t, JudgeType) {
    Duel().Runner().ChargeKeynoteParticle();
    Duel().ReqMotion(RunnerMotion::Dash);
    Duel().MoveEnumy(RunnerMotion::Dash);
}

// Scales the judgement by the part held, multiplying first so that the integer division does not
// lose it. Judgement 4 held for 6 of 8 beats gives 24 / 8 = 3; for 1 of 8 it gives 0, which is
// raised to 1, the miss. The length must not be zero.
JudgeType VersusKeynoteController::LoweredBy(JudgeType judge, int beats, int length) {
    return JudgeType(std::max(1, int(judge) * beats / length));
}

void VersusKeynoteController::OnHoldOver(size_t index, JudgeType judge, int beats, bool isBroken) {
    const LaneNote& note = Chart().notes[index];
    if (isBroken) judge = LoweredBy(judge, beats, note.length);
    Duel().UICon->SetScore(judge, beats, beats * Scoring::BEAT_HELD, index, note);
    // This has to follow SetScore, which may just have raised the combo for the lowered judgement.
    if (isBroken) Duel().InitCombo();
}
