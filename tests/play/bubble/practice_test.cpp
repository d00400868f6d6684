/*
 * Plays the beginner's bubble exercises on a bench and checks their grades, their end and their
 * clock. The fixture hooks into the note field, so that judged and missed notes are counted by
 * grade in one map, while the player's end callback raises a counter. A test starts a run, steps
 * until that counter rises and compares the map with the note total of the chart that the run has
 * loaded.
 */
#include <gmock/gmock.h>

#include "bubble_bench.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "lobby/tutorial/tutorial_bubble_manager.h"
#include "lobby/tutorial/tutorial_mode.h"
#include "platform/audio/audio_source.h"
#include "platform/device/files.h"
#include "platform/stage/particle_system.h"
#include "play/bubble/chart/key_note_info.h"
#include "play/bubble/notes/note_field.h"
#include "support/dancer.h"
#include "support/this_test.h"

namespace {

class BubblePractice : public testing::Test, public BubbleBench {
protected:
    BubblePractice() {
        Load({UITYPE::TUTORIAL_BUBBLE_UI, UITYPE::ICE_EFFECT1});
        player = bench.Get<TutorialBubbleManager>("TUTORIAL_BUBBLE_UI");
        player->Init(Scene::Create("Sound").Add<AudioSource>(), bench.Get<ParticleSystem>("Single Effect"),
                     bench.Get<ParticleSystem>("Drag Effect"), {ThisTest(), [this] { ++ends; }});
        NoteField& field = bench.Get<NoteField>("Field");
        field.Judged = {ThisTest(), [this](InGame_KeyNote&, const Judgement& it) { ++grades[it.grade]; }};
        field.Missed = {ThisTest(), [this](InGame_KeyNote&) { ++grades[eInGameJudgeType::Miss]; }};
    }

    Ref<TutorialBubbleManager> player;
    std::map<eInGameJudgeType, uint32_t> grades;
    int ends = 0;
};

TEST_F(BubblePractice, ALateBeginnerGetsTheBestGradeInAllThreeRuns) {
    Dancer dancer(bench, {.error = 0.13});
    for (auto play : {&TutorialBubbleManager::PlaySingleNote, &TutorialBubbleManager::PlayDoubleNote,
                      &TutorialBubbleManager::PlayLongNote}) {
        // The runs share one player and one set of counters. With the old count of ends, the next
        // DanceUntil would stop at once.
        grades.clear();
        ends = 0;
        (*player.*play)(eTutorialMode::BUBBLE);
        EXPECT_EQ(player->Round().first, 1);
        dancer.DanceUntil([&] { return ends > 0; });
        EXPECT_NEAR(player->CurrentTime(), 26, 0.05);
        // The map may hold no other key, so a single Miss fails this even when the Crazy count is
        // right.
        EXPECT_THAT(grades, testing::ElementsAre(
                                testing::Pair(eInGameJudgeType::Crazy, KeyNoteInfo::Inst().GetTotalNotesCount())));
    }
}

TEST_F(BubblePractice, APauseSkipsNothing) {
    player->PlaySingleNote(eTutorialMode::BUBBLE);
    // The first note is at 4.8 s, and a block lasts 2.4 s.
    bench.StepUntil([&] { return !Shown("3").empty(); });
    EXPECT_NEAR(player->CurrentTime(), 1.7, 0.02);
    // A run lasts about 26 s, so a clock that counted this pause would pass all the notes.
    Pause(60);
    Dancer(bench).DanceUntil([&] { return ends > 0; });
    EXPECT_EQ(grades[eInGameJudgeType::Crazy], KeyNoteInfo::Inst().GetTotalNotesCount());
}

TEST_F(BubblePractice, WithoutItsChartARunEndsAtOnce) {
    std::string builtin = Files::BuiltinFolder();
    Files::SetBuiltinFolder(bench.Folder().File("nothing"));
    player->PlayLongNote(eTutorialMode::BUBBLE);
    // The folder is a global setting: put it back, or later tests look for their files in the
    // wrong place.
    Files::SetBuiltinFolder(builtin);
    bench.Step(2);
    EXPECT_EQ(ends, 1);
}

}  // namespace
