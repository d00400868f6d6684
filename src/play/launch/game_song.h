#pragma once

enum class GAMEMODE : int;
struct MusicInfo;

// The song of the game, as the room has left it in the settings: each style has a key of its own.
namespace GameSong {

GAMEMODE Mode();
int Id(GAMEMODE mode);
std::shared_ptr<MusicInfo> Info(GAMEMODE mode);
GAMEMODE RecordMode(GAMEMODE mode);  // records are kept by style, under its plain mode

}  // namespace GameSong
