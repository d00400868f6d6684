/*
 * Sets up Classic dancers as BombDancers does, then applies LeadByTheSlot() to each.
 */
#include "modes/bomb/dancers/char_manager_bomb_classic.h"

REFLECT(CharManager_Bomb_Classic, CharManager_Classic)

void CharManager_Bomb_Classic::InitController(CharCtrl_Ingame& controller) {
    BombDancers::InitController(controller);
    LeadByTheSlot(controller);
}
