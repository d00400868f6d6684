/*
 * Measures what the story game costs on top of the lobby, in time for a frame and in heap left in
 * use. StoryVisit takes the way that a player takes: Open brings up the menu and picks the song,
 * Start begins the game, and Choose picks the song again after a game. The results are differences
 * against a base measured in the same world, so the order of the measurements matters.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <numeric>

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "games/ruradivove/menu/menu_scene_controller.h"
#include "games/ruradivove/story_hands.h"
#include "server/items/belongings.h"
#include "support/lobby_world.h"

namespace {

constexpr int DENSEST_SONG = 15;

// The lobby, and the menu over it with that song.
struct StoryVisit : LobbyWorld {
    // The coins are put into the server's belongings while the world is prepared. Open then waits
    // until the client's own count has risen above zero before it chooses.
    StoryVisit() : LobbyWorld({.prepare = [](LobbyWorld& world) { world.Own<Local::Belongings>().coins[15] = 100; }}) {}
    void Open() {
        UIManager::Inst()->CreateIndependentUI(UITYPE::BEAT_RUNNER_MENU);
        bench.StepUntil([] { return Menu() && Menu()->LoadingComplete; }, 30);
        Menu()->RefreshMenu();
        bench.StepUntil([] { return PlayerInfo::Inst()->ArcadeCoin() > 0; }, 30);
        Choose();
    }
    static Ref<MenuSceneController> Menu() { return Scene::FindFirst<MenuSceneController>(); }
    // Returns once the menu has finished choosing. If the song isn't in the list, nothing is
    // selected.
    void Choose() {
        for (const auto& song : Menu()->Songs().Shown())
            if (song->m_ID == DENSEST_SONG) Menu()->SetSelectMusic(song, true);
        bench.StepUntil([] { return !Menu()->Choosing(); }, 30);
    }
    bool Start() {
        Menu()->OnGotoGame();
        return bench.StepUntil(
            [] {
                Ref<StoryIngameSceneController> story = Scene::FindFirst<StoryIngameSceneController>();
                return story && story->IsPlaying;
            },
            60);
    }
};

// What the story adds to a frame: at most 0.3 ms. A busy machine holds up any frame, so of each kind the usual one
// counts.
void StoryFrames(benchmark::State& state) {
    StoryVisit visit;
    // Gives the median of 1800 frames in milliseconds. What is done before the step is timed with
    // it, so the hands' moves count too.
    auto usual = [&](const std::function<void()>& before) {
        std::vector<double> frames(1800);
        for (double& frame : frames) {
            auto start = std::chrono::steady_clock::now();
            before();
            visit.bench.Step();
            frame = std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
        }
        // A full sort isn't needed: this puts the value with rank 900 in its place and leaves the
        // rest only roughly divided.
        std::ranges::nth_element(frames, frames.begin() + 900);
        return frames[900];
    };
    // Has to be taken before the menu is opened, while there is nothing but the lobby.
    double lobby = usual([] {});
    visit.Open();
    if (!visit.Start()) return state.SkipWithError("the story doesn't begin");
    StoryHands hands(visit.bench);
    for (auto _ : state) {
        hands.Until([] { return Scene::FindFirst<StoryIngameSceneController>()->CurrentMusicTime() > 20; });
        // A runner that has fallen would leave idle frames, and the result would look too good.
        if (!Scene::FindFirst<StoryIngameSceneController>()->IsPlaying) return state.SkipWithError("the runner fell");
        state.counters["more_ms_a_frame_limit_0.3"] = usual([&] { hands.Move(); }) - lobby;
    }
}
BENCHMARK(StoryFrames)->Iterations(1)->Unit(benchmark::kSecond);

// What ten more games leave behind: at most 1 MB.
void StoryGames(benchmark::State& state) {
    StoryVisit visit;
    visit.Open();
    auto play = [&] {
        visit.Start();
        visit.bench.StepSeconds(10);
        Scene::FindFirst<StoryIngameSceneController>()->GotoNextScene();
        visit.bench.StepSeconds(2);
        // The next Start needs a chosen song, and the heap is read with the menu in the same state
        // each time.
        visit.Choose();
        return double(mallinfo2().uordblks) / (1 << 20);
    };
    for (auto _ : state) {
        for (int i = 0; i < 3; ++i) play();  // each landscape once
        double first = play(), last = 0;
        for (int i = 0; i < 9; ++i) last = play();
        state.counters["more_MB_limit_1"] = last - first;
    }
}
BENCHMARK(StoryGames)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
