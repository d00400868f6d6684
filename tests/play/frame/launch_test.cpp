/*
 * Follows a launch from the server's start, or a direct call of IngameStarter, up to the game
 * scene, and checks what was handed over or that nothing stays behind. The tests push at the
 * moments when a launch can collide with something else: repeated messages, a hook that gives up,
 * an invitation to another room, a late answer about a friend. ExpectNoLaunch is the common test
 * for a launch that was taken back. The last two tests need no launch and check which recorded
 * dance stands in as opponent, and where.
 */
#include <gmock/gmock.h>

#include "app/scene_list.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "events/event_hub.h"
#include "net/request/net_loading.h"
#include "platform/device/settings.h"
#include "play/launch/ingame_starter.h"
#include "play/launch/recorded_opponent.h"
#include "play/net/net_scenario_ingame.h"
#include "play/row/mode_row.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "requests/rooms/net_scenario_together.h"
#include "room/state/waitingroom_state.h"
#include "server/rooms/rooms.h"
#include "social/ranking/play_data.h"
#include "support/song_world.h"

using testing::ElementsAre;

namespace {

// Keeps the order in which the cast holds the users, because that order is what the tests compare.
// A cast must exist.
std::vector<int> SlotsHandedOver() {
    std::vector<int> slots;
    for (const auto& user : CharManager_Ingame::Find()->Info()) slots.push_back(user->m_SlotNum);
    return slots;
}

// A launch touches four separate things: the playing flag, the loading counter, the network
// scenario and the scene mode. Each has to be back, as one left over would make the client half
// believe in a game.
void ExpectNoLaunch() {
    EXPECT_FALSE(UIManager::IngamePlaying);
    EXPECT_EQ(NetLoading::Inst()->GetLoadingCount(), 0);
    EXPECT_FALSE(Scene::FindFirst<NetScenario_Ingame>());
    EXPECT_FALSE(SceneManager::InGameMode());
}

TEST(Launch, HandsThePlayersOverByTheirSlotsAndOnlyOnce) {
    SongWorld world({.computers = 3, .mode = GAMEMODE::INDIVIDUAL_CLASSIC}, SongWorld::Start::Later);
    world.servers.Get<Local::Rooms>().Leave(world.Computer(0).account);
    world.AddComputer();  // the last to come, in slot 1
    world.AddComputer({}, Local::Role::Spectator);
    world.bench.StepSeconds(1);

    world.servers.Misbehave(Trouble::Repeat);
    world.Launch();
    // Slot 1 belongs to the last computer to come, so the order of arrival would put it at the
    // end. The spectator isn't among the four.
    EXPECT_THAT(SlotsHandedOver(), ElementsAre(0, 1, 2, 3));
    // The servers repeat what they tell, and still a single scenario may result.
    ASSERT_EQ(Scene::FindAll<NetScenario_Ingame>().size(), 1u);
    EXPECT_TRUE(Scene::FindFirst<NetScenario_Ingame>()->m_isMaster);
    EXPECT_EQ(SceneManager::NowScene(), SCENE::INGAME_CLASSIC);
    EXPECT_TRUE(UIManager::IngamePlaying);
    EXPECT_EQ(NetLoading::Inst()->GetLoadingCount(), 0);
    EXPECT_EQ(Settings::GetInt("SingleGame"), 0);
}

TEST(Launch, OfAModeWithoutAGameLeavesNothingBehind) {
    SongWorld world({}, SongWorld::Start::Later);
    for (GAMEMODE mode : {GAMEMODE::TALKROOM, GAMEMODE::CHALLENGE_BUBBLE}) {
        Waitingroom_State::Inst()->SetSelectMode(mode);
        EventHub::GameStart();
        world.bench.StepSeconds(1);
        ExpectNoLaunch();
    }
    // After two launches that came to nothing a playable mode must start as usual, which shows
    // that they left no lock behind.
    Waitingroom_State::Inst()->SetSelectMode(GAMEMODE::INDIVIDUAL_BUBBLE);
    world.Launch();
}

// A hook that keeps the launch waiting for a second and then calls it off, so that a test can look
// at the state before and after.
Routine AskInVain(std::shared_ptr<HandOver>) {
    co_await Seconds(1);
    co_await Abandon();
}

constexpr GAMEMODE MODE_THAT_GIVES_UP{201};
// Registered while the program starts and kept until it ends, unlike the rows that other tests set
// with ModeRow::Use and clear again.
const ModeRow::Registration GIVES_UP({MODE_THAT_GIVES_UP}, [] {
    ModeRow row = ModeRow::PlainClassic();
    // Lets the starter be used straight from the lobby, without a room.
    row.launch.startsFromRoom = false;
    row.launch.withObject = AskInVain;
    return row;
});

TEST(Launch, IsTakenBackWhenAHookGivesUp) {
    LobbyWorld world;
    IngameStarter& starter = Scene::Create("Starter").Add<IngameStarter>();
    starter.GameStart(MODE_THAT_GIVES_UP);
    // Looked at while the hook still waits, when the launch has already raised the flag and the
    // loading count and built the cast: all of this has to be undone.
    EXPECT_TRUE(starter.IsLaunching() && UIManager::IngamePlaying && Scene::Find("CharManager_Classic"));
    EXPECT_GT(NetLoading::Inst()->GetLoadingCount(), 0);
    // Half a second more than the hook's wait, enough for the launch to be taken back.
    world.bench.StepSeconds(1.5);
    ExpectNoLaunch();
    EXPECT_FALSE(starter.IsLaunching() || Scene::Find("CharManager_Classic"));
}

TEST(Launch, WaitsForNobodyWhoIsTakenElsewhere) {
    SongWorld world({.computers = 1}, SongWorld::Start::Later);
    uint32_t disco = world.servers.Get<Local::ComputerPlayers>().OpenRoom(1, {.name = "Disco"}, 2).number;
    BodyWriter invitation = BodyWriter().U8(3).Text("Luna", 60).U32(1).U32(disco).Text("", 20);
    // The order matters: the invitation is under way before the old room starts, so the start
    // meets a player who is about to leave.
    world.servers.Tell(world.Account(), 453, invitation.CountedText("Come").Text("Jasper", 60));
    EXPECT_TRUE(world.Shows("Come 5"));
    world.Room().Start();
    world.bench.StepSeconds(2);
    ExpectNoLaunch();
    world.bench.StepUntil([&] {
        Local::Room* room = world.servers.Get<Local::Rooms>().RoomOf(world.Account());
        // Between the two rooms the player is in none, and RoomOf gives null.
        return room && room->number == disco;
    });
    world.WaitForRoom();
    world.Launch();
}

TEST(Launch, AGameThatAnInvitationEndsIsOver) {
    // Here the game runs already when the invitation comes, so it must be ended properly and not
    // just left.
    SongWorld world({.computers = 1});
    uint32_t disco = world.servers.Get<Local::ComputerPlayers>().OpenRoom(1, {.name = "Disco"}, 2).number;
    BodyWriter invitation = BodyWriter().U8(3).Text("Luna", 60).U32(1).U32(disco).Text("", 20);
    world.servers.Tell(world.Account(), 453, invitation.CountedText("Come").Text("Jasper", 60));
    world.bench.StepUntil([&] {
        Local::Room* room = world.servers.Get<Local::Rooms>().RoomOf(world.Account());
        return room && room->number == disco;
    });
    world.WaitForRoom();
    world.ExpectNothingLeft();
    EXPECT_TRUE(SceneManager::Inst()->IsEndIngame) << "no rare find would be told";
    EXPECT_FALSE(UIManager::IngamePlaying) << "no card would open";
}

// Where a friend is may be told when the player dances already.
TEST(Launch, OvertakesAWayThatHasNotBegun) {
    SongWorld world({.computers = 1}, SongWorld::Start::Later);
    Local::Room& disco = world.servers.Get<Local::ComputerPlayers>().OpenRoom(1, {.name = "Disco"}, 2);
    // With the answers delayed, the question about the friend goes out now but is answered when
    // the game has the screen.
    world.servers.Misbehave(Trouble::Delay, 1);
    world.Room().Start();
    Scene::Create("Together").Add<NetScenario_Together>().FindUser(disco.members.front().account.name);
    ASSERT_TRUE(
        world.bench.StepUntil([] { return SceneManager::InGameMode() && !SceneManager::Inst()->Loading(); }, 60));
    // Five seconds in steps of a tenth, since a lock on the touches that comes and goes would be
    // missed by one look at the end.
    for (int step = 0; step < 50; ++step) {
        world.bench.StepSeconds(0.1);
        ASSERT_TRUE(TouchCtrl::IsOpen()) << "whoever dances needs their fingers";
    }
    world.WaitForSong();
    world.servers.Misbehave(Trouble::None);
    world.bench.StepSeconds(10);
    // The late answer must not pull the player out: ten seconds on, both the client and the room
    // on the server are still playing.
    EXPECT_TRUE(SceneManager::InGameMode());
    EXPECT_EQ(world.Room().state, Local::Room::State::Playing);
}

TEST(Launch, MatchesAndChallengesComeFromNoRoom) {
    struct Case {
        GAMEMODE mode;
        SCENE scene;
        std::vector<int> slots;
        bool isMaster;
    };
    const Case cases[] = {
        {GAMEMODE::RANK_CLASSIC, SCENE::INGAME_RANKINGMATCH_CLASSIC, {1, 0}, false},
        {GAMEMODE::RANK_BUBBLE, SCENE::INGAME_BUBBLE, {0, 1}, false},
        {GAMEMODE::CHALLENGE_CLASSIC, SCENE::INGAME_CLASSIC, {0, 1}, true},
        {GAMEMODE::CHALLENGE_BUBBLE, SCENE::INGAME_BUBBLE, {0, 1}, true},
    };
    LobbyWorld world;
    for (const Case& one : cases) {
        SCOPED_TRACE(EnumName(one.mode));
        SceneEntry::Use(one.scene, "SceneCtrl");  // only the launch is looked at
        Settings::SetInt("GameMode", int(one.mode));
        IngameStarter::Users users;
        // The users are the same in every case: keys 1 and 2 for the slots 0 and 1, with the
        // master in slot 1. So the differences in order and mastership expected above come from
        // the mode alone.
        for (int slot : {0, 1})
            users[slot + 1] = std::make_shared<UserInfo>(UserInfo{.m_SlotNum = slot, .m_isMaster = slot == 1});
        IngameStarter& starter = Scene::Create("Starter").Add<IngameStarter>();
        starter.Init(users, false);
        starter.GameStart(one.mode);

        EXPECT_EQ(SlotsHandedOver(), one.slots);
        EXPECT_EQ(Scene::FindFirst<NetScenario_Ingame>()->m_isMaster, one.isMaster);
        world.bench.StepSeconds(1);
        EXPECT_EQ(SceneManager::NowScene(), one.scene);
        // All cases share one lobby, so the scene entry is given back and what the launch built is
        // destroyed before the next case begins.
        SceneEntry::Use(one.scene, nullptr);
        SceneManager::Inst()->DestroyAllTempList();
        world.bench.Step();
    }
}

// With a top score of 1000, an own best of 899 is still the opponent, while 900 gives way to the
// top. A score of 0 stands for a record that isn't available, and if neither is, there is no
// opponent.
TEST(RecordedOpponents, TheOwnBestUntilItComesNearTheTop) {
    auto record = [](uint32_t score) {
        return std::make_shared<PlayData>(PlayData{.IsAvailable = score > 0, .TotalScore = score});
    };
    // Top, own, and the one that is chosen; 0 for none.
    for (auto [top, own, chosen] : {std::array{1000u, 899u, 899u}, {1000, 900, 1000}, {1000, 0, 1000}, {0, 0, 0}}) {
        std::shared_ptr<PlayData> opponent = RecordedOpponent::CheckShadow(record(top), record(own));
        EXPECT_EQ(opponent ? opponent->TotalScore : 0, chosen);
        EXPECT_EQ(bool(opponent), chosen != 0);
    }
    EXPECT_FALSE(RecordedOpponent::CheckShadow(nullptr, nullptr));
}

// Slot 2 puts the opponent in 3, while slot 5 wraps round to 0. The record may be the player's own
// and carry their uid 1001, so it is entered under 1002; under 1001 it would collide with the
// player in the map.
TEST(RecordedOpponents, StandBesideThePlayerUnderAnotherUid) {
    for (auto [own, beside] : {std::pair{2, 3}, {5, 0}}) {
        HandOver game;
        game.users[1001] = std::make_shared<UserInfo>(UserInfo{.m_SlotNum = own, .m_UID = 1001});
        EXPECT_EQ(RecordedOpponent::Join(game, PlayData{.UserUID = 1001}, 1001), beside);
        EXPECT_EQ(game.users.get(1002)->m_SlotNum, beside);
        EXPECT_EQ(game.users.get(1001)->m_SlotNum, own);
    }
}

}  // namespace
