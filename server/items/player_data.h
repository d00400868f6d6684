#pragma once
#include "server/items/belongings.h"

namespace Local {

// Unasked, for changes after which a client fetches nothing by itself.
void AnnounceMoney(GameWorld& world, GameAccount& account);
void AnnounceThing(GameWorld& world, GameAccount& account, const OwnedThing& thing);

}  // namespace Local
