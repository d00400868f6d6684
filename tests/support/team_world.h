#pragma once
#include "support/song_world.h"

class CharCtrl_TS;

// A short song between two full teams: the player dances for red, with two computer players, against three others.
class TeamWorld : public SongWorld {
public:
    explicit TeamWorld(GAMEMODE mode) : TeamWorld({.computers = 5, .mode = mode}) {}
    explicit TeamWorld(Options options, Start start = Start::AtOnce);

    static double PlayLength();
    void DanceTo(double playLength, Dancer::Manner manner = {});
    void IdleTo(double playLength);  // without a touch: every mission is missed
    static void Pause(double seconds);
    void TeamLeaves(uint8_t team);  // its computer players
    void DanceWithoutTheShow(const std::string& picture, const std::vector<std::string>& meant = {});

    Ref<CharCtrl_TS> DancerIn(int slot) const;
};

// No moving camera, stage or effects, as the options allow: for Options::beforeScene.
void SwitchOffTheShow(RoomWorld&);
