#pragma once
#include "support/song_world.h"

class CharCtrl_TS;

// A short song between two full teams: the player dances for red, with two computer players, against three others.
class TeamWorld : public SongWorld {
public:
    explicit TeamWorld(GAMEMODE mode) : TeamWorld({.computers = 5, .mode = mode}) {}
    explicit TeamWorld(Options options, Start start = Start::AtOnce);

    void TeamLeaves(uint8_t team);  // its computer players

    Ref<CharCtrl_TS> DancerIn(int slot) const;
};
