/*
 * Runs the parts of the prison break's screen without a game or a server: the row of locks, the
 * key bar, the time bar and the bomb that is tapped. Each test builds a PrisonScreen, sets up a
 * part, gives it a callback where it has something to report, and moves the clock by stepping the
 * bench. The checks look at what a player would see, such as widths, places, alphas and the bomb's
 * picture. The time bar and the tapping game both change the bomb that SetBomb hands them.
 */
#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "modes/bomb/dancers/bomb_effect.h"
#include "modes/explorer/prison/hud/bomb_parts.h"
#include "modes/explorer/prison/hud/lock_parts.h"
#include "platform/template/templates.h"
#include "platform/ui/sprite.h"
#include "support/loop_bench.h"

using testing::ElementsAre;
using testing::FloatNear;
using testing::Pointwise;

namespace {

// The screen of the prison break by itself.
struct PrisonScreen : LoopBench {
    PrisonScreen() : LoopBench(GAMEMODE::EXPLORER_ZODARAZO_CLASSIC, {}) {
        Load({UITYPE::EXPLORER_ZODARAZO_UI});
        bomb = Templates::Create("SpecialModel/Em_Ob_Bomb_Bomb")->Get<BombEffect>();
        bomb->SetTexture(0);
        bench.Step();
    }
    template <class Part>
    Part& Get() {
        return *UIManager::Inst()->UIObj(UITYPE::EXPLORER_ZODARAZO_UI)->GetInChildren<Part>(true);
    }
    bool IsWarned() { return bench.Get<Sprite>("Warning").Alpha() > 0; }
    // Gives the x of the locks that can still be seen, in the order of the row. An opened lock
    // counts until its alpha has reached 0.
    std::vector<float> Locks() {
        std::vector<float> places;
        for (int i = 0; i < 8; ++i)
            if (auto& lock = bench.Get<Sprite>(fmt::format("Locks/Lock{}", i)); lock.Alpha() > 0)
                places.push_back(lock.Object().LocalPosition().x);
        return places;
    }

