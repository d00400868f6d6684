/*
 * Walks through the alchemy and dyeing windows, three further closet screens and the market, and
 * compares the heap in use after the first round with that after twenty more. Each step waits for
 * its screen to open and to close again, so a round ends where the next one can begin.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "shop/closet/closet_world.h"
#include "shop/market/market_ui.h"

// What twenty more rounds through the closet's windows and the market leave behind: at most 2 MB.
static void TwentyRoundsThroughTheWindows(benchmark::State& state) {
    constexpr uint32_t THREAD = 1, PULLOVER = 4303;
    ClosetWorld world([](Local::Belongings& own, int64_t) {
        own.Add(Local::ThingKind::MATERIAL, THREAD, 5);
        own.Add(Local::ThingKind::PART, PULLOVER);
    });
    Bench& bench = world.bench;
    // Waits until the screen is really gone and the closet is ready, since the next search would
    // otherwise meet a window still closing.
    auto closeAll = [&](const char* screen) {
        bench.StepSeconds(1);
        bench.PressKey(Key::Escape);
        bench.StepUntil([&] { return !bench.Shows(screen); });
        world.WaitUntilReady();
    };
    auto round = [&] {
        world.Search("Materials", "Thread");
        bench.Touch(world.Part("Thread", "Alchemy"));
        bench.StepUntil([&] { return bench.Shows("ALCHEMY/Window"); });
        closeAll("ALCHEMY");
        world.Search("All", "Cosy Pullover");
        bench.Touch(world.Part("Cosy Pullover", "Dye"));
        bench.StepUntil([&] { return bench.Shows("DYEING/Window"); });
        closeAll("DYEING");
        for (const char* mode : {"MagicCloset", "OpenBroochLab", "OpenWareHouse"}) {
            world.Touch(mode);
            world.WaitUntilReady();
            bench.StepSeconds(1);
            bench.PressKey(Key::Escape);
            bench.StepSeconds(1);
            world.WaitUntilReady();
        }
        world.Touch("MoreMenuButton");
        world.Touch("MarKetButton");
        bench.StepUntil([] { return MarKetUI::Inst() && MarKetUI::Inst()->IsOpen(); }, 30);
        bench.StepSeconds(3);
        bench.Touch("MARKET_UI/Window/Sides/Buying/SearchBtn");
        bench.StepSeconds(1);
        // This Escape comes before the one in closeAll, which then waits for the market itself to
        // go.
        bench.PressKey(Key::Escape);
        bench.StepSeconds(1);
        closeAll("MARKET_UI");
        // Drops the server's record of messages, which would otherwise count as growth.
        world.servers.Game.Forget();
        return double(mallinfo2().uordblks) / (1 << 20);
    };
    for (auto _ : state) {
        // What the first round loads for good is left out by measuring from its end.
        double first = round(), last = 0;
        for (int i = 0; i < 20; ++i) last = round();
        state.counters["MB"] = last - first;
    }
}
BENCHMARK(TwentyRoundsThroughTheWindows)->Iterations(1)->Unit(benchmark::kSecond);
