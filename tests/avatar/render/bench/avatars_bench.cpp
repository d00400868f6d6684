#include <benchmark/benchmark.h>

#include "assets/bundle_data_manager.h"
#include "core/rules/custom_function_looks.h"
#include "events/event_hub.h"
#include "platform/scene/frame_loop.h"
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

// At most 0.25 ms a frame. Drawing is the graphics card's time.
void TwelveAvatarsTalking(benchmark::State& state) {
    AvatarBench stage;
    for (uint32_t i = 0; i < 12; ++i) {
        UserInfo user{.m_UID = i + 2, .Level = 5, .m_nickName = std::to_string(i)};
        user.m_FigureChar = FullLook(AvatarBench::FIGURES[i % 6]);
        stage.Add(user, {float(i), 0, 0});
    }
    stage.Settle();
    int frame = 0;
    for (auto _ : state) {
        if (frame % 10 == 0) EventHub::Chat(std::to_string(frame / 10 % 12), "Let's dance!", ChatType::General);
        Engine::Step(1.0 / 60);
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
    double longestFrames = 0;
    for (auto _ : state) {
        Clock::time_point start = Clock::now();
        CharInfo& avatar = stage.Add(FullLook(FIGURE::F2));
        Clock::duration longest{};
        while (avatar.NowLoading() || avatar.IsLayerChangeCheck()) {
            Engine::Step(1.0 / 60);
            longest = std::max(longest, Clock::now() - std::exchange(start, Clock::now()));
        }
        longestFrames += std::chrono::duration<double, std::milli>(longest).count();
        state.PauseTiming();
        Scene::Destroy(avatar.Object());
        stage.bench.Step();
        state.ResumeTiming();
    }
    state.counters["longest frame, ms"] = longestFrames / double(state.iterations());
}
BENCHMARK(DressOneFromTheCache)->ArgName("inMemory")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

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
    CustomFunction::InputCharInfo(avatar, FullLook(FIGURE::M1), false);
    stage.Settle();
    stage.bench.StepSeconds(1);
    state.counters["more objects"] = CountObjects(Scene::Roots()) - objects;
    state.counters["more bundles"] = int(BundleDataManager::Inst()->BundleCount()) - bundles;
}
BENCHMARK(AThousandChanges)->Iterations(1000)->Unit(benchmark::kMillisecond);

}  // namespace
