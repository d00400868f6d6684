/*
 * Plays whole figure songs against the local servers and looks at the dancer's pose, the breaks,
 * the podium and the result. FigureWorld starts the song and offers the questions that the tests
 * poll through DanceUntil and StepUntil; IsBreak and IsOnPodium can be asked at any moment, while
 * the ones about the own dancer need a stage with dancers. One test plays to the end, one starts
 * from an own room, one watches as a spectator and one quits early. The last part runs the mode
 * through the shared hardship and wandering checks.
 */
#include <gmock/gmock.h>

#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "core/stage/stage_loader.h"
#include "events/event_hub.h"
#include "modes/figure/dancers/figure_char_manager_classic.h"
#include "modes/figure/figure_classic_manager.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/stage/animator.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/stage/dancers/char_ctrl_ingame.h"
#include "room/users/user_info_room.h"
#include "support/hardships.h"
#include "support/heard.h"
#include "support/own_room.h"
#include "support/wanderer.h"

namespace {

using enum GAMEMODE;

const std::vector<std::string> ON_STAGE{"NameTag", "Lv. "};
// These must be gone once the result is closed, and the hardship checks get the same list.
const std::vector<std::string> OWN_OBJECTS{"FIGURE_UI", "M_S_Camera_FigureSkating", "M_S_Dummy_FigureSkating_Ending"};
constexpr uint32_t LONG_SONG = 19;  // 18 missions: breaks are 3 to 5 and 9 to 11
// A boundary, not a set that is worn: the dancer's set is above it during the song, and the
// player's own set is below it again afterwards.
constexpr int SET_OF_COSTUMES = 30012;

struct FigureWorld : SongWorld {
    explicit FigureWorld(const Options& options, Start start = Start::AtOnce) : SongWorld(options, start) {}
    // The song number is captured by value, so the lambda doesn't depend on this parameter still
    // being there when the room is chosen.
    explicit FigureWorld(uint32_t song)
        : SongWorld({.computers = 5, .mode = FIGURE_CLASSIC, .choose = [song](Local::RoomOptions& room) {
                         room.song = song;
                     }}) {}

