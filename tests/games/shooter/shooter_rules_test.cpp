/*
 * Checks the shooter's rules one by one, without playing a game: how a chart becomes phases and a
 * bonus, what item levels yield, how the list of cats closes up, and what aiming, pooling and the
 * score's layout return. Most tests run a table of cases or a short sequence of calls against
 * results worked out by hand. The two chart tests share a helper that builds a chart in memory and
 * parses it.
 */
#include "charts/chart_file.h"
#include "games/shooter/cat/cat_items.h"
#include "games/shooter/cat/spectrum_playerprefs.h"
#include "games/shooter/kit/pool.h"
#include "games/shooter/kit/target_search.h"
#include "games/shooter/play/song_plan.h"
#include "games/shooter/play/spectrum_score.h"
#include "platform/device/settings.h"
#include "platform/template/templates.h"
#include "platform/ui/sprite.h"
#include "play/bubble/chart/key_note_info.h"
#include "support/bench.h"

using Store = Spectrum_Playerprefs;
using Define = Spectrum_Define;

// Notes at whole seconds; a mission's first note counts up, and a note whose second is negative ends with a dance time.
static KeyNoteInfo Chart(std::initializer_list<int> missions, std::initializer_list<int> others) {
    ChartFile file{.bpm = 30};
    // The number comes from the list's size, so the missions have to go in before the others: they
    // are then 1, 2, 3 without a gap.
    for (int second : missions) file.notes.push_back({.step = second, .mission = int(file.notes.size()) + 1});
    for (int second : others) file.notes.push_back({.step = std::abs(second), .isShow = second < 0});
    // The sort is stable, so a mission stays ahead of another note at the same second.
    std::ranges::stable_sort(file.notes, {}, &ChartFile::Note::step);
    KeyNoteInfo chart;
    EXPECT_EQ(chart.Parse(file.Bytes(), 0), 1);
    return chart;
}

TEST(ShooterRules, AThirdOfTheMissionsIsAPhase) {
    struct Case {
        KeyNoteInfo chart;
        int onlyPhase;
        std::string phases;  // each counted mission's second and phase
    };
    // Nine counted missions give three to each phase. Four give 1, 2, 3, 3, so the odd one falls
    // to the last phase, and two never reach phase 3. An onlyPhase of 0 leaves the split alone,
    // while 3 puts every mission into phase 3.
    const Case CASES[] = {
        {Chart({0, 6, 12, 18, 24, 30, 36, 42, 48}, {54}), 0, "0:1 6:1 12:1 18:2 24:2 30:2 36:3 42:3 48:3 "},
        {Chart({0, 6, 9, 12, 18}, {24}), 0, "0:1 6:2 12:3 18:3 "},  // two short ones are one
        {Chart({0, 6}, {12}), 0, "0:1 6:2 "},
        {Chart({0, 6, 12}, {18}), 3, "0:3 6:3 12:3 "},
    };
    for (const Case& test : CASES) {
        std::string phases;
        // The loop reads a member of a temporary plan, which keeps the whole plan alive until the
        // loop ends.
        for (const SongPlan::Start& start : SongPlan(test.chart, test.onlyPhase).starts)
            phases += fmt::format("{}:{} ", test.chart.GetTotalkeyNoteBaseInfo(start.note)->GetTime(), start.phase);
        EXPECT_EQ(phases, test.phases);
    }
}

TEST(ShooterRules, TheLongestQuietStretchHoldsTheBonus) {
    struct Case {
        std::initializer_list<int> notes;
        int note, missions;
    };
    // A stretch runs from a dance note to the note after it: 8 seconds are too few, 9 give one
    // mission, 14 two and 58 three. The note is an index that counts the mission at 0, so second 2
    // is note 2. Of two stretches of 10 the first wins. The 28 seconds after a plain note don't
    // count, nor does a dance note with nothing behind it.
    const Case CASES[] = {
        {{1, -2, 10}, -1, 0},         {{1, -2, 11}, 2, 1},          {{1, -2, 16}, 2, 2},      {{1, -2, 60}, 2, 3},
        {{1, -2, 12, -13, 30}, 4, 2}, {{1, -2, 12, -13, 23}, 2, 1}, {{1, 2, 30, -31}, -1, 0},
    };
    for (const Case& test : CASES) {
        KeyNoteInfo chart = Chart({0}, test.notes);
        SongPlan::Bonus bonus = SongPlan::FindBonus(chart.GetKeyNoteBaseInfoList());
        EXPECT_EQ(bonus.note, test.note);
        EXPECT_EQ(bonus.missions, test.missions);
    }
}

TEST(ShooterRules, ItemsChangeWhatTheCatCan) {
    CatItems items;
    // Level 1 at index 6 makes 1200 of the basic 1000; the walks get 1400 from level 2 and 2000
    // from level 5, so each level is worth 200.
    items.levels = {1, 1, 1, 2, 5, 3, 1, 4, 3, 2, 1, 5};
    items.Apply();
    EXPECT_FLOAT_EQ(items.shootIntervals[0], 0.25f);
    EXPECT_FLOAT_EQ(items.shootIntervals[2], 0.75f);
    EXPECT_FLOAT_EQ(items.shootIntervals[3], 0.7f);
    EXPECT_FLOAT_EQ(items.shootIntervals[4], 1);
    EXPECT_EQ(items.areaSize, 168);
    EXPECT_EQ(items.maxHP, 1200);
    EXPECT_EQ(items.recoveryHP, 8);
    EXPECT_FLOAT_EQ(items.damageRate, 0.7f);
    EXPECT_FLOAT_EQ(items.speedRate, 1.2f);
    EXPECT_FLOAT_EQ(items.expRate, 1.1f);
    EXPECT_FLOAT_EQ(items.areaRate, 5);
    // The same object is applied again, so a value that built on the last result instead of the
    // basic one would show here.
    items.levels = {};
    items.Apply();
    EXPECT_EQ(items.maxHP, 1000);
    EXPECT_FLOAT_EQ(items.shootIntervals[0], 0.5f);
    EXPECT_FLOAT_EQ(items.damageRate, 1);
}

