/*
 * Measures the time and memory the fam's window costs, using a full lobby with local servers.
 * OpenFam fills a fam with computer players and opens its window before any timing starts, so the
 * setup stays out of the results. The limits on time are only written above the benchmarks, while
 * missing members and memory left behind are reported as errors.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "events/event_hub.h"
#include "server/rooms/computer_players.h"
#include "server/social/fam_office.h"
#include "social/fam/fam_manager.h"
#include "social/fam/fam_ui.h"
#include "social/notes/board_notes.h"
#include "support/lobby_world.h"

// The player leads a fam of so many, and its window is open.
class OpenFam : public LobbyWorld {
public:
    explicit OpenFam(int members)
        : LobbyWorld({.prepare = [members](LobbyWorld& world) {
              auto& office = world.servers.Get<Local::FamOffice>();
              auto& fam = world.servers.Shared<Local::Fams>().all.emplace_back(
                  Local::Fam{.uid = 7, .name = "Wrens", .masterUid = world.Account().uid});
              office.Join(world.Account(), fam);
              // Starts at 1 because the player is already a member. The pairs run (3, 0), (2, 1),
              // (3, 1), (2, 2) and so on, so no computer player is asked for twice.
              for (int i = 1; i < members; ++i)
                  office.Join(world.servers.Get<Local::ComputerPlayers>().Regular(uint8_t(2 + i % 2), size_t(i / 2)),
                              fam);
          }}) {
        Open();
    }
    void Open() {
        Touch("FamButton");
        // The window slides in, and touches or timings during the slide would meet it in motion.
        bench.StepUntil([] { return Fam_UI::Opened() && !Fam_UI::Opened()->IsSliding(); });
        bench.StepSeconds(1);
    }
};

// At most 2 ms.
static void RedrawingAFamOfTwoHundred(benchmark::State& state) {
    OpenFam world(200);
    world.Touch("Tabs/Members");
    world.bench.StepSeconds(1);
    // With fewer members the redraw would look faster than it is, so a wrong count spoils the run.
    if (FamManager::Inst()->m_FamInfo.MemberList.size() != 200) state.SkipWithError("members are missing");
    for (auto _ : state) Fam_UI::Opened()->UpdateFamInfo();
}
BENCHMARK(RedrawingAFamOfTwoHundred)->Unit(benchmark::kMillisecond)->Iterations(100);

// At most 10 ms.
static void AHundredBoardNotes(benchmark::State& state) {
    OpenFam world(2);
    world.Touch("Tabs/Board");
    world.bench.StepSeconds(1);
    uint64_t uid = 100;
    for (auto _ : state) {
        for (int i = 0; i < 100; ++i) {
            auto note = std::make_shared<FamMessage>();
            // The uid keeps rising across the loop, from 101 to 200, so no two notes share one.
            note->TalkUID = ++uid, note->GuestBook_User_UID = 7, note->Writer_UID = 1;
            note->Writer_Name = "Jasper", note->Day = fmt::format("26/01/01-12:00:{:02}", i);
            note->Talk = "Who is up for a song?";
            EventHub::AddFamMessage(note);
        }
    }
}
// Another iteration would add its notes to a board that already holds a hundred, so only one is
// run.
BENCHMARK(AHundredBoardNotes)->Unit(benchmark::kMillisecond)->Iterations(1);

// What the window adds to a frame: at most 0.5 ms.
static void AFrameWithTheFamsWindow(benchmark::State& state) {
    constexpr int FRAMES = 500;
    OpenFam world(50);
    world.Touch("Tabs/Members");
    auto secondsForFrames = [&] {
        // Lets what was just opened or closed settle, so the frames counted are ordinary ones.
        world.bench.StepSeconds(2);
        auto start = std::chrono::steady_clock::now();
        world.bench.Step(FRAMES);
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    };
    for (auto _ : state) {
        double open = secondsForFrames();
        Fam_UI::Opened()->Close();
        // The difference between open and closed is the window's share. If 500 frames take 0.9 s
        // with it and 0.7 s without, that is 0.4 ms a frame. Noise could turn the difference
        // negative, so it is cut off at 0.
        state.SetIterationTime(std::max(open - secondsForFrames(), 0.0) / FRAMES);
    }
}
// The body closes the window it measures, so it can run only once for each world.
BENCHMARK(AFrameWithTheFamsWindow)->Unit(benchmark::kMillisecond)->Iterations(1)->UseManualTime();

// Leave less than 1 MB.
static void FiftyLooksAtTheFam(benchmark::State& state) {
    OpenFam world(20);
    auto visitAll = [&] {
        for (int visit = 0; visit < 50; ++visit) {
            for (const char* tab : {"Tabs/Members", "Tabs/Board", "Tabs/Waiting", "Tabs/Event", "Beside/Decorate",
                                    "Window/Background", "Window/Next", "Window/Skin", "Window/Next"}) {
                world.Touch(tab);
                world.bench.StepSeconds(0.5);
            }
            world.Touch("FAM_WINDOW/Slide/Close");
            world.bench.StepSeconds(1);
            world.Open();
        }
    };
    // The first round fills caches and pools that stay for good. Only what the second round adds
    // is counted.
    visitAll();
    size_t before = mallinfo2().uordblks;
    for (auto _ : state) visitAll();
    double left = double(mallinfo2().uordblks) - double(before);
    state.counters["bytes_left"] = left;
    // 1 << 20 is 1048576 bytes, about 20 KB for each of the fifty visits. Both readings are taken
    // with the window open, so the window itself cancels out.
    if (left > 1 << 20) state.SkipWithError("visits leave memory behind");
}
BENCHMARK(FiftyLooksAtTheFam)->Unit(benchmark::kMillisecond)->Iterations(1);
