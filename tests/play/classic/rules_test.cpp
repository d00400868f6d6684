/*
 * Checks the rules of the classic mode without a running game: what a press and a mission are
 * worth, when the steps of a song fall due, and which keys, dances and lucky coins are drawn. The
 * scoring and schedule tests use plain values, whereas the ClassicPatterns fixture fills the
 * global data tables and clears them afterwards. PatternManager_Classic turns a chart into a
 * SongDraw, and its keys are what ClassicSchedule turns into timed steps. The last test runs the
 * sample charts through both.
 */
#include <gmock/gmock.h>

#include "core/sound/music_records.h"
#include "data/tables/binary_data_reader.h"
#include "platform/device/chance.h"
#include "play/classic/classic_schedule.h"
#include "play/classic/classic_scoring.h"
#include "support/every_table.h"
#include "support/sample_world.h"

namespace {

using namespace ClassicScoring;

TEST(ClassicRules, ASpaceIsGradedByItsNarrowestWindow) {
    using enum SPACE_JUDGE;
    // Each bound belongs to the better grade, and early counts like late: 0.02 is still 100, 0.021
    // falls to 90. The bounds are 0.02, 0.05, 0.1 and 0.15, so 0.14 fails the third and fits the
    // last for a 70.
    const std::pair<double, SPACE_JUDGE> cases[] = {
        {0, BEAT_100},   {0.02, BEAT_100}, {-0.02, BEAT_100}, {0.021, BEAT_90},   {-0.05, BEAT_90},   {0.051, BEAT_80},
        {-0.1, BEAT_80}, {0.14, BEAT_70},  {-0.15, BEAT_70},  {0.151, BEAT_MISS}, {-0.16, BEAT_MISS},
    };
    for (auto [offset, judge] : cases) EXPECT_EQ(JudgeSpace(offset, StandardSpaceWindows()), judge) << offset;
    EXPECT_EQ(OfSpace(BEAT_100), (Worth{4000, 6}));
    EXPECT_EQ(OfSpace(BEAT_90), (Worth{3000, 5}));
    EXPECT_EQ(OfSpace(BEAT_80), (Worth{2000, 5}));
    EXPECT_EQ(OfSpace(BEAT_70), (Worth{1000, 4}));
    // A space has no 60. That grade comes from keys, so it is worth nothing here.
    EXPECT_EQ(OfSpace(BEAT_60), Worth{});
}

TEST(ClassicRules, KeysScoreAlsoWhenTheirSlotFails) {
    using enum SPACE_JUDGE;
    // A Worth is the score and the beat value that the mission's grade is built on. A full slot
    // gives 6, a failed one gives 1000 for each key hit but no beat value. The mark is set for
    // failed slots, 2 of 3 being 60 and 1 of 3 or 1 of 2 being 40, and stays empty for full ones
    // and for 2 of 4.
    const struct {
        uint32_t hit;
        int total;
        Worth worth;
        std::optional<SPACE_JUDGE> mark;
    } cases[] = {
        {1, 1, {1000, 6}},          {2, 2, {2200, 6}},          {3, 3, {3600, 6}},          {4, 4, {4000, 6}},
        {2, 3, {2000, 0}, BEAT_60}, {1, 3, {1000, 0}, BEAT_40}, {1, 2, {1000, 0}, BEAT_40}, {0, 1, {0, 0}, BEAT_MISS},
        {0, 3, {0, 0}, BEAT_MISS},  {2, 4, {2000, 0}},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(OfKeys(c.hit, c.total), c.worth) << c.hit << " of " << c.total;
        EXPECT_EQ(JudgeFailedKeys(c.hit, c.total), c.mark) << c.hit << " of " << c.total;
    }
    // The bonus is (2000 * combo - 2000) / (combo + 50) without the remainder: a combo of 10 gives
    // 18000 / 60 = 300, and the first hit gives nothing.
    for (auto [combo, bonus] : {std::pair{1u, 0u}, {2u, 38u}, {10u, 300u}, {100u, 1320u}})
        EXPECT_EQ(ComboBonus(combo), bonus);
}

TEST(ClassicRules, AMissionIsGradedByItsShareOfTheBeatValue) {
    using enum MISSION_JUDGE;
    // Four full slots are worth 4 * 6 = 24, and a doubled mission needs 48 for the same grade, so
    // 24 is half there and BAD. The lowest values for the grades are 24, 20, 17 and 12 of 24.
    const std::tuple<int, bool, MISSION_JUDGE> cases[] = {
        {24, false, WOW}, {23, false, COOL}, {20, false, COOL}, {19, false, NORMAL}, {17, false, NORMAL},
        {16, false, BAD}, {12, false, BAD},  {11, false, MISS}, {48, true, WOW},     {24, true, BAD},
    };
    for (auto [value, isDouble, grade] : cases) EXPECT_EQ(GradeMission(value, isDouble, 100), grade) << value;
    // The last argument is the share in percent that a WOW needs. 22 of 24 is 91.7 percent, enough
    // for 90 but not for 100.
    EXPECT_EQ(GradeMission(22, false, 90), WOW);
}

TEST(ClassicRules, TheTempoIsNeverBelowTwo) {
    // The level is 1.5 + BPM / 120, here 1.5 + 0.75. It uses the tempo as given, while the beat
    // length uses one of at least 2, so a BPM of 1 gives a beat of 60 / 2 = 30 s.
    EXPECT_FLOAT_EQ(ClassicTempo(90).level, 2.25f);
    EXPECT_FLOAT_EQ(ClassicTempo(1).beat, 30);
    EXPECT_FLOAT_EQ(ClassicTempo(1).level, 1.5f + 1 / 120.f);
}

TEST(ClassicRules, AMissionsStepsComeOnTheirBeats) {
    using enum ClassicStep::Kind;
    // At 120 BPM a beat lasts 0.5 s. With the delay of 0.25 the first beat is at 4.25, and the ten
    // beats of the first mission put the second one's first beat at 4.25 + 5 = 9.25.
    Keynote_Classic chart{.Count = 2, .BPM = 120, .StartDelay = 4, .Length = {10, 16}};
    std::vector<MissionKeys> keys(2);
    // A key in slot 4 gives the second mission a second half, so it runs through eight slots and
    // is judged at 9.25 + 8 * 0.5 = 13.25.
    keys[1][4].Count = 1;
    ClassicSchedule schedule(chart, keys, 0.25f, 6);
    std::vector<ClassicStep> steps;
    while (auto step = schedule.TakeDue(1000)) steps.push_back(*step);
    auto find = [&](ClassicStep::Kind kind, uint32_t mission, int slot = 0) {
        return std::ranges::find_if(steps, [&](const ClassicStep& step) {
            return step.kind == kind && step.mission == mission && step.slot == slot;
        });
    };
    // A slot opens when the one before it closes, 0.075 s before its beat, but the first opens
    // 0.15 s ahead. The change to the next mission comes 6 beats before that one's first beat:
    // 9.25 - 3 = 6.25, the very moment at which the first mission is judged.
    const ClassicStep expected[] = {
        {0, Prepare, 0},         {2.25, CountDown, 0}, {2.75, ShowBar, 0},      {3, StartLine, 0},
        {4.1, Dance, 0},         {4.1, OpenSlot, 0},   {4.25, Beat, 0},         {4.675, CloseSlot, 0},
        {4.675, OpenSlot, 0, 1}, {6.25, Judge, 0},     {6.25, NextMission, 0},  {6.25, Prepare, 1},
        {12.75, Beat, 1, 7},     {13.25, Judge, 1},    {14.25, NextMission, 1},
    };
    auto previous = steps.begin();
    for (const ClassicStep& step : expected) {
        auto found = find(step.kind, step.mission, step.slot);
        ASSERT_NE(found, steps.end()) << step.time;
        EXPECT_NEAR(found->time, step.time, 1e-6);
        // Comparing positions and not just times fixes the order of steps that fall together. At
        // 6.25 the mission must be judged before the next one takes its place and is prepared.
        EXPECT_GE(found, previous) << step.time;
        previous = found;
    }
    // The first mission has no second half, so it must give no beat for a fifth slot.
    EXPECT_EQ(find(Beat, 0, 4), steps.end());
}

class ClassicPatterns : public testing::Test {
protected:
    // Adds two mission rows to the sample tables: 101 has two keys, a space, an empty slot and
    // three keys, 102 has four single keys. The tables are global, which is why the destructor
    // empties them for the tests that follow.
    ClassicPatterns() {
        SampleWorld::LoadTables();
        BinaryDataReader::dicMissionTable[101] = {2, 0, -1, 3};
        BinaryDataReader::dicMissionTable[102] = {1, 1, 1, 1};
    }
    ~ClassicPatterns() override { ClearTables(); }

