#pragma once

enum class GAMEMODE : int;

// The pictures behind a mode's result, by their numbers in the texture table.
struct ResultBackgrounds {
    int score = 1, base = 0;
    bool hasJudgeHeader = true;
    std::vector<int> rows;  // by team, in place of the score's one picture

    static ResultBackgrounds Of(GAMEMODE mode);
};
