/*
 * Gives derived bosses their motions, effects and faces. Every change of face goes through PutOn,
 * and the timed ones run as a single routine, m_faceChange, which each new request stops first.
 * Effects arrive later through TakeEffects, so their slots may be absent or empty.
 */
#include "modes/boss/boss_figure.h"

#include "core/rules/custom_function_stage.h"
#include "platform/stage/animator.h"
#include "platform/stage/particle_system.h"
#include "platform/stage/renderer.h"

REFLECT(BossFigure, Component, FIELDS(m_animator, m_faceMesh, m_faces))

void BossFigure::OnStart() {
    Object().SetLocalEuler({0, 180, 0});
    CustomFunction::RefreshShader(Object());
}

// ---- Acting

void BossFigure::Act(const std::string& trigger) {
    m_animator->SetEnabled(true);
    m_animator->SetTrigger(trigger);
}

void BossFigure::PlayEffect(size_t index) {
    if (index >= m_effects.size() || !m_effects[index]) return;
    m_effects[index]->Object().SetPosition(m_animator->Object().Position());
    m_effects[index]->Play();
}

float BossFigure::SecondsToLanding() const {
    // The first effect's start delay serves as the time to landing; without that effect it is 0,
    // so nobody waits.
    return !m_effects.empty() && m_effects[0] ? m_effects[0]->main.startDelay.Peak() : 0;
}

float BossFigure::SecondsOfEntrance() const {
    return !m_effects.empty() && m_effects[0] ? m_effects[0]->main.duration : 0;
}

// ---- Faces

void BossFigure::PutOn(Face face) {
    // The material is fetched at the first face and then reused.
    if (!m_faceMaterial) m_faceMaterial = m_faceMesh->OwnMaterial();
    // A face without a texture leaves the one before it on.
    if (size_t(face) < m_faces.size()) m_faceMaterial->SetMainTexture(m_faces[size_t(face)]);
}

void BossFigure::ShowFace(Face face) {
    // Otherwise a pending Recover would later replace this face.
    m_faceChange.Stop();
    PutOn(face);
}

void BossFigure::ShowHurt(double seconds) {
    m_faceChange.Stop();
    m_faceChange = Recover(seconds);
}

Routine BossFigure::Recover(double seconds) {
    PutOn(Face::Hurt);
    co_await Seconds(seconds);
    PutOn(RestingFace());
}

void BossFigure::ShowHurtByTurns(Face first) {
    m_faceChange.Stop();
    m_faceChange = TakeTurns(first);
}

Routine BossFigure::TakeTurns(Face first) {
    constexpr double HALF_A_SECOND = 0.5;
    // Has no end of its own: starting with Hurt, it shows Hurt at 0, rest at 0.5 and Hurt again at
    // 1 second, until another face stops it.
    for (bool isHurt = first == Face::Hurt;; isHurt = !isHurt) {
        PutOn(isHurt ? Face::Hurt : RestingFace());
        co_await Seconds(HALF_A_SECOND);
    }
}
