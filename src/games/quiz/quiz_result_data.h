#pragma once
#include "games/game_records.h"

// How the local player did in a quiz, a board or a party game. Each game fills only its own fields.
struct QuizResultData {
    GAMEMODE nowGameMode{};
    std::vector<bool> states;  // by question or round: answered right

    // By kind of question
    std::vector<int> rightAnswerSustatistics;
    std::vector<float> speedSustatistics;
    std::vector<int> typeCount;

    int maxLevel = -1, roundLevel = -1;  // on the bridge
    int dicePrize = 0, diceTotal = 0;
    DiceGoodsType goodsType = DiceGoodsType::None;
    float startTime = 0, currentTime = 0;  // of the answer that is timed
};
