#include "games/shooter/foes/spectrum_boss.h"
#include "games/shooter/foes/spectrum_drop_item.h"
#include "games/shooter/foes/spectrum_launcher.h"
#include "games/shooter/foes/spectrum_warp_holes.h"
#include "games/shooter/patterns/spectrum_pattern_master.h"
#include "support/shooter_world.h"

namespace {

// A song has begun, but its notes wait: the test sends what attacks.
class FoesWorld : public ShooterWorld {
public:
    explicit FoesWorld(int level) : ShooterWorld({{.level = level, .items = {{0, 3}, {6, 5}, {8, 5}}}}) {
        Open();
        bench.Look("games/shooter/debug_open");
        StartSong("Last Train Home");
        Waits(20, [&] { return Cat().IsControllable(); });
        Player().StopRoutines();
        Cat().SetWidth(true);
    }
    template <class T>
    T& The() {
        return *Scene::FindFirst<T>();
    }
    KeyNoteRecord Note(eKeyNoteKind kind) {
        for (KeyNoteRecord note : Player().Chart().GetKeyNoteBaseInfoList())
            if (note->GetKeyNoteKind() == kind) return note;
        return nullptr;
    }
    // As a song does: a note each half second.
    void Play(double seconds, const std::function<void(KeyNoteRecord)>& play) {
        const auto& notes = Player().Chart().GetKeyNoteBaseInfoList();
        for (size_t i = 0; double(i) < seconds * 2; ++i) {
            play(notes[i % notes.size()]);
            bench.StepSeconds(0.5);
        }
    }
};

}  // namespace

TEST(ShooterFoes, Patterns) {
    FoesWorld world(16);
    auto& master = world.The<Spectrum_PatternMaster>();
    master.SetPatternIndex(-1);
    master.ActivePattern(true);
    for (int i = 0; i < 5; ++i) {
        master.ChangePattern();
        master.DrawPattern();
        world.Play(7, [&](KeyNoteRecord note) { master.PlayPattern(note); });
        world.bench.Look(fmt::format("games/shooter/pattern{}", i));
        world.Cat().Heal();
    }
    master.TakeBackAll();
}

TEST(ShooterFoes, Boss) {
    FoesWorld world(16);
    auto& boss = world.The<Spectrum_Boss>();
    boss.Appear();
    world.bench.StepSeconds(3.5);
    for (auto [kind, name] : {std::pair(eKeyNoteKind::Single, "single"), {eKeyNoteKind::Long, "long"}, {eKeyNoteKind::Chain, "chain"}}) {
        boss.Shoot(world.Note(kind));
        world.bench.StepSeconds(1.3);
        world.bench.Look(fmt::format("games/shooter/boss_{}", name));
    }
    while (boss.GetPhase() == 1) world.bench.Step();
    for (int phase : {2, 3}) {
        world.Waits(10, [&] { return !boss.IsPhaseChaing(); });
        world.Play(4, [&](KeyNoteRecord note) { boss.Shoot(note); });
        world.bench.Look(fmt::format("games/shooter/boss_phase{}", phase));
        world.Waits(30, [&] { return boss.GetPhase() == 3; });
    }
}

TEST(ShooterFoes, Monsters) {
    FoesWorld world(11);
    auto* monsters = Scene::FindFirst<Spectrum_Boss>()->Object().Root().GetInChildren<MonsterSource>(true).Get();
    world.Play(8, [&](KeyNoteRecord note) { monsters->ActiveMonster(note); });
    world.The<Spectrum_DropItem>().DropItemBox();
    world.bench.StepSeconds(2);
    world.bench.Look("games/shooter/monsters");
    world.The<Spectrum_DropItem>().ExplodeItemBox();
    world.bench.StepSeconds(1);
    world.bench.Look("games/shooter/items");
}