    // Needs the dancers to be on stage, as the manager is used without a check.
    static Ref<CharCtrl_Ingame> Own() { return CharManager_Ingame::Find()->GetCharCtrl(0); }
    static std::string OwnPose() { return Own()->Object().GetInChildren<Animator>()->CurrentState().name; }
    // False while there is no loop, so it can be polled before the song and after it.
    static bool IsBreak() {
        Ref<Figure_ClassicManager> loop = Scene::FindFirst<Figure_ClassicManager>();
        return loop && loop->NowDanceTime();
    }
    // The stage may not be loaded, or may have no child of that name; both count as not being on
    // the podium.
    static bool IsOnPodium() {
        Ref<SceneObject> stage = StageLoader::Inst()->m_Obj;
        Ref<SceneObject> podium = stage ? stage->FindChild("Awards") : nullptr;
        return podium && podium->IsActive();
    }
    int OwnSet() { return Own()->m_Info->GetFigureChar().m_Set; }
};

// Each wait leaves the state that the next one waits for. The first two breaks are told apart by
// dancing on until IsBreak turns false; without that, the second wait would end at once in the
// first break.
TEST(FigureWalk, ThreeRoundsAndThePodium) {
    FigureWorld world(LONG_SONG);
    Bench& bench = world.bench;
    bench.StepSeconds(1.5);
    bench.Look("modes/figure/intro", ON_STAGE);
    EXPECT_GT(world.OwnSet(), SET_OF_COSTUMES);

    world.DanceTo(9);
    bench.Look("modes/figure/round", ON_STAGE);
    EXPECT_EQ(FigureWorld::OwnPose(), "Ready");

    // All perfect: a spin, and another at the end of the break.
    Dancer perfect(bench);
    ASSERT_TRUE(perfect.DanceUntil(FigureWorld::IsBreak));
    // The pose is read a little after the break begins, not in the step that begins it.
    bench.StepSeconds(0.7);
    bench.Look("modes/figure/all_wow", ON_STAGE);
    EXPECT_EQ(FigureWorld::OwnPose(), "SpecialDence1");
    ASSERT_TRUE(perfect.DanceUntil([] { return FigureWorld::OwnPose() == "SpecialDence2"; }, 20));
    bench.Look("modes/figure/finale", ON_STAGE);
    ASSERT_TRUE(perfect.DanceUntil([] { return !FigureWorld::IsBreak(); }));

    // One mission is left out.
    world.IdleTo(SongWorld::PlayLength() + 9);
    // The nine idle seconds before this have spoilt the round, so the same wait now ends in the
    // frustrated pose instead of a spin.
    ASSERT_TRUE(perfect.DanceUntil(FigureWorld::IsBreak));
    bench.StepSeconds(0.7);
    bench.Look("modes/figure/not_all_wow", ON_STAGE);
    EXPECT_EQ(FigureWorld::OwnPose(), "Figure_Frustrate_1");
    ASSERT_TRUE(perfect.DanceUntil([] { return !FigureWorld::IsBreak(); }));
    bench.StepSeconds(6);
    bench.Look("modes/figure/last_round", ON_STAGE);

    ASSERT_TRUE(perfect.DanceUntil(FigureWorld::IsOnPodium));
    bench.StepSeconds(3);
    bench.Look("modes/figure/podium", ON_STAGE);
    EXPECT_THAT(FigureWorld::OwnPose(), testing::StartsWith("Win"));
    world.WaitForResult();
    bench.StepSeconds(2);
    bench.Look("modes/figure/result", ON_STAGE);
    world.CloseResult();
    world.ExpectNothingLeft(OWN_OBJECTS);
    // The costume belongs to the song only. Both places that hold the player's set are checked,
    // the list of the room and the player's own record.
    EXPECT_LT(UserInfo_Room::Inst()->GetUserInfo(PlayerInfo::Inst()->m_UID)->Set(), SET_OF_COSTUMES);
    EXPECT_LT(PlayerInfo::Inst()->ID_Set(), SET_OF_COSTUMES);
}

TEST(FigureWalk, FromTheOwnRoomToTheLobby) {
    OwnRoom world(FIGURE_CLASSIC, {}, 6);
    world.StartSong();
    world.DanceToTheLobby();
}

TEST(FigureWalk, WhatASpectatorDancesIsWeighedToo) {
    constexpr uint32_t SHORT_SONG = 4;  // seven missions, of which each counts three times
    FigureWorld world({.computers = 6,
                       .mode = FIGURE_CLASSIC,
                       .isMaster = false,
                       .role = Local::Role::Spectator,
                       .choose = [](Local::RoomOptions& room) { room.song = SHORT_SONG; }});
    Heard observed(EventHub::OnSendScore_Observer);
    // Two reports are awaited, so that the checks below see more than the first one.
    ASSERT_TRUE(Dancer(world.bench).DanceUntil([&] { return observed.Count() == 2; }));
    // With a factor of three on each mission, the points must be divisible by 3.
    EXPECT_EQ(std::get<1>(observed.Last()) % 3, 0u);
    // The observer's score equals the points of the last report; it isn't the sum of the reported
    // numbers.
    EXPECT_EQ(PlayerInfo::Inst()->ObserverScore, std::get<1>(observed.Last()));
}

TEST(FigureWalk, AnEarlyEndCountsTheRestAsMissed) {
    FigureWorld world(LONG_SONG);
    ASSERT_TRUE(Dancer(world.bench).DanceUntil(FigureWorld::IsBreak));
    EventHub::ForcedQuit();
    // The second quit must change nothing: the tally below still has 15 missed missions, and one
    // end message reaches the server.
    EventHub::ForcedQuit();
    double ended = Time::RealSinceStart();
    auto* loop = Scene::FindFirst<Figure_ClassicManager>().Get();
    // The first break begins at mission 3, so three of the 18 missions are over and 18 - 3 = 15
    // are entered as missed.
    EXPECT_EQ(loop->Tally().grades[4], 15u);
    ASSERT_TRUE(world.bench.StepUntil(FigureWorld::IsOnPodium, 30));
    // The podium must not come up at once: at least three seconds of real time pass after the
    // quit.
    EXPECT_GE(Time::RealSinceStart() - ended, 3);
    world.bench.StepSeconds(2);
    world.bench.Look("modes/figure/early_end", ON_STAGE);  // the stage is lit again
    world.WaitForResult();
    EXPECT_EQ(world.servers.Game.Received(323).size(), 1u);
}

// The strange messages have the layout of a score notice, starting at the sub type. The first
// names slot 200 and grade 99 with the largest numbers that fit, and the second ends right after
// the slot.
SURVIVES(
    Figure, FigureWorld, .mode = FIGURE_CLASSIC, .leadIn = 7,
    .isDanceTime = [](SongWorld&) { return FigureWorld::IsBreak(); },
    .isCeremony = [](SongWorld&) { return FigureWorld::IsOnPodium(); },
    .expectPlaying = [](SongWorld& world) { EXPECT_TRUE(world.bench.Shows("FIGURE_UI/Round")); },
    .ownObjects = OWN_OBJECTS, .needsStage = true,
    .strangeMessages = {BodyWriter().U8(1).U8(200).U32(UINT32_MAX).U8(99).U32(UINT32_MAX), BodyWriter().U8(1).U8(3)})

}  // namespace

// Leaves the song to the defaults, and has a constructor without arguments for the wandering
// check.
struct FigureScene : SongWorld {
    FigureScene() : SongWorld({.computers = 5, .mode = GAMEMODE::FIGURE_CLASSIC}) {}
};
WANDER(Figure, FigureScene, )
