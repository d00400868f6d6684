/*
 * Checks how chart bytes become notes, missions and moving paths. The helpers write a chart or a
 * path in its binary form and hand it to KeyNoteInfo or PathObject, so these tests read bytes
 * instead of setting fields. The chart tests look at times, counts and mission lists and at what a
 * damaged file leaves behind; the path tests ask for places after some seconds. The last test
 * holds the sample songs to the room that the loop needs.
 */
#include <gmock/gmock.h>

#include "bubble_bench.h"
#include "core/rules/game_mode.h"
#include "core/sound/music_info_table.h"
#include "core/sound/music_records.h"
#include "core/sound/sound_manager.h"
#include "play/bubble/chart/chart_reader.h"
#include "play/bubble/chart/key_note_info.h"

namespace {

using testing::ElementsAre;

KeyNoteInfo ChartOf(const BubbleBench::Notes& notes) {
    KeyNoteInfo chart;
    EXPECT_EQ(chart.Parse(ChartFile{.notes = notes}.Bytes(), 0), 1);
    return chart;
}

// A header with blocks of 2 s in `division` steps, and one group of so many records.
ChartWriter ChartHead(int records, int division = 8) {
    // A block of 2 s in 8 steps makes a beat of 0.25 s. The leading 0.5 is the start delay, to
    // which Parse adds the sound delay it is given: 0.5 + 0.12 = 0.62.
    ChartWriter file;
    file.Real(0.5).Real(120).Real(2).Int(division).Real(380).Real(2).Real(1).Int(1);
    return file.Int(7).Real(8).Real(10).Int(records);
}

struct PathPoint {
    glm::vec2 place;
    bool isControl = false;
    float time = 0;
};

PathObject PathOf(const std::vector<PathPoint>& points, float seconds, bool usesBlockTime = false) {
    ChartWriter file;
    file.Flag(usesBlockTime).Real(seconds).Int(int(points.size()));
    for (const PathPoint& point : points) file.Place({point.place, 0}).Real(point.time).Flag(point.isControl);
    ChartReader reader(file.Bytes());
    PathObject path;
    path.LoadFile(reader);
    EXPECT_TRUE(reader.IsGood());
    path.ReLoad();
    return path;
}

glm::vec3 PlaceAfter(PathObject& path, float seconds) {
    // Restart makes the seconds count from the start of the path, so one path can be asked several
    // times.
    path.Restart();
    path.Update(seconds);
    return path.GetMoveValue();
}

TEST(BubbleChart, ReadsEveryKindAndPassesOverUnknownOnes) {
    ChartWriter file = ChartHead(4);
    file.Int(0).Real(10).Place({100, -50, 3}).Int(8).Int(1).Flag(true);
    // An unknown kind is nothing but its number here, yet it counts among the four records of the
    // head.
    file.Int(3);
    file.Int(2).Real(11).Place({}).Int(10).Int(0).Flag(false).Int(5).Int(8);
    file.Int(1).Real(12).Place({}).Int(12).Int(0).Flag(false).Int(3).Place({9, 9, 0}).Flag(false).Real(0.5).Int(3);
    file.Place({4, 5, 0}).Real(0).Flag(false);
    KeyNoteInfo chart;
    ASSERT_EQ(chart.Parse(file.Bytes(), 0.12f), 1);

    EXPECT_FLOAT_EQ(chart.GetStartDelayTime(), 0.62f);
    EXPECT_EQ(chart.GetBeatTime(), 0.25f);
    EXPECT_EQ(chart.GetKeyNoteGroupList().at(0)._StartTime, 8);
    const auto& notes = chart.GetKeyNoteBaseInfoList();
    ASSERT_EQ(notes.size(), 3u);
    EXPECT_FLOAT_EQ(notes[0]->GetTime(), 10.12f);
    EXPECT_TRUE(notes[0]->GetShowTime());
    EXPECT_EQ(notes[0]->GetInterval(), 0.375f);
    EXPECT_EQ(notes[1]->GetInterval(), 0.125f);
    EXPECT_EQ(PlaceAfter(*notes[2]->GetPathObject(), 0), glm::vec3(4, 5, 0));
    EXPECT_TRUE(notes[2]->GetPathObject()->IsComplete());
    EXPECT_EQ(chart.GetTotalNotesCount(), 1u + 8 + 3);
    EXPECT_EQ(chart.GetRemainBeat(8), 2u);
    EXPECT_EQ(chart.GetSkipedBeat(8, 12), 2u);
    chart.SetFlyingPosition();
    EXPECT_EQ(notes[0]->GetPos(), glm::vec3(-50, 100, 0));
}

TEST(BubbleChart, ADamagedOrEmptyOneLeavesNoNotes) {
    std::vector<uint8_t> whole =
        ChartFile{.notes = {SingleAt(4, {}, 1), LongAt(5, {}, {200, 0}, 3), ChainAt(7, {}, 2)}}.Bytes();
    auto single = [](ChartWriter file, float time) {
        return file.Int(0).Real(time).Place({}).Int(1).Int(1).Flag(false).Bytes();
    };
    ChartWriter endless = ChartHead(1);
    endless.Int(1).Real(1).Place({}).Int(1).Int(1).Flag(false).Int(3).Place({}).Flag(false).Real(1e9).Int(1);
    // In turn: no records, a block of zero steps, a time that is not a number, more records
    // claimed than there are bytes for, and a path that would last 1e9 s.
    std::vector<std::vector<uint8_t>> spoilt = {ChartHead(0).Bytes(), single(ChartHead(1, 0), 1),
                                                single(ChartHead(1), NAN), single(ChartHead(INT_MAX), 1),
                                                endless.Place({}).Real(0).Flag(false).Bytes()};
    spoilt.push_back(ChartFile{.notes = {LongAt(5, {}, {1e30f, 0}, 3)}}.Bytes());
    for (size_t length = 0; length < whole.size(); ++length) spoilt.emplace_back(whole.begin(), whole.begin() + length);

    KeyNoteInfo chart;
    ASSERT_EQ(chart.Parse(single(ChartHead(1), 1), 0), 1);
    for (const auto& bytes : spoilt) {
        // A good chart goes in first, so the count of 0 shows that a failed Parse also clears what
        // was there before.
        ASSERT_EQ(chart.Parse(whole, 0), 1);
        EXPECT_EQ(chart.Parse(bytes, 0), 0) << bytes.size();
        EXPECT_EQ(chart.GetKeyNoteBaseInfoCount(), 0);
    }
    EXPECT_TRUE(chart.GetMissionComboList().empty());
    EXPECT_TRUE(chart.GetMissionIntervalList3().empty());
}

TEST(BubbleChart, ListsItsMissions) {
    BubbleBench::Notes notes = {SingleAt(1, {}, 1), SingleAt(1.5, {}), SingleAt(2, {}), SingleAt(3, {}, 2),
                                ChainAt(3.5, {}, 3)};
    KeyNoteInfo plain = ChartOf(notes);
    std::vector<float> lastTimes;
    EXPECT_THAT(plain.GetMissionComboList(), ElementsAre(3, 4));
    // An interval runs from a mission's first note to the start of its last: 2 - 1 = 1 and 3.5 - 3
    // = 0.5. The chain's taps count in the combo, 1 + 3 = 4, but don't lengthen it.
    // GetMissionIntervalList2 runs on to the next mission's first note, 3 - 1 = 2.
    EXPECT_THAT(plain.GetMissionIntervalList(&lastTimes), ElementsAre(1, 0.5));
    EXPECT_THAT(lastTimes, ElementsAre(2, 3.5));
    EXPECT_THAT(plain.GetMissionIntervalList2(), ElementsAre(2, 0.5));
    EXPECT_EQ(plain.GetLastOrder(), 2u);

    notes[2].isShow = true;
    KeyNoteInfo show = ChartOf(notes);
    EXPECT_THAT(show.GetMissionIntervalList2(), ElementsAre(0.5));
    EXPECT_THAT(show.GetMissionIntervalList3(), ElementsAre(1, 0.5));
    EXPECT_THAT(show.GetDanceTimeList(), ElementsAre(1));

    // The mark on the next mission's first note gives the same dance time as on the last note
    // before it, from 2 s to 3 s.
    std::swap(notes[2].isShow, notes[3].isShow);
    EXPECT_THAT(ChartOf(notes).GetDanceTimeList(), ElementsAre(1));

    // A number that repeats goes on with its mission instead of opening another, so 3 + 4 hits
    // make one of 7.
    notes[3].mission = 1;
    EXPECT_THAT(ChartOf(notes).GetMissionComboList(), ElementsAre(7));
}

TEST(BubblePath, MovesEvenlyHoweverItsControlPointsCrowd) {
    // The second control point is measured from its anchor: both lie near the start.
    PathObject path = PathOf({{{0, 0}}, {{10, 0}, true}, {{-280, 0}, true}, {{300, 0}}}, 1);
    EXPECT_EQ(path.Samples().size(), 53u);
    EXPECT_NEAR(path.GetEntireLength(), 300, 0.1);
    for (float time : {0.1f, 0.5f, 0.9f}) EXPECT_NEAR(PlaceAfter(path, time).x, 300 * time, 0.1);
    EXPECT_EQ(PlaceAfter(path, 1.01f), glm::vec3(300, 0, 0));
    EXPECT_TRUE(path.IsComplete());
}

TEST(BubblePath, TwoCurvesShareTheTimeByLengthOrByTheirOwnTimes) {
    // 300 units to the right, then 100 up. Anchors are measured from the start.
    std::vector<PathPoint> points = {{{10, 0}},       {{100, 0}, true}, {{-100, 0}, true},       {{300, 0}, false, 0.5},
                                     {{0, 30}, true}, {{0, -30}, true}, {{300, 100}, false, 1.5}};
    // By length, 300 of the 400 units take 1.5 of the 2 s, so the corner is reached then. By their
    // own times the first curve ends at 0.5 s and the second at 1.5 s: 0.25 s gives 10 + 150 =
    // 160, and 1 s is halfway up, at 50.
    PathObject even = PathOf(points, 2), timed = PathOf(points, 2, true);
    EXPECT_EQ(even.GetEndPos(), glm::vec3(310, 100, 0));
    EXPECT_LT(glm::distance(PlaceAfter(even, 1.5), {310, 0, 0}), 1);
    EXPECT_LT(glm::distance(PlaceAfter(timed, 0.25), {160, 0, 0}), 1);
    EXPECT_LT(glm::distance(PlaceAfter(timed, 1), {310, 50, 0}), 1);
}

TEST(BubblePath, OneWithoutLengthOrTimeEndsOnItsPlace) {
    std::vector<PathPoint> still = {{{5, 5}}, {{}, true}, {{}, true}, {{}}};
    std::vector<PathPoint> moving = {{{0, 0}}, {{}, true}, {{}, true}, {{5, 5}}};
    for (PathObject path : {PathOf(still, 1), PathOf(moving, 0), PathOf(moving, 0.01f)}) {
        EXPECT_LT(glm::distance(PlaceAfter(path, 1.1f), {5, 5, 0}), 0.001);
        EXPECT_TRUE(path.IsComplete());
    }
}

TEST(BubblePath, APauseKeepsItsPlaceAndAnEndStartsItAnew) {
    Transformer_Scalar value(10);
    // From 10 to 30 in 2 s is 10 a second: 15 after the first half second and 20 after the other,
    // as the 5 s between them fall into the pause.
    value.AddEvent(2, 30);
    value.OnPlay();
    value.Update(0.5);
    value.OnPause();
    value.Update(5);
    value.OnPlay();
    value.Update(0.5);
    EXPECT_EQ(value.GetCurScalar(), 20);
    value.Update(5);
    EXPECT_EQ(value.GetCurScalar(), 30);
    value.OnPlay();
    EXPECT_EQ(value.GetCurScalar(), 10);
}

TEST(BubbleChart, TheSampleSongsFitTheLoop) {
    BubbleBench world;
    std::set<eKeyNoteKind> kinds;
    for (int id = 1; id <= 12; ++id) {
        SCOPED_TRACE(id);
        auto song = SoundManager::MusicInfoTable()->GetMusicInfo(id, GAMEMODE::INDIVIDUAL_BUBBLE);
        KeyNoteInfo chart;
        chart.SetLevelOfDifficulty(song->m_Difficulty);
        ASSERT_EQ(chart.LoadFile(song->m_Keynote), 1);
        EXPECT_EQ(int(chart.GetLastOrder()), song->MissionCount);
        EXPECT_EQ(chart.GetDanceTimeList().size(), 1u);

        float free = 0;  // from when a count-down may begin
        for (const KeyNoteRecord& note : chart.GetKeyNoteBaseInfoList()) {
            // A note with an order begins a mission and needs room for a count-down of one block
            // and another second. With a block of 2 s, after a note that ends at 10 s, it may come
            // at 13 s, or at 19 s if that note opens a dance time.
            EXPECT_GE(note->GetTime(), free + (note->GetOrder() ? chart.GetBlockTime() + 1 : -0.001));
            free = note->GetTime() + note->GetDuration() + (note->GetShowTime() ? 6 : 0);
            kinds.insert(note->GetKeyNoteKind());
            EXPECT_LE(note->GetHitBeat(), 3);
            EXPECT_LE(std::abs(note->GetPos().x), 430);
            EXPECT_LE(std::abs(note->GetPos().y), 190);
        }
        EXPECT_LT(free + 1, song->Time());
    }
    EXPECT_EQ(kinds.size(), 3u);
}

}  // namespace
