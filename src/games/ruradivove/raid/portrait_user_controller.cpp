/*
 * Adds note effects and the raid's gauge to the lane runner. Side lanes take their effects in turn
 * from a pool, while a note on both lanes plays all centre effects at once. Changes of health are
 * passed on to the display.
 */
#include "games/ruradivove/raid/portrait_user_controller.h"

#include "games/ruradivove/lane/lane_chart.h"
#include "games/ruradivove/raid/portrait_ui_controller.h"
#include "platform/scene/scene_object.h"
#include "platform/stage/particle_system.h"

REFLECT(PortraitUserController, LaneUserController,
        FIELDS(LeftParticlePoolObject, RightParticlePoolObject, CenterParticlePoolObject, uiController))

void PortraitUserController::OnCreate() {
    LaneUserController::OnCreate();
    m_left.effects = LeftParticlePoolObject->GetAllInChildren<ParticleSystem>(true);
    m_right.effects = RightParticlePoolObject->GetAllInChildren<ParticleSystem>(true);
    m_center.effects = CenterParticlePoolObject->GetAllInChildren<ParticleSystem>(true);
}

void PortraitUserController::Initialize(glm::vec3 defaultPos, glm::vec3 walk, glm::vec3 idle, glm::vec3 dash) {
    LaneUserController::Initialize(defaultPos, walk, idle, dash);
    // A new try may begin in the middle of a hold, whose centre effects would otherwise play on.
    StopKeynoteParticle();
}

void PortraitUserController::AnimateHpBar(float rate) {
    uiController->HpProgressBarAnimate(rate);
}

// Goes round the pool, so that close notes don't cut each other off: three effects play as 0, 1,
// 2, 0. An empty pool must return early, since the remainder by its size would divide by zero.
void PortraitUserController::Pool::PlayNext() {
    if (effects.empty()) return;
    // The effect may still show particles of its last turn.
    effects[next]->Clear(false);
    effects[next]->Play(false);
    next = (next + 1) % effects.size();
}

void PortraitUserController::PlayKeynoteParticle(Lane lane) {
    if (lane == Lane::Left) m_left.PlayNext();
    if (lane == Lane::Right) m_right.PlayNext();
    if (lane == Lane::Both)
        for (const Ref<ParticleSystem>& effect : m_center.effects) effect->Play(false);
}

// Ends the centre effects only; those of the side lanes run out by themselves or are cleared at
// their next turn.
void PortraitUserController::StopKeynoteParticle() {
    for (const Ref<ParticleSystem>& effect : m_center.effects) effect->Stop(false);
}
