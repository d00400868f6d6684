/*
 * Checks the rules by which foes, orbs and patterns choose and move, without opening the game.
 * Most tests are tables: an input goes into one function and the answer is compared, with the
 * values picked right at the limits where the answer changes. Where chance decides, the call is
 * repeated and the answers are gathered in a set, so that both a wrong answer and a lacking one
 * show. Only the sweep needs time, and it gets a clock that the test moves itself.
 */
#include "games/shooter/foes/draw.h"
#include "games/shooter/foes/motion.h"
#include "games/shooter/foes/speaker_walk.h"
#include "games/shooter/foes/spectrum_warp_holes.h"
#include "games/shooter/foes/spectrum_xp.h"
#include "games/shooter/patterns/safe_path.h"
#include "games/shooter/patterns/spectrum_pattern_lighting_bolt.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/time.h"
#include "support/bench.h"

using Holes = Spectrum_WarpHoles;

// The limits belong to the rarer kind: in phase 1 a chance up to 20 gives kind 4, up to 120 kind
// 3, up to 1120 kind 2, up to 4120 kind 1, and 4121 gives 0. A phase outside 1 to 3 gives kind 0
// even for the lowest chance.
TEST(FoesRules, RareOrbsAreRarerInLaterPhases) {
    struct Case {
        int phase, chance, kind;
    };
    for (auto [phase, chance, kind] : {Case{1, 20, 4},
                                       {1, 21, 3},
                                       {1, 120, 3},
                                       {1, 1120, 2},
                                       {1, 4120, 1},
                                       {1, 4121, 0},
                                       {2, 5, 4},
                                       {2, 6, 3},
                                       {2, 2030, 1},
                                       {2, 9999, 0},
                                       {3, 10, 4},
                                       {3, 60, 3},
                                       {3, 810, 2},
                                       {3, 3061, 0},
                                       {0, 0, 0},
                                       {4, 0, 0}})
        EXPECT_EQ(Spectrum_XP_Pool::KindOf(phase, chance), kind) << phase << " " << chance;
}

// Eight rows share the height from 640 down to -640, 160 each, so 481 is still in row 0 and 480
// already in row 1. Heights beyond the ends go to the first or last row.
TEST(FoesRules, ANoteHasItsSpeaker) {
    for (auto [y, row] : {std::pair(640.f, 0), {481.f, 0}, {480.f, 1}, {0.f, 4}, {-639.f, 7}, {900.f, 0}, {-700.f, 7}})
        EXPECT_EQ(SpeakerWalk::RowAt(y, 8), row) << y;
    struct Case {
        SpeakerWalk from;
        std::string way;
    };
    // A zigzag visits both sides of a row before it goes on to the next. Without it the walk stays
    // on one side and crosses over at the end: with three rows L2 is followed by R2, and R0 by L0.
    const Case CASES[] = {
        {{.rows = 8, .row = 2, .isLeft = true, .isZigzag = true}, "L2 R2 L3 R3 L4 R4 L5 R5 "},
        {{.rows = 8, .row = 7, .isLeft = false, .isZigzag = true}, "R7 L7 R7 L7 R6 L6 R5 L5 "},  // it turns at the end
        {{.rows = 8, .row = 1, .isLeft = true, .isUp = true}, "L1 L0 R0 R1 R2 R3 R4 R5 "},
        {{.rows = 3, .row = 1, .isLeft = true}, "L1 L2 R2 R1 R0 L0 L1 L2 "},
    };
    // Each case is copied, because Step() changes the speaker. It is called after the place is
    // written down, so the first entry is where the walk begins.
    for (auto [speaker, expected] : CASES) {
        std::string way;
        for (int i = 0; i < 8; ++i, speaker.Step())
            way += fmt::format("{}{} ", speaker.isLeft ? 'L' : 'R', speaker.row);
        EXPECT_EQ(way, expected);
    }
}

TEST(FoesRules, NoBabyClimbsOutOfAGate) {
    struct Case {
        Holes::Gates gates;
        int hole;
        std::set<int> answers;
    };
    // Even holes are on the left, odd ones on the right, and the answer stays on its side. A hole
    // that is neither a gate nor a former gate is kept; otherwise the nearest free one is taken:
    // from 6, with 4 a former gate, it is 2. When two are equally near, as 0 and 4 are from 2,
    // both must turn up.
    const Case CASES[] = {
        {{.left = 2, .right = 5}, 2, {0, 4}},
        {{.left = 2, .right = 5, .formerLeft = 0}, 2, {4}},
        {{.left = 2, .right = 5, .formerLeft = 4}, 2, {0}},
        {{.left = 6, .right = 1, .formerLeft = 4}, 6, {2}},
        {{.left = 6, .right = 1}, 6, {4}},
        {{.left = 6, .right = 1, .formerRight = 3}, 1, {5}},
        {{.left = 6, .right = 1, .formerRight = 3}, 3, {5}},
        {{.left = 2, .right = 5, .formerLeft = 6}, 0, {0}},
        {{}, 7, {7}},
    };
    for (const Case& test : CASES) {
        std::set<int> answers;
        for (int i = 0; i < 60; ++i) answers.insert(Holes::FreeHole(test.gates, test.hole));
        EXPECT_EQ(answers, test.answers) << "hole " << test.hole;
    }
    // The side comes from x, where 0 counts as right, and the row from steps of 320. The lower
    // edge belongs to the row above it: -320 is in row 2, hole 2 * 2 + 1 = 5, while -321 is in row
    // 3, hole 7.
    for (auto [place, hole] :
         {std::pair(glm::vec3(-10, 320, 0), 0), {{0, -320, 0}, 5}, {{5, -321, 0}, 7}, {{-1, 319, 0}, 2}})
        EXPECT_EQ(Holes::HoleAt(place), hole);
    EXPECT_EQ(Holes::ExitOf(5), glm::vec3(277, -170, 0));
}

