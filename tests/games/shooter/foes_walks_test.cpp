/*
 * Sets the foes of the shooter on a cat in a running song and checks how they attack, pay, get
 * hurt and go away. FoesWorld brings the song to the point where the cat can be steered and then
 * stops the player's routines, so that the test itself hands out the notes. Foes, shots and orbs
 * come from pools: they stay in the scene, and being armed tells those in play from those at rest.
 * That is why most tests count armed objects, let time pass and count again. The last two leave
 * this frame: one plays a whole song by itself, the other checks that a reset leaves nothing that
 * can be touched.
 */
#include "games/shooter/cat/spectrum_cat_exp.h"
#include "games/shooter/foes/spectrum_boss.h"
#include "games/shooter/foes/spectrum_drop_item.h"
#include "games/shooter/foes/spectrum_launcher.h"
#include "games/shooter/foes/spectrum_monster.h"
#include "games/shooter/foes/spectrum_powerup_item.h"
#include "games/shooter/foes/spectrum_warp_holes.h"
#include "games/shooter/foes/spectrum_xp.h"
#include "games/shooter/patterns/spectrum_object.h"
#include "games/shooter/patterns/spectrum_pattern_candle.h"
#include "games/shooter/patterns/spectrum_pattern_master.h"
#include "games/shooter/play/spectrum_score.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"
#include "support/shooter_world.h"
#include "support/song_world.h"

namespace {

// The cat's level also settles how far the boss goes: with the first it stays in phase 1 however
// much it is hurt, with the last it passes through phases 2 and 3.
constexpr int EASY_CAT = 1, HARD_CAT = 11, HELL_CAT = 16;

// A song has begun, but its notes wait: the test sends what attacks.
class FoesWorld : public ShooterWorld {
public:
    // The routines are stopped only when the cat can be steered, as the beginning of the song has
    // to run its course first. The chart stays loaded, and Notes() hands out its notes from then
    // on.
    explicit FoesWorld(int level) : ShooterWorld({{.level = level, .items = {{0, 3}, {6, 5}, {8, 5}}}}) {
        Open();
        StartSong("Last Train Home");
        Waits(20, [&] { return Cat().IsControllable(); });
        Player().StopRoutines();
        Cat().SetWidth(true);
    }
    // There is no check for a missing object, so T has to be in the scene already. The reference
    // stays good only as long as this world keeps the object.
    template <class T>
    T& The() {
        return *Scene::FindFirst<T>();
    }
    const std::vector<KeyNoteRecord>& Notes() { return Player().Chart().GetKeyNoteBaseInfoList(); }
    // Gives the first note of this kind. The chart of the song must hold one, since the end of the
    // list is not checked.
    KeyNoteRecord Note(eKeyNoteKind kind) {
        return *std::ranges::find(Notes(), kind, &KeyNoteBaseInfo::GetKeyNoteKind);
    }
    // As a song does: a note each half second.
    void Play(double seconds, const std::function<void(KeyNoteRecord)>& play) {
        // Two notes for each second: 3 seconds give 6 notes. A chart that is too short is begun
        // again from its first note.
        for (size_t i = 0; double(i) < seconds * 2; ++i) {
            play(Notes()[i % Notes().size()]);
            bench.StepSeconds(0.5);
        }
    }
    // Resting members of the pool are found too and are sorted out here. The list is a picture of
    // this moment: a target in it may be disarmed a step later.
    template <class T>
    std::vector<Ref<T>> Armed() {
        auto all = Scene::FindAll<T>();
        std::erase_if(all, [](Ref<T> target) { return !target->IsArmed(); });
        return all;
    }
    // Patterns are changed until the wanted name comes up, at least once even if it is there
    // already. A name that no pattern has would keep this going forever, so a renamed pattern has
    // to be renamed in the tests too.
    Ref<Spectrum_Pattern> Draw(const std::string& name) {
        auto& master = The<Spectrum_PatternMaster>();
        do master.ChangePattern();
        while (master.GetPatternString() != name);
        master.ActivePattern(true);
        master.DrawPattern();
        return master.CurrentPattern();
    }
    int Score() { return The<Spectrum_Score>().Score(); }
};

// Gives the angle from 0 up to 360, so that sorted angles begin with the one nearest to 0. A hair
// below 0, which rounding can cause, is left alone: -0.005 stays first and doesn't become 359.995,
// while -30 becomes 330.
float AngleOf(glm::vec3 from, glm::vec3 to) {
    float angle = glm::degrees(std::atan2(to.y - from.y, to.x - from.x));
    return angle < -0.01f ? angle + 360 : angle;
}

}  // namespace

