/*
 * Times what avatars cost in three situations: twelve of them being animated while they chat, one
 * being dressed from bundles that are already there, and one changing its looks a thousand times.
 * Each benchmark builds its own stage and settles it before the measured loop, so the first
 * loading stays out of the figures. The last one also compares the numbers of scene objects and
 * bundles before and after, which shows whether the changes leave something behind.
 */
#include <benchmark/benchmark.h>

#include "assets/bundle_data_manager.h"
#include "core/rules/custom_function_looks.h"
#include "events/event_hub.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/time.h"
#include "platform/stage/skinned_renderer.h"
#include "social/chat_types.h"
#include "support/avatar_bench.h"
#include "support/random_looks.h"

namespace {

using Clock = std::chrono::steady_clock;

FigureChar FullLook(FIGURE figure) {
    FigureChar look = AvatarBench::UsualLook(figure);
    for (int accessory : {2001, 2004, 2009}) look.AddAcc(accessory);
    return look;
}

int CountObjects(const std::vector<Ref<SceneObject>>& objects) {
    int count = 0;
    for (Ref<SceneObject> object : objects) count += 1 + CountObjects(object->Children());
    return count;
}

// At most 0.25 ms a frame. Nothing is drawn, but the meshes are posed as for it.
void TwelveAvatarsTalking(benchmark::State& state) {
    AvatarBench stage;
    for (uint32_t i = 0; i < 12; ++i) {
        // The nicknames are the numbers 0 to 11, because the loop below addresses the chat by
        // nickname.
        UserInfo user{.m_UID = i + 2, .Level = 5, .m_nickName = std::to_string(i)};
        user.m_FigureChar = FullLook(AvatarBench::FIGURES[i % 6]);
        stage.Add(user, {float(i), 0, 0});
    }
    stage.Settle();
    std::vector<Ref<SkinnedRenderer>> meshes = Scene::FindAll<SkinnedRenderer>();
    int frame = 0;
    for (auto _ : state) {
        // Every tenth frame another avatar speaks: frame 0 belongs to 0, frame 110 to 11, and
        // frame 120 to 0 again.
        if (frame % 10 == 0) EventHub::Chat(std::to_string(frame / 10 % 12), "Let's dance!", ChatType::General);
        Engine::Step(1.0 / 60);
        for (Ref<SkinnedRenderer> mesh : meshes) benchmark::DoNotOptimize(mesh->ComputePose());
        ++frame;
    }
}
BENCHMARK(TwelveAvatarsTalking)->Unit(benchmark::kMillisecond);

// At most 10 ms in all and 3 ms in a frame. With 0 the bundles lie on the device only; with 1 somebody else wears them.
void DressOneFromTheCache(benchmark::State& state) {
    AvatarBench stage;
    CharInfo& first = stage.Add(FullLook(FIGURE::F2));
    stage.Settle();
    state.range(0) ? first.Object().SetActive(false) : Scene::Destroy(first.Object());
    stage.bench.Step();
    // How much a frame takes on goes by the real clock.
    Time::UseRealClock();
    Engine::Step();
    double longestFrames = 0;
    for (auto _ : state) {
        double all = 0, longest = 0;
        auto frame = [&](const std::function<void()>& work) {
            Clock::time_point start = Clock::now();
            work();
            double seconds = std::chrono::duration<double>(Clock::now() - start).count();
            all += seconds;
            longest = std::max(longest, seconds);
            // The sleep fills the frame up to 16.667 ms without being measured, so background
            // loading has about as long per frame as at 60 frames a second.
            std::this_thread::sleep_until(start + std::chrono::microseconds(16'667));
        };
        Ref<CharInfo> avatar;
        frame([&] { avatar = stage.Add(FullLook(FIGURE::F2)); });
        while (avatar->NowLoading() || avatar->IsLayerChangeCheck()) frame([] { Engine::Step(); });
        // With UseManualTime this sum of the work, without the sleeps, is the time reported for
        // the iteration.
        state.SetIterationTime(all);
        longestFrames += longest;
        // The avatar has to go before the next round, which would otherwise find its bundles
        // already in use.
        Scene::Destroy(avatar->Object());
        Engine::Step();
    }
    state.counters["longest frame, ms"] = 1000 * longestFrames / double(state.iterations());
}
BENCHMARK(DressOneFromTheCache)
    ->ArgName("inMemory")
    ->Arg(0)
    ->Arg(1)
    ->UseManualTime()
    ->Iterations(8)
    ->Unit(benchmark::kMillisecond);

// Both counters must be 0.
void AThousandChanges(benchmark::State& state) {
    AvatarBench stage;
    CharInfo& avatar = stage.Add(FullLook(FIGURE::M1));
    stage.Settle();
    int objects = CountObjects(Scene::Roots()), bundles = int(BundleDataManager::Inst()->BundleCount());
    RandomLooks looks(1);
    for (auto _ : state) {
        CustomFunction::InputCharInfo(avatar, looks.Next(), false);
        stage.bench.Step(looks.Below(8));
    }
    // The counts can be compared only when the avatar wears the look it had when they were first
    // taken.
    CustomFunction::InputCharInfo(avatar, FullLook(FIGURE::M1), false);
    stage.Settle();
    stage.bench.StepSeconds(1);
    state.counters["more objects"] = CountObjects(Scene::Roots()) - objects;
    state.counters["more bundles"] = int(BundleDataManager::Inst()->BundleCount()) - bundles;
}
BENCHMARK(AThousandChanges)->Iterations(1000)->Unit(benchmark::kMillisecond);

}  // namespace
