/*
 * Times frames of running Yut, Dice and Zoo games and measures what ten short games of each leave
 * behind. Both benchmarks take their room from the same options, which hand out gold before the
 * scene begins and spread the members over the teams. The frame benchmark warms the world up once
 * and then only counts frames. The other launches every game itself and pushes the server's pieces
 * close to the end, so that a result comes soon.
 */
#include "core/rules/game_mode.h"
#include "server/dice/dice_game.h"
#include "server/items/belongings.h"
#include "server/yut/yut_game.h"
#include "server/zoo/zoo_game.h"
#include "support/costs.h"

namespace {

using enum GAMEMODE;

SongWorld::Options BoardRoom(GAMEMODE mode) {
    return {.computers = 5, .mode = mode, .beforeScene = [](RoomWorld& world) {
                world.Own<Local::Belongings>().gold = 100'000;
                // Members with a team get 1, 2, 3, 1, 2 and so on; those with team 0 keep it.
                uint8_t team = 0;  // three, where there are any
                for (Local::Member& member : world.Room().members)
                    if (member.team != 0) world.Room().SetTeam(member, 1 + team++ % 3);
            }};
}

// Six players with their portraits and avatars, with the servers.
void BoardFrames(benchmark::State& state, GAMEMODE mode) {
    SongWorld world(BoardRoom(mode));
    world.bench.StepSeconds(12);
    Costs::Frames frames(150);
    for (auto _ : state) frames.Run(world.bench);
    state.counters["ms_a_frame_limit_0.6"] = frames.Mean();
}
BENCHMARK_CAPTURE(BoardFrames, Yut, QUIZ_YUT_GOLD)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(BoardFrames, Dice, QUIZ_DICE_GOLD)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(BoardFrames, Zoo, QUIZ_ZOO_GOLD)->Unit(benchmark::kMillisecond)->Iterations(5);

// Short ones: all stand before the goal from the beginning, or one pair is left.
void TenBoardGames(benchmark::State& state, GAMEMODE mode) {
    SongWorld world(BoardRoom(mode), SongWorld::Start::Later);
    Costs::MeasureLeftovers(state, world, [&] {
        world.Launch();
        world.WaitForSong();
        // The casts below give null for the wrong kind of game, so just one of the three branches
        // acts in each mode.
        Local::RoomGame* game = world.Room().game.get();
        if (auto* yut = dynamic_cast<Local::YutGame*>(game))
            for (Local::YutGame::Side& side : yut->sides)
                for (Local::YutGame::Unit& unit : side.units) unit.stone = 20;
        if (auto* dice = dynamic_cast<Local::DiceGame*>(game))
            for (Local::DiceGame::Runner& runner : dice->runners) runner.tile = 29;
        // Cards whose animal number is above 1 are opened, so only those numbered 0 or 1 are still
        // to be found.
        if (auto* zoo = dynamic_cast<Local::ZooGame*>(game))
            for (size_t card = 0; card < zoo->isOpen.size(); ++card) zoo->isOpen[card] = zoo->animals[card] > 1;
        world.bench.StepUntil(SongWorld::ShowsResult, 400);
        world.WaitForResult();
    });
}
BENCHMARK_CAPTURE(TenBoardGames, Yut, QUIZ_YUT_GOLD)->Unit(benchmark::kMillisecond)->Iterations(10);
BENCHMARK_CAPTURE(TenBoardGames, Dice, QUIZ_DICE_GOLD)->Unit(benchmark::kMillisecond)->Iterations(10);
BENCHMARK_CAPTURE(TenBoardGames, Zoo, QUIZ_ZOO_GOLD)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace
