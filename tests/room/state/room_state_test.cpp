/*
 * Checks how the room's state follows the server in its songs, options, readiness and master, and
 * on the ways in and out. With ScriptedRoom, a test changes the option or a member, sends it, and
 * reads the state or the bodies that the client sent back. RoomWorld runs a local server with
 * computer players, for rooms that keep their own options and slots. The last test needs neither
 * and counts players on a bare state.
 */
#include "app/scene_manager.h"
#include "app/server.h"
#include "assets/my_asset_bundle_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_manager.h"
#include "core/stage/stage_loader.h"
#include "platform/device/settings.h"
#include "requests/rooms/game_room_option.h"
#include "requests/rooms/net_component_enter_room.h"
#include "requests/rooms/net_scenario_together.h"
#include "room/state/remembered_room.h"
#include "room/state/waitingroom_state.h"
#include "room/users/user_info_room.h"
#include "server/rooms/computer_players.h"
#include "support/room_world.h"
#include "support/scripted_room.h"

using Bodies = std::vector<std::vector<uint8_t>>;

// Message 337 is told apart by its first byte, and only bodies that begin with 1 are counted. Each
// body needs at least one byte for this.
static int OptionChanges(const ScriptedRoom& room) {
    return int(std::ranges::count_if(room.Heard(337), [](const auto& body) { return body[0] == 1; }));
}

// With Milo as its master.
static void JoinAsGuest(ScriptedRoom& room) {
    room.Self().isMaster = false;
    room.Add({.uid = 102, .name = "Milo", .slot = 1, .isMaster = true});
    room.Enter();
    // Drops what entering sent, so that the lists compared later hold only what the test itself
    // brought about.
    room.servers.Game.Forget();
}

// Searches for a song instead of naming one, since what is on the device can differ. It throws
// when none is missing, because a song already there would start no download and leave nothing to
// check.
static int SongNotOnDevice() {
    for (const auto& song : SoundManager::MusicInfoTable()->GetMusicInfo(GAMEMODE::INDIVIDUAL_BUBBLE))
        if (!MyAssetBundleManager::Inst()->CheckDownloaded(song->ABInfo())) return song->m_ID;
    throw Error("Every song is on the device");
}

TEST(RoomState, ASongThatIsMissingIsDownloadedAndTheOthersHearOfIt) {
    ScriptedRoom room;
    JoinAsGuest(room);
    // Without these three seconds the download could be over before the first check, which expects
    // the {1} of its beginning alone.
    room.content->Misbehave("/music/", {.seconds = 3});
    int song = room.option.song = SongNotOnDevice();
    room.SendOption();
    EXPECT_EQ(room.Heard(398), Bodies{{1}});
    EXPECT_FALSE(room.State().AllDown());

    room.bench.StepUntil([&] { return room.State().AllDown(); });
    EXPECT_EQ(room.Heard(398), (Bodies{{1}, {2}}));
    room.bench.StepUntil([&] { return SoundManager::Inst()->NowMusic()->m_ID == song; });
}

// The server says nothing about the download, so the client must refuse the start by what it knows
// itself. Otherwise 320 would go out before the song is there.
TEST(RoomState, AStartWaitsForTheMastersOwnSongFromTheFirstMomentOn) {
    ScriptedRoom room;
    room.Enter();
    room.content->Misbehave("/music/", {.seconds = 30});
    room.servers.Game.On(398, [](ServerSession&, BodyReader) {});  // the news of it is still on its way back
    room.option.song = SongNotOnDevice();
    room.SendOption();
    room.Touch("START_BUTTON/Start");
    EXPECT_TRUE(room.Shows("A player is still downloading the song.", 1));
    EXPECT_TRUE(room.Heard(320).empty());
}

// The others hear of one long download: 1 goes out once, the failure and the second try send
// nothing, and 2 follows when the song is there.
TEST(RoomState, ADownloadThatFailsCanBeTriedAgain) {
    ScriptedRoom room;
    JoinAsGuest(room);
    room.bench.AllowErrors("song_");
    room.content->Misbehave("/music/", {.status = 500});
    room.option.song = SongNotOnDevice();
    room.option.isRandomSong = true;
    room.SendOption();
    ASSERT_TRUE(room.Shows("The song could not be downloaded, and the room is waiting for you. Try again?"));
    room.bench.Look("room/song_failed");

    // Ends the failures before Yes is touched, since the second try begins with that touch.
    room.content->Misbehave("/music/", {});
    room.Touch("Yes");
    room.bench.StepUntil([&] { return room.State().AllDown(); });
    EXPECT_EQ(room.Heard(398), (Bodies{{1}, {2}}));
}