// ---- Monsters, boxes and orbs

TEST(ShooterFoes, SpeakersThrowMonstersThatPay) {
    FoesWorld world(HARD_CAT);
    Bench& bench = world.bench;
    auto& monsters = world.The<Spectrum_MonsterFactory>();
    for (int i = 0; i < 12; ++i) monsters.ActiveMonster(world.Note(eKeyNoteKind::Single));
    EXPECT_EQ(world.Armed<Spectrum_Monster>().size(), 12u);
    bench.StepSeconds(2.3);
    // What a monster shoots counts as a Spectrum_Monster too, so the number grows though no new
    // monster was sent.
    EXPECT_GT(world.Armed<Spectrum_Monster>().size(), 12u) << "some have shot at the cat";
    bench.Look("games/shooter/monsters");

    // One in the cat's way dies of its first shot.
    auto all = world.Armed<Spectrum_Monster>();
    // It has to be one that a shot can kill and that is high enough for the cat to stand 120 below
    // it. The search is dereferenced without a check, so such a monster must be there after 2.3
    // seconds.
    Ref<Spectrum_Monster> monster =
        *std::ranges::find_if(all, [](auto& one) { return !one->IsUnbeatable() && one->GetPosition().y > -300; });
    world.Cat().SetPosition(monster->GetPosition() - glm::vec3(0, 120, 0));
    world.Cat().ShootBullet();
    ASSERT_TRUE(world.Waits(3, [&] { return world.Score() >= 100; }));
    world.Cat().StopBullet();

    bench.StepSeconds(12);
    EXPECT_TRUE(world.Armed<Spectrum_Monster>().empty()) << "all have fallen out";
    // More than the pool holds. Once each member is armed, further calls must do nothing: they may
    // neither fail nor make new monsters.
    for (int i = 0; i < 200; ++i) monsters.ActiveMonster(world.Note(eKeyNoteKind::Single));
    size_t count = world.Armed<Spectrum_Monster>().size();
    EXPECT_EQ(count, Scene::FindAll<Spectrum_Monster>().size()) << "the rest is left out";
    monsters.TakeBackAll();
    EXPECT_TRUE(world.Armed<Spectrum_Monster>().empty());
}

TEST(ShooterFoes, AShotOpensABoxAndTheCatGetsOneItem) {
    FoesWorld world(EASY_CAT);
    Bench& bench = world.bench;
    auto& boxes = world.The<Spectrum_DropItem>();
    auto& items = world.The<Spectrum_PowerupItem_Split>();
    boxes.DropItemBox();
    EXPECT_TRUE(boxes.CheckItemBox());
    Ref<Spectrum_ItemBox> box = world.Armed<Spectrum_ItemBox>().at(0);
    bench.StepSeconds(3);
    world.Cat().SetPosition(box->Object().LocalPosition() - glm::vec3(0, 90, 0));
    world.Cat().ShootBullet();
    ASSERT_TRUE(world.Waits(3, [&] { return items.CheckPowerupItem(); }));
    world.Cat().StopBullet();
    // The cat leaves the place where the box broke, so that it doesn't pick up an item before they
    // are counted.
    world.Cat().SetPosition({0, -600, 0});
    EXPECT_FALSE(boxes.CheckItemBox());
    bench.StepSeconds(0.5);
    bench.Look("games/shooter/items");

    auto out = Scene::FindAll<Spectrum_PowerupItem>();
    // Items at rest stay in the scene with an alpha of 0, so what can be seen tells which three
    // are out.
    std::erase_if(out, [](Ref<Spectrum_PowerupItem> item) { return item->Object().Get<Sprite>()->Alpha() == 0; });
    ASSERT_EQ(out.size(), 3u);
    // The levels are noted before the cat touches the item, because taking it changes them.
    int type = out[0]->ItemType(), level = world.Cat().GetItemLevel(type), total = world.Cat().GetTotalItemLevel();
    world.Cat().SetPosition(out[0]->Object().LocalPosition());
    ASSERT_TRUE(world.Waits(1, [&] { return !items.CheckPowerupItem(); }));
    // The items vanish first and the level may rise a little later, so the two are waited for one
    // after the other. A total of just one more shows that the other two items were not taken as
    // well.
    ASSERT_TRUE(world.Waits(5, [&] { return world.Cat().GetTotalItemLevel() > total; }));
    EXPECT_EQ(world.Cat().GetTotalItemLevel(), total + 1);
    EXPECT_EQ(world.Cat().GetItemLevel(type), level + 1);

    boxes.DropItemBox();
    // An untouched box is still there after 14 seconds and gone after 14.5.
    bench.StepSeconds(14);
    EXPECT_TRUE(boxes.CheckItemBox());
    bench.StepSeconds(0.5);
    EXPECT_FALSE(boxes.CheckItemBox()) << "nobody shot it";
    // Without its collider the cat can't take an item, so it is time alone that removes them: they
    // are there after 9.9 seconds and gone after 10.1.
    world.Cat().SetEnableCollider(false);
    boxes.DropItemBox();
    boxes.ExplodeItemBox();
    bench.StepSeconds(9.9);
    EXPECT_TRUE(items.CheckPowerupItem());
    bench.StepSeconds(0.2);
    EXPECT_FALSE(items.CheckPowerupItem());
}

