#pragma once
#include "server/world/game_world.h"

namespace Local {

enum class Style : uint32_t { Classic = 1, Bubble };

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
    std::map<uint32_t, SongRecord> classic, bubble;  // by song
    KEPT(exp, magic, ladderPoints, classic, bubble)

    std::map<uint32_t, SongRecord>& Records(Style style) { return style == Style::Classic ? classic : bubble; }

    // At least what the account's level takes.
    static uint32_t ExpOf(GameWorld& world, GameAccount& account);
    // Whether it brings a new level.
    static bool AddExp(GameWorld& world, GameAccount& account, uint32_t gained);
    static uint32_t BestScore(GameWorld& world, GameAccount& account, Style style, uint32_t song);
    static GameAccount* TopDancer(GameWorld& world, Style style, uint32_t song);  // none for a song without a record
};

}  // namespace Local
