#pragma once
#include "server/rooms/computer_players.h"
#include "support/lobby_world.h"

enum class GAMEMODE : int;

// A player in a waiting room with computer players, its scene built. The master has slot 0, and the others follow in
// the order of their coming. The song and the stage are the first of their tables. A game without a song has its room
// on the quiz server.
//
//     RoomWorld world({.computers = 2, .isMaster = false});
//     world.Touch("Ready");
//     world.Room().Kick(world.Me());
class RoomWorld : public LobbyWorld {
public:
    static const GAMEMODE USUAL_MODE;  // bubbles, each for themselves
    struct Options {
        int computers = 0;  // at least one when the player is not the master
        GAMEMODE mode = USUAL_MODE;
        bool isMaster = true;
        Local::Role role = Local::Role::Player;
        Local::Manners manners;  // they get ready and agree to everything, but neither talk nor walk
        std::function<void(Local::RoomOptions&)> choose;  // a password, a premium room, another song
        std::function<void(RoomWorld&)> beforeScene;      // all are in the room, and the client still shows the lobby
        LobbyWorld::Options player;
    };
    RoomWorld() : RoomWorld(Options()) {}
    explicit RoomWorld(const Options& options);

    // As the server has them. All throw when the player is in no room.
    Local::Room& Room();
    Local::Member& Me();
    Local::Member& Computer(int index);  // among those that are in the room, in the order of their coming
    Local::Member& AddComputer(Local::Manners manners = {}, Local::Role role = Local::Role::Player, uint8_t gender = 0);

    // From the lobby into a new room, as at the start.
    void EnterRoom(const Options& options);
    // Until the room's scene takes touches, after a game or the shop too. Throws when it doesn't.
    void WaitForRoom();
};