TEST(ShooterFoes, BonusesHealProtectAndPay) {
    FoesWorld world(EASY_CAT);
    Bench& bench = world.bench;
    Spectrum_Cat& cat = world.Cat();
    // The bonus needs a moment to take effect, so each one gets 0.4 seconds before its result is
    // read.
    auto take = [&](CatItems::Type type) {
        cat.UpgradeItem(type);
        bench.StepSeconds(0.4);
    };
    take(CatItems::BARRIER);
    int hp = cat.CurrentHP();
    // Each hit is halved first. 500 becomes 250 and leaves 250 of the barrier.
    world.Hit(500);
    EXPECT_EQ(cat.BarrierHP(), 250) << "thick fur halves it";
    bench.StepSeconds(0.1);
    bench.Look("games/shooter/barrier");
    // 900 becomes 450, of which the barrier takes its last 250. The other 200 must not reach the
    // cat.
    world.Hit(900);
    EXPECT_EQ(cat.CurrentHP(), hp) << "the rest of the hit is lost with the barrier";
    // The barrier is gone, so the cat bears it all: 3220 becomes 1610, and 2000 - 1610 = 390.
    world.Hit(3220);
    EXPECT_EQ(cat.CurrentHP(), 390);
    bench.StepSeconds(1.5);
    bench.Look("games/shooter/low_health");
    take(CatItems::HEAL_HALF);
    EXPECT_EQ(cat.CurrentHP(), 1390);
    bench.Look("games/shooter/heal");
    // Half of 2000 is 1000. The first time 390 becomes 1390; now 2390 would be too much, and it
    // stops at 2000.
    take(CatItems::HEAL_HALF);
    EXPECT_EQ(cat.CurrentHP(), 2000);
    take(CatItems::SCORE_5000);
    bench.Look("games/shooter/score_up");
    // The points come late: after 0.4 seconds there are none yet, after 0.4 + 0.8 = 1.2 seconds
    // all 5000.
    EXPECT_EQ(world.Score(), 0);
    bench.StepSeconds(0.8);
    EXPECT_EQ(world.Score(), 5000);
    take(CatItems::SPEED);
    bench.Look("games/shooter/power_up");
}

TEST(ShooterFoes, OrbsComeToTheCat) {
    FoesWorld world(EASY_CAT);
    auto& orbs = world.The<Spectrum_XP_Pool>();
    auto& exp = world.The<Spectrum_CatExp>();
    exp.SetAlive(true);
    glm::vec3 cat = world.Cat().GetPosition();
    orbs.DropXP(cat + glm::vec3(0, 160, 0), 1, 1);
    EXPECT_TRUE(world.Waits(3, [&] { return exp.GetCurrExp() == 10; }));
    // An orb of kind 0 is worth 5, as the boss's orb below shows, and the last argument doubles
    // it: 10 + 5 * 2 = 20.
    orbs.DropXP(cat, 1, 0, false, 1.5f, 2);
    EXPECT_TRUE(world.Waits(2, [&] { return exp.GetCurrExp() == 20; })) << "twice the points";
    orbs.BossXPAnimate(0);
    EXPECT_TRUE(world.Waits(2, [&] { return exp.GetCurrExp() == 25; }));
    orbs.DropXP(cat, 1, Spectrum_Define::LEVEL_UP_XP);
    EXPECT_TRUE(world.Waits(2, [&] { return exp.GetLevel() == 2; }));
    // Noted after the new level is reached, since the count may differ from what it was before.
    // The two orbs that follow must not change it.
    int points = exp.GetCurrExp();
    orbs.DropXP({300, 0, 0}, 1, 3);
    world.bench.StepSeconds(5);
    orbs.DropXP(cat + glm::vec3(0, 100, 0), 1, 3);
    // Called before a step is made, so the orb right above the cat has no time to reach it.
    orbs.RestoreAllXPs();
    world.bench.StepSeconds(2);
    EXPECT_EQ(exp.GetCurrExp(), points) << "one fell past, one was taken back";
}