TEST(ShooterRules, CatsMoveUpWhenOneGoes) {
    Bench bench;
    struct Case {
        int selected, removed, selectedThen;
        std::string namesThen;
    };
    // A selected cat behind the removed one moves up with its slot, 4 to 3. If the selected cat
    // itself goes, the number stays and means the next cat, unless it was the last: then it falls
    // back to 1.
    for (const Case& test : {Case{4, 2, 3, "ACD"}, {2, 2, 2, "ACD"}, {1, 3, 1, "ABD"}, {4, 4, 1, "ABC"}}) {
        Settings::DeleteAll();
        for (const char* name : {"A", "B", "C", "D"}) Store::SetCatExp(Store::AddCat(0, name), 7);
        Define::selectedCatIndex = test.selected;
        Store::RemoveCat(test.removed);
        std::string names;
        for (int i = 1; i <= Store::GetCatCount(); ++i) names += Store::GetCatName(i);
        EXPECT_EQ(names, test.namesThen);
        EXPECT_EQ(Define::selectedCatIndex, test.selectedThen);
        EXPECT_EQ(Store::GetLastSelectedCatIndex(), test.selectedThen);
        EXPECT_EQ(Store::GetCatName(4), "");
        Store::AddCat(0, "E");
        EXPECT_EQ(Store::GetCatExp(4), 0) << "the one before it left 7 points there";
    }
    Settings::DeleteAll();
    Store::AddCat(0, "A");
    Store::RemoveCat(1);
    EXPECT_EQ(Define::selectedCatIndex, 0) << "there is none any more";
}

TEST(ShooterRules, TheNearestTargetInReachIsShotAt) {
    // The target 321 to the side is out of reach. The others are 500, 300 and 300 away, and the
    // tie goes to the one offered first.
    TargetSearch search({0, -400, 0});
    search.Offer(0, {321, -400, 0});
    EXPECT_EQ(search.Nearest(), ShotTargets::NONE);
    search.Offer(1, {0, 100, 0});
    search.Offer(2, {0, -100, 0});
    search.Offer(3, {300, -400, 0});
    EXPECT_EQ(search.Nearest(), 2) << "the first of equally near ones";
    // It starts as something other than zero, to show that a refused aim clears it.
    glm::vec3 way{1};
    EXPECT_FALSE(TargetSearch::Aim({}, {0, -601, 0}, way));
    EXPECT_EQ(way, glm::vec3(0));
    EXPECT_TRUE(TargetSearch::Aim({}, {340, 0, 0}, way, TargetSearch::WIDTH_OF_PATTERNS));
    EXPECT_EQ(way, glm::vec3(1, 0, 0));
}

TEST(ShooterRules, APoolHandsNothingOutTwice) {
    Bench bench;
    SpectrumPool<SceneObject> pool;
    Ref<SceneObject> first = Scene::Create("First"), second = Scene::Create("Second");
    pool.Fill({first, second});
    EXPECT_TRUE(pool.Take() == first);
    pool.GiveBack(first);
    // The second return of the same object must not count, or it would be handed out twice below.
    pool.GiveBack(first);
    EXPECT_TRUE(pool.Take() == second);
    EXPECT_TRUE(pool.Take() == first);
    EXPECT_TRUE(pool.Take() == nullptr);
}

TEST(ShooterRules, TheScoreHasACommaBeforeEachThousand) {
    Bench bench;
    // The steps are 0, so all sprites start at one place and each distance found below is the work
    // of SetScore.
    Templates::AddText("score", R"({"name": "Score", "components": [{"type": "Spectrum_Score",
        "numbers": ["Digit0", "Digit1", "Digit2", "Digit3", "Digit4", "Digit5", "Digit6"], "commas": ["Comma0", "Comma1"],
        "numberStrings": ["none", "none", "none", "none", "none", "none", "none", "none", "none", "none"]}], "children": [
          {"name": "Digit", "components": [{"type": "Sprite"}], "repeat": 7, "step": [0, 0]},
          {"name": "Comma", "components": [{"type": "Sprite"}], "repeat": 2, "step": [0, 0]}]})");
    Ref<SceneObject> object = Templates::Create("score");
    struct Case {
        int score;
        std::string places;  // of the digits, then of the commas
    };
    // Digits run from the left, 38 apart, or 60 across a comma that stands 30 behind its digit. So
    // 1,234,567 has digits at 0, 60, 98, 136, 196, 234 and 272, and commas at 30 and 166.
    for (const Case& test : {Case{0, "0 "},
                             {7, "0 "},
                             {1000, "0 60 98 136 30 "},
                             {123456, "0 38 76 136 174 212 106 "},
                             {1234567, "0 60 98 136 196 234 272 30 166 "}}) {
        object->Get<Spectrum_Score>()->SetScore(test.score);
        std::string places;
        for (Ref<Sprite> sprite : object->GetAllInChildren<Sprite>())
            if (sprite->Alpha() > 0) places += fmt::format("{} ", sprite->Object().LocalPosition().x);
        EXPECT_EQ(places, test.places) << test.score;
    }
}