TEST(FoesRules, AWebCanBePassedForever) {
    std::set<std::vector<int>> paths;
    for (int i = 0; i < 500; ++i) {
        std::vector<int> gaps = ChooseSafePath(4);
        paths.insert(gaps);
        // The last row is compared with the first as well, because the web repeats. 0 1 2 1 can be
        // followed by itself, but 0 1 2 3 would ask for a jump from 3 to 0.
        for (size_t row = 0; row < gaps.size(); ++row)
            EXPECT_LE(std::abs(gaps[row] - gaps[(row + 1) % gaps.size()]), 1) << "row " << row;
    }
    EXPECT_TRUE(paths.contains({0, 1, 2, 1}));
    EXPECT_TRUE(paths.contains({1, 0, 0, 0}));
    EXPECT_EQ(ChooseSafePath(1).size(), 1u);
    EXPECT_TRUE(ChooseSafePath(0).empty());
}

TEST(FoesRules, WhatScrollsComesAgain) {
    // What falls to -640 is lifted by 1600 at once: 100 - 740 = -640 becomes 960. A start above
    // that, such as 1100, is not folded down but simply falls from there.
    const EndlessScroll scroll{-640, 1600};
    for (auto [start, scrolled, height] : {std::tuple(100.f, 0.f, 100.f),
                                           {100, 740, 960},
                                           {100, 750, 950},
                                           {100, 1600 + 50, 50},
                                           {1100, 0, 1100},
                                           {1100, 200, 900}})
        EXPECT_FLOAT_EQ(scroll.HeightOf(start, scrolled), height) << start << " " << scrolled;

    DrawPile pile;
    for (int round = 0; round < 3; ++round) {
        std::set<int> drawn;
        // Five draws from five can only fill the set if none is repeated, and that has to hold in
        // each round.
        for (int i = 0; i < 5; ++i) drawn.insert(pile.Draw(5));
        EXPECT_EQ(drawn.size(), 5u);
    }
}

TEST(FoesRules, ASweepTurnsExactlyAtItsLimit) {
    Engine::Clear();
    // The clock moves only with the steps below, so the places don't depend on how fast the test
    // runs.
    Time::UseManualClock(0);
    Sweep sweep(0, 230);
    float lowest = 0, highest = 0;
    for (int i = 0; i < 300; ++i) {
        Engine::Step(1.0 / 30);
        lowest = std::min(lowest, sweep.X());
        highest = std::max(highest, sweep.X());
        // Step 30 of 1/30 ends the first second. At an even pace that is 7.2 a step, so step 32
        // would reach -230.4; the exact -230 below asks that the sweep be held at its limit.
        if (i == 29) EXPECT_NEAR(sweep.X(), -216, 0.1f) << "after a second";
    }
    EXPECT_EQ(lowest, -230);
    EXPECT_EQ(highest, 230);
}

TEST(FoesRules, ABoltRunsThroughItsNoteFromEdgeToEdge) {
    glm::vec3 note(100, 200, 0), aim(-50, 300, 0);
    auto line = Spectrum_Pattern_LightingBolt::LineThrough(note, aim);
    glm::vec2 way(std::cos(glm::radians(line.angle)), std::sin(glm::radians(line.angle)));
    for (glm::vec3 point : {note, aim}) {
        glm::vec2 offset(point - line.middle);
        // The cross product with a way of length 1 is the distance from the line. It is 0 for both
        // points whichever way along the line the angle looks.
        EXPECT_NEAR(offset.x * way.y - offset.y * way.x, 0, 0.01f);
    }
    // It leaves at the sides, where x is 360 and -360.
    EXPECT_NEAR(line.middle.x, 0, 0.01f);
    // From the note to the aim the line rises 100 over 150 to the left, or 2/3 for each unit. From
    // x = 100 to the middle at x = 0 that adds 100 * 2 / 3.
    EXPECT_NEAR(line.middle.y, 200 + 100 * 2 / 3.f, 0.01f);
}
