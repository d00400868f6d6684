/*
 * Shows one bomb in a hand: whether it is seen, how it looks at its level, and its explosion.
 * Texture and wick change together, and only when the level does.
 */
#include "modes/bomb/dancers/bomb_effect.h"

#include "platform/render/material.h"
#include "platform/scene/scene_object.h"
#include "platform/stage/mesh_renderer.h"
#include "platform/stage/particle_system.h"
#include "room/room_types.h"

REFLECT(BombEffect, Component, FIELDS(m_Particle, m_Bomb, m_Render, m_TexList, m_wickDummy, m_wick, FixedRotate))

void BombEffect::OnCreate() {
    m_Mat = m_Render->OwnMaterial();
}

void BombEffect::OnLateFrame() {
    // Undoes in the late frame the turn that the hand's animation gave it; the identity quaternion
    // keeps it upright.
    if (!FixedRotate) Object().SetRotation(glm::quat(1, 0, 0, 0));
}

void BombEffect::SetTeam(TEAM team) {
    m_Bomb->SetLocalEuler({-90, team == TEAM::TEAM_A ? 160.f : -160.f, 0});
}

void BombEffect::SetBomb(bool isActive, uint8_t power) {
    m_Bomb->SetActive(isActive);
    // A power of 0, as LoseBomb() passes, hides the bomb but leaves its last look.
    SetPower(power);
}

void BombEffect::SetPower(uint8_t power) {
    if (power >= 1 && power <= 3) SetTexture(power - 1);
}

void BombEffect::SetTexture(int index) {
    // Level 3 gives index 2. The start value -1 matches no level, so the first one is applied.
    if (std::exchange(m_index, index) == index) return;
    m_Mat->SetMainTexture(m_TexList.at(size_t(index)));
    m_wick->SetParent(m_wickDummy.at(size_t(index)));
    // The wick must sit exactly on its new parent.
    m_wick->SetLocalPosition(glm::vec3(0));
}

void BombEffect::SetScale(float scale) {
    Object().SetLocalScale(glm::vec3(scale));
}

void BombEffect::SetLayer(int layer) {
    Object().SetLayerDeep(layer);
}

void BombEffect::Bomb() {
    if (m_Particle) m_Particle->Play();
    m_Bomb->SetActive(false);
}
