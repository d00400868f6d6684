#include <benchmark/benchmark.h>
#include <malloc.h>

#include <numeric>

#include "assets/bundle_data_manager.h"
#include "platform/scene/scene.h"
#include "server/dice/dice_game.h"
#include "server/items/belongings.h"
#include "server/rooms/rooms.h"
#include "server/yut/yut_game.h"
#include "server/zoo/zoo_game.h"
#include "support/song_world.h"

namespace {

// Six players; in yut three teams of two, with nine units.
SongWorld::Options SixPlayers(GAMEMODE mode) {
    return {.computers = 5, .mode = mode, .beforeScene = [mode](RoomWorld& world) {
                world.Own<Local::Belongings>().gold = 100'000;
                uint8_t team = 0;
                if (mode == GAMEMODE::QUIZ_YUT_GOLD)
                    for (Local::Member& member : world.Room().members) world.Room().SetTeam(member, 1 + team++ % 3);
            }};
}

// Some turns, with all portraits and the servers.
void BoardFrames(benchmark::State& state, GAMEMODE mode) {
    constexpr float OPENING = 16;
    SongWorld world(SixPlayers(mode));
    world.WaitForSong();
    world.bench.StepSeconds(OPENING);
    // A busy machine holds up any frame, but not the same one each time.
    std::vector<double> shortest(150, 1000);
    for (auto _ : state) {
        for (double& fastest : shortest) {
            auto before = std::chrono::steady_clock::now();
            world.bench.Step();
            std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - before;
            fastest = std::min(fastest, took.count());
        }
    }
    if (SongWorld::ShowsResult()) state.SkipWithError("the game was over before the end");
    state.counters["ms_a_frame_limit_0.6"] = std::reduce(shortest.begin(), shortest.end()) / double(shortest.size());
}
BENCHMARK_CAPTURE(BoardFrames, Yut, GAMEMODE::QUIZ_YUT_GOLD)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(BoardFrames, Dice, GAMEMODE::QUIZ_DICE_GOLD)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(BoardFrames, Zoo, GAMEMODE::QUIZ_ZOO_GOLD)->Unit(benchmark::kMillisecond)->Iterations(5);

// Everybody is about to win.
void ComeToTheEnd(Local::RoomGame& game) {
    if (auto* yut = dynamic_cast<Local::YutGame*>(&game)) {
        for (Local::YutGame::Side& side : yut->sides)
            for (Local::YutGame::Unit& unit : side.units)
                if (unit.stone != Local::YutGame::FINISH) unit.stone = 20;
    } else if (auto* dice = dynamic_cast<Local::DiceGame*>(&game)) {
        for (Local::DiceGame::Runner& runner : dice->runners) runner.tile = 28;
    } else if (auto* zoo = dynamic_cast<Local::ZooGame*>(&game)) {
        for (size_t card = 0; card < zoo->isOpen.size(); ++card) zoo->isOpen[card] = zoo->animals[card] != 1;
    }
}

// What ten games leave behind: no object and no bundle.
void TenBoardGames(benchmark::State& state, GAMEMODE mode) {
    SongWorld world(SixPlayers(mode), SongWorld::Start::Later);
    auto play = [&] {
        world.Launch();
        world.WaitForSong();
        world.bench.StepSeconds(12);
        ComeToTheEnd(*world.Room().game);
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
BENCHMARK_CAPTURE(TenBoardGames, Yut, GAMEMODE::QUIZ_YUT_GOLD)->Unit(benchmark::kMillisecond)->Iterations(10);
BENCHMARK_CAPTURE(TenBoardGames, Dice, GAMEMODE::QUIZ_DICE_GOLD)->Unit(benchmark::kMillisecond)->Iterations(10);
BENCHMARK_CAPTURE(TenBoardGames, Zoo, GAMEMODE::QUIZ_ZOO_GOLD)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace
