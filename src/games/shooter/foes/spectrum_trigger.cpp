/*
 * Calls the stored action on contact with the player, and ignores everything else.
 */
#include "games/shooter/foes/spectrum_trigger.h"

#include "games/shooter/kit/spectrum_define.h"
#include "platform/scene/scene_object.h"

REFLECT(Spectrum_Trigger, Component)

void Spectrum_Trigger::OnTriggerEnter2D(Collider2D& other) {
    if (other.Object().Tag() == Spectrum_Define::PLAYER_NAME) m_action(*this);
}
