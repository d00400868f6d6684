/*
 * Shows what a fight does on the runner's side of the story: the health bar falls to a given rate,
 * and the figure's attack particles are moved to the struck enemy before they play.
 */
#include "games/ruradivove/story/story_user_controller.h"

#include "games/ruradivove/ingame/health_bar_ui.h"
#include "games/ruradivove/ingame/runner_figure.h"
#include "platform/scene/scene_object.h"
#include "platform/stage/particle_system.h"

REFLECT(StoryUserController, UserController, FIELDS(HpUICon))

void StoryUserController::AnimateHpBar(float rate) {
    HpUICon->HealthBarAnimate(false, rate);
}

void StoryUserController::PlayAttackEffect(glm::vec3 pos) {
    Ref<ParticleSystem> effect = Figure()->AttackParticle();
    if (!effect || pos == glm::vec3(0)) return;
    effect->Object().SetPosition(pos);
    effect->Play();
}
