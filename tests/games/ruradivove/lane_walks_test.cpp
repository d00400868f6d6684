/*
 * Plays raids and duels through the whole client against local servers, from the menu to the game
 * and back. LaneWorld opens the menu when it is built and supplies the two ends of a walk: Start
 * gets a game going, IsInMenu waits for the way back. Between them Thumbs plays the notes, or
 * leaves them alone, until a condition holds. The walks then look at what a game could leave
 * behind: the turned display, the time scale, sound, coins and rooms.
 */
#include <gtest/gtest.h>

#include "app/scene_manager.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_manager.h"
#include "core/time/time_manager.h"
#include "games/lab/lab_game.h"
#include "games/ruradivove/frame/qve_scene_manager.h"
#include "games/ruradivove/lane/lane_keynote_controller.h"
#include "games/ruradivove/sound/rura_divove_sound_manager.h"
#include "games/ruradivove/versus/versus_enumy_controller.h"
#include "games/ruradivove/versus/versus_ingame_scene_controller.h"
#include "platform/device/device.h"
#include "platform/scene/time.h"
#include "runner_world.h"
#include "server/rooms/computer_players.h"
#include "server/rooms/crowd.h"
#include "server/ruradivove/versus_run.h"
#include "support/thumbs.h"
#include "support/wanderer.h"

namespace {

// Raids and duels from the menu on.
struct LaneWorld : RunnerWorld {
    LaneWorld() : RunnerWorld({.hasSmallGames = false}) { OpenMenu(); }

