#pragma once
#include "server/rooms/room.h"

namespace Local {

// How strong a player's bosses are: a star for each that was beaten at the own level. A room plays at its master's.
namespace ExplorerLevels {
constexpr uint32_t FIRST = 1, EXTREME = 28;  // which is the last
uint32_t Of(const Room& room);
void BeatenBy(Room& room, uint32_t uid, uint32_t level);  // the game's; its master may have left
}  // namespace ExplorerLevels

}  // namespace Local
