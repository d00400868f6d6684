// Two clients, each a process with a data folder of its own, dance one song on the first one's servers.
#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "platform/device/files.h"
#include "platform/stage/animator.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/classic/bar/beat_rnd_classic.h"
#include "play/loop/play_loop.h"
#include "play/stage/board/score_manager_classic.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "room/state/waitingroom_state.h"
#include "support/lock_step.h"
#include "support/song_world.h"

namespace {

constexpr const char *SECOND_PHONE = "phone-2", *STORY_VARIABLE = "SECOND_DANCERS_STORY";

// Hidden sprites are left out, so two devices compare equal only when the same keys are visible in
// the same order.
std::string KeysOnTheBar() {
    std::string keys;
    for (Ref<BeatRnd_Classic> place : Scene::FindAll<BeatRnd_Classic>())
        for (Ref<Sprite> sprite : place->Object().GetAllInChildren<Sprite>())
            if (sprite->IsVisible()) keys += sprite->SpriteName() + " ";
    return keys;
}

std::string DanceOf(int slot) {
    Ref<Animator> animator = CharManager_Ingame::Find()->GetAvatar(slot)->GetInChildren<Animator>();
    std::string dance = animator->CurrentState().name + " of";
    // A place without a clip is written as "-", so it shows up in the comparison instead of
    // vanishing from the list.
    for (const auto& clip : animator->Controller()->Clips()) dance += " " + (clip ? clip->Name() : "-");
    return dance;
}

// Dances to the result, and tells what must be the same on every device.
std::string DanceAndTell(LobbyWorld& world, double error) {
    // Samples fall at 3, 10.5, 18 and so on up to 48 seconds, seven in all, because 55.5 is past
    // the limit of 50.
    constexpr double BEFORE_THE_FIRST_KEY = 3, MISSIONS_APART = 7.5;
    world.bench.StepUntil([&] { return Scene::FindFirst<PlayLoop>() && !world.bench.Shows("LoadingScene"); }, 60);
    Dancer dancer(world.bench, {.error = error});
    std::string story;
    for (double moment = BEFORE_THE_FIRST_KEY; moment < 50; moment += MISSIONS_APART) {
        // Both processes stop at a point of the song's own play length, not after an equal wait,
        // so their samples line up even if one entered the scene later.
        dancer.DanceUntil([&] { return Scene::FindFirst<PlayLoop>()->PlayLength() >= moment; });
        story += KeysOnTheBar() + "\n";
        for (int slot : {0, 1})
            story += fmt::format("{} {}\n", Scene::FindFirst<ScoreManager_Classic>()->GetScore(slot), DanceOf(slot));
    }
    Ref<ScoreManager_Classic> board = Scene::FindFirst<ScoreManager_Classic>();
    // This runs in both processes, so slot 0 must be the dancer with error 0 on each of them; the
    // guest, with 0.09, has to score less but more than nothing.
    EXPECT_GT(board->GetScore(0), board->GetScore(1));
    EXPECT_GT(board->GetScore(1), 0u);

    dancer.DanceUntil(SongWorld::ShowsResult);
    for (std::string label : {"Row0/Nickname", "Row0/Beat", "Row1/Nickname", "Row1/Beat"})
        story += world.bench.Get<Label>("GAMERESULT/Content/" + label).Text() + "\n";
    return story;
}

using TwoDancers = testing::TestWithParam<GAMEMODE>;
INSTANTIATE_TEST_SUITE_P(, TwoDancers, testing::Values(GAMEMODE::INDIVIDUAL_CLASSIC, GAMEMODE::INDIVIDUAL_BUBBLE),
                         [](const auto& style) { return std::string(EnumName(style.param)); });

TEST_P(TwoDancers, SeeTheSameKeysDancesAndScores) {
    auto choose = [](Local::RoomOptions& room) { room.name = "Duet", room.song = 4; };
    SongWorld world({.mode = GetParam(), .choose = choose}, SongWorld::Start::Later);
    world.servers.AddAccount(SECOND_PHONE, "Milo", GameAccount::FEMALE);
    std::string storyFile = world.bench.Folder().File("story.txt");
    // The guest reads the path with getenv, so the variable has to be set before its process is
    // made.
    setenv(STORY_VARIABLE, storyFile.c_str(), true);
    SecondProcess guest("TheSecondDancer.DISABLED_Joins", world.servers.MasterAddress());
    ASSERT_TRUE(world.bench.StepUntil([] { return Waitingroom_State::Inst()->ReadyCount() == 2; }, 120));
    world.bench.StepSeconds(1);
    world.Touch("START_BUTTON/Start");

    std::string story = DanceAndTell(world, 0);
    EXPECT_THAT(story, testing::HasSubstr("Lv.1  Milo"));
    world.CloseResult();
    // The guest writes its story as its last step, so the file is read only after its process has
    // ended. A file that is not there reads as empty text and fails against the story.
    ASSERT_TRUE(world.bench.StepUntil([&] { return guest.HasEnded(); }, 30));
    EXPECT_TRUE(guest.HasPassed());
    EXPECT_EQ(Files::Read(storyFile).value_or(""), story);
}

// Disabled only so that it never runs by itself: the case above starts it.
TEST(TheSecondDancer, DISABLED_Joins) {
    // Without a master address there is no server to join, so a run that includes disabled tests
    // skips this one.
    if (!SecondProcess::MasterAddress()) GTEST_SKIP();
    // Declared before the world, whose prepare step gets it by reference, so that it is destroyed
    // after the world.
    std::optional<LockStep> step;
    LobbyWorld world({.prepare = [&](LobbyWorld&) { SecondProcess::Join(SECOND_PHONE, step); }});
    world.Touch("1. Duet");
    ASSERT_TRUE(world.Shows("Joystick"));
    world.bench.StepSeconds(5);
    world.Touch("START_BUTTON/Start");
    Files::Write(getenv(STORY_VARIABLE), DanceAndTell(world, 0.09));
}

}  // namespace
