/*
 * Switches the lamp and animation of a slot's siren, and tips its plate at a fall.
 */
#include "modes/pool_party/stage/pool_party_stage_gimmick.h"

#include "platform/stage/animator.h"
#include "platform/stage/renderer.h"

REFLECT(PoolPartyStageGimmick, Component, FIELDS(flyingChairs, sirenAnimations, sirenRenderer, m_onColor, m_offColor))

void PoolPartyStageGimmick::OnCreate() {
    for (size_t slot = 0; slot < sirenRenderer.size(); ++slot) SetLamp(slot, false);
}

void PoolPartyStageGimmick::SetLamp(size_t slot, bool isOn) {
    if (slot < sirenRenderer.size()) sirenRenderer[slot]->OwnMaterial()->Set("_Color", isOn ? m_onColor : m_offColor);
}

void PoolPartyStageGimmick::OnSiren(int slot, bool isPlay) {
    // A negative slot becomes a huge size_t here, so this one check turns it away too.
    if (size_t(slot) >= sirenAnimations.size()) return;
    sirenAnimations[size_t(slot)]->Play(isPlay ? "siren_on" : "Stop");
    SetLamp(size_t(slot), isPlay);
}

void PoolPartyStageGimmick::OnFlyingChair(int slot) {
    OnSiren(slot, false);
    // OnSiren has just put the lamp out, so it has to be lit after that call.
    SetLamp(size_t(slot), true);
    if (size_t(slot) < flyingChairs.size()) flyingChairs[size_t(slot)]->Play("Tip");
}