    // The game object exists before its song runs, so both are asked. A null game counts as not
    // begun, which makes this usable while scenes change.
    static bool HasBegun() { return Thumbs::Game() && Thumbs::Game()->IsPlaying; }
    bool Start(const std::string& game, int song) {
        ChooseSong(song);
        Touch("Menu/" + game);
        Touch("Menu/Start");
        return bench.StepUntil(HasBegun, 40);
    }
    // A missing game is not enough, since the menu may still be loading. The display is checked
    // last because a raid plays in portrait and has to turn it back.
    bool IsInMenu() {
        return bench.StepUntil([this] { return !Thumbs::Game() && !Menu().NowLoading(); }, 20) && Shows("Menu/Start") &&
               Device::IsLandscape();
    }
};

class RunnerLaneWalk : public testing::Test {
protected:
    LaneWorld world;
    Bench& bench = world.bench;
    Thumbs thumbs{bench};
};

TEST_F(RunnerLaneWalk, ARaidTurnsTheScreenAndLeadsBackToTheMenu) {
    ASSERT_TRUE(world.Start("Raid", 1));
    EXPECT_FALSE(Device::IsLandscape());
    bench.Look("games/ruradivove/raid_from_menu");
    // Nobody plays the notes here, so the runner is lost and the raid begins again by itself, with
    // the song at its start.
    ASSERT_TRUE(bench.StepUntil([] { return !LaneWorld::HasBegun(); }, 60)) << "it falls";
    ASSERT_TRUE(bench.StepUntil(LaneWorld::HasBegun, 20));
    EXPECT_LT(Thumbs::Game()->CurrentMusicTime(), 0.1f);
    bench.Touch("Hud/Game/Exit");
    world.Touch("Popup_YesOrNo/Yes");
    ASSERT_TRUE(world.IsInMenu());
    bench.Look("games/ruradivove/menu_after_raid");

    ASSERT_TRUE(world.Start("Raid", 2));
    ASSERT_TRUE(thumbs.Play(Thumbs::Perfect, [] { return !Thumbs::Game(); }, 150)) << "the song ends";
    ASSERT_TRUE(world.IsInMenu());
    // Each start from the menu costs one coin of the five. Two starts leave 3, so the new try
    // after the fall was free.
    EXPECT_EQ(world.Coins(), 3u);
    world.Leave();
    EXPECT_EQ(world.WhatIsLeft(), "");
}

TEST_F(RunnerLaneWalk, TheBackKeyEndsADuelWithTheComputer) {
    ASSERT_TRUE(world.Start("Computer", 1));
    EXPECT_EQ(QVE_SceneManager::EnumyName, "CPU");
    thumbs.Play(Thumbs::Perfect, [] { return Thumbs::Game()->CurrentMusicTime() > 12; });
    bench.PressKey(Key::Escape);
    bench.Step(5);
    bench.Look("games/ruradivove/leave_question");
    bench.Touch("Popup_YesOrNo/No");
    bench.Step(5);
    // No must leave the duel as it was. The same key then asks again, and Yes ends it.
    EXPECT_TRUE(Thumbs::Game());
    bench.PressKey(Key::Escape);
    bench.Step(5);
    bench.Touch("Popup_YesOrNo/Yes");
    ASSERT_TRUE(world.IsInMenu());
    ASSERT_TRUE(world.Start("Computer", 2));
    bench.Touch("Hud/Game/Exit");
    world.Touch("Popup_YesOrNo/Yes");
    ASSERT_TRUE(world.IsInMenu());
    world.Leave();
    EXPECT_EQ(world.WhatIsLeft(), "");
}

TEST_F(RunnerLaneWalk, ADuelWithAPlayerWhoJoinsEndsOnBothSides) {
    world.ChooseSong(1);
    world.Touch("Menu/Versus");
    world.Touch("Menu/Start");
    ASSERT_TRUE(world.Shows("Waiting for another player..."));
    // Brings the opponent for whom the room waits. Without this call the duel would not begin.
    world.servers.Get<Local::Crowd>().FillPeoplesRooms();
    ASSERT_TRUE(bench.StepUntil(LaneWorld::HasBegun, 40));
    auto& duel = *Scene::FindFirst<VersusIngameSceneController>();
    thumbs.Play(Thumbs::Perfect, [&] { return duel.CurrentMusicTime() > 20; });
    bench.Look("games/ruradivove/versus");
    // Two full healths are 200 + 200, so a sum below 400 shows that at least one shot has landed.
    EXPECT_LT(duel.Enumy->Health() + duel.User->CurrentHealthPoint, 400);

    // The figures suffer what the server says, a shot's flight later.
    auto isOver = [&] {
        // This has to come first: duel refers to an object of the game scene and must not be
        // touched once the game is gone.
        if (!Thumbs::Game()) return true;
        Local::Room* room = world.Room();
        // The cast gives null when the room runs another game or none, and the comparison is then
        // left out for that step.
        auto* run = room ? dynamic_cast<Local::VersusRun*>(room->game.get()) : nullptr;
        if (run) EXPECT_GE(duel.User->CurrentHealthPoint, run->sides[0].hp);
        if (run) EXPECT_LE(duel.User->CurrentHealthPoint, run->sides[0].hp + 40);
        return false;
    };
    // Untouched notes let the opponent win, which ends the duel before the limit.
    ASSERT_TRUE(thumbs.Play(Thumbs::Untouched, isOver, 150));
    ASSERT_TRUE(world.IsInMenu());
    world.Leave();
    EXPECT_EQ(world.WhatIsLeft(), "");
}

TEST_F(RunnerLaneWalk, AWaitingDuelIsJoinedAndAStoryFollows) {
    // A waiting duel is an ordinary secret room with this name, password and mode. The same
    // options are used wherever such a room is set up.
    Local::RoomOptions options{.name = "RuraDivove_Ada", .isSecret = true, .password = "&QX_MANTLE%", .mode = 54};
    options.song = 2;
    world.servers.Get<Local::ComputerPlayers>().OpenRoom(1, options, 1);
    ASSERT_TRUE(world.Start("Versus", 1));
    // Whoever opened the room holds slot 0, so the player who joins finds the opponent there.
    EXPECT_EQ(QVE_SceneManager::EnumySlot, 0);
    EXPECT_LT(Thumbs::Game()->CurrentMusicTime(), 0.1f);
    bench.PressKey(Key::Escape);
    world.Touch("Popup_YesOrNo/Yes");
    ASSERT_TRUE(world.IsInMenu());
    world.ChooseSong(1);
    world.Touch("Menu/Story");
    world.Touch("Menu/Start");
    EXPECT_TRUE(bench.StepUntil([] { return UIManager::Inst()->Loaded(UITYPE::BEAT_RUNNER_INGAME); }, 40));
}

TEST_F(RunnerLaneWalk, WhoeverBeginsADuelLateHearsTheSongFromItsStart) {
    Local::RoomOptions options{.name = "RuraDivove_Ada", .isSecret = true, .password = "&QX_MANTLE%", .mode = 54};
    options.song = 2;
    world.servers.Get<Local::ComputerPlayers>().OpenRoom(1, options, 1);
    world.ChooseSong(1);
    world.Touch("Menu/Versus");
    world.Touch("Menu/Start");
    ASSERT_TRUE(bench.StepUntil([] { return bool(Thumbs::Game()); }, 40));
    // Lets time pass after the game object has appeared but before the song runs, so that the
    // agreed start is missed.
    Time::Advance(7);
    ASSERT_TRUE(bench.StepUntil(LaneWorld::HasBegun, 40));
    double late = (TimeManager::GetDateTime() - QVE_SceneManager::StartIngameTime).TotalSeconds();
    EXPECT_GT(late, 1);
    // With more than a second of delay, a position counted from StartIngameTime would be above 1
    // and fail here. The notes and the sound both have to start near 0, or they would drift apart.
    EXPECT_NEAR(Thumbs::Game()->CurrentMusicTime(), 0, 0.1);
    EXPECT_NEAR(RuraDivoveSoundManager::Inst()->PlayTime(), 0, 0.1);
}

TEST_F(RunnerLaneWalk, ALostLinkIsToldAfterARaidAndLeadsToTheLobby) {
    ASSERT_TRUE(world.Start("Raid", 1));
    bench.StepSeconds(3);
    world.servers.Game.ForEach([](ServerSession& session) { session.Close(); });
    ASSERT_TRUE(world.Shows("The connection was lost."));
    EXPECT_FALSE(Thumbs::Game());
    // A long wait, to see that no later message or scene change replaces the notice.
    bench.StepSeconds(40);
    bench.Look("games/ruradivove/raid_lost_link");
    ASSERT_TRUE(world.Shows("The connection was lost."));
    world.Touch("Popup_Ok/Close");
    ASSERT_TRUE(bench.StepUntil([] { return !LabGame::Playing(); }, 20));
    world.GoToLobby();
    EXPECT_EQ(world.WhatIsLeft(), "");
}

// An invitation is one of these.
TEST_F(RunnerLaneWalk, ASceneThatFollowsEndsARaid) {
    ASSERT_TRUE(world.Start("Raid", 1));
    // Leaves without the menu's help, so the raid itself has to give back the display, the sound
    // and the time scale.
    SceneManager::Inst()->LoadScene(SCENE::SHOP, true, false);
    ASSERT_TRUE(bench.StepUntil(
        [] { return SceneManager::NowScene() == SCENE::SHOP && !SceneManager::Inst()->Loading(); }, 60));
    bench.StepSeconds(2);
    EXPECT_FALSE(Thumbs::Game());
    EXPECT_TRUE(Device::IsLandscape());
    EXPECT_TRUE(SoundManager::Inst()->Object().IsActive());
    EXPECT_EQ(Time::Scale(), 1);
    bench.Look("games/ruradivove/after_raid");
}

// Both wanders start inside a game, and a failed Start would leave them in the menu.
WANDER(RunnerRaid, LaneWorld, world.Start("Raid", 1))
WANDER(RunnerDuel, LaneWorld, world.Start("Computer", 1))

}  // namespace
