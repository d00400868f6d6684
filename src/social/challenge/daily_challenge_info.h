#pragma once

enum class GAMEMODE : int;
struct DJInfo;
struct ItemInfo;
struct PlayData;
struct UserInfo;

// One of the five stages of a day: a DJ, a song, and the record that the DJ dances again.
struct DailyChallengeInfo {
    static constexpr int STAGES = 5;

    int ChallengeType = 0;  // the same in every stage of a day: style and difficulty
    int GameMode = 0;       // 1 is Classic
    int Difficulty = 0;
    int Stage = 0;  // from 1 on
    std::shared_ptr<DJInfo> DJ;
    int MusicID = 0;
    uint32_t userUID = 0;  // whose record it is
    int Score = 0;
    std::shared_ptr<PlayData> Record;
    const ItemInfo* Reward = nullptr;  // for winning it; none for one that the catalogue lacks

    GAMEMODE Mode() const;
    bool FreePass() const { return MusicID == 0 || userUID == 0; }  // there is nothing to dance against
    std::shared_ptr<UserInfo> Opponent() const;                     // the DJ as a user of the game
};

// What a DJ says.
enum class MentType { Intro, ScoreHigh, ScoreLow, Win, Lose, Fighting };
