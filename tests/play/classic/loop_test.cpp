/*
 * Plays whole songs through the classic loop and checks scores, grades, events and the end. A song
 * is a list of missions, each a list of slots: 1 to 4 keys, 0 for a space, -1 for an empty slot.
 * ClassicBench builds the world and the loop, a Dancer presses the keys frame by frame, and
 * WatchedLoop gathers a report per judged mission while Heard records events. The expected figures
 * are worked out by hand from the same slot lists, so a changed list needs new figures. Later
 * parts cover pauses, the agreed start and the messages shown when something is missing.
 */
#include <gmock/gmock.h>

#include "app/player_prefs_manager.h"
#include "avatar/model/player_info.h"
#include "classic_bench.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_manager.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "platform/device/chance.h"
#include "platform/device/settings.h"
#include "support/dancer.h"
#include "support/heard.h"

namespace {

using enum MISSION_JUDGE;
using testing::ElementsAre;
using Song = std::vector<ClassicBench::Slots>;

// The second mission has eight slots and so a second half. The presses are 1 + 2 + 3 + 1 = 7 and 1
// + 2 + 3 + 1 + 1 + 1 + 1 + 1 = 11, which gives the full combo of 18 that the cases below rely on.
const Song TWO_MISSIONS = {{1, 2, 3, 0}, {1, 2, 3, 0, 0, 0, 1, 1}};
const ClassicBench::Slots SINGLE_KEYS = {1, 1, 1, 1};

// Takes one member out of each report, in the order in which the missions were judged, so that a
// test can compare a single column.
template <class Field>
std::vector<Field> Reported(const WatchedLoop& loop, Field MissionReport::*field) {
    std::vector<Field> values;
    for (const MissionReport& report : loop.reports) values.push_back(report.*field);
    return values;
}

// Puts a new Dancer to work from the present moment, so it can also follow a pause or steps
// without a dancer. It needs world.loop, which has to be created before.
void DanceToEnd(ClassicBench& world, Dancer::Manner manner = {}) {
    Dancer(world.bench, manner).DanceUntil([&] { return world.loop->HasEnded(); });
}

// One way to dance TWO_MISSIONS and what must come of it. The manner's error is in seconds,
// positive for late, and the sound delay is in hundredths of a second.
struct DanceCase {
    const char* name;
    Dancer::Manner manner;
    std::vector<MissionReport> reports;
    PlayTally tally;
    int soundDelay = 0;
    Bench::Options screen;
};
class ClassicDance : public testing::TestWithParam<DanceCase> {};

// The first mission's slots are worth 10800 and the second's 20800; the combo bonuses up to 6, 7 and 18 add up to 547,
// 757 and 4897.
const std::vector<MissionReport> PERFECT = {{0, 11557, WOW, 7, 7}, {1, 36497, WOW, 18, 18}};
// Scores run on from mission to mission. A space at 80 is worth 2000 instead of 4000, so one space
// costs the first mission 2000, and the second report is 4 * 2000 = 8000 lower. The grades fall
// too: three key slots and a space give 3 * 6 + 5 = 23 of 24, which is COOL.
const std::vector<MissionReport> SPACES_AT_80 = {{0, 9557, COOL, 7, 7}, {1, 28497, COOL, 18, 18}};
// Errors of 0.075 and -0.065 both lie between the windows of 0.05 and 0.1. At 0.2 the spaces are
// missed but the keys still count: 6800 + 547 = 7347, then 8800 more with bonuses of 547 and 38
// makes 16732. The fourth figure of a report keeps growing over a broken combo, 6 + 8 = 14, while
// the fifth is the combo itself, here 2.
const DanceCase DANCES[] = {
    {"Perfectly", {}, PERFECT, {{2, 0, 0, 0, 0}, 18}},
    {"Late", {.error = 0.075}, SPACES_AT_80, {{0, 2, 0, 0, 0}, 18}},
    {"Early", {.error = -0.065}, SPACES_AT_80, {{0, 2, 0, 0, 0}, 18}},
    {"TooLateForSpaces", {.error = 0.2}, {{0, 7347, NORMAL, 6, 0}, {1, 16732, BAD, 14, 2}}, {{0, 0, 1, 1, 0}, 6}},
    {"NotAtAll", {.errorOf = [](int) { return std::nullopt; }}, {{0}, {1}}, {{0, 0, 0, 0, 2}, 0}},
    {"AtTwentyFrames", {.framesPerSecond = 20}, PERFECT, {{2, 0, 0, 0, 0}, 18}},
    {"WithASoundDelay", {}, PERFECT, {{2, 0, 0, 0, 0}, 18}, 25},
    {"OnASquareScreen", {}, PERFECT, {{2, 0, 0, 0, 0}, 18}, 0, {1024, 768}},
    {"OnAWideScreen", {}, PERFECT, {{2, 0, 0, 0, 0}, 18}, 0, {1600, 720}},
};

TEST_P(ClassicDance, ScoresByTheFormulas) {
    const DanceCase& dance = GetParam();
    ClassicBench world(dance.screen);
    world.SetSoundDelay(dance.soundDelay);
    WatchedLoop& loop = world.Start(TWO_MISSIONS);
    Dancer dancer(world.bench, dance.manner);
    dancer.DanceUntil([&] { return !loop.reports.empty(); });
    // The first mission is judged four beats after its first beat at 4 s, so at 6 s, and a delay
    // of 25 moves that to 6.25. The tolerance leaves room for one frame at twenty frames per
    // second, which is 0.05 s.
    EXPECT_NEAR(loop.PlayLength(), 6 + dance.soundDelay / 100.0, 0.051);
    dancer.DanceUntil([&] { return loop.HasEnded(); });

    EXPECT_NEAR(loop.PlayLength(), 58 + dance.soundDelay / 100.0, 0.051);
    EXPECT_EQ(loop.reports, dance.reports);
    EXPECT_EQ(loop.Tally(), dance.tally);
    // The setting becomes 1 when the combo held through all 18 presses. Late spaces keep it, since
    // they count as hits.
    EXPECT_EQ(Settings::GetInt("AllCombo_Classic"), dance.tally.maxCombo == 18);
    EXPECT_EQ(loop.endRequests, 1);
}
INSTANTIATE_TEST_SUITE_P(, ClassicDance, testing::ValuesIn(DANCES), [](const auto& info) { return info.param.name; });

TEST(ClassicLoop, AWrongKeyFailsItsSlotAtOnceAndAClosedOneIgnoresPresses) {
    ClassicBench world;
    WatchedLoop& loop = world.Start({{3, 1, 0, 0}});
    Heard marks(EventHub::OnBeatJudge);
    const KeyPattern_Classic& first = loop.m_Key[0][0];
    // The first beat is at 4 s and its slot opens 0.15 s earlier, at 3.85. A press at 3.7
    // therefore counts neither as a hit nor as a failure.
    world.StepTo(3.7);
    world.PressRightKey(first, 0);
    EXPECT_EQ(loop.m_Combo, 0u);

    world.StepTo(3.85);
    world.PressRightKey(first, 0);
    world.PressRightKey(first, 1);
    EXPECT_THAT(world.SpriteOf("Keynote 1/Second"), testing::EndsWith("_pass"));
    // The keys are drawn by chance, so the wrong button has to be found from the arrow on the
    // screen.
    bool wantsLeft = world.SpriteOf("Keynote 1/Third") == "keynote_left_normal";
    world.Press(wantsLeft ? INGAMECTRL_CLASSIC::RIGHT : INGAMECTRL_CLASSIC::LEFT);
    EXPECT_EQ(world.SpriteOf("Keynote 1/Third"), wantsLeft ? "keynote_left_miss" : "keynote_right_miss");
    EXPECT_EQ(world.SpriteOf("BeatJudge1"), "decision_60");
    // The slot is closed by now, so even the right key changes nothing. Two of three keys leave
    // 2000 and the combo bonuses 0 + 38, hence 2038.
    world.PressRightKey(first, 2);
    EXPECT_EQ(loop.PlayerScore, 2038u);
    EXPECT_EQ(loop.m_Combo, 0u);

    // Either button hits a space.
    world.StepTo(4.99);
    world.Press(INGAMECTRL_CLASSIC::LEFT);
    world.StepTo(5.49);
    world.Press(INGAMECTRL_CLASSIC::RIGHT);
    using enum SPACE_JUDGE;
    // Slot 1 was never pressed and is marked as a miss when its time is over. The spaces were hit
    // 0.01 s before their beats at 5 and 5.5.
    EXPECT_THAT(marks.All(), ElementsAre(std::tuple(0, BEAT_60, false), std::tuple(1, BEAT_MISS, false),
                                         std::tuple(2, BEAT_100, false), std::tuple(3, BEAT_100, false)));
}

// Each mission has 4 * 3 = 12 presses, so the fever count reaches 60 with the fifth mission. The
// fever then covers the last two, the count stays at 60 during the sixth and is back at 0 in the
// last report.
TEST(ClassicLoop, AFeverDoublesTwoMissions) {
    ClassicBench world;
    WatchedLoop& loop = world.Start(Song(7, {3, 3, 3, 3}));
    // Without the total, each report carries the score of its own mission, which the sum below
    // needs.
    loop.m_rules.isTotalScore = false;
    Heard fever(EventHub::OnFeverTime);
    Dancer dancer(world.bench);
    dancer.DanceUntil([&] { return fever.Count() == 1; });
    EXPECT_EQ(loop.reports.size(), 5u);
    dancer.DanceFor(0.5);
    world.bench.Look("play/classic/fever_begins");
    dancer.DanceUntil([&] { return loop.PlayLength() > 44.6; });
    world.bench.SavePicture("screens/play/classic/fever");
    dancer.DanceUntil([&] { return loop.HasEnded(); });

    EXPECT_THAT(fever.All(), ElementsAre(std::tuple(true), std::tuple(false)));
    EXPECT_THAT(Reported(loop, &MissionReport::feverCount), ElementsAre(12, 24, 36, 48, 60, 60, 0));
    for (uint32_t mission = 0; mission < 7; ++mission) {
        uint32_t bonus = 0;
        // The division drops the remainder: a combo of 2 gives 2000 / 52 = 38. The combo runs
        // through all missions, so mission 1 adds the bonuses of 13 to 24.
        for (uint32_t c = mission * 12 + 1; c <= mission * 12 + 12; ++c) bonus += (2000 * c - 2000) / (c + 50);
        // Four slots of three keys are worth 4 * 3600 = 14400. The fever doubles that to 28800 but
        // leaves the combo bonus as it is, so the bonus stands outside the doubling.
        EXPECT_EQ(loop.reports[mission].score, (mission >= 5 ? 28800 : 14400) + bonus) << mission;
    }
}

TEST(ClassicLoop, FourKeysFitAPlaceAndAnEmptySlotBreaksTheCombo) {
    ClassicBench world;
    WatchedLoop& loop = world.Start({{4, -1, 1, 1}});
    world.StepTo(3);
    EXPECT_THAT(world.SpriteOf("Keynote 1/Fourth"), testing::EndsWith("_normal"));
    world.bench.SavePicture("screens/play/classic/four_keys");
    DanceToEnd(world);
    // 4000 + 224 for the four, then 2000 + 38. The empty slot counts as complete for the grade.
    EXPECT_THAT(loop.reports, ElementsAre(MissionReport{0, 6262, WOW, 6, 2}));
    // No press went wrong, yet the empty slot cut the combo to 4 and then 2, so the song does not
    // count as danced in one combo.
    EXPECT_EQ(Settings::GetInt("AllCombo_Classic"), 0);
}

TEST(ClassicLoop, DanceTimesAreNeitherPlayedNorNumbered) {
    ClassicBench world;
    WatchedLoop& loop = world.Start(Song(7, SINGLE_KEYS));
    loop.m_rules.danceTimeEvery = 2;
    Heard danceTime(EventHub::OnDanceTime);
    world.StepTo(20);
    EXPECT_EQ(world.SpriteOf("Keynote 1/First"), "");
    world.bench.Look("play/classic/dance_time");
    DanceToEnd(world);
    // All seven missions are danced and named by their position. Three of them give no report, and
    // the four that do are numbered without a gap.
    EXPECT_THAT(loop.danced, ElementsAre(0, 1, 2, 3, 4, 5, 6));
    EXPECT_THAT(Reported(loop, &MissionReport::mission), ElementsAre(1, 2, 3, 4));
    // The second one ends with the game.
    EXPECT_THAT(danceTime.All(),
                ElementsAre(std::tuple(true), std::tuple(false), std::tuple(true), std::tuple(false)));
}

TEST(ClassicLoop, ADroppedMissionLeavesNothingToTheNext) {
    ClassicBench world;
    WatchedLoop& loop = world.Start({{3, 3, 3, 3}, SINGLE_KEYS});
    Dancer dancer(world.bench);
    // A combo of 4 is one key into the second slot, so the mission is dropped while a slot stands
    // half filled.
    dancer.DanceUntil([&] { return loop.m_Combo == 4; });
    loop.DropMission();
    dancer.DanceUntil([&] { return loop.HasEnded(); });
    EXPECT_THAT(Reported(loop, &MissionReport::mission), ElementsAre(1));
    // The dropped mission adds no grade, and its open slot does not break the combo: 4 from before
    // and the 4 single keys of the next mission make 8.
    EXPECT_EQ(loop.Tally(), (PlayTally{{1, 0, 0, 0, 0}, 8}));
}

TEST(ClassicLoop, LuckyCoinsLeaveTheSharedDrawsAlone) {
    auto draw = [](int coins) {
        ClassicBench world;
        PlayerPrefsManager::SetLuckyCoinCount(coins);
        world.SetChart(TWO_MISSIONS);
        // The seed is set just before the loop is created, so both runs start their draws at the
        // same point. If hiding coins used the shared sequence, a drawn key or the number after it
        // would differ between 0 and 2 coins.
        Chance::SetSeed(4711);
        WatchedLoop& loop = world.Create();
        EXPECT_EQ(loop.m_Key[1][0].IsLuckyCoin, coins > 0);
        return std::pair(loop.m_Key[1][2].Key, Chance::Shared().Next());
    };
    EXPECT_EQ(draw(0), draw(2));
}

// ---- Pauses

struct PauseCase {
    // Both are in seconds: when the pause begins on the song's clock, and how long it lasts.
    double at, length;
    std::vector<MISSION_JUDGE> grades;
};
class ClassicPause : public testing::TestWithParam<PauseCase> {};

// A pause of 0.4 s at 4.2 loses just slot 0, leaving 18 of 24 for NORMAL. A longer one of 0.6 s at
// 1 costs the mission under way although its first beat is still to come. At 4.7 two slots are
// already hit, 12 of 24, which is BAD.
const PauseCase PAUSES[] = {
    {1, 0.4, {WOW, WOW, WOW, WOW}},       {4.2, 0.4, {NORMAL, WOW, WOW, WOW}},  // only the slot that passed is lost
    {1, 0.6, {MISS, WOW, WOW, WOW}},      {2.5, 2, {MISS, WOW, WOW, WOW}},     {4.7, 0.6, {BAD, WOW, WOW, WOW}},
    {6.5, 1, {WOW, WOW, WOW, WOW}},       {6.5, 2.3, {WOW, MISS, WOW, WOW}},  // the next one comes within a beat
    {4.2, 16.5, {MISS, MISS, MISS, WOW}}, {12.2, 30, {WOW, MISS, MISS, MISS}},
};

TEST_P(ClassicPause, CostsOnlyTheMissionsThatItCovers) {
    ClassicBench world;
    WatchedLoop& loop = world.Start(Song(4, SINGLE_KEYS));
    Dancer(world.bench).DanceUntil([&] { return loop.PlayLength() >= GetParam().at; });
    world.Pause(GetParam().length);
    // After a pause of more than half a second the music must have been moved to where the clock
    // now stands.
    if (GetParam().length > 0.5) EXPECT_NEAR(SoundManager::Inst()->PlayTime(), loop.PlayLength(), 0.025);
    world.StepTo(GetParam().at + GetParam().length + 0.02);
    DanceToEnd(world);
    EXPECT_EQ(Reported(loop, &MissionReport::judge), GetParam().grades);
    EXPECT_THAT(Reported(loop, &MissionReport::mission), ElementsAre(0, 1, 2, 3));
    // The clock runs on during the pause, so the song ends at 58 s however long the pause was.
    EXPECT_NEAR(loop.PlayLength(), 58, 0.02);
}
INSTANTIATE_TEST_SUITE_P(, ClassicPause, testing::ValuesIn(PAUSES));

TEST(ClassicLoop, APauseBeyondTheSongEndsItWithMisses) {
    ClassicBench world;
    WatchedLoop& loop = world.Start(Song(5, SINGLE_KEYS));
    Dancer(world.bench).DanceUntil([&] { return loop.PlayLength() >= 12.2; });
    world.Pause(60);
    world.bench.StepSeconds(1);
    loop.ForcedTermination();
    // The combo of 5 is the four keys of the first mission and the one at 12 s. The four missions
    // that the pause swallowed count as misses in the tally but give no reports.
    EXPECT_EQ(loop.Tally(), (PlayTally{{1, 0, 0, 0, 4}, 5}));
    EXPECT_EQ(loop.reports.size(), 1u);
    EXPECT_EQ(loop.endRequests, 1);
    EXPECT_EQ(Settings::GetInt("AllCombo_Classic"), 0);
    EXPECT_FALSE(SoundManager::Inst()->isPlaying());
    EXPECT_EQ(world.SpriteOf("Keynote 1/First"), "");

    // The end was already requested once, and terminating again added nothing. Of the two calls
    // here, just the one with true asks again.
    loop.ForcedEnd(false);
    EXPECT_EQ(loop.endRequests, 1);
    loop.ForcedEnd(true);
    EXPECT_EQ(loop.endRequests, 2);
}

// ---- The start

TEST(ClassicLoop, StartsTwoSecondsAfterTheAgreedTimeAndNeverAfterItsEnd) {
    for (bool endsFirst : {false, true}) {
        ClassicBench world;
        world.SetChart(TWO_MISSIONS);
        WatchedLoop& loop = world.Create();
        world.NameStart(3);
        // The agreed time is 3 s ahead and the start 2 s after it, so at 4.9 s nothing runs yet
        // and at 5.1 s it must.
        world.bench.StepSeconds(4.9);
        EXPECT_FALSE(loop.HasStarted());
        // An end that comes before the start has to cancel it, or the music would begin in a game
        // that is over.
        if (endsFirst) loop.ForcedTermination();
        world.bench.StepSeconds(0.2);
        EXPECT_EQ(loop.HasStarted(), !endsFirst);
        EXPECT_EQ(SoundManager::Inst()->isPlaying(), !endsFirst);
    }
}

TEST(ClassicLoop, WhoComesTooLateLosesTheLink) {
    for (double late : {0.9, 1.5}) {
        ClassicBench world;
        world.SetChart(TWO_MISSIONS);
        WatchedLoop& loop = world.Create();
        world.bench.StepSeconds(1);
        Heard link(EventHub::OnNetConnect);
        // A negative time names a start that has already passed. Being 0.9 s late still lets the
        // song start, while 1.5 s gives up and reports the connection once.
        world.NameStart(-late);
        world.bench.StepSeconds(3);
        EXPECT_EQ(loop.HasStarted(), late < 1);
        EXPECT_EQ(link.Count(), late > 1);
    }
}

TEST(ClassicLoop, WhatIsMissingEndsInAMessageAndWhatIsLateInAQuestion) {
    constexpr UITYPE MESSAGE = UITYPE::POPUP_OK, QUESTION = UITYPE::POPUP_YESORNO;
    const std::tuple<const char*, UITYPE, std::function<void(ClassicBench&)>> troubles[] = {
        {"a start in an hour", QUESTION, [](ClassicBench& world) { world.Create(), world.NameStart(3600); }},
        {"no chart", MESSAGE, [](ClassicBench& world) { Settings::SetInt("MusicID", 999), world.Create(); }},
        {"no song", MESSAGE,
         [](ClassicBench& world) {
             // The chart is still found under its key, but its ID now leads to no song, so this
             // trouble differs from the missing chart above.
             BinaryDataReader::dicKeynote_Classic.at(ClassicBench::SONG)->ID = 999;
             world.Create();
             world.NameStart(1);
         }},
        {"no end", QUESTION, [](ClassicBench& world) { world.Start(TWO_MISSIONS).ForcedTermination(); }},
    };
    for (const auto& [name, popup, cause] : troubles) {
        SCOPED_TRACE(name);
        ClassicBench world;
        cause(world);
        EXPECT_TRUE(world.bench.StepUntil([popup] { return UIManager::Inst()->IsShowing(popup); }, 125));
        // Behind the popup the loop must either never have started or have ended, so no song goes
        // on unseen.
        EXPECT_FALSE(world.loop->HasStarted() && !world.loop->HasEnded());
    }
}

}  // namespace
