/*
 * Describes a round of quiz for the hardship tests: how it is played, how its progress is counted
 * and when it counts as over. Both modes share the record that Quiz fills in; TeamQuiz only
 * narrows which hardships are run.
 */
#include "core/rules/game_mode.h"
#include "platform/scene/time.h"
#include "quiz_world.h"
#include "support/hardships.h"

namespace {

// Every question is answered after a moment, now and then wrongly.
bool AnswerAll(SongWorld& anyWorld, const GameAtRisk::Condition& condition, double limit) {
    // The cast is unchecked and relies on both SURVIVES lines naming QuizWorld.
    auto& world = static_cast<QuizWorld&>(anyWorld);
    bool isOver = false;
    // Also stores the condition, so that the loop and the return value see the end that was met
    // while stepping.
    auto isDue = [&] { return (isOver = condition()) || world.CanAnswer(); };
    limit *= 3;  // it takes longer than a song
    for (double begin = Time::RealSinceStart(); !isOver && Time::RealSinceStart() - begin < limit;) {
        if (world.Room().game) world.Quiz().slowestAnswer = 3;
        if (!world.bench.StepUntil(isDue, limit) || isOver) break;
        world.bench.StepSeconds(1.5);
        // The question may have closed during the 1.5 seconds.
        if (!world.CanAnswer()) continue;
        // Questions 4, 8 and 12 get the wrong answer.
        world.Answer(QuizWorld::Client()->QuizCount % 4 != 0);
        world.bench.StepSeconds(0.5);
    }
    return isOver;
}

double QuestionsAsked(SongWorld&) {
    return QuizWorld::Client() ? QuizWorld::Client()->QuizCount : 0;
}

GameAtRisk Quiz(GAMEMODE mode) {
    return {
        .mode = mode,
        .play = AnswerAll,
        .progress = QuestionsAsked,
        .middle = 4,
        .end = 12,
        .pauses = {1, 2, 5, 8},
        .leadIn = 5,
        .isDanceTime = nullptr,
        .isCeremony = [](SongWorld&) { return QuizWorld::Client() && QuizWorld::Phase() == QuizWorld::State::Ending; },
        .ownObjects = {"Quiz_Manager", "Quiz_CameraCtrl", "Table_Frame"},
        .endsWithin = 400,
        .questions = 1,
        .needsAnswer = true};
}

}  // namespace

SURVIVES(QuizKing, QuizWorld, Quiz(GAMEMODE::QUIZ_KING))

static GameAtRisk TeamQuiz() {
    GameAtRisk game = Quiz(GAMEMODE::QUIZ_TEAM);
    game.only = {"Leavers", "LeaversAtTheEnd", "OnlyWatching"};
    return game;
}
SURVIVES(QuizTeam, QuizWorld, TeamQuiz())