TEST(RoomState, TheMusicChangesOnlyWithTheSong) {
    ScriptedRoom room;
    JoinAsGuest(room);
    room.bench.StepSeconds(3);
    room.option.stage = 2;
    room.SendOption();
    // Three seconds have been played, so a time above 2 shows that the new stage didn't start the
    // song from the beginning.
    EXPECT_GT(SoundManager::Inst()->PlayTime(), 2);
    // Numbers that belong to no song leave the one that is playing, here song 1.
    for (uint32_t unknown : {0, 9999}) {
        room.option.song = unknown;
        room.SendOption();
        EXPECT_EQ(room.State().m_NowMusicID, 1);
    }
    room.option.song = 2;
    room.SendOption();
    EXPECT_EQ(room.State().m_NowMusicID, 2);
    EXPECT_EQ(Settings::GetInt("MusicID_Bubble"), 2);
}

// A room with songs of its own has switched the jukebox off, and the shop leaves that as it is.
TEST(RoomState, WhoeverIsLedElsewhereHearsMusicThere) {
    // The first round leads from the shop to the lobby, the second from one room to another on the
    // quiz server.
    for (bool isFromShop : {true, false}) {
        RoomWorld world;
        auto reaches = [&](SCENE scene) {
            return world.bench.StepUntil(
                [=] { return SceneManager::NowScene() == scene && !SceneManager::Inst()->Loading(); }, 60);
        };
        uint32_t server = isFromShop ? 1 : Local::Rooms::QUIZ_SERVER;
        int number = NetComponent_EnterRoom::LOBBY;
        if (isFromShop) {
            SceneManager::Inst()->LoadScene(SCENE::SHOP, true, false);
            ASSERT_TRUE(reaches(SCENE::SHOP));
        } else {
            Local::RoomOptions options{.mode = uint32_t(GAMEMODE::QUIZ_KING)};
            number = int(world.servers.Get<Local::ComputerPlayers>().OpenRoom(server, options, 1).number);
        }
        Scene::Create("Invite").Add<NetScenario_Together>().GotoMine(server, number, "");
        // The number is awaited before the scene. In the second round the player is in a waiting
        // room from the start, so the scene alone could be true before anything has happened.
        ASSERT_TRUE(world.bench.StepUntil([&] { return Server::Inst()->m_RoomNum == number; }, 60));
        ASSERT_TRUE(reaches(isFromShop ? SCENE::LOBBY : SCENE::WAITINGROOM));
        world.bench.StepSeconds(5);
        EXPECT_TRUE(SoundManager::Inst()->isPlaying()) << isFromShop;
    }
}

