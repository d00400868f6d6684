/*
 * Keeps the boss's health during a raid, and shows hits on its bar and as a red blink.
 */
#include "games/ruradivove/raid/boss_controller.h"

#include "games/ruradivove/kit/scoring.h"
#include "games/ruradivove/raid/portrait_ui_controller.h"
#include "platform/scene/scene_object.h"

REFLECT(BossController, Component, FIELDS(MaxHealthPoint, Boss, UICon))

void BossController::OnCreate() {
    bossMaterials = HudMoves::MaterialsOf(*Boss);
    Initialize();
}

void BossController::Damage(int ap, JudgeType judge) {
    if (judge == JudgeType::Miss) return;
    // Held at 0, so the bar's rate can't go negative when hits go on after the boss is beaten.
    currentHealthPoint = std::max(0, currentHealthPoint - Scoring::DamageShare(judge, ap));
    UICon->DamageBossHpBar(currentHealthPoint, float(currentHealthPoint) / float(MaxHealthPoint));
    // A blink that still runs is left to end; quick hits don't restart it.
    if (!m_flash.IsRunning()) m_flash = HudMoves::BlinkRed(*this, bossMaterials);
}
