#pragma once
#include "avatar/model/figure_char.h"
#include "play/judge_types.h"

enum class GAMEMODE : int;

// How things stood at one report of the score.
struct JudgePlayData {
    uint32_t Score = 0;
    MISSION_JUDGE Judge{};
    uint32_t Combo = 0;
    int Fever = 0;  // Classic only
};

// Somebody's best play of a song, in either style.
struct PlayData {
    bool IsAvailable = false;  // else there is no record, and its score is 0
    int MusicID = 0;
    uint32_t UserUID = 0;
    std::string UserName;
    std::string Time;
    uint32_t TotalScore = 0;
    int Reward = 0;  // of a top record
    std::optional<FigureChar> Costume;
    GAMEMODE Mode{};  // INDIVIDUAL_CLASSIC or INDIVIDUAL_BUBBLE
    bool IsTopRecord = false;
    std::vector<JudgePlayData> PlayDataArray;

    // Takes look and reports from "look/report/report...", and decides whether the record is available. A text that is
    // broken anywhere is no record.
    void ReadText(std::string_view text);
    std::string ShortDate() const;  // "24/03/05"
};
