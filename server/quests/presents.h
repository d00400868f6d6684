#pragma once
#include "server/world/game_world.h"

namespace Local {

// Gives the reward that a table's row names in its cells man_item_type, man_item_seq and man_item_count, or in the
// women's, and tells the player's client.
void GivePresent(GameWorld& world, GameAccount& account, const Row& row);
// Of money and experience, seq is how much.
void GivePresent(GameWorld& world, GameAccount& account, uint8_t kind, uint32_t seq, uint32_t count = 1);

// Puts what was bought or sent to its like: a quest book among the books, a fam's decoration to the fam's, all else
// into the inventory. The client asks.
void StowFor(GameWorld& world, GameAccount& account, uint8_t kind, uint32_t id, uint8_t period);

}  // namespace Local
