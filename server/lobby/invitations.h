/*
 * Holds what an invitation says and declares the function that sends it.
 */
#pragma once
#include "server/world/game_world.h"

namespace Local {

struct Invitation {
    std::string host;
    uint32_t server = 0, room = 0;
    std::string password, message;
};
void Invite(GameWorld& world, const GameAccount& guest, const Invitation& invitation);

}  // namespace Local
