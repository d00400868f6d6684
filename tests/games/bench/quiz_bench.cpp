/*
 * Measures frames of the quiz while a question is open, and what ten whole games leave behind.
 * Both benchmarks ask the client's own screen whether an answer is possible, instead of asking the
 * server. The first waits for a fresh question before each measurement, and the second answers
 * whenever it can until the result appears.
 */
#include <benchmark/benchmark.h>

#include "core/rules/game_mode.h"
#include "games/quiz/answer/quiz_right_answer_panel.h"
#include "games/quiz/king/ingame_manager_quiz.h"
#include "games/quiz/king/screen/ingame_quiz_ui.h"
#include "server/quiz/quiz_game.h"
#include "support/costs.h"

namespace {

Ref<IngameQuizUI> Screen() {
    // There may be no manager, for example before the game's scene is there; callers then get null
    // and must check it.
    Ref<InGameManager_Quiz> game = InGameManager_Quiz::instance();
    return game ? game->ingameUI : nullptr;
}

bool CanAnswer() {
    return Screen() && Screen()->currentState() == IngameQuizUI::QuizState::Question &&
           Screen()->quizRightAnswerPanel->isShow();
}

// Six players at their desks think about a question; the servers are in it too.
void QuizFrames(benchmark::State& state) {
    SongWorld world({.computers = 5, .mode = GAMEMODE::QUIZ_KING});
    Costs::Frames frames;
    for (auto _ : state) {
        // Lets a question that is already open pass first, so that the measurement starts early in
        // a new one and doesn't run into its end.
        world.bench.StepUntil([] { return !CanAnswer(); }, 20);
        if (!world.bench.StepUntil(CanAnswer, 60)) return state.SkipWithError("no question is asked");
        world.bench.StepSeconds(1);
        frames.Run(world.bench);
    }
    state.counters["ms_a_frame_limit_0.5"] = frames.Mean();
}
BENCHMARK(QuizFrames)->Unit(benchmark::kMillisecond)->Iterations(5);

// Ten whole games leave no object and no bundle behind.
void TenQuizzes(benchmark::State& state) {
    SongWorld world({.computers = 5, .mode = GAMEMODE::QUIZ_KING}, SongWorld::Start::Later);
    Costs::MeasureLeftovers(state, world, [&] {
        world.Launch();
        dynamic_cast<Local::QuizGame&>(*world.Room().game).slowestAnswer = 1;
        world.WaitForSong();
        while (!SongWorld::ShowsResult()) {
            // This runs in every frame with an open panel, so a question may get the same answer
            // more than once.
            if (CanAnswer()) Screen()->RightAnswer("O");
            world.bench.Step();
        }
        world.WaitForResult();
    });
}
BENCHMARK(TenQuizzes)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace
