/*
 * Times chat lines, the opening of the full chat and the arrival of many mails, and checks that
 * visits to profiles and to the couples page give their memory back. The chat benchmarks first
 * call FillHistories, so that they work on long histories. The visits hand their round to
 * LeavesLittle, which runs it twice and compares the heap in between and afterwards. Each
 * benchmark builds its own lobby before the timed loop.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "core/screens/ui_manager.h"
#include "events/event_hub.h"
#include "server/rooms/computer_players.h"
#include "server/social/couples.h"
#include "server/social/pen_pals.h"
#include "server/social/post_office.h"
#include "social/chat/full_chat_window.h"
#include "social/profile/character_info_ui.h"
#include "support/lobby_world.h"

// A hundred lines for each of three channels. A history keeps no more than a hundred, so one more
// line also has to push out the oldest.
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
    // Opened once and outside the loop: the line is timed with the window in view, but not the
    // opening.
    FullChatWindow::Inst()->OpenFullChatWindow();
    for (auto _ : state) EventHub::Chat("Jasper", "Who is up for a song?", ChatType::Fam);
}
BENCHMARK(AChatLine)->Unit(benchmark::kMillisecond)->Iterations(1000);

// At most 15 ms.
static void OpeningTheFullChat(benchmark::State& state) {
    LobbyWorld world;
    FillHistories();
    // The step belongs to the timed part, since the first frame with the window open is part of
    // what the player waits for. Closing is timed too.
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
    // The mails were delivered before the loop, and the client meets them in these two frames.
    // Hence the single iteration: a second one would find nothing new.
    for (auto _ : state) world.bench.Step(2);
}
BENCHMARK(TwoHundredMailsArrive)->Unit(benchmark::kMillisecond)->Iterations(1);

// The first round fills what is loaded once and kept. uordblks counts the bytes that malloc has
// handed out and not got back, so freed memory doesn't count even if the process still holds it.
// The difference is taken in double and may be negative. Above 1,048,576 bytes the run is reported
// as an error.
static void LeavesLittle(benchmark::State& state, const std::function<void()>& visitAll) {
    visitAll();
    size_t before = mallinfo2().uordblks;
    for (auto _ : state) visitAll();
    double left = double(mallinfo2().uordblks) - double(before);
    state.counters["bytes_left"] = left;
    if (left > 1 << 20) state.SkipWithError("visits leave memory behind");
}

// Leave less than 1 MB.
static void FiftyVisits(benchmark::State& state) {
    LobbyWorld world;
    LeavesLittle(state, [&] {
        for (size_t which = 0; which < 50; ++which) {
            // The arguments run (2, 0), (3, 1), (2, 2) and so on up to (3, 49), so no pair comes
            // twice in a round.
            const auto& player = world.servers.Get<Local::ComputerPlayers>().Regular(uint8_t(2 + which % 2), which);
            CharacterInfo_UI::Inst()->Open(player.uid);
            // Closing waits for the opening, or a visit could end before the profile was there at
            // all.
            world.bench.StepUntil([] { return CharacterInfo_UI::Inst()->IsOpen(); });
            world.bench.StepSeconds(1);
            CharacterInfo_UI::Inst()->Close();
            world.bench.StepSeconds(1);
        }
    });
}
BENCHMARK(FiftyVisits)->Unit(benchmark::kMillisecond)->Iterations(1);

// Leave less than 1 MB, with a look at other poses and views.
static void FiftyLooksAtTheCouplesPage(benchmark::State& state) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        uint32_t partner = Local::PenPal(world.servers, 1).uid;
        // Replaces the whole list, so this is the only couple, with the player as its sender.
        world.servers.Shared<Local::Couples>().all = {
            {.uid = 7, .senderUid = world.Account().uid, .receiverUid = partner, .since = world.servers.Now()}};
    }});
    Bench& bench = world.bench;
    LeavesLittle(state, [&] {
        for (int visit = 0; visit < 50; ++visit) {
            bench.Touch("CoupleButton");
            bench.StepUntil([] { return UIManager::Inst()->State() == MenuState::COUPLE_UI; });
            bench.StepSeconds(1);
            // Next follows each of the two kinds, so that more than the first choices get loaded.
            for (const char* what : {"Items/Pose", "Items/Next", "Items/Background", "Items/Next"}) {
                bench.Touch(what);
                bench.StepSeconds(1);
            }
            bench.Touch("COUPLE_UI/Slide/Tabs/Close");
            bench.StepSeconds(1);
        }
    });
}
BENCHMARK(FiftyLooksAtTheCouplesPage)->Unit(benchmark::kMillisecond)->Iterations(1);
