/*
 * Checks bubble dancing by ear and by picture. One test compares the note times with the drum in
 * the mixed sound; the other dances through a chart with every kind of note, saves pictures at
 * chosen moments and looks for the mission's grade and the dance time on the screen.
 */
#include <gmock/gmock.h>

#include "bubble_bench.h"
#include "play/bubble/chart/key_note_info.h"
#include "support/dancer.h"
#include "support/drum_ear.h"

namespace {

TEST(BubbleBeat, TheFirstAndTheLastNoteFallOnTheMixedSoundsDrum) {
    DrumEar ear;
    BubbleBench world;
    // The first beats of the song's third and twenty-ninth bar.
    ChartFile chart{.bpm = 128, .notes = {{.step = 16, .mission = 1}, {.step = 224, .mission = 2}}};
    WatchedBubbleLoop& loop = world.Start(chart.Bytes());
    for (const KeyNoteRecord& note : KeyNoteInfo::Inst().GetKeyNoteBaseInfoList()) {
        while (loop.CurrentTime() < note->GetTime() + 0.28) ear.Step(world.bench);
        // The loop has already passed the note, so the difference is taken off the ear's clock:
        // with the note at 4 s, the loop at 4.3 s and the ear at 10 s, it was due at 9.7 s.
        double due = ear.Now() - (loop.CurrentTime() - note->GetTime());
        EXPECT_NEAR(ear.KickNear(due), due, 0.025);
    }
}

TEST(BubbleScreens, EveryKindOfNoteAndWhatStandsBetweenMissions) {
    BubbleBench world;
    BubbleBench::Notes notes = {
        SingleAt(4, {-400, -120}, 1), SingleAt(4.25, {-260, -30}),          LongAt(4.5, {-110, 60}, {300, -120}, 3),
        ChainAt(5.5, {370, 20}, 3),   WithShow(SingleAt(6.5, {300, -170})), SingleAt(16, {0, 0}, 2)};
    notes[2].bow = 0.3f;
    WatchedBubbleLoop& loop = world.Start(notes);
    Dancer dancer(world.bench);
    auto lookAt = [&](double time, const char* name) {
        // The times have to rise from call to call, since a moment already passed is pictured at
        // once.
        dancer.DanceUntil([&] { return loop.CurrentTime() >= time; });
        world.bench.SavePicture(fmt::format("screens/play/bubble/{}", name));
    };
    lookAt(1.7, "count_down");
    lookAt(4.17, "single");
    lookAt(4.93, "long");
    lookAt(5.55, "chain");
    lookAt(7.1, "grade");
    EXPECT_THAT(world.Shown("Mission_Judge"), testing::Contains("Mission_Judge_ALLCRAZY"));

    loop.EndShowTime();
    world.bench.Step();
    // Nothing may be left here, so that the one object counted below comes from StartShowTime.
    EXPECT_THAT(world.Shown("DanceTime"), testing::IsEmpty());
    loop.StartShowTime();
    world.bench.Look("play/bubble/dance_time");
    EXPECT_THAT(world.Shown("DanceTime"), testing::SizeIs(1));
    loop.EndShowTime();
    world.bench.StepSeconds(0.6);
    EXPECT_THAT(world.Shown("DanceTime"), testing::IsEmpty());
}

}  // namespace
