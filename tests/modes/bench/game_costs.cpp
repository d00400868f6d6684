/*
 * Runs frames or whole games for the benchmarks of the modes and writes the results into counters.
 * MeasureFrames leaves the timing to Costs::Frames; MeasureTenGames plays its games in one world,
 * so that whatever a game leaves behind adds up.
 */
#include "game_costs.h"

#include "app/scene_manager.h"
#include "support/costs.h"

using namespace Costs;

void GameCosts::MeasureFrames(benchmark::State& state, Bench& bench, const std::function<void(size_t frame)>& before) {
    Costs::Frames frames;
    for (auto _ : state) frames.Run(bench, before);
    state.counters["ms_a_frame_limit_1"] = frames.Mean();
}

void GameCosts::MeasureTenGames(benchmark::State& state, GAMEMODE mode,
                                const std::function<void(SongWorld&)>& prepare) {
    constexpr uint16_t PING = 354;
    SongWorld::Options room{
        .computers = 5, .mode = mode, .choose = [](Local::RoomOptions& options) { options.song = 4; }};
    SongWorld world(room, SongWorld::Start::Later);
    double toPing = 1e9;
    auto play = [&] {
        if (SceneManager::NowScene() == SCENE::LOBBY) world.EnterRoom(room);  // as after a rotation room's game
        auto start = Clock::now();
        world.Launch();
        world.bench.StepUntil([&] { return !world.servers.Game.Received(PING).empty(); }, 30);
        toPing = std::min(toPing, Milliseconds(Clock::now() - start).count());
        if (prepare) prepare(world);
        world.WaitForSong();
        world.DanceToResult();
        world.CloseResult();
        world.bench.StepSeconds(5);
        // The wait for the ping ends as soon as one is in the record, so the old one must be gone
        // before the next launch.
        world.servers.Game.Forget();
        return double(mallinfo2().uordblks) / (1 << 20);
    };
    play();
    // The game before this one fills what is loaded once; this one is the base. With 50 MB here
    // and 53 MB at the end, the counter shows 3.
    double first = play(), last = first;
    for (auto _ : state) last = play();
    state.counters["more_MB_limit_5"] = last - first;
    state.counters["ms_to_ping_limit_1500"] = toPing;
}
