#include <benchmark/benchmark.h>
#include <malloc.h>

#include <numeric>

#include "assets/bundle_data_manager.h"
#include "games/quiz/answer/quiz_right_answer_panel.h"
#include "games/quiz/king/ingame_manager_quiz.h"
#include "games/quiz/king/screen/ingame_quiz_ui.h"
#include "platform/scene/scene.h"
#include "server/quiz/quiz_game.h"
#include "support/song_world.h"

namespace {

Ref<IngameQuizUI> Screen() {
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
    // A busy machine holds up any frame, but not the same one each time.
    std::vector<double> shortest(300, 1000);
    for (auto _ : state) {
        world.bench.StepUntil([] { return !CanAnswer(); }, 20);
        if (!world.bench.StepUntil(CanAnswer, 60)) return state.SkipWithError("no question is asked");
        world.bench.StepSeconds(1);
        for (double& fastest : shortest) {
            auto before = std::chrono::steady_clock::now();
            world.bench.Step();
            std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - before;
            fastest = std::min(fastest, took.count());
        }
    }
    state.counters["ms_a_frame_limit_0.5"] = std::reduce(shortest.begin(), shortest.end()) / double(shortest.size());
}
BENCHMARK(QuizFrames)->Unit(benchmark::kMillisecond)->Iterations(5);

// Ten whole games leave no object and no bundle behind.
void TenQuizzes(benchmark::State& state) {
    SongWorld world({.computers = 5, .mode = GAMEMODE::QUIZ_KING}, SongWorld::Start::Later);
    auto play = [&] {
        world.Launch();
        dynamic_cast<Local::QuizGame&>(*world.Room().game).slowestAnswer = 1;
        world.WaitForSong();
        while (!SongWorld::ShowsResult()) {
            if (CanAnswer()) Screen()->RightAnswer("O");
            world.bench.Step();
        }
        world.WaitForResult();
        world.CloseResult();
        world.bench.StepSeconds(5);
        world.servers.Game.Forget();
        return std::array{double(Scene::FindAll<Component>(true).size()),
                          double(BundleDataManager::Inst()->BundleCount()), double(mallinfo2().uordblks) / (1 << 20)};
    };
    play();
    auto first = play(), last = first;
    for (auto _ : state) last = play();
    state.counters["more_components"] = last[0] - first[0];
    state.counters["more_bundles"] = last[1] - first[1];
    state.counters["more_MB"] = last[2] - first[2];
}
BENCHMARK(TenQuizzes)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace
