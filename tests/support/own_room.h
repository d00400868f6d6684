#pragma once
#include "support/song_world.h"

// The player's own room, all by touch: the mode is chosen, others come in as in ./play, and the song starts.
//
//     OwnRoom world(GAMEMODE::BOMB_CLASSIC);
//     world.StartSong();
//     world.DanceToTheLobby();
class OwnRoom : public SongWorld {
public:
    // Until so many are there, or more, and ready.
    explicit OwnRoom(GAMEMODE mode, const std::function<void(LobbyWorld&)>& prepare = {}, size_t players = 4);
    void StartSong();
    void DanceToTheLobby();
};
