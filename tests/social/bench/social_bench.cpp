#include <benchmark/benchmark.h>
#include <malloc.h>

#include "events/event_hub.h"
#include "server/rooms/computer_players.h"
#include "server/social/post_office.h"
#include "social/chat/full_chat_window.h"
#include "social/profile/character_info_ui.h"
#include "support/lobby_world.h"

static void FillHistories() {
    for (int line = 0; line < 100; ++line) {
        for (ChatType type : {ChatType::Fam, ChatType::Couple}) EventHub::Chat("Jasper", "Who is up for a song?", type);
        EventHub::Whisper("Luna", "Jasper", "Who is up for a song?", ChatType::Whisper);
    }
}

// At most 0.2 ms.
static void AChatLine(benchmark::State& state) {
    LobbyWorld world;
    FillHistories();
    FullChatWindow::Inst()->OpenFullChatWindow();
    for (auto _ : state) EventHub::Chat("Jasper", "Who is up for a song?", ChatType::Fam);
}
BENCHMARK(AChatLine)->Unit(benchmark::kMillisecond)->Iterations(1000);

// At most 15 ms.
static void OpeningTheFullChat(benchmark::State& state) {
    LobbyWorld world;
    FillHistories();
    for (auto _ : state) {
        FullChatWindow::Inst()->OpenFullChatWindow();
        world.bench.Step();
        FullChatWindow::Inst()->CloseFullChatWindow();
    }
}
BENCHMARK(OpeningTheFullChat)->Unit(benchmark::kMillisecond)->Iterations(20);

// At most 10 ms.
static void TwoHundredMailsArrive(benchmark::State& state) {
    LobbyWorld world;
    for (int mail = 0; mail < 200; ++mail)
        world.servers.Get<Local::PostOffice>().Deliver(world.Account(), {Local::Letter::PLAIN, "Jasper", "Hello"});
    for (auto _ : state) world.bench.Step(2);
}
BENCHMARK(TwoHundredMailsArrive)->Unit(benchmark::kMillisecond)->Iterations(1);

// Leave less than 1 MB.
static void FiftyVisits(benchmark::State& state) {
    LobbyWorld world;
    auto visitAll = [&] {
        for (size_t which = 0; which < 50; ++which) {
            const auto& player = world.servers.Get<Local::ComputerPlayers>().Regular(uint8_t(2 + which % 2), which);
            CharacterInfo_UI::Inst()->Open(player.uid);
            world.bench.StepUntil([] { return CharacterInfo_UI::Inst()->IsOpen(); });
            world.bench.StepSeconds(1);
            CharacterInfo_UI::Inst()->Close();
            world.bench.StepSeconds(1);
        }
    };
    visitAll();
    size_t before = mallinfo2().uordblks;
    for (auto _ : state) visitAll();
    double left = double(mallinfo2().uordblks) - double(before);
    state.counters["bytes_left"] = left;
    if (left > 1 << 20) state.SkipWithError("visits leave memory behind");
}
BENCHMARK(FiftyVisits)->Unit(benchmark::kMillisecond)->Iterations(1);
