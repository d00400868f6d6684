/*
 * Checks when rooms start by themselves and what they show until then: rotation rooms that wait
 * for six players, ranking rooms that run against a clock, and a meeting room that counts by
 * gender. SongWorld is created with Start::Later, so each test sets off the start through arrivals
 * or the time limit. HasLeftTheRoom is what the tests wait for.
 */
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_items.h"
#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "platform/device/date_time.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "room/rotation/room_time_watch_ui.h"
#include "support/song_world.h"

// True for whatever scene follows, so it serves for a start as well as for an exit.
static bool HasLeftTheRoom() {
    return SceneManager::NowScene() != SCENE::WAITINGROOM;
}

TEST(RotationRoom, TheMasterStartsWhenSixAreThere) {
    SongWorld world({.computers = 4, .mode = GAMEMODE::ROTATION_INDIVIDUAL_CLASSIC}, SongWorld::Start::Later);
    // Four computers and the player make five, one too few, so nothing may happen in this time.
    world.bench.StepSeconds(5);
    ASSERT_FALSE(HasLeftTheRoom());
    EXPECT_EQ(world.bench.Get<Label>("RightCount").Text(), "x 5");
    world.bench.Look("room/rotation", {"runs into"});
    world.AddComputer();
    world.bench.StepUntil(HasLeftTheRoom, 20);
    world.WaitForSong();
}

TEST(RotationRoom, AGuestGetsReadyInTheTeamOfTheSlot) {
    // Two computers take slots 0 and 1, which leaves slot 2 for the player. The same slot means
    // team 1 in one mode and team 2 in the other, and the player gets ready without a touch.
    for (auto [mode, team] : {std::pair{GAMEMODE::ROTATION_TEAM_BUBBLE, 1}, {GAMEMODE::ROTATION_SMTB_BUBBLE, 2}}) {
        RoomWorld world({.computers = 2, .mode = mode, .isMaster = false, .manners = {.getsReady = false}});
        world.bench.StepUntil([&] { return world.Me().isReady; });
        EXPECT_EQ(world.Me().team, team);  // in slot 2
    }
}

TEST(RotationRoom, ARefusedStartIsTriedAgainWithOtherPlayers) {
    SongWorld world({.computers = 4, .mode = GAMEMODE::ROTATION_INDIVIDUAL_BUBBLE}, SongWorld::Start::Later);
    world.bench.StepSeconds(3);
    // Set before the sixth player comes, so that the start this sets off is refused.
    world.servers.Misbehave(Trouble::Deny);
    world.AddComputer();
    world.bench.StepSeconds(10);
    ASSERT_FALSE(HasLeftTheRoom());
    world.servers.Misbehave(Trouble::None);
    // Going down to five and up to six again gives the master a new occasion to start, now with
    // the server willing.
    world.Room().Kick(world.Computer(0));
    world.AddComputer();
    world.bench.StepUntil(HasLeftTheRoom, 20);
}

TEST(RotationRoom, ARankingRoomStartsWithTwoWhenItsTimeIsOver) {
    SongWorld world({.computers = 1,
                     .mode = GAMEMODE::RANK_INDIVIDUAL_CLASSIC,
                     .beforeScene = [](RoomWorld&) { PlayerInfo::Inst()->RankMax = 5; }},
                    SongWorld::Start::Later);
    world.bench.Look("room/ranking", {"runs into"});
    world.Touch("HelpBtn");
    world.bench.StepSeconds(1);
    world.bench.Look("room/ranking_help", {"runs into"});
    world.Touch("RankingLimit/Texture");

    // The list does not hold the player's number, so its single second must not count here, even
    // after three have passed.
    EventHub::ChangeRankingRoomTime({world.Account().uid + 1}, 1);  // for somebody else
    world.bench.StepSeconds(3);
    EventHub::ChangeRankingRoomTime({world.Account().uid}, 3);
    // After 1.9 of 3 seconds the time is not yet over. When it is, two players are enough for the
    // start.
    world.bench.StepSeconds(1.9);
    EXPECT_FALSE(Scene::FindFirst<RoomTimeWatchUI>()->IsTimeOver);
    world.bench.StepUntil(HasLeftTheRoom);
}

TEST(RotationRoom, TheHighestRankMayChangeWithTheHour) {
    auto beginShortlyBeforeAnHour = [](LobbyWorld& world) {
        DateTime now = DateTime::Now();
        // Moves the server's clock to two minutes before the next hour. At 20 minutes and 30
        // seconds past, it is 3600 - 120 - 1200 - 30 = 2250 seconds ahead and shows 58 minutes
        // past.
        world.servers.Rules.clockAhead = 3600 - 120 - now.Minute() * 60 - now.Second();
    };
    RoomWorld world({.mode = GAMEMODE::RANK_INDIVIDUAL_BUBBLE,
                     .beforeScene = [](RoomWorld&) { PlayerInfo::Inst()->RankMax = 5; },
                     .player = {.prepare = beginShortlyBeforeAnHour}});
    auto showsRank = [&](int rank) {
        return world.bench.Get<Sprite>("RankingLimit/Icon").SpriteName() == CustomFunction::GetRankIconName(rank);
    };
    EXPECT_TRUE(showsRank(5));
    // The hour is reached after about 120 seconds, so 150 leave some to spare.
    EXPECT_TRUE(world.bench.StepUntil([&] { return showsRank(10); }, 150)) << "as our server says at any hour";
}

TEST(RotationRoom, AMeetingCountsMenAndWomen) {
    RoomWorld world({.mode = GAMEMODE::MEETING_CLASSIC});
    for (uint8_t gender : {GameAccount::MALE, GameAccount::FEMALE}) world.AddComputer({}, Local::Role::Player, gender);
    world.bench.StepSeconds(2);
    EXPECT_EQ(world.bench.Get<Label>("LeftCount").Text(), "x 1");
    // One man and one woman have joined, so the second on this side is the player.
    EXPECT_EQ(world.bench.Get<Label>("RightCount").Text(), "x 2");
    world.bench.Look("room/meeting", {"runs into"});
    world.Touch("Exit Button");
    world.Touch("Yes");
    world.bench.StepUntil(HasLeftTheRoom);
}
