/*
 * Turns a bone about the world's vertical axis after the frame's motions. SetAngle starts it,
 * OnLateFrame repeats it, and PlayRare ends the repetition with one last turn.
 */
#include "avatar/render/body/angle_correction_by_target.h"

#include "avatar/model/char_info.h"
#include "avatar/render/char_rnd.h"
#include "platform/scene/scene_object.h"

REFLECT(AngleCorrectionByTarget, Component)

void AngleCorrectionByTarget::OnLateFrame() {
    if (activeAngle && rnd) Turn();
}

void AngleCorrectionByTarget::SetAngle(float angle) {
    startAngle = angle;
    activeAngle = true;
    PlayRare(true);
}

void AngleCorrectionByTarget::ActiveAngle(bool active) {
    if (!PlayRare(active)) activeAngle = active;
}

bool AngleCorrectionByTarget::PlayRare(bool active) {
    if (!active || !activeAngle || !rnd || !rnd->m_Info || !rnd->m_Info->m_Rare2) return false;
    Turn();
    activeAngle = false;
    return true;
}

void AngleCorrectionByTarget::Turn() {
    SceneObject& bone = Object();
    // An unchanged rotation means that nothing has moved the bone since, so the last turn is
    // undone first: 30 degrees stay 30 instead of becoming 60.
    if (m_lastTurn && bone.LocalRotation() == m_lastTurn->second) bone.SetLocalRotation(m_lastTurn->first);
    glm::quat before = bone.LocalRotation();
    bone.SetRotation(FromEuler({0, startAngle, 0}) * bone.Rotation());
    m_lastTurn = {before, bone.LocalRotation()};
}
