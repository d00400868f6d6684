#include <gmock/gmock.h>

#include "core/sound/music_records.h"
#include "games/ruradivove/story/ingame_result_ui.h"
#include "games/ruradivove/story/story_rules.h"
#include "games/ruradivove/story/test_keynote.h"
#include "play/bubble/chart/key_note_info.h"
#include "support/sample_world.h"

using namespace StoryRules;
using enum JudgeType;

namespace {

struct Strikes {
    JudgeType judge;
    int times;
    int score, combo;  // after them all
    bool isFever = false;
};

TEST(StoryScore, CountsSharesComboAndFever) {
    StoryScore run;
    for (const Strikes& step :
         std::vector<Strikes>{{Crazy, 9, 3240, 9},
                              {Wow, 1, 3570, 10},  // 300, and a tenth for the combo
                              {Bad, 1, 3660, 0},   // 90 without one
                              {Crazy, 24, 3660 + 3240 + 15 * 396, 24},
                              {Crazy, 1, 13236, 25, true},    // the 34th: not doubled yet
                              {Crazy, 1, 14028, 26, true},    // 2 x 396
                              {Cool, 1, 14358, 27, true}}) {  // 2 x 165, and three points of the gauge
        for (int i = 0; i < step.times; ++i) run.Strike(step.judge, Scoring::SINGLE, false);
        EXPECT_EQ(run.score, step.score) << step.times << " " << EnumName(step.judge);
        EXPECT_EQ(run.combo, step.combo);
        EXPECT_EQ(run.isFever, step.isFever);
    }
    EXPECT_EQ(run.feverGauge, 97);
    run.Strike(Wow, Scoring::BEAT_HELD, true);
    EXPECT_EQ(run.score, 14358 + 220) << "a barrier gains nothing by the fever";
    for (int i = 0; i < 32; ++i) run.LoseFever();
    EXPECT_TRUE(run.isFever);
    run.LoseFever();
    EXPECT_FALSE(run.isFever);
    EXPECT_EQ(run.counts.crazy, 35);
}

TEST(StoryRules, WindowsRanksAndPace) {
    for (auto [off, judge] : {std::pair(0.079f, Crazy),
                              {0.08f, Wow},
                              {-0.19f, Wow},
                              {0.2f, Cool},
                              {-0.39f, Cool},
                              {0.41f, Bad},
                              {0.59f, Bad},
                              {0.6f, Miss}})
        EXPECT_EQ(StoryRules::Judge(off, 4, 2), judge) << off;
    for (auto [score, rank] : {std::pair(9900, "SSS"),
                               {9899, "SS"},
                               {9500, "S"},
                               {9000, "A"},
                               {8999, "B"},
                               {7000, "C"},
                               {5000, "D"},
                               {4999, "F"}})
        EXPECT_STREQ(IngameResultUI::RankOf(score, 10000), rank);
    EXPECT_FLOAT_EQ(BaseTime(120), 2);
    EXPECT_FLOAT_EQ(BaseTime(240), 1.5f);
}

TEST(StoryRules, AWallIsCutWhereTheNextOneBegins) {
    Bench bench;
    SampleWorld world(bench);
    KeyNoteInfo::Inst().SetLevelOfDifficulty(eLevelOfDifficulty::Hard);
    ASSERT_TRUE(KeyNoteInfo::Inst().LoadFile("song_10"));
    std::vector<KeyNoteRecord> walls;
    for (const KeyNoteRecord& note : KeyNoteInfo::Inst().GetKeyNoteBaseInfoList())
        if (note->GetKeyNoteKind() == eKeyNoteKind::Long) walls.push_back(note);
    ASSERT_GE(walls.size(), 2u);
    float gap = walls[1]->GetTime() - walls[0]->GetTime();
    for (auto [rocks, pieces, isCrowded] : {std::tuple(2.1f, 2, true), {2.3f, 3, true}, {0.9f, 1, true}}) {
        walls[0]->GetPathObject()->SetEntireTime(rocks * BARRIER_PIECE);
        float speed = BARRIER_PIECE * std::ceil(rocks) / gap * 0.99f;  // just too slow for a whole one
        walls[0]->GetPathObject()->SetEntireTime(rocks * BARRIER_PIECE / speed);
        auto wall = Barrier::Of(*walls[0], walls[1].get(), speed);
        EXPECT_EQ(wall.pieces, pieces) << rocks;
        EXPECT_EQ(wall.isCrowded, isCrowded);
        wall = Barrier::Of(*walls[0], nullptr, speed);
        EXPECT_EQ(wall.pieces, int(std::ceil(rocks)));
        EXPECT_FALSE(wall.isCrowded);
    }
}

TEST(StoryRules, APerfectRunIsWorthWhatItsStrikesAre) {
    PerfectRun run;
    for (int i = 0; i < 10; ++i) run.Strike();
    EXPECT_EQ(run.score, 9 * 360 + 396);
    for (int i = 0; i < 24; ++i) run.Strike();
    EXPECT_EQ(run.score, 9 * 360 + 20 * 396 + 5 * 468);
    run.Strike();  // the fever doubles it
    EXPECT_EQ(run.score, 9 * 360 + 20 * 396 + 5 * 468 + 936);
    run.Hold(1);
    EXPECT_EQ(run.score, 9 * 360 + 20 * 396 + 5 * 468 + 936 + 312) << "but never a beat that is held";
}

TEST(StoryRules, TheChartToolTellsOfEverySong) {
    Bench bench;
    SampleWorld world(bench);
    TestKeynote& tool = Scene::Create("Tool").Add<TestKeynote>();
    tool.CalculateKeynotes();

    EXPECT_THAT(tool.builder2, testing::HasSubstr("LV10 : "));
}

}  // namespace