// ---- The patterns

TEST(ShooterFoes, CandlesLetFiresFallAndLampsHoldOrbs) {
    FoesWorld world(HELL_CAT);
    Ref<Spectrum_Pattern> candles = world.Draw("Falling fires");
    world.Play(6, [&](KeyNoteRecord note) { candles->PlayPattern(note); });
    world.bench.Look("games/shooter/candles");
    EXPECT_GE(world.Armed<Spectrum_XP_Trigger>().size(), 4u);
    EXPECT_GT(world.Armed<Spectrum_Pattern_CandleFire>().size(), 20u);

    // Shots stop neither a wall nor its way to the cat.
    world.Cat().SetPosition({0, -300, 0});
    // The cast holds because Draw() was asked for the pattern of this name. The wall starts 200
    // above the cat, in the path of its shots.
    static_cast<Spectrum_Pattern_Candle&>(*candles).Firewall({0, -100, 0});
    world.Cat().ShootBullet();
    world.bench.StepSeconds(0.7);
    EXPECT_EQ(world.Armed<Spectrum_Pattern_CandleFirewall>().size(), 1u);
    world.bench.Look("games/shooter/fire_wall");

    // Deleting ends the pattern only for new notes. IsDrawing() stays true until the last fire is
    // gone, and whoever waits for the end has to ask for it.
    candles->DeletePattern();
    EXPECT_TRUE(candles->IsDrawing()) << "what falls still flares";
    ASSERT_TRUE(world.Waits(12, [&] { return !candles->IsDrawing(); }));
    EXPECT_TRUE(world.Armed<Spectrum_Pattern_CandleFire>().empty());
}

// The field of force hits a fire as a shot does, and not again and again.
TEST(ShooterFoes, AFireFallsThroughTheFieldOfForce) {
    FoesWorld world(EASY_CAT);
    world.Cat().UpgradeItem(CatItems::AREA);
    world.Draw("Falling fires");
    world.bench.StepSeconds(1);
    Ref<Spectrum_Pattern_CandleFire> fire = world.Armed<Spectrum_Pattern_CandleFire>().at(0);
    for (int i = 0; i < 90; ++i) {
        float x = fire->Object().LocalPosition().x;
        // The cat follows the fire 56 to its side for 90 steps, on the side towards the middle so
        // that it isn't pushed out of the field. The fire is thus close to the cat all the time
        // and must still be whole at the end.
        world.Cat().SetPosition(fire->Object().LocalPosition() + glm::vec3(x > 0 ? -56 : 56, 0, 0));
        world.bench.Step();
    }
    EXPECT_TRUE(fire->IsArmed());
    EXPECT_EQ(fire->HitPoints(), 100);
}

TEST(ShooterFoes, PetalsFallOverTheWholeWidth) {
    FoesWorld world(EASY_CAT);
    Ref<Spectrum_Pattern> petals = world.Draw("Cherry blossoms");
    world.Play(6, [&](KeyNoteRecord note) { petals->PlayPattern(note); });
    world.bench.Look("games/shooter/petals");
    auto falling = world.Armed<FallingTarget>();
    ASSERT_FALSE(falling.empty());
    int hp = world.Cat().CurrentHP();
    // One in the upper half is taken, so it still has a long way to fall when the cat is put on
    // it.
    Ref<FallingTarget> petal =
        *std::ranges::find_if(falling, [](auto& one) { return one->Object().LocalPosition().y > 0; });
    world.Cat().SetPosition(petal->Object().LocalPosition());
    world.bench.Step(5);
    EXPECT_LT(world.Cat().CurrentHP(), hp);
    // A petal is used up by its hit and can't hurt a second time.
    EXPECT_FALSE(petal->IsArmed());
    // Unlike DeletePattern(), this takes the petals away at once, so there is nothing to wait for.
    world.The<Spectrum_PatternMaster>().TakeBackAll();
    EXPECT_TRUE(world.Armed<FallingTarget>().empty());
    EXPECT_FALSE(petals->IsDrawing());
}

