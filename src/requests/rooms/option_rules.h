#pragma once

struct GameRoomOption;

// What a room's mode makes of the master's wishes.
namespace OptionRules {

int StageOf(const GameRoomOption& wish);
int SongOf(const GameRoomOption& wish, int song);
void FixChance(GameRoomOption& wish);  // what may be left to chance, and what must

}  // namespace OptionRules
