/*
 * Drives the opponent's figure and health in a duel. OnStart finds the scene and the figure and
 * begins loading, Initialize then sets position, health and angles, and the scene's calls for
 * attack, dash, idle and damage follow. The onDash flag decides which motions get through. When
 * health is gone, the figure falls and the scene is told to show the result.
 */
#include "games/ruradivove/versus/versus_enumy_controller.h"

#include "games/ruradivove/ingame/ingame_scene_controller.h"
#include "games/ruradivove/ingame/runner_figure.h"
#include "games/ruradivove/versus/versus_bars.h"
#include "games/ruradivove/versus/versus_ui_controller.h"
#include "platform/scene/scene_object.h"

REFLECT(VersusEnumyController, Component, FIELDS(MainTrans, UICon, MaxHealthPoint))

void VersusEnumyController::OnStart() {
    IngameCon = Object().GetInParents<IngameSceneController>(true);
    m_figure = MainTrans->GetOrAdd<RunnerFigure>();
    m_figure->RestState = "Idle";
    LoadingParts();
}

Routine VersusEnumyController::LoadingParts() {
    co_await m_figure->Load();
    m_figure->AimAt(IngameCon->AimTarget());
    // Set last, because the scene takes the figure for ready as soon as this is true.
    LoadingComplete = true;
}

void VersusEnumyController::Initialize(glm::vec3 defaultPos, glm::vec3 walk, glm::vec3 idle, glm::vec3 dash) {
    MainTrans->SetLocalPosition(defaultPos);
    currentHealthPoint = MaxHealthPoint;
    m_figure->walkAngle = walk;
    m_figure->idleAngle = idle;
    m_figure->dashAngle = dash;
}

Routine VersusEnumyController::EntryAnimation(glm::vec3 endPos) {
    co_await m_figure->RunTo(endPos);
}

// ---- What the other player does

void VersusEnumyController::PlayAttack() {
    constexpr int ATTACKS = 3;
    // A dash is not interrupted by an attack. Otherwise the attacks take turns: 0, 1, 2, 0.
    if (onDash) return;
    m_figure->PlayAttack(attackIndex);
    attackIndex = (attackIndex + 1) % ATTACKS;
}

void VersusEnumyController::PlayDash() {
    // Repeated calls do not start the dash anew; the flag changes in the same step as it is read.
    if (!std::exchange(onDash, true)) m_figure->PlayDash();
}

void VersusEnumyController::PlayIdle() {
    // Only a dash is ended by this, so an attack is not cut off.
    if (std::exchange(onDash, false)) m_figure->PlayIdle();
}

void VersusEnumyController::Damaged(int ap) {
    // Health stops at 0, which keeps the bar's rate from going negative: 1000 less 8 shows 0.992.
    currentHealthPoint = std::max(0, currentHealthPoint - ap);
    UICon->EnumyHp->HealthBarAnimate(false, float(currentHealthPoint) / float(MaxHealthPoint));
    if (currentHealthPoint > 0)
        m_figure->Hurt();
    else
        m_figure->Fall({this, &VersusEnumyController::Lost});
}

void VersusEnumyController::Lost() {
    IngameCon->ShowResult(true);
}
