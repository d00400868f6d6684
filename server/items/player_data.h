#pragma once
#include "server/items/belongings.h"

namespace Local {

// The body type that a player begins with. No shop sells it, so it can't be given up, and who once could has it again.
OwnedThing& FirstBody(Belongings& own, const GameAccount& account);

// What is used up, and so told by its number, also the last one. Body types and rooms stay.
bool IsCounted(const GameWorld& world, const OwnedThing& thing);

// Unasked, for changes after which a client fetches nothing by itself.
void AnnounceMoney(GameWorld& world, GameAccount& account);
void AnnounceThing(GameWorld& world, GameAccount& account, const OwnedThing& thing);

}  // namespace Local
