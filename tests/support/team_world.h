#pragma once
#include "support/song_world.h"

// A short song between two full teams: the player dances for red, with two computer players, against three others.
class TeamWorld : public SongWorld {
public:
    explicit TeamWorld(GAMEMODE mode) : TeamWorld({.computers = 5, .mode = mode}) {}
    explicit TeamWorld(Options options, Start start = Start::AtOnce);

    static double PlayLength();
    void DanceTo(double playLength, Dancer::Manner manner = {});
    void IdleTo(double playLength);  // without a touch: every mission is missed
};
