#pragma once
#include "games/game_records.h"

struct ResultSlot;

// How the local player did in a quiz, a board or a party game. Each game fills only its own fields.
struct QuizResultData {
    static constexpr int KINDS = 3;  // of questions: O/X, a choice, a text to type

    GAMEMODE nowGameMode{};
    std::vector<bool> states;  // by question or round: answered right

    // By kind of question. After Result the first holds percentages, the second mean seconds.
    std::vector<int> rightAnswerSustatistics;
    std::vector<float> speedSustatistics;
    std::vector<int> typeCount;

    int maxLevel = -1, roundLevel = -1;  // on the bridge
    int dicePrize = 0, diceTotal = 0;
    DiceGoodsType goodsType = DiceGoodsType::None;
    float startTime = 0, currentTime = 0;  // of the answer that is timed

    // A quiz counts by kind, a game of rounds doesn't.
    static QuizResultData OfQuiz(GAMEMODE mode, int questions);
    static QuizResultData OfRounds(GAMEMODE mode, int rounds);

    void SetQuizState(int count, bool isSuccess, EQuizType type);  // counted from 1
    void SetQuizState(int count, bool isSuccess);
    void StartTime();
    void EndTime();
    // Of a game for gold or beat: the change that the result shows, and the prize in it.
    void SetMoney(const ResultSlot& row, int prize);
    void Result();  // once: turns the counts into what is shown
};
