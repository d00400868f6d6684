/*
 * Plays whole charts through a WatchedBubbleLoop and compares what it reports, shows and counts
 * with values worked out from the notes. A BubbleBench starts the loop and moves the clock; a
 * Dancer plays the notes, with errors where a test asks for them, while tests about particular
 * touches press for themselves. Many tests share TWO_MISSIONS and its two perfect reports. Some
 * times recur: a count-down begins 2.7 s before a mission's first note, and a mission is reported
 * 0.3 s after its last judgement is due.
 */
#include <gmock/gmock.h>

#include "app/player_prefs_manager.h"
#include "avatar/model/player_info.h"
#include "bubble_bench.h"
#include "core/sound/sound_manager.h"
#include "events/event_hub.h"
#include "platform/stage/particle_system.h"
#include "play/bubble/display/combo_manager.h"
#include "play/bubble/notes/key_note.h"
#include "play/bubble/notes/key_note_path.h"
#include "support/dancer.h"
#include "support/heard.h"

namespace {

using testing::ElementsAre;
using testing::FloatNear;
using testing::IsEmpty;

// Six judgements, a dance time, and five more. The count-downs begin at 1.3 s and 13.3 s.
const BubbleBench::Notes TWO_MISSIONS = {
    SingleAt(4, {-300, 0}, 1), SingleAt(4.5, {-100, 0}),     WithShow(LongAt(5, {100, 0}, {300, -100}, 3)),
    SingleAt(16, {0, 100}, 2), ChainAt(16.5, {200, 100}, 3), SingleAt(17.5, {200, -100})};

MissionReport ReportOf(uint32_t mission, uint32_t score, MISSION_JUDGE judge, uint32_t combo) {
    return {mission, score, judge, 0, combo};
}

// The combo bonuses from 1 to 6 are 0, 28, 56, 83, 109, 133, and on to 11 they are 157, 181, 203, 225, 245.
const MissionReport PERFECT_FIRST = ReportOf(1, 3 * 1400 + 3 * 700 + 409 + 1874, MISSION_JUDGE::ALL_CRAZY, 6);
// Scores run on from mission to mission: 8583 is the first report's 4200 + 2100 + 409 + 1874. The
// last number of each sum is the mission bonus, which goes by the mission's own hits and not by
// the running combo, so 5 hits here earn 1799, less than the 1874 for 6.
const MissionReport PERFECT_SECOND = ReportOf(2, 8583 + 5 * 1400 + 1011 + 1799, MISSION_JUDGE::ALL_CRAZY, 11);

InGame_KeyNote& NoteAt(glm::vec2 place) {
    for (Ref<InGame_KeyNote> note : Scene::FindAll<InGame_KeyNote>())
        if (glm::vec2(note->GetPosition()) == place) return *note;
    throw Error("no note is shown there");
}

TEST(BubbleLoop, APerfectSong) {
    BubbleBench world;
    Heard cheers(EventHub::OnJudge_Wow);
    WatchedBubbleLoop& loop = world.Start(TWO_MISSIONS);
    Dancer dancer(world.bench);
    dancer.DanceUntil([&] { return loop.IsDanceTime(); });
    EXPECT_NEAR(loop.CurrentTime(), 5.75, 0.02);
    dancer.DanceUntil([&] { return !loop.IsDanceTime(); });
    EXPECT_NEAR(loop.CurrentTime(), 13.3, 0.02);
    dancer.DanceUntil([&] { return loop.HasEnded(); });

    EXPECT_NEAR(loop.CurrentTime(), 58, 0.05);
    EXPECT_THAT(loop.reports, ElementsAre(PERFECT_FIRST, PERFECT_SECOND));
    EXPECT_THAT(loop.reportTimes, ElementsAre(FloatNear(6.05, 0.02), FloatNear(17.8, 0.02)));
    // The length announced is 8.25 s, up to 14 s, although the loop leaves the dance time at 13.3
    // s, when the count-down begins.
    EXPECT_THAT(loop.danceTimes, ElementsAre(FloatNear(16 - 2 - 5.75, 0.02)));
    EXPECT_THAT(loop.lightsOn, ElementsAre(FloatNear(0.3, 0.02), FloatNear(12.3, 0.02)));
    EXPECT_EQ(loop.Tally(), (PlayTally{{11, 0, 0, 0, 0}, 11}));
    EXPECT_EQ(cheers.Count(), 2);
    EXPECT_EQ(std::tuple(loop.intros, loop.lastBeats, loop.endRequests), std::tuple(1, 1, 1));
}

TEST(BubbleLoop, ASloppySongAndOneThatIsNotPlayed) {
    {
        BubbleBench world;
        WatchedBubbleLoop& loop = world.Start(TWO_MISSIONS);
        // One error for each note, not for each hit: the 0.06 of the long note makes its three
        // ticks Wow as well. The last note, without a value, is left untouched.
        std::vector<std::optional<double>> errors = {0.06, -0.15, 0.06, 0.25, -0.06, std::nullopt};
        Dancer(world.bench, {.errorOf = [&](int note) { return errors.at(note); }}).DanceFor(21);
        // A Wow is worth 800, a Cool 400 and a drag tick of a Wow 400; 409 are the combo bonuses
        // up to 6. In the second mission the Bad of 200 breaks the combo, so the chain starts
        // again with 0 + 28 + 56 = 84, and COOL adds no bonus.
        uint32_t first = 800 + 400 + 800 + 3 * 400 + 409 + 311;
        EXPECT_THAT(loop.reports, ElementsAre(ReportOf(1, first, MISSION_JUDGE::ALL_COMBO, 6),
                                              ReportOf(2, first + 200 + 3 * 800 + 84, MISSION_JUDGE::COOL, 0)));
        EXPECT_EQ(loop.Tally(), (PlayTally{{0, 8, 1, 1, 1}, 6}));
    }
    BubbleBench world;
    WatchedBubbleLoop& loop = world.Start(TWO_MISSIONS);
    world.StepTo(19);
    EXPECT_THAT(loop.reports,
                ElementsAre(ReportOf(1, 0, MISSION_JUDGE::MISS, 0), ReportOf(2, 0, MISSION_JUDGE::MISS, 0)));
    // A note that is never touched is one miss however many ticks or taps it has, so 6 and not 11.
    EXPECT_EQ(loop.Tally(), (PlayTally{{0, 0, 0, 0, 6}, 0}));
    EXPECT_EQ(loop.danceTimes.size(), 1u);
    EXPECT_THAT(world.Shown("Key_"), IsEmpty());
}

TEST(BubbleLoop, IsAsFairOnSlowLateAndOddDevices) {
    struct Device {
        Bench::Options screen;
        int framesPerSecond, soundDelay;
    };
    for (Device device : {Device{{}, 20, 0}, {{}, 60, 25}, {{1024, 768}, 60, 0}, {{1600, 720}, 60, -10}}) {
        BubbleBench world(device.screen);
        world.SetSoundDelay(device.soundDelay);
        WatchedBubbleLoop& loop = world.Start(TWO_MISSIONS);
        Dancer(world.bench, {.framesPerSecond = device.framesPerSecond}).DanceFor(21);
        EXPECT_THAT(loop.reports, ElementsAre(PERFECT_FIRST, PERFECT_SECOND));
        // A delay of 25 hundredths moves the report to 6.30 s. The tolerance leaves room for a
        // frame of 0.05 s, the longest here.
        EXPECT_NEAR(loop.reportTimes.at(0), 6.05 + device.soundDelay / 100.0, 0.06);
    }
}

TEST(BubbleLoop, QuickHandsDontBringForwardTheDanceTimeAfterAChain) {
    BubbleBench world;
    WatchedBubbleLoop& loop = world.Start({WithShow(ChainAt(4, {0, 0}, 3, 1)), SingleAt(16, {0, 0}, 2)});
    for (double time : {4., 4.1, 4.2}) world.TapAt(time, {0, 0});
    EXPECT_EQ(loop.Tally().grades[0] + loop.Tally().grades[1], 3u);
    world.bench.StepUntil([&] { return loop.IsDanceTime(); });
    // All three taps are done by about 4.2 s, but the third belongs to 4.5 s and could be made
    // until 4.8 s.
    EXPECT_NEAR(loop.CurrentTime(), 4 + 2 * 0.25 + 0.3, 0.02) << "when its third tap would be missed";
}

TEST(BubbleLoop, ALongNoteFollowsItsOwnFingerWhileAnotherRests) {
    BubbleBench world;
    WatchedBubbleLoop& loop = world.Start({LongAt(4, {200, 0}, {200, 0}, 4, 1), LongAt(6, {-200, 0}, {-200, 0}, 4)});
    world.StepTo(3.5);
    world.bench.Press(world.Pixel({-600, -300}), 0);
    world.StepTo(4);
    world.bench.Press(world.Pixel({200, 0}), 1);
    world.StepTo(5.2);
    EXPECT_EQ(loop.Tally().grades[0], 5u);

    world.bench.Release(world.Pixel({200, 0}), 1);
    world.StepTo(6);
    world.bench.Press(world.Pixel({-200, 0}), 1);
    world.StepTo(6.3);
    world.bench.Move(world.Pixel({10, 0}), 1);  // 310 units from the head at its second tick
    world.StepTo(6.6);
    // The press at 6 s and the tick at 6.25 s add 2 to the 5. At 6.5 s the head is halfway, at
    // -300, and the finger at 10, so the rest of the note is lost as one miss.
    EXPECT_EQ(loop.Tally(), (PlayTally{{7, 0, 0, 0, 1}, 7}));
    EXPECT_THAT(world.Shown("Key_Path"), ElementsAre("Key_PathMiss"));
    world.bench.Look("play/bubble/missed");
}

TEST(BubbleLoop, ShowsANoteAsItComesAndAnswersInTheSameFrame) {
    BubbleBench world;
    world.Start({SingleAt(4, {0, 0}, 1), SingleAt(4.25, {200, 0}), SingleAt(4.5, {230, 30}), SingleAt(9, {0, 0}, 2)});
    world.StepTo(3.3);
    EXPECT_THAT(world.Shown("Key_"), IsEmpty());
    world.TapAt(3.63 - 1 / 60.0, {0, 0});  // too early to count
    InGame_KeyNote& first = NoteAt({0, 0});
    EXPECT_NEAR(first.Ring->Sprite->Width(), 222, 2);
    EXPECT_NEAR(first.Arrow->Object().LocalEuler().z, 270, 0.01);
    EXPECT_EQ(first.Judge->Sprite->Depth(), 24);
    EXPECT_EQ(first.Arrow->Sprite->Depth(), 19);

    world.StepTo(4);
    EXPECT_EQ(first.Ring->Sprite->Width(), 135);
    EXPECT_EQ(world.Shown("Key_Arrow").size(), 1u);  // the second is too near its next, and the third is the last
    world.bench.Press(world.Pixel({0, 0}));
    EXPECT_THAT(world.Shown("Key_Judge"), ElementsAre("Key_Judge_CRAZY"));
    EXPECT_EQ(world.Shown("Key_Single_Base").size(), 2u);
    EXPECT_FALSE(world.bench.Get<ParticleSystem>("Single Effect").Particles().empty());
    world.bench.Release(world.Pixel({0, 0}));

    // Where two overlap, the earlier one takes the touch.
    PlayerInfo::Inst()->m_OnEffect = false;
    world.bench.Get<ParticleSystem>("Single Effect").Clear();
    // The place is 7 units from the third note and 35 from the second. The third would be 0.25 s
    // early and no Crazy, so the second Crazy of the combo tells which note was hit.
    world.TapAt(4.25, {225, 25});
    world.bench.Step(3);
    EXPECT_THAT(world.Shown("Key_Combo"), ElementsAre("Key_Combo_CRAZY02"));
    EXPECT_TRUE(world.bench.Get<ParticleSystem>("Single Effect").Particles().empty());
}

TEST(BubbleLoop, CountsDownToEachMission) {
    BubbleBench world;
    WatchedBubbleLoop& loop = world.Start(TWO_MISSIONS);
    std::string seen;
    for (double time : {1.2, 1.5, 2.0, 2.5, 3.0, 3.5, 13.5, 14.0, 14.5, 15.0, 15.5}) {
        world.StepTo(time);
        // Takes the last character of the sprite's name. One second before the note the first
        // count-down is at 0, but the later one is at 1.
        seen += world.Shown("Ready").empty() ? '-' : world.Shown("Ready")[0].back();
        EXPECT_EQ(loop.IsPlayingKeynote(), time == 3.5 || time == 15.5) << time;
    }
    EXPECT_EQ(seen, "-3210-4321-");
}

TEST(BubbleLoop, ReportsEveryFiveSecondsOfALongMission) {
    // The mission begins at 3.3 s, so reports fall due at 8.3, 13.3 and 18.3 s, but none shortly
    // before the last note. With a span of 8 that note is at 12 s, 3.7 s after the first would be
    // due, and none comes; 0.25 s more is enough. With a span of 20 the one due at 23.3 s is left
    // out, as the note is at 24 s.
    for (auto [span, reports] : {std::pair(8.0, 0u), {8.25, 1u}, {20.0, 3u}}) {
        BubbleBench world;
        WatchedBubbleLoop& loop = world.Start({SingleAt(4, {0, 0}, 1), SingleAt(4 + span, {200, 0})});
        world.TapAt(4, {0, 0});
        world.StepTo(30);
        ASSERT_EQ(loop.reports.size(), reports + 1);
        for (size_t i = 0; i < reports; ++i) {
            // A report on the way carries mission 0 and MISS, whatever was hit so far.
            EXPECT_EQ(loop.reports[i], ReportOf(0, 1400, MISSION_JUDGE::MISS, 1));
            EXPECT_NEAR(loop.reportTimes[i], 3.3 + 5.0 * double(i + 1), 0.1);
        }
    }
}

TEST(BubbleLoop, AfterAShortPauseALongNoteHasItsWholePath) {
    BubbleBench world;
    WatchedBubbleLoop& loop = world.Start(TWO_MISSIONS);
    Dancer dancer(world.bench);
    dancer.DanceUntil([&] { return loop.CurrentTime() > 4.7; });
    world.Pause(0.02);
    dancer.DanceUntil([&] { return loop.CurrentTime() > 5.2; });
    Ribbon& band = NoteAt({100, 0}).Path->Band();
    // The head travels for three ticks, 0.75 s, so at 5.2 s the first 0.2 / 0.75 of the band is
    // used up. The pause must not cut off its far end.
    EXPECT_NEAR(band.First(), band.QuadCount() * 0.2 / 0.75, 1.5);
    EXPECT_EQ(band.End(), band.QuadCount());
    dancer.DanceFor(2);
    EXPECT_THAT(loop.reports, ElementsAre(PERFECT_FIRST));
}

TEST(BubbleLoop, APauseCostsOnlyTheNotesThatFellIntoIt) {
    struct Case {
        double from, seconds;
        std::vector<MISSION_JUDGE> grades;
        uint32_t misses;
    };
    using enum MISSION_JUDGE;
    // A note whose time lies in the gap is a miss even within 0.3 s of it: from 3.5 s to 4.2 s the
    // note at 4 s is lost. From 4.2 s to 10.2 s the first mission loses its last two notes and,
    // ending inside the pause, isn't reported at all. A pause of 100 s outlasts the song, so the
    // second mission's three notes are missed without a report.
    for (const Case& one : std::vector<Case>{{-1.5, 0.5, {ALL_CRAZY, ALL_CRAZY}, 0},  // within the lead-in
                                             {-1, 3, {ALL_CRAZY, ALL_CRAZY}, 0},      // from there into a count-down
                                             {2, 0.3, {ALL_CRAZY, ALL_CRAZY}, 0},
                                             {3.5, 0.7, {COOL, ALL_CRAZY}, 1},
                                             {4.2, 6, {ALL_CRAZY}, 2},
                                             {8, 6, {ALL_CRAZY, ALL_CRAZY}, 0},  // out of the dance time
                                             {8, 8.1, {ALL_CRAZY, COOL}, 1},
                                             {17.1, 0.2, {ALL_CRAZY, ALL_CRAZY}, 0},  // the last note is shown
                                             {8, 100, {ALL_CRAZY}, 3}}) {
        SCOPED_TRACE(fmt::format("{} s from {}", one.seconds, one.from));
        BubbleBench world;
        WatchedBubbleLoop& loop = world.Start(TWO_MISSIONS);
        Dancer dancer(world.bench);
        dancer.DanceUntil([&] { return loop.CurrentTime() >= one.from; });
        world.Pause(one.seconds);
        dancer.DanceUntil([&] { return loop.CurrentTime() > 19 && loop.HasStarted(); });
        dancer.Step();
        EXPECT_EQ(loop.endRequests, one.seconds > 58);
        if (!loop.HasEnded()) EXPECT_NEAR(SoundManager::Inst()->PlayTime(), loop.CurrentTime(), 0.025);
        std::vector<MISSION_JUDGE> grades;
        for (const MissionReport& report : loop.reports) grades.push_back(report.judge);
        EXPECT_EQ(grades, one.grades);
        EXPECT_EQ(loop.Tally().grades[4], one.misses);
    }
}

TEST(BubbleLoop, AfterAPauseIntoAMissionsLastNoteTheStageIsLitForIt) {
    BubbleBench world;
    WatchedBubbleLoop& loop =
        world.Start({WithShow(SingleAt(4, {0, 0}, 1)), SingleAt(16, {0, 0}, 2), SingleAt(28, {0, 0}, 3)});
    Dancer dancer(world.bench);
    dancer.DanceUntil([&] { return loop.CurrentTime() > 8; });
    // The light for the second mission was due at 12.3 s, inside the pause, so it comes as soon as
    // play goes on at 8 + 7.6 = 15.6 s.
    world.Pause(7.6);
    EXPECT_THAT(loop.lightsOn, ElementsAre(FloatNear(0.3, 0.02), FloatNear(15.6, 0.05)));
}

TEST(BubbleLoop, APauseOverTheSongsLastNoteKeepsThePointsBeforeIt) {
    BubbleBench world;
    WatchedBubbleLoop& loop = world.Start(TWO_MISSIONS);
    Dancer dancer(world.bench);
    dancer.DanceUntil([&] { return loop.CurrentTime() > 17.1; });
    world.Pause(2);
    dancer.DanceFor(1);
    ASSERT_EQ(loop.reports.size(), 2u);
    // The song's last mission is reported although its end fell into the pause: four Crazy hits
    // with the combo bonuses for 7 to 10. The fifth is missing, which makes it COOL, without a
    // mission bonus.
    EXPECT_EQ(loop.reports[1].score, PERFECT_FIRST.score + 4 * 1400 + 157 + 181 + 203 + 225);
    EXPECT_EQ(loop.reports[1].judge, MISSION_JUDGE::COOL);
    EXPECT_EQ(loop.lastBeats, 1);
}

TEST(BubbleLoop, NothingFollowsAForcedEndButItsRequest) {
    BubbleBench world;
    WatchedBubbleLoop& loop = world.Start(TWO_MISSIONS);
    Dancer dancer(world.bench);
    dancer.DanceUntil([&] { return loop.CurrentTime() > 5.1; });
    loop.ForcedEnd(false);
    dancer.DanceFor(15);
    EXPECT_THAT(world.Shown("Key_"), IsEmpty());
    EXPECT_FALSE(SoundManager::Inst()->isPlaying());
    EXPECT_FALSE(world.bench.Get<ParticleSystem>("Drag Effect").IsAlive());
    EXPECT_THAT(loop.reports, IsEmpty());
    // Two single notes and the press of the long one were hit. The three misses are the notes of
    // the second mission; the ticks that the long note still had to come add none.
    EXPECT_EQ(loop.Tally(), (PlayTally{{3, 0, 0, 0, 3}, 3}));
    EXPECT_EQ(loop.endRequests, 0);
    loop.AllStopBubbleMode();
    // A second stop must not ask again, while ForcedEnd(true) sends a request of its own.
    loop.AllStopBubbleMode();
    EXPECT_EQ(loop.endRequests, 1);
    loop.ForcedEnd(true);
    EXPECT_EQ(loop.endRequests, 2);
}

TEST(BubbleLoop, AModeSaysWhoPlaysAndHowItIsReported) {
    BubbleBench world;
    WatchedBubbleLoop& loop =
        world.Start({SingleAt(4, {0, 0}, 1), WithShow(ChainAt(8, {0, 0}, 3, 2)), SingleAt(13, {0, 0}, 3)});
    loop.roles[2] = MissionRole::Watches;
    loop.m_rules.isTotalScore = false;
    loop.m_rules.missionGradeShown = MissionGradeShown::Never;
    Dancer dancer(world.bench);
    for (double time : {4.5, 6.0, 7.9, 9.0}) {
        // In turn: after the first mission's report, in the count-down to the watched one, just
        // before its chain, and in the dance time after it.
        dancer.DanceUntil([&] { return loop.CurrentTime() > time; });
        for (const char* sprite : {"Mission_Judge", "Ready", "Key_Double"}) EXPECT_THAT(world.Shown(sprite), IsEmpty());
    }
    EXPECT_THAT(loop.watched, ElementsAre(2));
    EXPECT_TRUE(loop.IsDanceTime());
    EXPECT_FALSE(loop.IsPlayingKeynote());
    dancer.DanceFor(5);
    // With isTotalScore off a report holds only its own mission's points, so the later one lacks
    // the 2762 of the first. The combo runs on across the watched mission: 1428 has the 28 for a
    // second hit.
    EXPECT_THAT(loop.reports, ElementsAre(ReportOf(1, 1400 + 1362, MISSION_JUDGE::ALL_CRAZY, 1),
                                          ReportOf(3, 1428 + 1362, MISSION_JUDGE::ALL_CRAZY, 2)));
    EXPECT_EQ(loop.Tally().grades[4], 0u);
}

TEST(BubbleLoop, ALuckyNoteGivesItsCoinForACrazyOnly) {
    BubbleBench world;
    Heard coins(EventHub::OnLuckyCoin);
    PlayerPrefsManager::SetLuckyCoinCount(2);
    world.Start({SingleAt(4, {0, 0}, 1), SingleAt(4.5, {200, 0})});
    // 0.05 s late is a Wow, which earns no coin although the note is lucky.
    world.TapAt(4.05, {0, 0});
    EXPECT_THAT(world.Shown("Key_Lucky"), ElementsAre("Key_Lucky_Base"));
    EXPECT_EQ(coins.Count(), 0);
    world.TapAt(4.5, {200, 0});
    EXPECT_EQ(coins.Count(), 1);
}

TEST(BubbleLoop, TheComboCountsOnWhereItsDigitsEnd) {
    BubbleBench world;
    world.Start(TWO_MISSIONS);
    auto countTo = [&](uint32_t combo) {
        while (ComboManager::Inst()->GetCombo() < combo)
            ComboManager::Inst()->Count(eInGameJudgeType::Wow, 0, 0, false, world.loop->Object());
        world.bench.Step(3);
        return world.Shown("Key_Combo");
    };
    EXPECT_THAT(countTo(12), ElementsAre("Key_Combo_WOW01", "Key_Combo_WOW02"));
    EXPECT_EQ(world.bench.Find("Number/Tens").LocalPosition().x, -18);
    // The display has three digits, so it stays at 999 while the combo is 1001.
    EXPECT_THAT(countTo(1001), ElementsAre("Key_Combo_WOW09", "Key_Combo_WOW09", "Key_Combo_WOW09"));
}

TEST(BubbleLoop, HiddenNotesTakeNoTouch) {
    BubbleBench world;
    WatchedBubbleLoop& loop = world.Start(TWO_MISSIONS);
    glm::vec2 first = world.Pixel({-300, 0});
    EventHub::HideKeynote(true);
    world.StepTo(4);
    world.bench.Touch(first);
    EventHub::HideKeynote(false);
    world.TapAt(4.5, {-100, 0});
    // The touch at 4 s on the hidden note left no grade here, so the one hit is the tap at 4.5 s.
    EXPECT_EQ(loop.Tally().grades[0] + loop.Tally().grades[1], 1u);
}

}  // namespace
