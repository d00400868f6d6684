/*
 * Turns the outcome of each note into its effects on the raid. Hits go to the display for score
 * and combo and then to the boss as damage, while misses and broken holds go to the runner.
 */
#include "games/ruradivove/raid/portrait_keynote_controller.h"

#include "games/ruradivove/frame/keynote_data.h"
#include "games/ruradivove/raid/boss_controller.h"
#include "games/ruradivove/raid/portrait_ingame_scene_controller.h"
#include "games/ruradivove/raid/portrait_ui_controller.h"
#include "games/ruradivove/raid/portrait_user_controller.h"

REFLECT(PortraitKeynoteController, LaneKeynoteController)

static int AttackPoints() {
    return KeynoteData::AttackRate() * 10;
}

// The cast is unchecked, here and in Runner: this controller works only in a raid's scene with a
// raid's runner.
PortraitIngameSceneController& PortraitKeynoteController::Raid() const {
    return static_cast<PortraitIngameSceneController&>(*IngameCon);
}

PortraitUserController& PortraitKeynoteController::Runner() const {
    return static_cast<PortraitUserController&>(*IngameCon->User);
}

int PortraitKeynoteController::JudgeDamage() const {
    return Chart().ShareOf(Raid().Boss->MaxHealthPoint);
}

void PortraitKeynoteController::HurtRunner() {
    Runner().StopKeynoteParticle();
    Runner().Damaged(AttackPoints());
}

// A judgement of Miss may pass through here as well: SetScore then hurts the runner, and the
// boss's Damage ignores it.
void PortraitKeynoteController::OnStruck(size_t index, JudgeType judge) {
    Raid().UICon->SetScore(judge, AttackPoints(), 1, Scoring::SINGLE, Chart().notes[index].lane);
    Raid().Boss->Damage(JudgeDamage(), judge);
}

void PortraitKeynoteController::OnMissed(size_t) {
    HurtRunner();
}

void PortraitKeynoteController::OnHoldBegun(size_t index, JudgeType judge) {
    // The length goes along so that a miss counts for the whole note. Lane::Both starts the centre
    // effects, which play until OnHoldOver or HurtRunner stops them.
    Raid().UICon->SetScore(judge, AttackPoints(), Chart().notes[index].length, Scoring::BEAT_HELD, Lane::Both);
    Raid().Boss->Damage(JudgeDamage(), judge);
}

void PortraitKeynoteController::OnBeatHeld(JudgeType judge) {
    constexpr int SHARE_OF_A_BEAT = 10;
    Raid().UICon->SetScore(judge);
    // Whole numbers: a hit worth 1234 gives 123 for a beat, and one worth less than 10 gives
    // nothing.
    Raid().Boss->Damage(JudgeDamage() / SHARE_OF_A_BEAT, judge);
}

void PortraitKeynoteController::OnHoldOver(size_t, JudgeType, int, bool isBroken) {
    if (isBroken)
        HurtRunner();
    else
        Runner().StopKeynoteParticle();
}