TEST(ShooterFoes, TheCloudStrikesThroughTheNotesAndHoldsAShield) {
    FoesWorld world(HELL_CAT);
    Ref<Spectrum_Pattern> thunder = world.Draw("Thunderstorm");
    world.Play(6, [&](KeyNoteRecord note) { thunder->PlayPattern(note); });
    world.bench.Look("games/shooter/thunder");
    // Each time that it is worn down it lets go of an orb in a bubble.
    world.Cat().SetPosition({0, -100, 0});
    world.Cat().ShootBullet();
    world.The<Spectrum_CatExp>().SetAlive(true);
    // The orb that the cloud lets go of is noticed by the points it brings. They are noted before
    // the wait, so any rise will do.
    int points = world.The<Spectrum_CatExp>().GetCurrExp();
    ASSERT_TRUE(world.Waits(60, [&] { return world.The<Spectrum_CatExp>().GetCurrExp() > points; }));
    world.bench.StepSeconds(0.1);
    world.bench.Look("games/shooter/bubble_shield");
    int hp = world.Cat().CurrentHP();
    // The health is lowered directly and not by a hit, so the bubble has to be heeded in
    // ReduceHP() itself.
    world.Cat().ReduceHP(100);
    EXPECT_EQ(world.Cat().CurrentHP(), hp) << "the bubble is its shield";
}

TEST(ShooterFoes, GiftsFallBetweenLoudspeakers) {
    FoesWorld world(EASY_CAT);
    Ref<Spectrum_Pattern> speakers = world.Draw("Loudspeakers");
    world.Play(7, [&](KeyNoteRecord note) { speakers->PlayPattern(note); });
    world.bench.StepSeconds(0.3);
    // PlayPattern() has to bear a call without a note as well, here after the 14 notes of the 7
    // seconds above.
    speakers->PlayPattern(nullptr);
    world.bench.Look("games/shooter/loudspeakers");
    speakers->DeletePattern();
    EXPECT_TRUE(world.Waits(12, [&] { return !speakers->IsDrawing(); }));
}

TEST(ShooterFoes, TheWebHasAGapInEachRow) {
    FoesWorld world(HARD_CAT);
    Ref<Spectrum_Pattern> web = world.Draw("Spider's web");
    world.Play(9, [&](KeyNoteRecord note) { web->PlayPattern(note); });
    world.bench.Look("games/shooter/web");
    // The spider shoots straight down. Below it the cat is held; strands would stun it too.
    world.Cat().SetEnableCollider(false);
    bool wasHeld = false;
    for (int i = 0; i < 600 && !wasHeld; ++i) {
        // The first object of the pattern gives the x to follow. The cat is moved before each
        // step, as the spider moves on with each.
        world.Cat().SetPosition(
            {world.The<Spectrum_PatternMaster>().CurrentPattern()->GetObjects()[0]->LocalPosition().x, 370, 0});
        world.bench.Step();
        wasHeld = !world.Cat().IsControllable();
    }
    EXPECT_TRUE(wasHeld);
    world.bench.Step(5);
    world.bench.Look("games/shooter/held");
    // The hold is short: 5 steps and 1.2 seconds after it began the cat must be free again.
    world.bench.StepSeconds(1.2);
    EXPECT_TRUE(world.Cat().IsControllable());
    web->DeletePattern();
    EXPECT_TRUE(world.Waits(15, [&] { return !web->IsDrawing(); }));
}

// ---- The boss

