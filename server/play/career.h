#pragma once
#include "server/rooms/mode_rules.h"
#include "server/world/game_world.h"

namespace Local {

const char* SongTable(Style style);  // the sheet of its songs

// A player's best dance of one song, as a recorded opponent would repeat it.
struct SongRecord {
    uint32_t score = 0;
    std::string time;
    std::string play;  // the look, then each mission
    KEPT(score, time, play)
};

// What a player has danced for.
struct Career {
    static constexpr const char* NAME = "career";
    static constexpr uint32_t FULL_MAGIC = 1000;

    uint32_t exp = 0;
    uint32_t magic = 0;
    uint32_t ladderPoints = 0;
    uint32_t stars = 0;                              // of an explorer
    uint32_t duels = 0;                              // for the ladder
    uint32_t duelsOfDay = 0;                         // on the last day with any,
    int64_t duelDay = 0;                             // which began then
    std::map<uint32_t, SongRecord> classic, bubble;  // by song
    std::map<uint32_t, std::vector<int64_t>> games;  // by mode: the day of each
    KEPT(exp, magic, ladderPoints, stars, duels, duelsOfDay, duelDay, classic, bubble, games)

    std::map<uint32_t, SongRecord>& Records(Style style) { return style == Style::Classic ? classic : bubble; }

    uint32_t DuelsToday(GameWorld& world) const;
    void CountDuel(GameWorld& world);
    void CountGame(GameWorld& world, uint32_t mode);

    // Each hundred of them is another grade, which nobody loses again.
    static void AddLadderPoints(GameWorld& world, GameAccount& account, int gained);

    // At least what the account's level takes.
    static uint32_t ExpOf(GameWorld& world, GameAccount& account);
    // Whether it brings a new level.
    static bool AddExp(GameWorld& world, GameAccount& account, uint32_t gained);
    static uint32_t BestScore(GameWorld& world, GameAccount& account, Style style, uint32_t song);
    // What its top record is worth a week.
    static uint32_t RewardOf(GameWorld& world, Style style, uint32_t song);
    static std::vector<uint32_t> Songs(GameWorld& world, Style style);
    static GameAccount* TopDancer(GameWorld& world, Style style, uint32_t song);  // none for a song without a record
};

}  // namespace Local
