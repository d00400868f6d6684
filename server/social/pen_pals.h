#pragma once
#include "server/world/game_world.h"

namespace Local {

// Computer players are always online, and answer what is said to them.
bool IsComputer(const GameAccount& account);
// Two of them who write to new players.
GameAccount& PenPal(GameWorld& world, size_t which);
const char* FriendlyWords(GameWorld& world);

}  // namespace Local
