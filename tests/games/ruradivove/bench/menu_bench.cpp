/*
 * Measures the beat runner's menu in two ways: how long a sort of a long list takes including the
 * next frame, and how much heap repeated visits leave in use. Both open the menu over a lobby and
 * step frames until it has loaded. The sort replaces the menu's songs with generated ones, while
 * the visits use those that the lobby's data brings.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "games/ruradivove/menu/menu_scene_controller.h"
#include "platform/scene/scene.h"
#include "support/lobby_world.h"

// The first entry is an empty one without base info, so a song's ID equals its index, and a count
// of 1000 gives 999 titled songs.
static KeynoteList::Songs ManySongs(int count) {
    KeynoteList::Songs songs = {std::make_shared<MusicInfo>()};
    for (int i = 1; i < count; ++i) {
        auto song = std::make_shared<MusicInfo>();
        song->m_BaseInfo = std::make_shared<MusicBaseInfo>();
        // The factor shares no divisor with 1000, so the titles' numbers are all different but out
        // of order: 919, 838, 757 and so on. Singers and BPM repeat, which gives the sort ties.
        song->m_BaseInfo->m_Title = fmt::format("Song of the {} rivers", i * 7919 % count);
        song->m_BaseInfo->m_Singer = fmt::format("Singer {}", i * 31 % 97);
        song->m_ID = i;
        song->m_BPM = 60 + i * 13 % 160;
        song->m_Level = 1 + i % 10;
        songs.push_back(song);
    }
    return songs;
}

static bool OpenRunnerMenu(LobbyWorld& world) {
    UIManager::Inst()->CreateIndependentUI(UITYPE::BEAT_RUNNER_MENU);
    return world.bench.StepUntil(
        [] {
            Ref<MenuSceneController> menu = Scene::FindFirst<MenuSceneController>();
            return menu && menu->LoadingComplete;
        },
        30);
}

// The beat runner's menu with 1,000 songs: a touch on a column's head, until the frame that shows them. At most 10 ms.
static void SortRunnerSongs(benchmark::State& state) {
    LobbyWorld world;
    if (!OpenRunnerMenu(world)) return state.SkipWithError("there is no menu");
    MenuSceneController& menu = *Scene::FindFirst<MenuSceneController>();
    menu.Songs().SetSongs(ManySongs(1000));
    // Lets the new list settle, so that its first layout isn't timed.
    world.bench.Step(5);
    for (auto _ : state) {
        state.range(0) == 0 ? menu.OnSortTitle() : menu.OnSortBPM();
        world.bench.Step();
    }
}
BENCHMARK(SortRunnerSongs)->Unit(benchmark::kMillisecond)->Arg(0)->Arg(1);

// What ten more visits to it leave behind: at most 1 MB.
static void VisitRunnerMenu(benchmark::State& state) {
    LobbyWorld world;
    auto visit = [&] {
        OpenRunnerMenu(world);
        MenuSceneController& menu = *Scene::FindFirst<MenuSceneController>();
        menu.SetSelectMusic(menu.Songs().Shown().back(), true);
        // The menu is removed only when the choice has been dealt with.
        world.bench.StepUntil([&] { return !menu.Choosing(); }, 30);
        UIManager::Inst()->Remove(UITYPE::BEAT_RUNNER_MENU);
        world.bench.StepSeconds(1);
        return double(mallinfo2().uordblks) / (1 << 20);
    };
    for (auto _ : state) {
        // The first visit also pays for what is loaded once and kept, so it is the base and not
        // part of the growth.
        double first = visit(), last = 0;
        for (int i = 0; i < 10; ++i) last = visit();
        state.counters["MB"] = last - first;
    }
}
BENCHMARK(VisitRunnerMenu)->Iterations(1)->Unit(benchmark::kSecond);
