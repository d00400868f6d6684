/*
 * Checks the rules of the lane games through tables of inputs and expected results: how a touch is
 * judged by its distance, what a note is worth, and how a duel against the computer goes. The lane
 * rules are called without any scene or server. DuelJudge keeps health, gauges and fever from one
 * call to the next, so there the order of the notes and the times given with them decide the
 * outcome.
 */
#include <gtest/gtest.h>

#include "games/ruradivove/lane/lane_keynote_controller.h"
#include "games/ruradivove/versus/duel_judge.h"
#include "games/ruradivove/versus/versus_keynote_controller.h"

namespace {

TEST(RunnerLanes, JudgeByDistance) {
    // A limit belongs to the worse judgement: 0.019 is still Crazy, 0.02 is already Wow. At 0.5
    // the result is None, which is distinct from a Miss.
    struct {
        float distance;
        JudgeType judge;
    } cases[] = {{0, JudgeType::Crazy},     {0.019f, JudgeType::Crazy}, {0.02f, JudgeType::Wow},
                 {0.1f, JudgeType::Cool},   {0.2f, JudgeType::Bad},     {0.3f, JudgeType::Miss},
                 {0.499f, JudgeType::Miss}, {0.5f, JudgeType::None}};
    for (const auto& expected : cases)
        EXPECT_EQ(LaneKeynoteController::JudgeOf(expected.distance), expected.judge) << expected.distance;
}

TEST(RunnerLanes, ShareTheBossAmongTheNotes) {
    LaneChart chart;
    // Without a weight the share is 0, not a division by zero.
    EXPECT_EQ(chart.ShareOf(100000), 0);
    chart.weight = 102;
    EXPECT_EQ(chart.ShareOf(100000), 980);
    chart.weight = 64;
    EXPECT_EQ(chart.ShareOf(100000), 1562) << "1562.5 goes to the even number";
}

TEST(RunnerLanes, ANoteLetGoIsWorthLess) {
    // A hold is lowered by the part that was held: 3 of 8 beats leave a Miss, 4 of 8 a Bad, 7 of 8
    // a Wow. The last row shows that Miss is the floor.
    struct {
        JudgeType judge;
        int beats, length;
        JudgeType left;
    } cases[] = {{JudgeType::Crazy, 3, 8, JudgeType::Miss},
                 {JudgeType::Crazy, 4, 8, JudgeType::Bad},
                 {JudgeType::Crazy, 7, 8, JudgeType::Wow},
                 {JudgeType::Bad, 1, 8, JudgeType::Miss}};
    for (const auto& expected : cases)
        EXPECT_EQ(VersusKeynoteController::LoweredBy(expected.judge, expected.beats, expected.length), expected.left);
}

// ---- The computer's judge

constexpr uint8_t MISS = 0, COOL = 3, WOW = 6, CRAZY = 7;  // codes
constexpr uint32_t PLAYER = 7;
const DateTime NOON(2030, 1, 2, 12);

TEST(RunnerDuel, TheComputerIsAsGoodAsTheSongIsHard) {
    using Band = DuelJudge::Band;
    EXPECT_EQ(DuelJudge::BandOf(1), (Band{10, 20}));
    EXPECT_EQ(DuelJudge::BandOf(2), (Band{15, 25}));
    EXPECT_EQ(DuelJudge::BandOf(8), (Band{45, 55}));
    EXPECT_EQ(DuelJudge::BandOf(9), (Band{50, 60}));
    // Bands rise by 5 a level and are 10 wide, but stop at 60, so level 10 gets 55 to 60 and not
    // 65.
    EXPECT_EQ(DuelJudge::BandOf(10), (Band{55, 60}));
    for (int level : {0, 11, -3}) EXPECT_EQ(DuelJudge::BandOf(level), (Band{0, 60}));
}

TEST(RunnerDuel, TheBetterJudgementHurts) {
    struct {
        uint8_t player;
        int computer, count;
        int hurtPlayer, hurtComputer;
    } cases[] = {{CRAZY, 1, 1, 0, -5}, {MISS, 1, 1, -1, 0}, {WOW, 5, 1, -2, 0},
                 {MISS, 5, 1, -6, 0},  {CRAZY, 5, 1, 0, 0}, {COOL, 2, 8, 0, -8}};
    for (const auto& note : cases) {
        // A new judge for each row, so that health starts from 200 and the gauges from 0.
        auto sides = DuelJudge(PLAYER).Judge(note.player, note.computer, note.count, NOON);
        ASSERT_EQ(sides.size(), 2u);
        EXPECT_EQ(sides[0].uid, PLAYER);
        EXPECT_EQ(sides[0].damage, note.hurtPlayer);
        EXPECT_EQ(sides[1].damage, note.hurtComputer);
        EXPECT_EQ(sides[1].hp, 200 + note.hurtComputer);
        // Each note fills both gauges a little, and harm fills them more.
        EXPECT_EQ(sides[0].feverGauge, 3 - note.hurtPlayer);
        EXPECT_EQ(sides[1].feverGauge, 3 - note.hurtComputer);
    }
}

TEST(RunnerDuel, AFullGaugeIsTenSecondsOfFever) {
    DuelJudge judge(PLAYER);
    for (int note = 0; note < 33; ++note) judge.Judge(CRAZY, 5, 1, NOON);
    auto sides = judge.Judge(CRAZY, 5, 1, NOON);
    EXPECT_EQ(sides[0].feverGauge, 100) << "99, and 3 more";
    EXPECT_EQ(sides[0].feverTime, "2030/01/02-12:00:10:000");
    sides = judge.Judge(CRAZY, 4, 1, NOON.AddSeconds(9));
    EXPECT_EQ(sides[1].damage, -4) << "2, doubled";
    EXPECT_EQ(sides[0].feverGauge, 100);
    sides = judge.Judge(CRAZY, 5, 1, NOON.AddSeconds(10));
    EXPECT_EQ(sides[0].feverGauge, 0);
    // The fever has run out, so 30 notes at 2 each cost 60, no longer doubled. The gauge restarted
    // from 0 and gets 3 + 60 = 63.
    sides = judge.Judge(CRAZY, 4, 30, NOON.AddSeconds(11));
    EXPECT_EQ(sides[1].damage, -60);
    EXPECT_EQ(sides[1].feverGauge, 63);
    // Health stands at 200 - 4 - 60 = 136 before this call.
    sides = judge.Judge(CRAZY, 0, 40, NOON.AddSeconds(12));
    EXPECT_EQ(sides[1].hp, 0) << "not below";
    EXPECT_EQ(sides[1].feverGauge, 100) << "however much it was";
    EXPECT_TRUE(judge.IsOver());
}

}  // namespace