TEST(ShooterFoes, RingsLeaveTheBossTurnedInTurns) {
    FoesWorld world(EASY_CAT);
    auto& boss = world.The<Spectrum_Boss>();
    boss.Appear();
    EXPECT_EQ(boss.GetPhase(), 1);
    boss.Shoot(world.Note(eKeyNoteKind::Single));
    EXPECT_TRUE(world.Armed<Spectrum_Bullet>().empty()) << "it is still on its way";
    world.bench.StepSeconds(3.5);
    // Each ring has 6 bullets, 60 apart, and is turned by 30 against the one before: 30, 90 and so
    // on to 330, then 0, 60 and so on to 300.
    for (float first : {30.f, 0.f, 30.f}) {
        boss.Shoot(world.Note(eKeyNoteKind::Single));
        std::vector<float> angles;
        for (Ref<Spectrum_Bullet> bullet : world.Armed<Spectrum_Bullet>())
            angles.push_back(AngleOf(boss.GetPosition(), bullet->GetPosition()));
        std::ranges::sort(angles);
        ASSERT_EQ(angles.size(), 6u);
        for (size_t i = 0; i < 6; ++i) EXPECT_NEAR(angles[i], first + 60 * float(i), 0.1f);
        // The field has to be empty before the next ring, or the bullets of two rings would be
        // counted together.
        world.bench.StepSeconds(7);
        EXPECT_TRUE(world.Armed<Spectrum_Bullet>().empty()) << "they have left the field";
    }
    for (eKeyNoteKind kind : {eKeyNoteKind::Single, eKeyNoteKind::Long, eKeyNoteKind::Chain})
        boss.Shoot(world.Note(kind));
    world.bench.StepSeconds(1);
    world.bench.Look("games/shooter/boss");

    // However long it is shot at, on an easy song it stays as it is.
    world.Cat().SetPosition({0, 100, 0});
    world.Cat().ShootBullet();
    ASSERT_TRUE(world.Waits(30, [&] { return boss.TotalDamaged() > 6000; }));
    EXPECT_EQ(boss.GetPhase(), 1);
    // Initialize() takes back the bullets and the boss at once, whatever it was doing.
    boss.Initialize();
    EXPECT_TRUE(world.Armed<Spectrum_Bullet>().empty());
    EXPECT_FALSE(boss.IsActive());
    boss.Appear();
    // The collider is switched off while the boss is still coming. After 4 seconds, longer than
    // the 3.5 it took above, it must not have arrived all the same.
    boss.SetEnableCollider(false);
    world.bench.StepSeconds(4);
    EXPECT_FALSE(boss.IsActive()) << "the song was over before it had come";
}

TEST(ShooterFoes, OnTheHardestSongsTheBossChangesTwice) {
    FoesWorld world(HELL_CAT);
    auto& boss = world.The<Spectrum_Boss>();
    boss.Appear();
    world.bench.StepSeconds(3.5);
    world.Cat().SetPosition({0, 100, 0});
    world.Cat().ShootBullet();
    ASSERT_TRUE(world.Waits(30, [&] { return boss.GetPhase() == 2; }));
    EXPECT_TRUE(boss.IsPhaseChaing());
    // The damage is counted anew in each phase, so TotalDamaged() never tells the sum of the whole
    // fight.
    EXPECT_EQ(boss.TotalDamaged(), 0);
    EXPECT_FALSE(boss.Finished()) << "it is beaten only in its last form";
    ASSERT_TRUE(world.Waits(5, [&] { return !boss.IsPhaseChaing(); }));
    world.Play(3, [&](KeyNoteRecord note) { boss.Shoot(note); });
    world.bench.Look("games/shooter/boss_phase2");
    // The cat has been shooting since the first phase and goes on, so the second falls without
    // further help.
    ASSERT_TRUE(world.Waits(60, [&] { return boss.GetPhase() == 3 && !boss.IsPhaseChaing(); }));
    EXPECT_FALSE(boss.IsActive());

    world.Play(5, [&](KeyNoteRecord note) { boss.Shoot(note); });
    world.bench.Look("games/shooter/boss_phase3");
    // The gates are held by reference and follow each change, while left and right are copies that
    // keep the old places for the comparison.
    const auto& gates = world.The<Spectrum_WarpHoles>().OpenGates();
    int left = gates.left, right = gates.right;
    // Two holes make a row, so half the number is the row: 4 and 5 would both give 2 and lie side
    // by side.
    EXPECT_NE(left / 2, right / 2);
    world.Cat().SetPosition(Spectrum_WarpHoles::ExitOf(right));
    ASSERT_TRUE(world.Waits(1, [&] { return gates.right != right; }));
    EXPECT_LT(glm::distance(world.Cat().GetPosition(), Spectrum_WarpHoles::ExitOf(left)), 60)
        << "out of the other gate";
    // Both gates move when one is used. The old place stays noted for about three seconds, which
    // keeps it from being chosen as a free hole.
    EXPECT_NE(gates.left, left);
    EXPECT_EQ(gates.formerLeft, left);
    world.bench.StepSeconds(3.1);
    EXPECT_EQ(gates.formerLeft, Spectrum_WarpHoles::NONE);

    // The babies run after the cat, into its shots.
    for (int i = 0; i < 60 && boss.TotalDamaged() < 2500; ++i) {
        world.Cat().SetPosition({0, -500, 0});
        world.Cat().Heal();
        boss.Shoot(world.Notes()[size_t(i)]);
        world.bench.StepSeconds(0.5);
    }
    // Switching the collider off closes the fight. Only then are the result read and the bullets
    // expected to be gone.
    boss.SetEnableCollider(false);
    EXPECT_TRUE(boss.Finished());
    EXPECT_TRUE(world.Armed<Spectrum_Bullet>().empty());
    world.bench.StepSeconds(3.1);
    world.bench.Look("games/shooter/boss_beaten");
}

