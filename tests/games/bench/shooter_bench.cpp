/*
 * Measures the shooter under far more foes than a song brings, and the memory that repeated visits
 * to its menu keep. For the frame time, a world is filled by an onslaught that adds foes before
 * each frame until enough are armed. The median frame of the lobby, measured first, is then taken
 * off the median frame of the game. The memory benchmark opens and leaves the game again and again
 * and compares the heap after the first visit with the heap after the last.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "games/shooter/foes/spectrum_boss.h"
#include "games/shooter/foes/spectrum_launcher.h"
#include "games/shooter/foes/spectrum_monster.h"
#include "games/shooter/patterns/spectrum_pattern.h"
#include "support/shooter_world.h"

namespace {

int ArmedFoes() {
    auto all = Scene::FindAll<ShotTarget>();
    return int(std::ranges::count_if(all, [](Ref<ShotTarget> target) { return target->IsArmed(); }));
}

// Monsters, all patterns and the boss at once, which no song does, until so many are in play.
class Onslaught {
public:
    // The notes are held by reference, so the world and its chart must outlive the onslaught. All
    // patterns are drawn and the boss appears once, here; Attack only adds the rest.
    explicit Onslaught(ShooterWorld& world) : m_notes(world.Player().Chart().GetKeyNoteBaseInfoList()) {
        for (Ref<Spectrum_Pattern> pattern : Scene::FindAll<Spectrum_Pattern>()) pattern->DrawPattern();
        Scene::FindFirst<Spectrum_Boss>()->Appear();
    }
    // Adds at most one monster and one launch in a call, so the field fills over many frames and
    // is topped up when foes fall.
    void Attack(int foes) {
        if (ArmedFoes() >= foes) return;
        // The index goes up before it is used and wraps round: with 3 notes it takes 1, 2, 0, 1.
        // The list must not be empty.
        KeyNoteRecord note = m_notes[++m_count % m_notes.size()];
        Scene::FindFirst<Spectrum_MonsterFactory>()->ActiveMonster(note);
        Scene::FindFirst<Spectrum_Launcher>()->Shoot(note);
    }

private:
    const std::vector<KeyNoteRecord>& m_notes;
    size_t m_count = 0;
};

// Of this thread's processor time, so that a busy machine doesn't count.
double ThreadMilliseconds() {
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

double FrameTime(
    Bench& bench, int frames, const std::function<void()>& prepare = [] {}) {
    std::vector<double> times;
    for (int i = 0; i < frames; ++i) {
        // Runs before the clock is read, so the cost of making new foes directly isn't part of the
        // frame.
        prepare();
        double before = ThreadMilliseconds();
        bench.Step();
        times.push_back(ThreadMilliseconds() - before);
    }
    std::ranges::sort(times);
    // The median, so a few slow frames don't matter. For 300 frames it is entry 150 of the sorted
    // times, the upper of the two in the middle; there must be at least one frame.
    return times[times.size() / 2];
}

StoredCat StrongestCat() {
    StoredCat cat{.level = 5};
    for (int type = 0; type < CatItems::COUNT; ++type) cat.items.emplace_back(type, CatItems::MaxLevel(type));
    return cat;
}

// The lobby lives on behind the game: what a frame takes there without it doesn't count.
void ShooterFrame(benchmark::State& state) {
    constexpr int FOES = 300;
    double lobby = 0, game = 0, foes = 0;
    size_t made = 0;
    for (auto _ : state) {
        ShooterWorld world({StrongestCat()});
        lobby = FrameTime(world.bench, 300);
        world.Open();
        world.StartSong("Last Train Home");
        world.Waits(20, [&] { return world.Cat().IsControllable(); });
        world.Player().StopRoutines();
        world.Cat().MakeSafe();
        world.Cat().ShootBullet();
        Onslaught onslaught(world);
        auto attack = [&] { onslaught.Attack(FOES); };
        // These times are thrown away: the frames only fill the field before anything is counted.
        FrameTime(world.bench, 300, attack);
        auto count = [] { return Scene::FindAll<Component>(true).size(); };
        // Holds the number of components first and, after the measured frames, how many more there
        // are.
        made = count();
        foes = ArmedFoes();
        game = FrameTime(world.bench, 600, attack);
        made = count() - made;
    }
    // If the lobby takes 0.2 ms and the game 0.7 ms, the counter says 0.5.
    state.counters["ms_a_frame_limit_0.6"] = game - lobby;
    state.counters["foes"] = foes;
    state.counters["objects_made_limit_0"] = double(made);
}
BENCHMARK(ShooterFrame)->Unit(benchmark::kMillisecond)->Iterations(1);

void TenVisits(benchmark::State& state) {
    double first = 0, last = 0;
    for (auto _ : state) {
        ShooterWorld world({StrongestCat()});
        // Eleven visits for ten: the first loads what may stay loaded and gives the starting
        // value, and the other ten must add little to it.
        for (int visit = 0; visit < 11; ++visit) {
            world.Open();
            world.bench.StepSeconds(1);
            world.bench.Touch("Menu/Leave");
            world.bench.StepSeconds(2);
            world.bench.Touch("QUAVERA_LAB/Window/Close");
            world.bench.StepSeconds(1);
            malloc_trim(0);
            // Counts the bytes that are allocated at this moment, in millions, not what the
            // process has mapped.
            last = double(mallinfo2().uordblks) / 1e6;
            if (visit == 0) first = last;
        }
    }
    state.counters["mb_more_after_ten_visits_limit_1"] = last - first;
}
BENCHMARK(TenVisits)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace
