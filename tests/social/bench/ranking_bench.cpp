/*
 * Times the opening and the scrolling of the ranking window in a crowded lobby, and the song
 * filter by itself, without any world. RankedLobby opens the window once, so that its first
 * loading stays out of the results, and then measures the rest. Both window benchmarks bring the
 * window into the state they need, measure the rest again and add up what NextFrame returns, which
 * they report as manual time.
 */
#include <benchmark/benchmark.h>

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "platform/scene/scene.h"
#include "platform/ui/scroll_view.h"
#include "server/ranking/regulars.h"
#include "social/ranking/window/ranking_list_ui.h"
#include "support/lobby_world.h"

// The lobby of a hundred ranked players. Times are those that come on top of a frame at rest, in seconds.
class RankedLobby : public LobbyWorld {
public:
    // Leaves the window open. Who wants to start from a closed one has to close it and call
    // MeasureRest again.
    RankedLobby() : LobbyWorld({.prepare = [](LobbyWorld& world) { world.servers.Get<Local::Regulars>().MoveIn(); }}) {
        Touch("RankingButton");
        bench.StepUntil([] { return Window() && Window()->IsOpen(); }, 15);
        bench.StepSeconds(4);
        MeasureRest();
    }
    // Looks the window up on each call and finds none until it is loaded, which is why the
    // constructor tests the result before it asks IsOpen.
    static Ref<RankingListUI> Window() { return Scene::FindFirst<RankingListUI>(); }

    void MeasureRest() {
        m_rest = 0;
        for (int frame = 0; frame < FRAMES; ++frame) m_rest += NextFrame() / FRAMES;
    }
    // Can return less than zero, when a frame is quicker than m_rest. The callers add up first and
    // cut off at zero only in the sum.
    double NextFrame() {
        auto start = std::chrono::steady_clock::now();
        bench.Step();
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count() - m_rest;
    }

private:
    static constexpr int FRAMES = 200;
    double m_rest = 0;
};

// At most 20 ms, from the request until the window stands.
static void OpeningTheRankings(benchmark::State& state) {
    RankedLobby world;
    Ref<RankingListUI> window = RankedLobby::Window();
    // The two seconds let the window finish closing, so that the next opening begins from rest.
    // With manual time they don't count.
    auto close = [&] { window->Close(), world.bench.StepSeconds(2); };
    close();
    world.MeasureRest();
    for (auto _ : state) {
        window->Open();
        double seconds = 0;
        while (!window->IsOpen() || window->IsSliding()) seconds += world.NextFrame();
        state.SetIterationTime(std::max(seconds, 0.0));
        close();
    }
}
BENCHMARK(OpeningTheRankings)->Unit(benchmark::kMillisecond)->Iterations(20)->UseManualTime();

// At most 0.3 ms a frame.
static void ScrollingTheRankings(benchmark::State& state) {
    RankedLobby world;
    world.Touch("RANKING_LIST/Window/Players/Kind");
    world.Touch(TextManager::GetText(TextEnum::Ranking_TypeList06_LevelRanking));
    world.bench.StepSeconds(4);
    world.MeasureRest();
    Ref<ScrollView> list = world.bench.Find("RANKING_LIST/Window/Players/List/View").Get<ScrollView>();
    double seconds = 0;
    int frames = 0;
    for (auto _ : state) {
        // 300 frames one way and 300 back: the 600 iterations end where they began, and the list
        // keeps moving all the while.
        list->MoveRelative({0, frames++ / 300 % 2 == 0 ? 15 : -15});
        seconds += world.NextFrame();
        state.SetIterationTime(std::max(seconds / frames, 0.0));
    }
}
BENCHMARK(ScrollingTheRankings)->Unit(benchmark::kMillisecond)->Iterations(600)->UseManualTime();

// At most 2 ms.
static void FilteringAThousandSongs(benchmark::State& state) {
    SongFilter::Songs songs;
    OrderedMap<int, int> rewards;
    // The ids fall from 1000 to 1. As 7 and 1000 share no factor, id * 7 % 1000 gives each song a
    // reward of its own, from 0 to 999 and in mixed order: id 1000 gets 0, id 999 gets 993. So the
    // sorting has real work and no ties.
    for (int id = 1000; id > 0; --id) {
        songs.push_back(std::make_shared<MusicInfo>());
        songs.back()->m_BaseInfo = std::make_shared<MusicBaseInfo>();
        songs.back()->m_BaseInfo->m_Title = "A song with a rather long name";
        songs.back()->m_ID = id, songs.back()->m_BPM = 80 + id % 140, songs.back()->m_Level = 1 + id % 10;
        rewards.emplace(id, id * 7 % 1000);
    }
    SongFilter filter;
    // Every title contains this word, so the search text sorts out none of the thousand.
    filter.text = "name";
    filter.order = SongFilter::HIGH_REWARD;
    for (auto _ : state) benchmark::DoNotOptimize(filter.Apply(songs, rewards));
}
BENCHMARK(FilteringAThousandSongs)->Unit(benchmark::kMillisecond);
