#pragma once
#include "server/play/song_game.h"
#include "support/dancer.h"
#include "support/room_world.h"

// The short way into a song: a room whose game the server has started, up to the moment the loading screen goes.
//
//     SongWorld world({.computers = 5, .mode = GAMEMODE::INDIVIDUAL_CLASSIC});
//     world.DanceToResult({.error = 0.05});
//     world.CloseResult();
class SongWorld : public RoomWorld {
public:
    enum class Start { AtOnce, Later };  // Later: the player is still in the room
    SongWorld() : SongWorld(Options()) {}
    explicit SongWorld(const Options& options, Start start = Start::AtOnce);

    // Each throws when it doesn't get there.
    void Launch();  // as if the master had started; until the game's scene has begun to load
    void WaitForSong();
    void DanceToResult(Dancer::Manner manner = {});  // until it is filled in
    void WaitForResult();                            // without a touch
    void CloseResult();                              // by its button, and WaitForWayOut
    void WaitForWayOut();  // until the room takes touches, or the lobby after a rotation room's game

    static double PlayLength();  // 0 while there is none
    void DanceTo(double playLength, Dancer::Manner manner = {});
    void IdleTo(double playLength);  // without a touch: every mission is missed
    static void Pause(double seconds);

    Local::SongGame& Game();  // as the server has it; throws when none is running
    static bool ShowsResult();
    // After a game: neither what all games have, nor these objects of its own.
    static void ExpectNothingLeft(const std::vector<std::string>& ofItsOwn = {});

private:
    void Require(bool hasHappened, const char* what);
};

// No moving camera, stage or effects, as the options allow: for Options::beforeScene.
void SwitchOffTheShow(RoomWorld&);
