/*
 * Keeps particle systems at a dancer's feet. IsActive only notes the wish; OnLateFrame weighs it
 * against bucket and dance time, passes the result to Show and moves the object.
 */
#include "modes/djs/show/move_ground.h"

#include "modes/team/dancers/char_ctrl_ts.h"
#include "platform/scene/scene.h"
#include "platform/stage/particle_system.h"
#include "play/bubble/bubble_manager.h"

REFLECT(MoveGround, Component)

void MoveGround::Init(Ref<CharCtrl_TS> dancer) {
    m_dancer = dancer;
    m_target = dancer->Object().FindDeep("Bip01 Pelvis");
    m_particle = Object().GetAllInChildren<ParticleSystem>(true);
}

void MoveGround::OnLateFrame() {
    if (!m_dancer || !m_target) return;
    // The bucket cancels the wish itself, so the fire needs a new IsActive(true) afterwards. Dance
    // time only hides it.
    if (m_dancer->IsBucket()) m_isActive = false;
    bool isDanceTime = BubbleManager::Inst() && BubbleManager::Inst()->IsDanceTime();
    Show(m_isActive && !isDanceTime);
    glm::vec3 dancer = m_target->Position();
    // The height comes from the dancer's object, so the fire doesn't rise with the hips.
    Object().SetPosition({dancer.x, m_dancer->Object().Position().y, dancer.z});
}

void MoveGround::Show(bool isShown) {
    // Only a change gets past here, or the particles would be told to play every frame.
    if (std::exchange(m_isShown, isShown) == isShown) return;
    for (const Ref<ParticleSystem>& particles : m_particle) {
        if (isShown)
            particles->Play(false);
        else
            particles->Stop(false);
    }
}
