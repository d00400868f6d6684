#include <benchmark/benchmark.h>
#include <malloc.h>

#include "app/scene_manager.h"
#include "assets/bundle_data_manager.h"
#include "server/play/daily_challenge.h"
#include "support/lobby_world.h"

// What so many stages of the daily challenge leave behind: no bundle, and less than 1 MB for ten. The lobby's song,
// which is another one each time, makes a difference of some MB either way.
static void ThirtyChallengeStages(benchmark::State& state) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        world.servers.Get<Local::DailyChallenge>().Today();
        world.servers.Get<Local::DailyChallenge>().Plan(Local::ChallengeDay::EASY_CLASSIC);
    }});
    auto dance = [&] {
        world.Touch("Daily DJ");
        world.Touch("DAILY_CHALLENGE/Window/Stage1/Button");
        world.bench.StepUntil([] { return SceneManager::InGameMode(); }, 60);
        // A song without a touch doesn't count, and leads back.
        world.bench.StepUntil([] { return SceneManager::NowScene() == SCENE::LOBBY; }, 200);
        world.IsInLobby();
        world.bench.StepSeconds(5);
        world.servers.Game.Forget();
        return std::pair(double(BundleDataManager::Inst()->BundleCount()), double(mallinfo2().uordblks) / (1 << 20));
    };
    dance();
    auto first = dance(), last = first;
    for (auto _ : state) last = dance();
    state.counters["more bundles"] = last.first - first.first;
    state.counters["more MB"] = last.second - first.second;
}
BENCHMARK(ThirtyChallengeStages)->Iterations(30)->Unit(benchmark::kMillisecond);
