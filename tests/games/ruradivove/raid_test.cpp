#include <gtest/gtest.h>

#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "games/ruradivove/frame/keynote_data.h"
#include "games/ruradivove/lane/lane_keynote_controller.h"
#include "games/ruradivove/raid/boss_controller.h"
#include "games/ruradivove/raid/portrait_ui_controller.h"
#include "games/ruradivove/raid/team_display.h"
#include "games/ruradivove/sound/rura_divove_sound_manager.h"
#include "platform/stage/light.h"
#include "platform/template/templates.h"
#include "support/run_bench.h"

namespace {

class RunnerRaid : public testing::Test {
protected:
    static PortraitUIController& Hud() { return *Scene::FindFirst<PortraitUIController>(); }
    static BossController& Boss() { return *Scene::FindFirst<BossController>(); }
    static int Health() { return Thumbs::Game()->User->CurrentHealthPoint; }

    RunBench world{UITYPE::BEAT_RUNNER_INGAME_PORTRAIT};
    Bench& bench = world.bench;
};

TEST_F(RunnerRaid, APerfectRunBeatsTheBossAndLeavesNothing) {
    ASSERT_TRUE(world.Open());
    size_t lights = Lighting::LightMaps().size();
    EXPECT_EQ(lights, 1u);
    std::vector<LaneNote> notes = Thumbs::Judge().Chart().notes;
    JudgeCounts counts;
    int boss = 0;
    ASSERT_TRUE(world.thumbs.Play(Thumbs::Perfect, [&] {
        if (!Thumbs::Game()) return true;
        counts = Hud().Counts();
        boss = Boss().Health();
        EXPECT_EQ(Health(), 100);
        return false;
    }));
    int ticks = 0;
    for (const LaneNote& note : notes) ticks += note.length;
    EXPECT_EQ(counts.crazy, ticks);
    EXPECT_EQ(boss, 0);
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::BEAT_RUNNER_INGAME_PORTRAIT));
    EXPECT_FALSE(UIManager::Inst()->IsPopupOpen());
    EXPECT_TRUE(Lighting::LightMaps().empty());
}

TEST_F(RunnerRaid, WhoFallsBeginsAnew) {
    ASSERT_TRUE(world.Open());
    world.thumbs.Play(Thumbs::Perfect, [] { return Hud().Score() > 2000; });
    EXPECT_LT(Boss().Health(), 10000);
    bench.Look("games/ruradivove/raid");
    ASSERT_TRUE(bench.StepUntil([] { return Health() <= 20; }, 60));
    bench.Look("games/ruradivove/raid_hurt");
    ASSERT_TRUE(bench.StepUntil([] { return !Thumbs::Game()->IsPlaying; }, 20));
    bench.StepSeconds(4);
    bench.SavePicture("screens/games/ruradivove/raid_again");
    ASSERT_TRUE(bench.StepUntil([] { return Thumbs::Game()->IsPlaying; }, 20));
    EXPECT_LT(Thumbs::Game()->CurrentMusicTime(), 0.1f);
    EXPECT_EQ(Health(), 100);
    EXPECT_EQ(Boss().Health(), 10000);
    EXPECT_EQ(Hud().Score(), 0);
    bench.Touch("Hud/Game/Exit");
    bench.Step(5);
    bench.Touch("Popup_YesOrNo/Yes");
    bench.Step(2);
    EXPECT_FALSE(Thumbs::Game());
}

// The first touch near a note judges it, also one of the wrong button.
TEST_F(RunnerRaid, AJudgementWaitsForTheRightButtonAndNoLonger) {
    ASSERT_TRUE(world.Open());
    const std::vector<LaneNote> notes = Thumbs::Judge().Chart().notes;
    size_t first = 0;
    while (notes[first].lane != Lane::Right || notes[first + 1].lane == Lane::Both ||
           notes[first + 1].time - notes[first].time < 0.5f)
        ++first;
    ASSERT_LT(first, notes.size() - 1);
    auto played = [&](size_t note) { return note < first ? Thumbs::Perfect(note) : std::nullopt; };
    world.thumbs.Play(played, [&] { return Thumbs::Game()->CurrentMusicTime() > notes[first].time - 0.26f; });
    JudgeCounts before = Hud().Counts();
    world.thumbs.Tap(Lane::Left);
    world.thumbs.WaitFor(notes[first].time - 0.1f);
    world.thumbs.Tap(Lane::Right);
    bench.Step(2);
    EXPECT_EQ(Hud().Counts().bad, before.bad + 1);
    world.thumbs.WaitFor(notes[first + 1].time - 0.03f);
    world.thumbs.Tap(notes[first + 1].lane);
    bench.Step(2);
    EXPECT_EQ(Hud().Counts().bad, before.bad + 1);
    EXPECT_EQ(Hud().Counts().Hits(), before.Hits() + 2);
}