    Ref<BombEffect> bomb;
};

TEST(PrisonLocks, OpenByGradeAndCloseUp) {
    PrisonScreen screen;
    auto& row = screen.Get<ExplorerZodaRazo_LockerUI>();
    // Locks divide the 800 units evenly: lock i of n stands at -400 + 800 * (i + 1) / (n + 1).
    // Three are 200 apart; the two that remain later are 266.67 apart, at -133.33 and 133.33.
    row.SetLocker({4, 3, 4});
    EXPECT_THAT(screen.Locks(), ElementsAre(-200, 0, 200));  // 800 units for them
    EXPECT_FALSE(row.Judge(2));
    EXPECT_TRUE(row.Judge(4));  // the first of two
    EXPECT_EQ(row.OpenedBits(), 0b001);
    EXPECT_EQ(row.FirstJudge(), 3);
    // The opened lock keeps its place for at least 0.9 seconds, and by 1.5 the others have closed
    // up. The bits have changed at once, so the picture lags behind them.
    screen.bench.StepSeconds(0.9);
    EXPECT_THAT(screen.Locks(), ElementsAre(-200, 0, 200));
    screen.bench.StepSeconds(0.6);
    EXPECT_THAT(screen.Locks(), Pointwise(FloatNear(0.01f), {-133.33f, 133.33f}));
    // Unlock asks for no grade, so two calls open what is left, the 3 and the other 4.
    EXPECT_TRUE(row.Unlock());
    EXPECT_TRUE(row.Unlock());
    EXPECT_FALSE(row.HasClosed());
    EXPECT_EQ(row.OpenedBits(), 0b111);
    screen.bench.StepSeconds(1.5);
    EXPECT_TRUE(screen.Locks().empty());
}

TEST(PrisonKey, OpensWhenItIsOverTheKeyholeAndRestsAfterEachTap) {
    PrisonScreen screen;
    Bench& bench = screen.bench;
    auto& bar = screen.Get<ExplorerZodaRazo_UnlockBarUI>();
    std::vector<bool> taps;
    Lifetime owner;
    bar.SetUnlockBar(1.5f);
    bar.OnUnlockBar(7, {owner, [&](bool isUnlocked) { taps.push_back(isUnlocked); }});
    auto distance = [&] {
        auto place = [&](const char* part) { return bench.Find(part).LocalPosition().x; };
        return std::abs(place("Key/All/Keyhole") - place("Key/All/Key"));
    };
    // The waits keep clear of the edge of a hit: the miss is tapped more than 20 units beyond half
    // the keyhole, the hit within a third of that half.
    float half = float(bench.Get<Sprite>("Key/All/Keyhole").Width()) / 2;
    // From the middle to an end and back takes as long as one sweep.
    ASSERT_TRUE(bench.StepUntil([&] { return distance() > half + 20; }, 2));
    bench.Touch("Key/All/Bar");
    EXPECT_THAT(taps, ElementsAre(false));
    bench.Touch("Key/All/Bar");
    EXPECT_EQ(taps.size(), 1u);  // it rests
    // The rest after a miss has to be over by now, or the next tap would be swallowed like the
    // second one.
    bench.StepSeconds(1.1);
    ASSERT_TRUE(bench.StepUntil([&] { return distance() < half / 3; }, 3));
    bench.Touch("Key/All/Bar");
    EXPECT_THAT(taps, ElementsAre(false, true));
    bench.StepSeconds(7);
    EXPECT_FALSE(bench.Shows("Key/All/Bar"));
}

TEST(PrisonBomb, ItsTimeIsABarThatTheServerMoves) {
    PrisonScreen screen;
    Bench& bench = screen.bench;
    auto& bar = screen.Get<ExplorerZodaRazo_HpBarUI>();
    auto& gauge = bench.Get<Sprite>("Time/Gauge");
    DateTime end(2026, 12, 27, 10, 1);
    int runOuts = 0;
    Lifetime owner;
    bar.SetBomb(screen.bomb, &screen.Get<Explorer_UIWarning>());
    bar.SetTimer(60, end);
    // The width is 60 + 390 * seconds left / seconds in all, so a full bar has 450.
    EXPECT_EQ(gauge.Width(), 450);
    bar.OnPlay({owner, [&] { ++runOuts; }});
    bench.StepSeconds(30);
    EXPECT_NEAR(gauge.Width(), 255, 1);  // 60 + 390 / 2

    auto& marker = bench.Get<Sprite>("Time/Max");
    // Neither -1 nor the whole 60 seconds gets a marker. With 45 it appears at the gauge's present
    // end and not at 352.5, the width for 45 of 60 seconds.
    for (float isNone : {-1, 60}) bar.SetMax(isNone);
    EXPECT_EQ(marker.Alpha(), 0);
    bar.SetMax(45);
    EXPECT_EQ(marker.Alpha(), 1);
    EXPECT_NEAR(marker.Object().LocalPosition().x, 255 - 276, 1);  // where the gauge ends now

    // AddTime tells whether time was lost. Here 6 seconds are gained; after 0.2 seconds 15 * 0.2 =
    // 3 of them have been added, about 19 units, and after one second the bar has caught up with
    // the 35 that are left.
    EXPECT_FALSE(bar.AddTime(end.AddSeconds(6)));  // grows by 15 seconds in each, which are 97 units
    bench.StepSeconds(0.2);
    EXPECT_NEAR(gauge.Width(), 255 + 19, 3);
    bench.StepSeconds(0.8);
    EXPECT_NEAR(gauge.Width(), 60 + 390 * 35 / 60, 2);

    // The end moves from +6 to -4, a loss of 10 seconds: 35 - 10 - 0.5 = 24.5. The gauge has
    // dropped within half a second, while Time/Lost still shows the old 35 for a moment.
    EXPECT_TRUE(bar.AddTime(end.AddSeconds(-4)));
    bench.StepSeconds(0.5);
    EXPECT_NEAR(gauge.Width(), 60 + 390 * 24.5 / 60, 2);
    EXPECT_NEAR(bench.Get<Sprite>("Time/Lost").Width(), 60 + 390 * 35 / 60, 2);
    bench.StepSeconds(1.5);
    EXPECT_FALSE(bench.Get<Sprite>("Time/Lost").IsEnabled());

    bench.StepSeconds(10);  // 13 are left
    EXPECT_EQ(std::pair(screen.bomb->GetTextureIndex(), screen.IsWarned()), std::pair(1, false));
    bench.StepSeconds(8.3);  // 4.7
    EXPECT_EQ(std::pair(screen.bomb->GetTextureIndex(), screen.IsWarned()), std::pair(2, true));
    // The time has been over for 0.8 seconds, yet the callback has still to come. It comes once
    // within the next 3.
    bench.StepSeconds(5.5);
    EXPECT_EQ(runOuts, 0);
    bench.StepSeconds(3);
    EXPECT_EQ(runOuts, 1);
}

TEST(PrisonBomb, AMinuteMoreIsAGain) {
    PrisonScreen screen;
    auto& bar = screen.Get<ExplorerZodaRazo_HpBarUI>();
    DateTime end(2026, 12, 27);
    // Both ends have 0 in their seconds field, so comparing that field alone would miss the
    // minute. The second call returns to the first end and is a loss, because it is measured
    // against the end set last.
    bar.SetTimer(120, end);
    EXPECT_FALSE(bar.AddTime(end.AddSeconds(60)));
    EXPECT_TRUE(bar.AddTime(end));
}

TEST(PrisonBomb, StandsStillAfterTheLastBeat) {
    PrisonScreen screen;
    auto& bar = screen.Get<ExplorerZodaRazo_HpBarUI>();
    Lifetime owner;
    bar.SetBomb(screen.bomb, &screen.Get<Explorer_UIWarning>());
    bar.SetTimer(20, DateTime(2026, 12, 27));
    bar.OnPlay({owner, [&] { ADD_FAILURE(); }});
    // With 10 of 20 seconds left the bar has to stay at 60 + 390 / 2 = 255. If EndGame didn't stop
    // it, the time would run out during the 20 seconds that follow and the callback would fail the
    // test.
    screen.bench.StepSeconds(10);
    bar.EndGame();
    screen.bench.StepSeconds(20);
    EXPECT_NEAR(screen.bench.Get<Sprite>("Time/Gauge").Width(), 255, 2);
    EXPECT_EQ(screen.bomb->GetTextureIndex(), 0);
}

TEST(PrisonBomb, TapsHoldItBack) {
    struct Case {
        double secondsBetweenTaps;  // 0: none
        double end;                 // about
        bool isExploded;
    };
    // Without taps the bomb goes off after about 2.5 seconds. A tap each 0.2 seconds holds it
    // until the 6 seconds are over, while one each 0.75 merely wins about a second.
    for (const Case& it : {Case{0, 2.5, true}, Case{0.2, 6, false}, Case{0.75, 3.5, true}}) {
        SCOPED_TRACE(it.secondsBetweenTaps);
        PrisonScreen screen;
        auto& game = screen.Get<ExplorerZodaRazo_BombUI>();
        std::optional<bool> outcome;
        Lifetime owner;
        game.SetBomb(screen.bomb, &screen.Get<Explorer_UIWarning>());
        game.OnBomb(6, 0.5, {owner, [&](bool isExploded) { outcome = isExploded; }});
        double time = 0, nextTap = it.secondsBetweenTaps;
        // The cap of 8 seconds ends the loop if no callback comes. The outcome is then empty,
        // which equals neither true nor false, so the check fails.
        for (; !outcome && time < 8; time += 1 / 60.0) {
            if (it.secondsBetweenTaps > 0 && time >= nextTap) game.OnClick(), nextTap += it.secondsBetweenTaps;
            screen.bench.Step();
        }
        EXPECT_EQ(outcome, it.isExploded);
        EXPECT_NEAR(time, it.end, 0.7);
        EXPECT_EQ(screen.bomb->GetTextureIndex(), it.isExploded ? 2 : 0);
    }
}

}  // namespace