    // Builds a chart whose missions take their first half from one list and their second from the
    // other, where 0 means no second half. The first list sets the number of missions, and all of
    // them get 16 beats and key pattern 1.
    static std::shared_ptr<Keynote_Classic> Chart(std::vector<int> first, std::vector<int> second) {
        size_t count = first.size();
        return std::make_shared<Keynote_Classic>(Keynote_Classic{.Count = int(count),
                                                                 .Length = std::vector(count, 16),
                                                                 .KeyPatternID = std::vector(count, 1),
                                                                 .MissionID1 = first,
                                                                 .MissionID2 = second});
    }
};

// Other clients draw by this order, so it is spelt out.
TEST_F(ClassicPatterns, AreDrawnInTheOrderThatAllClientsShare) {
    for (int seed = 0; seed < 40; ++seed) {
        // Both sequences start from the same seed. One goes to the code under test, the other is
        // drawn from by hand in the order that must hold.
        ChanceSequence drawn(seed), byHand(seed);
        SongDraw song = PatternManager_Classic(Chart({101, 101}, {0, 102})).DrawSong(drawn);
        auto expectKeys = [&](int mission, int slot, int count) {
            const auto& list = BinaryDataReader::GetKeyPattern(1).at(count);
            EXPECT_EQ(song.keys[mission][slot].Key, list[byHand.Int(0, int(list.size()))]->Key);
        };
        // The upper bound of Int is excluded, so this gives 1 to 10. The success number is drawn
        // even though nothing here compares it with the song, because leaving it out would shift
        // all later draws.
        int dance = byHand.Int(1, 11), success = byHand.Int(1, 11);
        EXPECT_EQ(song.danceNum[0], dance);
        EXPECT_EQ(song.failNum[0], byHand.Int(1, 3));
        // Slots 1 and 2 of row 101 are a space and an empty slot, for which no key is drawn.
        for (int mission : {0, 1}) expectKeys(mission, 0, 2), expectKeys(mission, 3, 3);
        for (int slot = 4; slot < 8; ++slot) expectKeys(1, slot, 1);
        // The next dance must differ from the last one, so equal numbers are thrown away and drawn
        // again. The success number follows the same rule below, and each rejected draw uses up a
        // number too.
        int next = dance;
        while (next == dance) next = byHand.Int(1, 11);
        EXPECT_EQ(song.danceNum[1], next);
        while (byHand.Int(1, 11) == success) continue;
        EXPECT_EQ(song.failNum[1], byHand.Int(1, 3));
        // An equal next number shows that the song took no draw more or fewer than the hand did.
        EXPECT_EQ(drawn.Next(), byHand.Next());

        EXPECT_TRUE(song.keys[0][1].IsSpace);
        EXPECT_EQ(song.keys[0][2].Count, 0);
        EXPECT_FALSE(IsDoubled(song.keys[0]));
        EXPECT_TRUE(IsDoubled(song.keys[1]));
    }
}

TEST_F(ClassicPatterns, HideLuckyCoinsOnlyWhereThereIsASpace) {
    ChanceSequence chance(1);
    // Missions 1 and 3 contain a space, mission 3 just in its second half. Three coins therefore
    // find two places, at one coin per mission.
    PatternManager_Classic patterns(Chart({102, 101, 102, 102}, {0, 0, 0, 101}));
    patterns.SetLuckyCoin(3, chance);
    EXPECT_THAT(patterns.GetLuckyCoinContainMission(), testing::UnorderedElementsAre(1, 3));
    EXPECT_TRUE(std::ranges::all_of(patterns.DrawMission(1, chance), &KeyPattern_Classic::IsLuckyCoin));
    EXPECT_TRUE(std::ranges::none_of(patterns.DrawMission(2, chance), &KeyPattern_Classic::IsLuckyCoin));
    // Hiding anew replaces the earlier choice, so the two missions from before become one.
    patterns.SetLuckyCoin(1, chance);
    EXPECT_EQ(patterns.GetLuckyCoinContainMission().size(), 1u);

    PatternManager_Classic withoutSpace(Chart({102}, {0}));
    withoutSpace.SetLuckyCoin(3, chance);
    EXPECT_THAT(withoutSpace.GetLuckyCoinContainMission(), testing::IsEmpty());
}

TEST_F(ClassicPatterns, ADamagedChartIsNotPlayable) {
    BinaryDataReader::dicMissionTable[103] = {1, 5, 1, 1};
    // One chart has fewer lengths than missions, the other names a key pattern without a table.
    // Together with an empty chart, unknown rows, a slot of five keys and a null pointer they must
    // be refused before anything is drawn.
    auto tooShort = Chart({101, 101}, {0, 0}), ofNoTable = Chart({101}, {0});
    tooShort->Length.pop_back();
    ofNoTable->KeyPatternID = {9};
    for (const auto& chart : {Chart({}, {}), Chart({999}, {0}), Chart({101}, {999}), Chart({103}, {0}), tooShort,
                              ofNoTable, std::shared_ptr<Keynote_Classic>()})
        EXPECT_FALSE(PatternManager_Classic(chart).IsPlayable());
    // The list of second halves may be left empty.
    EXPECT_TRUE(PatternManager_Classic(Chart({101}, {})).IsPlayable());
}

TEST_F(ClassicPatterns, TheSampleChartsFitTheLoopAndTheirSongs) {
    // Draws a chart and runs its whole schedule without delay, against the length of its music in
    // seconds. The number of beats for the change differs between songs (6) and lessons (8).
    auto check = [](const std::shared_ptr<Keynote_Classic>& chart, int changeBeats, int seconds) {
        SCOPED_TRACE(chart->Title + " " + std::to_string(chart->ID));
        PatternManager_Classic patterns(chart);
        ASSERT_TRUE(patterns.IsPlayable());
        SongDraw song = patterns.DrawSong(Chance::Cosmetic());
        ClassicSchedule schedule(*chart, song.keys, 0, changeBeats);
        uint32_t current = 0;
        while (auto step = schedule.TakeDue(1000)) {
            using enum ClassicStep::Kind;
            if (step->kind == NextMission) ++current;
            if (step->kind == CountDown) EXPECT_GT(step->time, 1);
            if (step->kind == Beat) EXPECT_GT(song.keys[step->mission][step->slot].Count, 0);
            if (step->kind != Judge) continue;
            // A mission has to be judged before the loop moves on, otherwise the result would go
            // to the wrong mission.
            EXPECT_EQ(step->mission, current);
            // The last judgement must leave more than a second of music.
            EXPECT_LT(step->time, seconds - 1);
        }
    };
    const auto& audio = BinaryDataReader::dicMusicListTable_Base;
    for (const auto& [id, chart] : BinaryDataReader::dicKeynote_Classic)
        check(chart, 6, audio.at(BinaryDataReader::dicMusicInfo_TableClassic.at(id)->m_AssetName)->m_Time);
    for (const auto& [id, chart] : BinaryDataReader::dicClassic_Tutorial)
        check(chart, 8, audio.at("tutorial_mission")->m_Time);
}

}  // namespace