TEST_F(RunnerRaid, ALongNoteTakesBothButtonsToItsEnd) {
    ASSERT_TRUE(world.Open());
    const LaneChart& chart = Thumbs::Judge().Chart();
    const std::vector<LaneNote> notes = chart.notes;
    auto isLong = [](const LaneNote& note) { return note.length > 3; };
    size_t held = size_t(std::ranges::find_if(notes, isLong) - notes.begin());
    ASSERT_LT(held, notes.size());
    auto played = [&](size_t note) { return note < held ? Thumbs::Perfect(note) : std::nullopt; };
    world.thumbs.Play(played, [&] { return Thumbs::Game()->CurrentMusicTime() > notes[held].time - 0.06f; });
    JudgeCounts before = Hud().Counts();
    int boss = Boss().Health();
    world.thumbs.Press(Lane::Left, true);
    EXPECT_EQ(Boss().Health(), boss) << "one of them is not enough";
    world.thumbs.Press(Lane::Right, true);
    bench.Step();
    EXPECT_EQ(Hud().Counts().wow, before.wow + 1) << "the first touch has judged it";
    EXPECT_LT(Boss().Health(), boss);
    bench.StepSeconds(chart.beatTime * 1.5);
    EXPECT_EQ(Hud().Counts().wow, before.wow + 2) << "and a beat";
    EXPECT_EQ(Health(), 100);
    world.thumbs.Press(Lane::Left, false);
    bench.Step(2);
    EXPECT_EQ(Health(), 90);
    world.thumbs.Press(Lane::Right, false);
    bench.StepSeconds(chart.beatTime);
    EXPECT_EQ(Hud().Counts().wow, before.wow + 2);
    EXPECT_EQ(Health(), 90) << "it is over";
}

TEST_F(RunnerRaid, TheCorridorHasNoEnd) {
    Templates::AddText("corridor", R"({"name": "Corridor", "components": [{"type": "PortraitSceneCamera",
        "CamTransform": "Camera", "SceneTransforms": ["Part0", "Part1", "Part2", "Part3"], "UnitPerSecond": 10, "SceneDistance": 50}],
        "children": [{"name": "Camera"}, {"name": "Part", "repeat": 4, "step": [0, 0, 50]}]})");
    SceneObject& corridor = *Templates::Create("corridor");
    auto first = [&] { return corridor.FindChild("Part0")->LocalPosition().z; };
    bench.StepSeconds(4.9);
    EXPECT_EQ(first(), 0);
    bench.StepSeconds(0.2);
    EXPECT_EQ(first(), 200);
    world.Pause(60);
    bench.Step();
    EXPECT_EQ(first(), 800) << "the device has slept for several rounds";
}

TEST_F(RunnerRaid, TheSongGoesOnWhileTheDeviceSleeps) {
    ASSERT_TRUE(world.Open());
    world.Pause(20);
    bench.Step();
    float now = Thumbs::Game()->CurrentMusicTime();
    EXPECT_GT(now, 20);
    EXPECT_NEAR(RuraDivoveSoundManager::Inst()->PlayTime(), now, 0.1f);
    EXPECT_LT(Health(), 100) << "all that has gone by is missed";
}

TEST_F(RunnerRaid, ASongWithoutNotesStartsNoGame) {
    KeynoteData::Keynote = "nothing";
    UIManager::Inst()->CreateIndependentUI(UITYPE::BEAT_RUNNER_INGAME_PORTRAIT);
    bench.AllowErrors("nothing");
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("There is no song to play."); }));
    bench.Step(2);
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::BEAT_RUNNER_INGAME_PORTRAIT));
}

TEST_F(RunnerRaid, APairOfRunnersSlidesIn) {
    Templates::AddText(
        "pair",
        R"({"name": "Pair", "components": [{"type": "TeamController", "TeamPlayer1": "One", "TeamPlayer2": "Two"}],
            "children": [{"name": "One", "components": [{"type": "TeamDisplay"}]}, {"name": "Two", "components": [{"type": "TeamDisplay"}]}]})");
    SceneObject& pair = *Templates::Create("pair");
    Ref<TeamController> team = pair.Get<TeamController>();
    ASSERT_TRUE(bench.StepUntil([&] { return team->LoadingComplete; }));
    team->Initialize(4);
    team->EntryAnimation(1);
    bench.StepSeconds(1.1);
    EXPECT_EQ(pair.FindChild("One")->LocalPosition().x, -1);
    EXPECT_EQ(pair.FindChild("Two")->LocalPosition().x, 1);
}

}  // namespace
