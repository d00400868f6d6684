/*
 * Collects a player's answers as counts while a game runs, then turns them into percentages and
 * mean seconds. StartTime and EndTime bracket an answer and must both come before its
 * SetQuizState, which reads the measured time. Result comes last, because it overwrites the counts
 * in place.
 */
#include "games/quiz/quiz_result_data.h"

#include "platform/scene/log.h"
#include "platform/scene/time.h"

// The vectors by kind stay empty here, so the SetQuizState that takes a type finds no valid kind
// and only logs an error.
QuizResultData QuizResultData::OfRounds(GAMEMODE mode, int rounds) {
    return {.nowGameMode = mode, .states = std::vector<bool>(rounds)};
}

QuizResultData QuizResultData::OfQuiz(GAMEMODE mode, int questions) {
    QuizResultData data = OfRounds(mode, questions);
    data.rightAnswerSustatistics.resize(KINDS);
    data.speedSustatistics.resize(KINDS);
    data.typeCount.resize(KINDS);
    return data;
}

void QuizResultData::SetQuizState(int count, bool isSuccess, EQuizType type) {
    int kind = int(type) - 1;
    if (kind < 0 || kind >= int(typeCount.size())) return Log::Error("SetQuizState Type Error : {}", EnumName(type));
    ++typeCount[kind];
    if (!isSuccess) return;
    ++rightAnswerSustatistics[kind];
    SetQuizState(count, isSuccess);
    if (currentTime > 0) speedSustatistics[kind] += currentTime;
}

void QuizResultData::SetQuizState(int count, bool isSuccess) {
    if (isSuccess && count >= 1 && count <= int(states.size())) states[count - 1] = true;
}

void QuizResultData::StartTime() {
    startTime = float(Time::SinceStart());
}

void QuizResultData::EndTime() {
    currentTime = float(Time::SinceStart()) - startTime;
}

// One right of 8 is 12.5 and gives 12; three of 8 is 37.5 and gives 38. A kind that was not asked
// gets 0 instead of a division by zero.
void QuizResultData::Result() {
    for (size_t kind = 0; kind < typeCount.size(); ++kind) {
        int asked = typeCount[kind];
        int& right = rightAnswerSustatistics[kind];
        float& seconds = speedSustatistics[kind];
        // An exact half goes to the even neighbour.
        right = asked < 1 ? 0 : int(std::lrint(float(right) / float(asked) * 100));
        seconds = asked < 1 ? 0 : seconds / float(asked);
    }
}
