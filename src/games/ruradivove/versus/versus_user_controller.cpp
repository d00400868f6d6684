/*
 * Runs the player's side of a duel: its health bar, its hit sound and the shots thrown for notes.
 * PlayKeynoteParticle and MissKeynoteParticle note in m_shots the lane of each shot and whether
 * the note was missed. ResumeKeynoteParticle looks that up when the result arrives and passes it
 * to the particle pools of the lane, so a number has to be entered before its result can have an
 * effect.
 */
#include "games/ruradivove/versus/versus_user_controller.h"

#include "games/ruradivove/ingame/runner_figure.h"
#include "games/ruradivove/lane/lane_chart.h"
#include "games/ruradivove/sound/rura_divove_sound_manager.h"
#include "games/ruradivove/versus/versus_bars.h"

REFLECT(VersusUserController, LaneUserController, FIELDS(LeftParticle, RightParticle, HpUICon))

// They face each other and stand.
void VersusUserController::OnStart() {
    LaneUserController::OnStart();
    Figure()->RestState = Figure()->WinState = "Idle";
}

void VersusUserController::DamagedSound() {
    RuraDivoveSoundManager::Play(SoundEffect::PlayerHit);
}

void VersusUserController::AnimateHpBar(float rate) {
    // Damage can push the rate below zero; the bar then gets 0.
    HpUICon->HealthBarAnimate(false, std::max(rate, 0.f));
}

// ---- Shots

std::vector<Ref<ParticlePoolController>> VersusUserController::PoolsOf(Lane lane) const {
    if (lane == Lane::Left) return {LeftParticle};
    if (lane == Lane::Right) return {RightParticle};
    // Any lane other than Left and Right uses both pools.
    return {LeftParticle, RightParticle};
}

void VersusUserController::PlayKeynoteParticle(uint16_t number, Lane lane) {
    for (const auto& pool : PoolsOf(lane)) pool->OnParticle(true);
    m_shots[number] = {lane, false};
}

void VersusUserController::ChargeKeynoteParticle() {
    for (const auto& pool : PoolsOf(Lane::Both)) pool->OnCharge();
}

void VersusUserController::MissKeynoteParticle(size_t index, Lane lane, int count) {
    // Only a note longer than 1 has charged the pools, and it charged both, whatever its lane.
    if (count > 1)
        for (const auto& pool : PoolsOf(Lane::Both)) pool->OnDischarge();
    // The key is index + 1, the same number that the result will carry. An entry already there is
    // replaced, so the shot now counts as missed.
    m_shots[uint16_t(index + 1)] = {lane, true};
}

// A long note flies from both lanes and hurts once.
void VersusUserController::ResumeKeynoteParticle(uint16_t number, uint8_t result, Landed callback, int damage,
                                                 bool isDead) {
    constexpr uint8_t DRAW = 2;
    auto shot = m_shots.find(number);
    // Unknown numbers are ignored, and so is a draw on a missed note.
    if (shot == m_shots.end() || (shot->second.isMiss && result == DRAW)) return;
    auto hear = shot->second.isMiss ? &ParticlePoolController::RecvParticle : &ParticlePoolController::RecvIndex;
    // The first pool takes the callback, the damage and the death flag; std::exchange leaves an
    // empty callback, 0 and false for the second. Without that, a note on both lanes would deal
    // its damage twice.
    for (const auto& pool : PoolsOf(shot->second.lane)) {
        (pool.Get()->*hear)(result, std::exchange(callback, {}), std::exchange(damage, 0),
                            std::exchange(isDead, false));
    }
}
