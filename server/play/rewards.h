#pragma once
#include "server/play/computer_dancer.h"
#include "server/rooms/room.h"

namespace Local {

// How one player has done.
struct Performance {
    uint32_t uid = 0;
    int slot = 0;
    uint32_t score = 0;
    std::map<uint32_t, ScoreReport> missions;  // by their numbers
    std::vector<ScoreReport> reports;          // in their order, with those between the missions
    uint32_t luckyCoins = 0;
    bool countsForRecords = true;
};

// What it has brought them.
struct Reward {
    static constexpr uint8_t NO_PRIZE = 255;
    enum Flag : uint32_t {
        LEVEL_UP = 1 << 0,
        TOP_RECORD = 1 << 1,
        PERSONAL_BEST = 1 << 2,
        MAGIC = 1 << 3,
        PREMIUM_BONUS = 1 << 12,
        LUCKY_COIN = 1 << 13,
    };

    uint32_t exp = 0, beat = 0, magic = 0;
    Prize prize{NO_PRIZE, 0};
    uint32_t flags = 0;
    uint32_t ladderGain = 0;
};

Prize GiveMaterial(GameWorld& world, GameAccount& account);  // any

// Look and reports, as a recorded opponent dances them again.
std::string PlayText(GameWorld& world, GameAccount& account, Style style, const Performance& performance);
// If it is the player's best. Gives the flags that tell so.
uint32_t KeepRecord(GameWorld& world, GameAccount& account, const SongSheet& song, const Performance& performance);
// For quests and quest books.
void CountSong(GameWorld& world, GameAccount& account, const SongSheet& song, const Performance& performance,
               bool hasWon);
// Pays one player, and keeps the record. `beaten` is how many have scored less. Who has scored nothing gets nothing.
Reward PayForSong(Room& room, const SongSheet& song, const Performance& performance, int beaten, bool isForLadder);

}  // namespace Local
