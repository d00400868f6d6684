#pragma once
#include "modes/bomb/dancers/char_ctrl_bomb.h"
#include "server/bomb/bomb_game.h"
#include "support/team_world.h"

// A short song around a bomb, three against three. In a match of fams the player's are the Comets, and the others the
// Owls.
class BombWorld : public TeamWorld {
public:
    explicit BombWorld(GAMEMODE mode) : BombWorld({.computers = 5, .mode = mode}) {}
    explicit BombWorld(Options options, Start start = Start::AtOnce);

    Local::BombGame& Game();
    Ref<CharCtrl_Bomb> DancerIn(int slot) const;
    Ref<CharCtrl_Bomb> DancerOf(uint32_t uid) const;
    std::vector<uint32_t> Holders() const;  // as the player sees them
};