TEST(ShooterFoes, ABabyIsWithTheCatAfterAPause) {
    FoesWorld world(HELL_CAT);
    auto& boss = world.The<Spectrum_Boss>();
    boss.SetPhase(3);
    boss.Shoot(world.Notes()[0]);
    world.bench.StepSeconds(2.6);
    // The baby is under way when a minute passes at once. It must neither fly far beyond the cat
    // nor vanish, but be within 50 of it two steps later.
    SongWorld::Pause(60);
    world.bench.Step(2);
    auto babies = world.Armed<Spectrum_Bullet>();
    ASSERT_EQ(babies.size(), 1u);
    EXPECT_LT(glm::distance(babies[0]->GetPosition(), world.Cat().GetPosition()), 50);
}

TEST(ShooterFoes, EveryThirdStrikeIsForTheCatAndLandsOnItsNote) {
    FoesWorld world(HELL_CAT);
    auto& launcher = world.The<Spectrum_Launcher>();
    launcher.SetLauncher(true);
    const glm::vec3 cat(-150, -450, 0);
    KeyNoteRecord note = world.Notes()[0];
    auto isAt = [&](glm::vec3 place) {
        auto bullets = world.Armed<Spectrum_Bullet>();
        return std::ranges::any_of(bullets,
                                   [&](auto& bullet) { return glm::distance(bullet->GetPosition(), place) < 1; });
    };
    // Shots and stomps take turns but are counted together: the 3rd strike is a shot, the 6th a
    // stomp, and both go for the cat.
    for (int strike = 1; strike <= 6; ++strike) {
        world.Cat().SetPosition(cat);
        strike % 2 ? launcher.Phase2Shoot(note, 0.5f) : launcher.Phase2Kong(note, 0.5f);
        EXPECT_EQ(isAt(cat), strike % 3 == 0) << strike;
        EXPECT_EQ(isAt(note->GetPos()), strike % 3 != 0) << strike;
        // The bullets are taken back before the next strike, or an old one could still stand at
        // the place that is looked at.
        launcher.RestoreAllBullets();
    }
    // A stomp that begins a little late still lands on its note.
    auto now = [&] { return float(Time::RealSinceStart()) - world.Player().GetStartTime(); };
    KeyNoteRecord next = *std::ranges::find_if(world.Notes(), [&](auto& one) { return one->GetTime() > now() + 1.5f; });
    world.Waits(5, [&] { return now() > next->GetTime() - 0.9f; });
    // The stomp is given 1 second but only about 0.9 are left. Reckoned from its beginning it
    // would land about 0.1 late, more than the 0.04 allowed; it has to aim at the note's own time.
    launcher.Phase2Kong(next, 1);
    auto canHurt = [&] {
        // A bullet can hurt once it is on the item layer, so the moment when the first one gets
        // there is the landing.
        auto bullets = world.Armed<Spectrum_Bullet>();
        return std::ranges::any_of(bullets,
                                   [](auto& one) { return one->Object().Layer() == Spectrum_Define::itemLayer; });
    };
    ASSERT_TRUE(world.Waits(2, canHurt));
    EXPECT_NEAR(now(), next->GetTime(), 0.04f);
}

