/*
 * Keeps the player's hit points and passes poses, aiming and the run-in on to a RunnerFigure.
 * OnStart puts the figure on MainTrans and begins to load it; LoadingComplete is set when that has
 * ended. Initialize makes the player whole for a run. Damaged then takes health away until a hit
 * brings it below 1, which ends the game at once but shows the result only after the fall.
 */
#include "games/ruradivove/ingame/user_controller.h"

#include "games/ruradivove/ingame/fire_on_target_object.h"
#include "games/ruradivove/ingame/ingame_scene_controller.h"
#include "games/ruradivove/ingame/runner_figure.h"
#include "games/ruradivove/sound/rura_divove_sound_manager.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/ui_area.h"

REFLECT(UserController, Component, FIELDS(HealthPoint, DefencePoint, MainTrans, IngameCon, WarningImage))

void UserController::OnStart() {
    m_figure = MainTrans->GetOrAdd<RunnerFigure>();
    Load();
}

Routine UserController::Load() {
    co_await m_figure->Load();
    // Comes after the load, since AimAt does nothing until the figure has found its targeting
    // effect.
    m_figure->AimAt(IngameCon->AimTarget());
    LoadingComplete = true;
}

void UserController::Initialize(glm::vec3 defaultPos, glm::vec3, glm::vec3, glm::vec3) {
    // The figure moves this same object, so this also brings it back up after a fall.
    MainTrans->SetLocalPosition(defaultPos);
    CurrentHealthPoint = HealthPoint;
    if (WarningImage) WarningImage->SetAlpha(0);
    m_figure->Recover();
}

Routine UserController::EntryAnimation(glm::vec3 endPos) {
    co_await m_figure->RunTo(endPos);
}

void UserController::Damaged(int ap) {
    constexpr float LITTLE_HEALTH = 0.3f, WARNING_ALPHA = 0.6f;
    // Every hit costs at least 1: with a defence of 10, an attack of 25 takes 15 and one of 4
    // takes 1.
    CurrentHealthPoint -= std::max(ap - DefencePoint, 1);
    // May fall below zero: 5 left of 100, less 15, gives -0.1, and AnimateHpBar receives it like
    // that.
    float rate = float(CurrentHealthPoint) / float(HealthPoint);
    if (rate < LITTLE_HEALTH && WarningImage) WarningImage->SetAlpha(WARNING_ALPHA);
    IngameCon->InitCombo();
    DamagedSound();
    AnimateHpBar(rate);
    if (CurrentHealthPoint >= 1) return m_figure->Hurt();
    IngameCon->GameOver();
    m_figure->Fall({this, &UserController::Lost});
}

void UserController::Lost() {
    IngameCon->ShowResult(false);
}

void UserController::DamagedSound() {
    RuraDivoveSoundManager::Play(SoundEffect::Miss);
}

// ---- Poses

void UserController::PlayAttack(int index) {
    m_figure->PlayAttack(index);
}
void UserController::PlayShield(int index) {
    m_figure->PlayShield(index);
}

void UserController::PlayIdle() {
    m_figure->PlayIdle();
}
void UserController::PlayDash() {
    m_figure->PlayDash();
}
void UserController::ClearGame() {
    m_figure->Win();
}

void UserController::OnFire(glm::vec3 pos, float y, float force) {
    if (m_figure->Targeting()) m_figure->Targeting()->OnFire(pos, y, force);
}