// A ready holds for the terms it was given for: 1 to 2 keeps it, 1 to 63 ends it. In mode 68 the
// tickets matter too: 68 to 68 ends it with one ticket and keeps it with none.
TEST(RoomState, NobodyStaysReadyForAStakeThatIsNew) {
    struct Case {
        uint32_t from, to;
        int tickets;
        bool staysReady;
    };
    ScriptedRoom room;
    JoinAsGuest(room);
    // There is gold enough for a stake, so a ready ends because the stake is new and not because
    // it can't be paid.
    PlayerInfo::Inst()->SetGold(100'000);
    for (Case c : {Case{1, 2, 0, true}, Case{1, 63, 0, false}, Case{39, 39, 0, true}, Case{69, 2, 1, false},
                   Case{2, 68, 0, false}, Case{2, 69, 1, false}, Case{68, 68, 1, false}, Case{68, 68, 0, true}})
        for (Trouble trouble : {Trouble::None, Trouble::Repeat}) {  // a second copy makes nobody ready again
            PlayerInfo::Inst()->SetNPC_TICKET(c.tickets);
            room.option.mode = c.from;
            room.SendOption();
            room.Send(319, BodyWriter().U32(room.Self().uid).U8(1));
            room.option.mode = c.to;
            room.servers.Misbehave(trouble);
            room.SendOption();
            // The repetition covers only the one change; left on, it would also double the
            // messages that prepare the next case.
            room.servers.Misbehave(Trouble::None);
            EXPECT_EQ(room.State().IsPlayerReady(), c.staysReady) << c.from << " to " << c.to;
        }
}

// Names and game settings are changed by separate calls but belong to one option. Each change has
// to build on the one sent just before, not on the last one confirmed, or "Just us" would bring
// the old mode back.
TEST(RoomState, AChangeKeepsWhatWasSentJustBefore) {
    RoomWorld world({.computers = 1});
    Waitingroom_State& state = *Waitingroom_State::Inst();
    world.servers.Misbehave(Trouble::Delay, 2);
    state.ChangeRoomOption("Only us", "0815");
    state.ChangeRoomOption(GAMEMODE::TEAM_CLASSIC, 3, false, 2, false, {}, {}, 0);
    state.ChangeRoomOption("Just us", "0815");
    world.bench.StepSeconds(1);
    // The server's answers are still delayed here, so this mode comes from what was sent.
    EXPECT_EQ(state.LatestOption().m_Mode, GAMEMODE::TEAM_CLASSIC);
    world.bench.StepSeconds(5);
    const Local::RoomOptions& options = world.Room().options;
    EXPECT_EQ(std::tuple(options.name, options.password, options.isSecret), std::tuple("Just us", "0815", true));
    EXPECT_EQ(std::tuple(options.mode, options.stage, options.song), std::tuple(3u, 3u, 2u));

    // A refused one is forgotten, also by a server that says nothing, and though others follow.
    for (bool isSilent : {false, true}) {
        world.servers.Habits.refusesInSilence = isSilent;
        state.ChangeRoomOption(GAMEMODE::TEAM_CLASSIC, 3, false, 2, false, {}, {}, 501);
        // Gives the client time to give the change up, even when no refusal comes. The new name
        // that follows must not carry the 501 along.
        world.bench.StepSeconds(8);
        state.ChangeRoomOption(isSilent ? "Or us" : "Us", "0815");
        world.bench.StepSeconds(8);
        EXPECT_EQ(state.LatestOption().m_WRType, 0u);
    }
}

// The player is in team 1, so the first touch asks for nothing and the second asks for 2. The
// third has to be measured against that request, not against the confirmed team, which is still 1,
// or it would be dropped.
TEST(RoomState, ATeamThatWasAskedForCanBeLeftAgainAtOnce) {
    ScriptedRoom room;
    room.option.mode = 9;
    room.Self().team = 1;
    room.Enter();
    room.servers.Game.On(363, [](ServerSession&, BodyReader) {});
    for (const char* team : {"SelectTeamA", "SelectTeamB", "SelectTeamA"}) room.Touch(team);
    EXPECT_EQ(room.Heard(363), (Bodies{{2}, {1}}));
}

TEST(RoomState, WhoBecomesMasterLeavesThePremiumRoomOnce) {
    ScriptedRoom room;
    room.option.premium = 501;
    JoinAsGuest(room);
    room.bench.StepUntil([] { return WaitingRoomState::Inst()->iWaitingroomID == 501; });

    room.Leave(102);
    room.Self().isMaster = true;
    room.Announce(room.Self());
    EXPECT_EQ(room.option.premium, 0u);
    room.bench.StepUntil([] { return WaitingRoomState::Inst()->iWaitingroomID == 0; });

    // The reset belongs to the moment of becoming master. A later announcement of the same master
    // must not repeat it, so the count stays at one; what SendOption brings comes from the server
    // and isn't counted.
    room.option.premium = 502;  // the player's own choice stays
    room.SendOption();
    room.Announce(room.Self());
    EXPECT_EQ(OptionChanges(room), 1);
}

TEST(RoomState, AnIdleRoomBecomesATalkRoom) {
    ScriptedRoom room;
    room.Enter();
    room.bench.StepSeconds(290);
    EXPECT_EQ(room.option.mode, 2u);
    // The change is due at about five minutes: not yet at 290 seconds, but within the 15 that
    // follow.
    room.bench.StepUntil([&] { return room.State().m_SelectMode() == GAMEMODE::TALKROOM; }, 15);
    EXPECT_TRUE(room.option.isRandomSong);
    EXPECT_TRUE(SoundManager::MusicInfoTable()->CheckMusicList(int(room.option.song), GAMEMODE::INDIVIDUAL_CLASSIC));
    // An announcement of the master could start the check anew, which has no use once the room is
    // a talk room.
    room.Announce(room.Self());
    EXPECT_FALSE(Scene::Find("TalkCheck"));
}

TEST(RoomState, WhoHasHandedTheRoomOverLeavesItsModeAlone) {
    ScriptedRoom room;
    room.Add({.uid = 102, .name = "Milo", .slot = 1});
    room.Enter();
    ASSERT_TRUE(Scene::Find("TalkCheck"));
    room.Self().isMaster = false;
    room.Find(102).isMaster = true;
    // Handing over changes two members, so both are announced: the one who was master and the one
    // who is now.
    for (const auto& member : room.members) room.Announce(member);

    // The check may stop at once or run its full five minutes, as long as it leaves the mode alone
    // at its end.
    room.bench.StepUntil([] { return !Scene::Find("TalkCheck"); }, 305);
    room.bench.StepSeconds(1);
    EXPECT_EQ(room.option.mode, 2u);
}

TEST(RoomState, AServerThatKeepsTheOptionBackLeavesAWayOn) {
    ScriptedRoom room;
    room.answersOption = false;
    room.StartEntering();
    ASSERT_TRUE(room.Shows("The server isn't answering. Try again?"));
    room.bench.Look("room/no_answer");
    // Has to come before Yes, which asks the server again.
    room.answersOption = true;
    room.Touch("Yes");
    room.bench.StepUntil([] { return !SceneManager::Inst()->Loading(); });
    room.Settle();
    EXPECT_TRUE(room.State().IsMaster());  // though the first list came before any option
}

// The names of the others outlast the room, without the player's own, while a ride that points to
// Milo is set to 0. Both are read once the state is gone.
TEST(RoomState, LeavingKeepsTheOthersNamesAndFreesTheRide) {
    ScriptedRoom room;
    room.Add({.uid = 103, .name = "Sam", .role = ScriptedRoom::SPECTATOR});
    JoinAsGuest(room);
    PlayerInfo::Inst()->m_multiRide6rdUID = 102;
    SceneManager::Inst()->LoadScene(SCENE::LOBBY, true, false);
    room.bench.StepUntil([] { return !Waitingroom_State::Inst(); });
    EXPECT_EQ(PlayerInfo::Inst()->m_userNameListInRoom, (std::vector<std::string>{"Milo", "Sam"}));
    EXPECT_EQ(PlayerInfo::Inst()->m_multiRide6rdUID, 0u);
}

// The player had slot 1 in the first room and gets slot 3 behind three computers in the second. A
// client that still held the old number would take the kick from slot 1 for its own and leave.
TEST(RoomState, AKickOnTheWayInIsForTheSlotInThisRoom) {
    RoomWorld world({.computers = 1, .isMaster = false});
    world.Touch("ExitButton");
    world.Touch("Yes");
    world.bench.StepUntil([] { return SceneManager::NowScene() == SCENE::LOBBY; });
    world.GoToLobby();
    auto kickWhoHasTheOldSlot = [](RoomWorld& world) { world.Room().Kick(world.Computer(1)); };
    world.EnterRoom({.computers = 3, .isMaster = false, .beforeScene = kickWhoHasTheOldSlot});
    EXPECT_EQ(world.Me().slot, 3);
    world.bench.StepSeconds(5);
    EXPECT_TRUE(Waitingroom_State::Inst());
}

// A fam match needs one fam in team 1 and another in team 2. The later rows each break this: the
// same fam in both, two fams in team 2, a third team, and fam 0.
TEST(RoomState, CountsItsPlayers) {
    struct Player {
        int team;
        uint32_t fam;
        int level;
        FIGURE figure;
    };
    struct Case {
        std::vector<Player> players;
        bool isFamMatch;
        int averageLevel;
        float kids;
    };
    using enum FIGURE;
    Bench bench;
    Waitingroom_State& state = Scene::CreateTemplate("State").Add<Waitingroom_State>();
    // The average drops its fraction, so levels 1 and 2 give 1. An empty room gives 0, without a
    // division by its count, and passes as a match.
    for (const Case& c : std::vector<Case>{
             {{}, true, 0, 0},
             {{{1, 7, 10, M3}, {2, 8, 11, F3T}, {1, 7, 12, F3}}, true, 11, 1},
             {{{1, 7, 1, M3}, {2, 7, 2, M1}}, false, 1, 0},
             {{{1, 7, 1, M1}, {2, 8, 1, M1}, {2, 9, 1, M1}}, false, 1, 0},
             {{{1, 7, 1, M1}, {3, 8, 1, M1}}, false, 1, 0},
             {{{1, 0, 1, M1}, {2, 8, 1, M1}}, false, 1, 0},
         }) {
        state.m_UserDic.clear();
        for (const Player& player : c.players) {
            auto user = std::make_shared<UserInfo>();
            user->m_Team = TEAM(player.team), user->FamUID = player.fam, user->Level = player.level;
            user->Figure() = player.figure;
            state.m_UserDic.emplace(uint32_t(state.m_UserDic.size()), user);
        }
        EXPECT_EQ(state.CheckFamMatching(), c.isFamMatch);
        EXPECT_EQ(state.GetAverageLevel(), c.averageLevel);
        EXPECT_EQ(state.FigureKidRatio(), c.kids);
    }
    // The state was made as a template outside any room, so the test removes it itself.
    Scene::DeleteTemplate(state.Object());
}