TEST(ShooterFoes, HomingShotsTakeTheNearest) {
    FoesWorld world(EASY_CAT);
    auto& boss = world.The<Spectrum_Boss>();
    auto& launcher = world.The<Spectrum_Launcher>();
    boss.Appear();
    world.bench.StepSeconds(3.5);
    glm::vec3 way{0}, from(0, 0, 0);
    // The number tells the sort of target: -1 is the boss, -10 and below are boxes. It has to be
    // handed back to GetCloseDistance(), which gives the way there.
    int target = launcher.GetCloseDistanceIndex(from);
    EXPECT_EQ(target, -1) << "the boss";
    EXPECT_TRUE(launcher.GetCloseDistance(target, from, way));
    EXPECT_EQ(way, glm::vec3(0, 1, 0));
    world.The<Spectrum_DropItem>().DropItemBox();
    world.bench.StepSeconds(5);
    target = launcher.GetCloseDistanceIndex(from);
    EXPECT_LE(target, -10) << "a box";
    EXPECT_TRUE(launcher.GetCloseDistance(target, from, way));
    world.The<Spectrum_DropItem>().ClearItems();
    // The number may outlive its target. For a box that is gone the answer has to be false, so
    // that a shot doesn't go on after nothing.
    EXPECT_FALSE(launcher.GetCloseDistance(target, from, way));
    boss.Initialize();
    EXPECT_EQ(launcher.TargetRank(), 0);
    EXPECT_EQ(world.The<Spectrum_MonsterFactory>().GetCloseDistanceIndex(from), ShotTargets::NONE);
}

// A strong cat gets through all forms of the boss within the song.
TEST(ShooterFoes, TheBossIsBeatenInASong) {
    StoredCat cat{.level = HELL_CAT};
    // The cat has each kind of item at level 3, so that it is strong enough for the boss's forms
    // to fall within the song.
    for (int type = 0; type < CatItems::COUNT; ++type) cat.items.emplace_back(type, 3);
    ShooterWorld world({cat});
    Bench& bench = world.bench;
    world.Open();
    world.StartSong("Nine Lives");
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("Hud/AutoMove"); }, 20));
    bench.Touch("Hud/AutoMove");
    auto& boss = *Scene::FindFirst<Spectrum_Boss>();
    ASSERT_TRUE(world.FlyUntil([&] { return boss.GetPhase() == 2; }, 130));
    ASSERT_TRUE(world.FlyUntil([&] { return boss.GetPhase() == 3; }, 40));
    // The time since the song's start decides when the end is near, so the last wait doesn't
    // depend on how soon the boss changed its form.
    auto played = [&] { return Time::RealSinceStart() - double(world.Player().GetStartTime()); };
    ASSERT_TRUE(world.FlyUntil([&] { return played() > 142.5; }, 60));
    EXPECT_GT(boss.TotalDamaged(), 2500);
    bench.Look("games/shooter/boss_defeat");
    EXPECT_TRUE(bench.StepUntil([&] { return bench.Shows("Menu/Start"); }, 30));
}

// Nothing of a game reaches into the title or the next song.
TEST(ShooterFoes, TheTitleTakesEverythingBack) {
    FoesWorld world(HELL_CAT);
    // Counts the colliders that are switched on, both among the launcher and its neighbours and
    // within the patterns. They have to be fetched from both places, as the patterns are searched
    // from their own master.
    auto touchable = [] {
        auto colliders = Scene::FindFirst<Spectrum_Launcher>()->Object().Parent()->GetAllInChildren<Collider2D>();
        for (Ref<Collider2D> one : Scene::FindFirst<Spectrum_PatternMaster>()->Object().GetAllInChildren<Collider2D>())
            colliders.push_back(one);
        return std::ranges::count_if(colliders, [](Ref<Collider2D> one) { return one->IsEnabled(); });
    };
    EXPECT_EQ(touchable(), 0);
    for (int phase : {1, 2, 3}) {
        auto& boss = world.The<Spectrum_Boss>();
        for (Ref<Spectrum_Pattern> pattern : Scene::FindAll<Spectrum_Pattern>()) pattern->DrawPattern();
        world.The<Spectrum_DropItem>().DropItemBox();
        boss.SetPhase(phase);
        // In its third phase the boss itself is no target, so its collider stays off.
        if (phase < 3) boss.SetEnableCollider(true);
        world.Play(4, [&](KeyNoteRecord note) {
            world.The<Spectrum_MonsterFactory>().ActiveMonster(note);
            world.The<Spectrum_PatternMaster>().PlayPattern(note);
            boss.Shoot(note);
        });
        // Makes sure that there was enough to take back; without it the zeros below would prove
        // little.
        EXPECT_GT(touchable(), 40);
        world.Player().ResetGame();
        EXPECT_EQ(touchable(), 0) << "phase " << phase;
        // Whatever was still waiting for its time must not switch a collider on again after the
        // reset.
        world.bench.StepSeconds(4);
        EXPECT_EQ(touchable(), 0) << "phase " << phase << ", later";
    }
    world.bench.Look("games/shooter/title_again");
}
