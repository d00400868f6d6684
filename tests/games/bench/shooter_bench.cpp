#include <benchmark/benchmark.h>
#include <malloc.h>

#include "games/shooter/kit/shot_target.h"
#include "platform/ui/sprite.h"
#include "support/shooter_world.h"

// Goes round on the field, and is whole again whenever it is worn down.
class RoundTarget : public ShotTarget {
    COMPONENT(RoundTarget)
public:
    void OnFrame() override {
        m_angle += 0.02f;
        Object().SetLocalPosition({300 * std::cos(m_angle * m_pace), 150 + 400 * std::sin(m_angle), 0});
    }
    float m_angle = 0, m_pace = 1;

protected:
    bool IsRefilled() const override { return true; }
};

REFLECT(RoundTarget, ShotTarget)

namespace {

void AddTargets(const Spectrum_Cat& cat, int count) {
    for (int i = 0; i < count; ++i) {
        SceneObject& object = Scene::Create("Target", cat.Object().Parent());
        object.SetLocalScale(glm::vec3(1));
        auto& sprite = object.Add<Sprite>();
        sprite.SetAtlas(cat.Object().GetInChildren<Sprite>(true)->GetAtlas());
        sprite.SetSpriteName("bullet02");
        sprite.SetSize(30, 30);
        sprite.DisableLayerCheck();
        object.SetLayer(Spectrum_Define::enumyLayer);
        auto& collider = object.Add<CircleCollider2D>();
        collider.SetRadius(15);
        collider.SetTrigger(true);
        auto& target = object.Add<RoundTarget>();
        target.m_angle = float(i) * 0.37f;
        target.m_pace = 1 + float(i % 7) * 0.1f;
        target.Arm(300, 0, 1);
    }
}

// Of this thread's processor time, so that a busy machine doesn't count.
double ThreadMilliseconds() {
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

double FrameTime(Bench& bench, int frames) {
    std::vector<double> times;
    for (int i = 0; i < frames; ++i) {
        double before = ThreadMilliseconds();
        bench.Step();
        times.push_back(ThreadMilliseconds() - before);
    }
    std::ranges::sort(times);
    return times[times.size() / 2];
}

StoredCat StrongestCat() {
    StoredCat cat{.level = 5};
    for (int type = 0; type < CatItems::COUNT; ++type) cat.items.emplace_back(type, CatItems::MaxLevel(type));
    return cat;
}

// The lobby lives on behind the game: what a frame takes there without it doesn't count.
void ShooterFrame(benchmark::State& state) {
    double lobby = 0, game = 0;
    size_t made = 0;
    for (auto _ : state) {
        ShooterWorld world({StrongestCat()});
        lobby = FrameTime(world.bench, 300);
        world.Open();
        world.StartSong("Last Train Home");
        world.Waits(20, [&] { return world.Cat().IsControllable(); });
        AddTargets(world.Cat(), 300);
        world.bench.StepSeconds(5);
        auto count = [] { return Scene::FindAll<Component>(true).size(); };
        made = count();
        game = FrameTime(world.bench, 600);
        made = count() - made;
    }
    state.counters["ms_a_frame_limit_0.6"] = game - lobby;
    state.counters["objects_made_limit_0"] = double(made);
}
BENCHMARK(ShooterFrame)->Unit(benchmark::kMillisecond)->Iterations(1);

void TenVisits(benchmark::State& state) {
    double first = 0, last = 0;
    for (auto _ : state) {
        ShooterWorld world({StrongestCat()});
        for (int visit = 0; visit < 11; ++visit) {
            world.Open();
            world.bench.StepSeconds(1);
            world.bench.Touch("Menu/Leave");
            world.bench.StepSeconds(2);
            world.bench.Touch("QUAVERA_LAB/Window/Close");
            world.bench.StepSeconds(1);
            malloc_trim(0);
            last = double(mallinfo2().uordblks) / 1e6;
            if (visit == 0) first = last;
        }
    }
    state.counters["mb_more_after_ten_visits_limit_1"] = last - first;
}
BENCHMARK(TenVisits)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace
