/*
 * Puts a fight into single situations and reads the pictures that come of them. Turn, Score and
 * the EventHub calls bring the news a server would send, BeginTurn and EndTurn mark the song's
 * progress, and Stamp and Shown give the name of a visible picture or an empty string. Many steps
 * build on what those before them have left, so their order and the seconds between them matter.
 * Slots 0 and 1 are team A, 2 and 3 team B; the player sits in slot 0 unless a test says
 * otherwise.
 */
#include <gmock/gmock.h>

#include "app/player_prefs_manager.h"
#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "modes/hit_time/hit_clock.h"
#include "modes/hit_time/tap_gauge.h"
#include "platform/scene/scene.h"
#include "platform/ui/sprite.h"
#include "support/explorer_match.h"
#include "support/heard.h"

namespace {

using enum GAMEMODE;
using Match = ExplorerMatch;
constexpr uint8_t DEALERS = 1, HEALERS = 2, FREE = 1, MARKED = 2;
constexpr uint8_t COOL = 3, WOW = 4, ALL_COMBO = 5, ALL_WOW = 6, ALL_CRAZY = 7;

// The second number is life in the plain modes, where 0 means fallen, and a charge in the Ruzizoz
// modes, where 3 is still bearable and 4 brings the hammer. A fourth value, where given, is the
// grade a mission asks for.
constexpr ExplorerTurn::Team WELL{0, 6, FREE}, TRAPPED{0, 6, MARKED}, FALLEN{0, 0, FREE};
constexpr ExplorerTurn::Team CALM{0, 0, FREE}, FULL{0, 3, FREE}, STRUCK{0, 4, FREE};

TEST(ExplorerRules, AGuardNeedsFullMarks) {
    struct Case {
        int level;
        uint8_t judge;
        bool isGuarded, isGuardedInTrap;
    };
    // In bubble style the bar moves with the level: ALL_WOW guards at 27, at 28 it does so in a
    // trap but not outside one, and at 29 it guards again.
    const std::pair<GAMEMODE, std::vector<Case>> styles[] = {
        {EXPLORER_CLASSIC, {{1, COOL, false, false}, {28, WOW, true, true}}},
        {EXPLORER_BUBBLE,
         {{27, ALL_COMBO, false, false},
          {27, ALL_WOW, true, true},
          {28, ALL_WOW, false, true},
          {28, ALL_CRAZY, true, true},
          {29, ALL_WOW, true, true}}}};
    for (const auto& [mode, cases] : styles) {
        Match match(mode);
        auto isGuarded = [&](uint8_t judge) {
            match.Score(0, judge, DEALERS);
            return match.Stamp() == "Monster_outrage_save";
        };
        for (const Case& it : cases) {
            SCOPED_TRACE(fmt::format("{} at {}", int(it.judge), it.level));
            // The level changes while the match is already there, so the rule has to read it when
            // a score comes in and not once at the start.
            PlayerPrefsManager::SetExplorerModeLevel(it.level);
            match.Turn(900, {WELL, WELL, WELL});
            EXPECT_EQ(isGuarded(it.judge), it.isGuarded);
            match.Turn(900, {TRAPPED, WELL, WELL});
            EXPECT_EQ(isGuarded(it.judge), it.isGuardedInTrap);
        }
    }
}

TEST(ExplorerRules, NewsWaitForTheNextTurnOrComeLate) {
    Match match(EXPLORER_CLASSIC);
    // Puts the fight between two turns, where news is held back until the next BeginTurn.
    match.match->EndTurn(1);
    match.Turn(900, {TRAPPED, WELL, TRAPPED});
    EXPECT_EQ(match.Stamp() + match.Shown("Teams/A/Base/Trap"), "");
    match.match->BeginTurn(2);
    EXPECT_EQ(match.Stamp(), "Explorer_warning_trap");
    EXPECT_EQ(match.Shown("Teams/A/Base/Trap"), "Explorer_icon_trap");
    EXPECT_EQ(match.Shown("Teams/B/Base/Trap"), "");
    match.bench.StepSeconds(0.3);
    match.bench.SavePicture("screens/modes/explorer/trap");
    // With the 0.3 seconds above, the warning has 1.4 seconds to go. Otherwise the empty stamp
    // expected next would fail on the old one.
    match.bench.StepSeconds(1.1);

    // In the middle of a turn: only the boss's face changes, and nobody hears of the trap.
    match.Turn(800, {TRAPPED, WELL, WELL}, 2);
    EXPECT_EQ(match.Stamp() + match.Shown("Over/Outrage/Picture"), "");
    EXPECT_EQ(match.Shown("Life/Face"), "Explorer_boss_2");
    match.match->EndTurn(2);
    // News from the middle of a turn is not saved up, so this turn begins without a warning.
    match.match->BeginTurn(3);
    EXPECT_EQ(match.Stamp(), "");

    // Between two turns a rage takes the trap's place.
    match.match->EndTurn(3);
    match.Turn(700, {TRAPPED, WELL, WELL}, 3);
    match.match->BeginTurn(4);
    EXPECT_EQ(match.Stamp(), "");
    EXPECT_EQ(match.Shown("Over/Outrage/Picture"), "Explorer_phase_02_Zare");
    match.bench.StepSeconds(0.3);
    match.bench.SavePicture("screens/modes/explorer/rage");
    match.bench.StepSeconds(1.2);
    EXPECT_EQ(match.Shown("Life/Face"), "Explorer_boss_3");
}

TEST(ExplorerRules, AHitTimeWaitsForTheTurnsEndAndStartsOnce) {
    Match match(EXPLORER_CLASSIC);
    std::vector<float> rates;
    auto clock = [] { return Scene::FindFirst<HitClock>(true); };
    auto begin = [&](float seconds) {
        // Every report adds a rate, so the size of the list tells how often the callback was
        // called.
        match.match->OnHitTime(seconds, {&*match.loop, [&rates](float rate) { rates.push_back(rate); }});
    };
    match.match->BeginTurn(2);
    begin(3);
    EXPECT_FALSE(clock()->IsRunning());
    match.Turn(900, {WELL, WELL, WELL});
    ASSERT_TRUE(clock()->IsRunning());
    match.bench.StepSeconds(1);
    // More news during a hit time must not start it again: of 3 seconds one is gone, so about 2
    // are left.
    match.Turn(800, {WELL, WELL, WELL});
    EXPECT_NEAR(clock()->SecondsLeft(), 2, 0.1);
    match.bench.StepSeconds(2.1);
    EXPECT_THAT(rates, testing::ElementsAre(0));

    // The song goes on before its turn is over: it never begins.
    begin(3);
    match.match->BeginTurn(3);
    match.Turn(700, {WELL, WELL, WELL});
    EXPECT_FALSE(clock()->IsRunning());
    // The clock never ran this time, yet the callback is still called, which makes the second
    // entry.
    EXPECT_EQ(rates.size(), 2u);
}

TEST(ExplorerRules, AFightMayEndInAHitTime) {
    // Ruzizoz's server is told of the taps all the same.
    const std::pair<GAMEMODE, std::vector<float>> told[] = {{EXPLORER_CLASSIC, {}}, {EXPLORER_RUZIZOZ_CLASSIC, {0.5f}}};
    for (const auto& [mode, expected] : told) {
        Match match(mode);
        std::vector<float> rates;
        match.match->OnHitTime(3, {&*match.loop, [&rates](float rate) { rates.push_back(rate); }});
        // These 45 taps come to a rate of 0.5. They are made before the news that the boss has no
        // life left.
        for (int i = 0; i < 45; ++i) Scene::FindFirst<TapGauge>()->Tap();
        match.Turn(0, {WELL, WELL, WELL});
        // Longer than the 3 seconds of the hit time, so that a late report in classic mode would
        // be noticed.
        match.bench.StepSeconds(4);
        EXPECT_EQ(rates, expected);
    }
}

TEST(ExplorerRules, ATapsWorthIsShownByItsRate) {
    Match match(EXPLORER_CLASSIC);
    // A rate of 25 is still worth nothing, 26 gives 10000, 51 gives 30000 and 76 gives 50000, with
    // the same mark for all three.
    for (auto [rate, mark, digits] : {std::tuple(25, "", ""),
                                      {26, "Monster_outrage_sword_small", "10000"},
                                      {51, "Monster_outrage_sword_small", "30000"},
                                      {76, "Monster_outrage_sword_small", "50000"}}) {
        SCOPED_TRACE(rate);
        EventHub::HitTimeExplorer(990, 2, uint8_t(rate), 6);
        match.bench.Step();
        std::string shown;
        // The last character of a sprite's name is its digit, so reading the places from the
        // largest down gives the number as text. A hidden number gives an empty text.
        for (const char* place : {"TenThousand", "Thousand", "Hundred", "Ten", "Unit"})
            if (match.bench.Get<Widget>("Damage/OfB/Number").Alpha() > 0)
                shown += match.bench.Get<Sprite>(fmt::format("Damage/OfB/Number/{}", place)).SpriteName().back();
        EXPECT_EQ(shown, digits);
        Ref<Sprite> special =
            match.Avatar(2).FindDeep("Special") ? match.Avatar(2).FindDeep("Special")->Get<Sprite>() : nullptr;
        EXPECT_EQ(special && special->Alpha() > 0 ? special->SpriteName() : "", mark);
    }
}

TEST(ExplorerRules, TheFallenAreGraveStonesAndTheFirstOutcomeHolds) {
    Match match(EXPLORER_BUBBLE);
    match.Turn(900, {WELL, FALLEN, WELL});
    EXPECT_TRUE(match.IsGrave(2) && match.IsGrave(3));
    EXPECT_FALSE(match.IsGrave(0) || match.loop->HasEnded());
    // The boss and all teams fall in the same news, and that counts as a win. The GameOver that
    // follows must not turn it into a defeat.
    match.Turn(0, {FALLEN, FALLEN, FALLEN});
    EXPECT_TRUE(match.loop->HasEnded());
    match.match->GameOver();
    match.bench.StepSeconds(1.2);
    EXPECT_EQ(match.Stamp(), "rank_result_win");
}

TEST(ExplorerRules, NobodyIsLeftToFight) {
    Match match(EXPLORER_CLASSIC);
    for (int slot : {1, 2, 3, 4, 5}) match.Leave(slot);
    EXPECT_FALSE(match.loop->HasEnded());
    // By their lives teams B and C could go on, but they have no players left, so the fall of team
    // A ends the fight.
    match.Turn(900, {FALLEN, WELL, WELL});
    EXPECT_TRUE(match.loop->HasEnded());
    match.bench.StepSeconds(1.2);
    EXPECT_EQ(match.Stamp(), "rank_result_lose");
}

// ---- Ruzizoz

TEST(RuzizozRules, AGradeDischargesOrCharges) {
    struct Case {
        int level;
        uint8_t judge, turn, debuff;
        std::string stamp, after;
    };
    struct Player {
        GAMEMODE mode;
        int slot;
        std::vector<Case> cases;
    };
    // With a debuff of 1 the grade decides about the stamp; with 2 there is none, and State/After
    // shows a grade, judge_cool for a WOW. Slot 1 is a healer, whose score in the dealers' turn
    // changes nothing. ALL_WOW at level 29 charges the dealer here, though it guards in the plain
    // bubble mode, and it still resets for the healer.
    const Player players[] = {
        {EXPLORER_RUZIZOZ_CLASSIC,
         0,
         {{28, WOW, DEALERS, 1, "Monster_outrage_save", ""},
          {1, COOL, DEALERS, 1, "Monster_outrage_electric", ""},
          {1, WOW, DEALERS, 2, "", "judge_cool"},
          {1, 0, DEALERS, 2, "", "judge_miss"}}},
        {EXPLORER_RUZIZOZ_CLASSIC, 1, {{1, WOW, HEALERS, 1, "Monster_outrage_reset", ""}, {1, 0, DEALERS, 1, "", ""}}},
        {EXPLORER_RUZIZOZ_BUBBLE,
         0,
         {{27, ALL_WOW, DEALERS, 1, "Monster_outrage_save", ""},
          {29, ALL_WOW, DEALERS, 1, "Monster_outrage_electric", ""},
          {1, ALL_COMBO, DEALERS, 2, "", "Mission_Judge_cool"}}},
        {EXPLORER_RUZIZOZ_BUBBLE, 1, {{29, ALL_WOW, HEALERS, 1, "Monster_outrage_reset", ""}}}};
    for (const Player& player : players) {
        Match match(player.mode, player.slot);
        for (const Case& it : player.cases) {
            SCOPED_TRACE(fmt::format("{} of slot {} at {}", int(it.judge), player.slot, it.level));
            PlayerPrefsManager::SetExplorerModeLevel(it.level);
            match.Score(uint8_t(player.slot), it.judge, it.turn, it.debuff);
            EXPECT_EQ(match.Stamp(), it.stamp);
            EXPECT_EQ(match.Shown("State/After"), it.after);
            match.bench.SavePicture(fmt::format("screens/modes/explorer/grade_{}_{}", int(player.mode), it.judge));
            match.bench.StepSeconds(1.1);
        }
    }
}

TEST(RuzizozRules, ATeamOnAMissionMustHitItsTarget) {
    Match match(EXPLORER_RUZIZOZ_CLASSIC);
    match.match->EndTurn(1);
    // Team A is to hit COOL, team B WOW, and team C is on no mission. The first joined name below
    // is the stamp followed by the target of the player's own team.
    match.Turn(900, {{{0, 1, MARKED, COOL}, {0, 1, MARKED, WOW}, CALM}});
    match.match->BeginTurn(2);
    EXPECT_EQ(match.Stamp() + match.Shown("State/Target"), "Explorer_targetjudge_cool");
    EXPECT_EQ(match.Shown("Teams/A/Judge") + match.Shown("Teams/B/Judge") + match.Shown("Teams/C/Judge"),
              "judge_cooljudge_wow");
    match.bench.StepSeconds(0.3);
    match.bench.SavePicture("screens/modes/explorer/target");
    match.bench.StepSeconds(1.1);
    match.Score(2, WOW, DEALERS);  // another team's
    EXPECT_EQ(match.Stamp(), "");
    match.Score(1, COOL, HEALERS);  // the partner's
    EXPECT_EQ(match.Stamp(), "Monster_outrage_reset");
    // WOW is better than the COOL asked for and still no hit: the grade itself is stamped instead
    // of the reset.
    match.Score(0, WOW, DEALERS);
    EXPECT_EQ(match.Stamp(), "judge_wow");
}

TEST(RuzizozRules, AMissionHidesTheGaugeOnlyWhileItLasts) {
    constexpr ExplorerTurn::Team CHARGED{0, 2, FREE}, CHARGED_ON_MISSION{0, 2, MARKED, COOL};
    Match match(EXPLORER_RUZIZOZ_CLASSIC);
    // The lambda keeps the mission between calls, hence mutable: the first call ends turn 1 and
    // begins 2, the next ends 2 and begins 3.
    auto turn = [&, mission = 1u](ExplorerTurn::Team team) mutable {
        match.match->EndTurn(mission);
        match.Turn(900, {team, team, CALM});
        match.match->BeginTurn(++mission);
    };
    turn(CHARGED);
    EXPECT_EQ(match.Shown("Teams/A/Base/Trap"), "Monster_icon_debuffs");
    turn(CHARGED_ON_MISSION);
    EXPECT_EQ(match.Shown("Teams/A/Base/Trap") + match.Shown("Teams/B/Judge"), "judge_cool");
    for (int slot : {2, 3}) match.Leave(slot);
    EXPECT_EQ(match.Shown("Teams/B/Judge") + match.Shown("Teams/B/Target"), "");
    turn(CHARGED);
    EXPECT_EQ(match.Shown("Teams/A/Base/Trap") + match.Shown("Teams/A/Judge"), "Monster_icon_debuffs");
}

TEST(RuzizozRules, TheHammerStrikesOnceAlsoOnAMission) {
    Match match(EXPLORER_RUZIZOZ_BUBBLE);
    Heard graves(EventHub::OnChangeGraveStone);
    ExplorerTurn::Team struckOnMission{0, 4, MARKED, ALL_WOW};
    // The same news comes twice, but each of the two players of team B turns to stone once, so 2
    // changes are heard and not 4. Being on a mission does not spare them.
    for (int i = 0; i < 2; ++i) match.Turn(900, {FULL, struckOnMission, CALM});
    EXPECT_EQ(graves.Count(), 2);
    match.bench.StepSeconds(1);
    EXPECT_TRUE(match.IsGrave(2) && match.IsGrave(3));
    EXPECT_FALSE(match.IsGrave(0) || match.loop->HasEnded());
    match.Turn(900, {STRUCK, STRUCK, STRUCK});
    EXPECT_TRUE(match.loop->HasEnded());
    match.bench.StepSeconds(1.2);
    EXPECT_EQ(match.Stamp(), "rank_result_lose");
}

TEST(RuzizozRules, AHitTimesDamageGoesByThoseWhoHaveFilledTheirGauge) {
    Match match(EXPLORER_RUZIZOZ_CLASSIC);
    // Plays one whole hit time: 0.6 seconds outlast its 0.5, then come the players' rates and at
    // last the result, which brings up the common damage. The 2.5 seconds at the end let the
    // number go before the next call.
    auto damageAfter = [&](std::vector<std::pair<int, int>> taps) {
        match.match->OnHitTime(0.5, {&*match.loop, [](float) {}});
        match.bench.StepSeconds(0.6);
        for (auto [slot, rate] : taps) EventHub::HitTimeExplorerRuzizoz(900, uint8_t(slot), uint8_t(rate), 0);
        EventHub::HitTimeResultExplorerRuzizoz(1, 1, 1, 900, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0, 1, 0);
        match.bench.Step();
        std::string shown;
        for (const char* place : {"HundredThousand", "TenThousand", "Thousand", "Hundred", "Ten", "Unit"}) {
            Sprite& digit = match.bench.Get<Sprite>(fmt::format("AllDamage/Number/{}", place));
            if (match.bench.Get<Widget>("AllDamage/Number").Alpha() > 0 && digit.Alpha() > 0)
                shown += digit.SpriteName().back();
        }
        match.bench.StepSeconds(2.5);
        return shown;
    };
    EXPECT_EQ(damageAfter({{0, 99}}), "");
    // Slot 0 is told twice but counts once, and there is no slot 77, so two players make 40000.
    // All six make 150000, which is 25000 a head instead of 20000.
    EXPECT_EQ(damageAfter({{0, 100}, {0, 100}, {77, 100}, {1, 100}}), "40000");
    EXPECT_EQ(damageAfter({{0, 100}, {1, 100}, {2, 100}, {3, 100}, {4, 100}, {5, 100}}), "150000");
}

}  // namespace
