/*
 * Walks songs from the room to the result and back in both styles, first on good roads and then on
 * bad days. SongRoad checks what the player sees and earns: levels, prizes, chat, records, ladder
 * points. SongBadDay breaks one thing at a time, on the server, on the link or in the data, and
 * checks that the player still gets to the result, the room or the lobby. Many bad days end in
 * ExpectWayToLobby, which presses the button offered and looks for leftovers of the game. What is
 * to go wrong during loading has to be set up before Launch, through Start::Later or beforeScene.
 */
#include <gmock/gmock.h>

#include "app/scene_manager.h"
#include "assets/mobile_save_load.h"
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_manager.h"
#include "core/stage/stage_loader.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_reader.h"
#include "net/request/net_loading.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "play/loop/play_loop.h"
#include "play/net/net_scenario_ingame.h"
#include "play/result/game_result.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "room/state/waitingroom_state.h"
#include "server/items/belongings.h"
#include "server/rooms/rooms.h"
#include "support/hardships.h"
#include "support/song_world.h"
#include "support/wanderer.h"

namespace {

using enum GAMEMODE;
constexpr uint32_t SHORT_SONG = 4;

SongWorld::Options SongRoom(GAMEMODE mode, int computers) {
    return {.computers = computers, .mode = mode, .choose = [](Local::RoomOptions& room) { room.song = SHORT_SONG; }};
}

std::string ResultText(Bench& bench, const std::string& path) {
    return bench.Get<Label>("GAMERESULT/Content/" + path).Text();
}

// The popups stay in the tree while hidden, so finding one proves nothing; it counts as up when it
// is fully opaque, not while it fades. A result must be on the screen.
bool IsPopupUp(const std::string& name) {
    return GameResult::Shown()->Object().FindChild("Content/" + name)->Get<Panel>()->Alpha() == 1;
}

// Each of these is walked in both styles.
class BothStyles : public testing::TestWithParam<GAMEMODE> {
protected:
    static bool IsClassic() { return GetParam() == INDIVIDUAL_CLASSIC; }
    static std::string Picture(const std::string& name) {
        return fmt::format("play/road/{}_{}", IsClassic() ? "classic" : "bubble", name);
    }
};
using SongRoad = BothStyles;
using SongBadDay = BothStyles;
auto StyleName = [](const auto& style) { return style.param == INDIVIDUAL_CLASSIC ? "Classic" : "Bubble"; };
INSTANTIATE_TEST_SUITE_P(, SongRoad, testing::Values(INDIVIDUAL_CLASSIC, INDIVIDUAL_BUBBLE), StyleName);
INSTANTIATE_TEST_SUITE_P(, SongBadDay, testing::Values(INDIVIDUAL_CLASSIC, INDIVIDUAL_BUBBLE), StyleName);

TEST_P(SongRoad, WithFiveComputersToALevelAndAPrizeThatOutliveARestart) {
    SongWorld::Options options = SongRoom(GetParam(), 5);
    options.player.prepare = [](LobbyWorld& world) { world.Own<Local::Career>() = {.exp = 200, .magic = 900}; };
    SongWorld world(options, SongWorld::Start::Later);
    Bench& bench = world.bench;
    // The start button is touched here as a player would, so everybody must be ready and have come
    // down first.
    bench.StepUntil([] { return Waitingroom_State::Inst()->AllReady() && Waitingroom_State::Inst()->AllDown(); }, 30);
    world.Touch("START_BUTTON/Start");
    ASSERT_TRUE(bench.StepUntil(SceneManager::InGameMode));
    bench.StepSeconds(2);
    bench.Look(Picture("loading"));
    world.WaitForSong();
    bench.Look(Picture("intro"), {"NameTag"});
    for (int second : {10, 20, 30, 40, 50}) {
        world.DanceTo(second);
        bench.SavePicture("screens/" + Picture(fmt::format("at_{}", second)));
    }
    world.DanceToResult();

    // A perfect dance beats all five: 60 + 120 + 50 experience, and 50 + 150 + 100 beat.
    bench.StepSeconds(1.5);
    // 200 experience from before and 230 from this dance make 430, which lifts the player to level
    // 2.
    EXPECT_TRUE(IsPopupUp("LevelUp"));
    bench.Look(Picture("level_up"));
    EXPECT_EQ(ResultText(bench, "Row0/Nickname"), "Lv.2  Luna");
    EXPECT_EQ(ResultText(bench, "Row0/Exp"), "230");
    // Row5 is the sixth: the player and all five computers are listed.
    EXPECT_NE(ResultText(bench, "Row5/Nickname"), "");
    // The prize has a popup of its own, which is waited for before OK is looked for.
    bench.StepUntil([] { return IsPopupUp("GetItem"); });
    ASSERT_TRUE(world.Shows("OK"));
    bench.StepSeconds(1);
    bench.Look(Picture("result"));
    world.CloseResult();

    bench.Look(Picture("back_in_the_room"), {"NameTag"});
    EXPECT_EQ(Waitingroom_State::Inst()->UserCount(), 6);
    EXPECT_FALSE(UIManager::IngamePlaying || Scene::FindFirst<NetScenario_Ingame>() || Scene::FindFirst<PlayLoop>());
    // Reads everything afresh at each call. The second call comes after the servers' restart, so
    // it sees whether the rewards were really stored.
    auto expectRewards = [&] {
        const PlayerInfo& player = *PlayerInfo::Inst();
        EXPECT_EQ(std::tuple(player.m_Level, player.m_Exp, player.GameMoney()), std::tuple(2, 430, 3300));
        EXPECT_EQ(SoundManager::MusicInfoTable()->GetMusicInfo(SHORT_SONG, GetParam())->Record, 3);
        EXPECT_EQ(ItemManager::Inventory()->GetMaterialItem().size(), 1u);
    };
    expectRewards();
    world.Touch("ExitButton");
    world.Touch("Yes");
    ASSERT_TRUE(world.IsInLobby());
    world.RestartServers();
    expectRewards();
}

TEST_P(SongRoad, TheOthersAreReadAndAnsweredDuringTheSong) {
    SongWorld world(SongRoom(GetParam(), 1));
    Bench& bench = world.bench;
    world.DanceTo(8);
    Panel& strip = bench.Get<Panel>("SHORTCHAT_WINDOW/Strip");
    // Gives a line a few frames to arrive, then wants the strip visible and the line in it: the
    // label alone could still hold the text of a hidden strip.
    auto shows = [&](const std::string& line) {
        bench.Step(5);
        return strip.Alpha() == 1 && bench.Get<Label>("SHORTCHAT_WINDOW/Strip/Text").Text().find(line) != line.npos;
    };
    EXPECT_EQ(strip.Alpha(), 0);
    world.Room().Say(world.Computer(0), "Nice moves!");
    EXPECT_TRUE(shows("Nice moves!"));
    bench.Look(Picture("short_chat"), {"NameTag"});
    bench.Touch("SHORTCHAT_WINDOW/Strip/Text");
    EXPECT_EQ(strip.Alpha(), 0);

    world.Touch("SHORTCHAT_WINDOW/ChatButtons/Macro Button");
    ASSERT_TRUE(world.Shows("Line1/Send"));
    bench.StepSeconds(0.5);
    bench.Look(Picture("macros"), {"NameTag"});
    bench.Touch("Line1/Send");
    EXPECT_TRUE(shows("Let's dance!"));
    bench.StepSeconds(4);
    world.Touch("SHORTCHAT_WINDOW/ChatButtons/Mute Button");
    world.Room().Say(world.Computer(0), "Are you there?");
    // When muted, the line must not appear, though the server has passed it on like the one
    // before.
    EXPECT_FALSE(shows("Are you there?"));
}

TEST_P(SongRoad, AloneTwiceInARow) {
    SongWorld world(SongRoom(GetParam(), 0));
    world.DanceTo(20);
    world.bench.SavePicture("screens/" + Picture("alone"));
    world.DanceToResult({.error = 0.12});
    // Kept as a copy before the result closes, as the label goes away with the screen.
    std::string first = ResultText(world.bench, "Player/Records/Now/Score");
    world.CloseResult();

    world.Launch();
    world.WaitForSong();
    world.DanceToResult();
    // The second dance is better, yet Best and Top must show the first score: they are the records
    // as they stood before this dance.
    EXPECT_EQ(ResultText(world.bench, "Player/Records/Best/Score"), first);
    EXPECT_EQ(ResultText(world.bench, "Player/Records/Top/Score"), first);
    ASSERT_TRUE(world.Shows("OK"));
    world.bench.StepSeconds(2);
    world.bench.Look(Picture("new_record"));
    world.CloseResult();
}

TEST_P(SongRoad, InARankingRoomForLadderPoints) {
    SongWorld::Options options = SongRoom(IsClassic() ? RANK_INDIVIDUAL_CLASSIC : RANK_INDIVIDUAL_BUBBLE, 2);
    // Set before the scene is built, which is when the avatars get their shape. The others become
    // slimes, while the player in place 0 stays as they are.
    options.beforeScene = [](RoomWorld&) { PlayerInfo::Inst()->m_OnCharacterOnOff = false; };
    SongWorld world(options);
    world.DanceTo(15);
    world.bench.SavePicture("screens/" + Picture("slimes"));
    EXPECT_FALSE(CharManager_Ingame::Find()->GetAvatar(0)->FindDeep("slime"));
    EXPECT_TRUE(CharManager_Ingame::Find()->GetAvatar(1)->FindDeep("slime"));
    world.DanceToResult();
    world.bench.StepSeconds(2.5);
    world.bench.Look(Picture("ladder"));
    // Only the 5 counts for each computer: 2 + 8 + 2 * 5 = 20. The label's text is compared raw,
    // with its colour tag.
    EXPECT_EQ(ResultText(world.bench, "Row0/RankingMatch"), "20[f4ff3d] (+20)");  // 2 + 8 + 5 for each of the two
    EXPECT_EQ(world.Own<Local::Career>().ladderPoints, 20u);
    world.Touch("OK");
    EXPECT_TRUE(world.IsInLobby());
}

// Unlike an ordinary room, a rotation room is left after its song: OK leads to the lobby, and the
// server must no longer have the player in a room.
TEST_P(SongRoad, InARotationRoomAndOutToTheLobby) {
    SongWorld world(SongRoom(IsClassic() ? ROTATION_INDIVIDUAL_CLASSIC : ROTATION_INDIVIDUAL_BUBBLE, 5));
    world.DanceToResult();
    ASSERT_TRUE(world.Shows("OK"));
    world.bench.StepSeconds(2);
    world.bench.Look(Picture("rotation"));
    world.Touch("OK");
    EXPECT_TRUE(world.IsInLobby());
    EXPECT_FALSE(world.servers.Get<Local::Rooms>().RoomOf(world.Account()));
}

TEST_P(SongRoad, ASpectatorWatchesComputersToTheirResult) {
    SongWorld::Options options = SongRoom(GetParam(), 2);
    options.isMaster = false;
    options.role = Local::Role::Spectator;
    SongWorld world(options);
    world.WaitForResult();
    EXPECT_NE(ResultText(world.bench, "Row1/Beat"), "0");
    world.CloseResult();
    // Somebody who only watches must not report that they have loaded, any score, or the end of
    // the song.
    for (uint16_t report : {355, 345, 323}) EXPECT_EQ(world.servers.Game.Received(report).size(), 0u) << report;
}

// ---- Bad days

void Ignore(SongWorld& world, uint16_t type) {
    // Puts an empty handler in place of the server's own, so the message arrives but has no effect
    // and gets no answer.
    world.servers.Game.On(type, [](ServerSession&, BodyReader) {});
}

// ExpectWayToLobby compares these by pointer, so it has to be given the constant RECONNECT itself
// and not a text that reads the same.
constexpr const char *OK_BUTTON = "Popup_Ok/Close", *RECONNECT = "Reconnect";

// Meant as the last step of a test: a failed ASSERT in here returns from this function only, and
// the caller would go on.
void ExpectWayToLobby(SongWorld& world, const char* button, const std::string& picture) {
    ASSERT_TRUE(world.Shows(button, 150));
    world.bench.Look(picture, {"NameTag"});
    world.Touch(button);
    if (button == RECONNECT) EXPECT_TRUE(NetLoading::m_isNowLoading) << "nothing shows that it has begun";
    ASSERT_TRUE(world.Shows("Create room"));
    // Three more seconds, so that a question or loading screen that turns up late in the lobby is
    // caught as well.
    world.bench.StepSeconds(3);
    world.bench.SavePicture("screens/" + picture + "_then");
    EXPECT_FALSE(world.bench.Shows("LoadingScene") || world.bench.Shows("Reconnect"));
    EXPECT_FALSE(UIManager::IngamePlaying);
    EXPECT_FALSE(Scene::FindFirst<NetScenario_Ingame>());
    EXPECT_FALSE(Scene::FindFirst<PlayLoop>());
}

TEST_P(SongBadDay, WithoutEchoesTheServerStartsAllTheSame) {
    SongWorld world(SongRoom(GetParam(), 1), SongWorld::Start::Later);
    Ignore(world, 354);
    world.Launch();
    // The client's 354 goes unheard, so this waits long enough for the server to stop waiting and
    // start by itself.
    world.bench.StepSeconds(150);
    world.WaitForSong();
    world.WaitForResult();
}

TEST_P(SongBadDay, AStartThatIsLongPastEndsTheLink) {
    SongWorld world(SongRoom(GetParam(), 0), SongWorld::Start::Later);
    // Answers the report of having loaded with a start that lies years back. The client can't
    // catch up with that and has to offer a new connection.
    world.servers.Game.On(355, [](ServerSession& session, BodyReader) {
        session.Send(356, BodyWriter().Text("2001/01/01-00:00:00:000", 60));
    });
    world.Launch();
    ExpectWayToLobby(world, RECONNECT, Picture("too_late"));
}

// The server waits for somebody who isn't ready yet.
struct SlowRoom : SongWorld {
    // The handler is replaced before the launch; afterwards the report could already have come
    // through and the song would start.
    explicit SlowRoom(GAMEMODE mode) : SongWorld(SongRoom(mode, 1), Start::Later) {
        Ignore(*this, 355);
        Launch();
    }
};
constexpr const char* LEAVE = "Popup_YesOrNo/Yes";

TEST_P(SongBadDay, WhoeverIsTiredOfTheLoadingScreenLeaves) {
    SlowRoom world(GetParam());
    ASSERT_TRUE(world.Shows(LEAVE, 30));
    ExpectWayToLobby(world, LEAVE, Picture("long_loading"));
}

// The song fails for good while the log-ins that lead to the lobby still take their time.
TEST_P(SongBadDay, WhoeverHasLeftHearsNoMoreOfTheGame) {
    SongWorld::Options options = SongRoom(GetParam(), 0);
    options.beforeScene = [](RoomWorld& world) {
        world.bench.AllowErrors("song_04");
        world.content->Misbehave("/music/", {.isSilent = true});
        world.servers.Habits.isCrowded = true;
    };
    SongWorld world(options, SongWorld::Start::Later);
    world.Launch();
    // Counted before leaving, so that the check at the end sees just the log-ins of the way back.
    size_t logIns = world.servers.Login.Received(101).size();
    ASSERT_TRUE(world.Shows(LEAVE, 30));
    world.Touch(LEAVE);
    auto isTold = [&] { return world.bench.Shows(OK_BUTTON); };
    // Stops at whichever comes first, the error or the lobby; the second isTold tells which it
    // was. The test fails here only if the error popup came up.
    EXPECT_FALSE(world.bench.StepUntil([&] { return isTold() || world.bench.Shows("Create room"); }, 150) && isTold());
    EXPECT_TRUE(world.Shows("Create room", 150));
    EXPECT_EQ(world.servers.Login.Received(101).size(), logIns + 1);
}

TEST_P(SongBadDay, WhoeverKeepsWaitingDances) {
    SlowRoom world(GetParam());
    ASSERT_TRUE(world.Shows(LEAVE, 30));
    world.bench.StepSeconds(60);
    // Does by hand what the ignored 355 would have done, so the server starts now. The question
    // whether to leave must then close by itself.
    world.Game().OnLoaded(*world.Room().Find(world.Account().uid));
    world.WaitForSong();
    EXPECT_FALSE(world.bench.Shows(LEAVE));
    world.WaitForResult();
}

TEST_P(SongBadDay, NoEnd) {
    SongWorld world(SongRoom(GetParam(), 1));
    // Without its game the room on the server can't end the song, and the client has to find its
    // own way out.
    world.Room().game = nullptr;
    ExpectWayToLobby(world, LEAVE, Picture("no_end"));
}

// Whoever can't leave a rotation room after its song is told so, and starts again.
TEST_P(SongBadDay, NoWayOut) {
    SongWorld world(SongRoom(IsClassic() ? ROTATION_INDIVIDUAL_CLASSIC : ROTATION_INDIVIDUAL_BUBBLE, 5));
    // Turns down the request to leave the room, by answering 309 with a code other than success.
    world.servers.Game.On(309, [](ServerSession& session, BodyReader) { session.Send(310, BodyWriter().U8(2)); });
    world.DanceToResult();
    ASSERT_TRUE(world.Shows(OK_BUTTON));
    world.bench.StepSeconds(1);
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::EnterRoom_Error_ToLobby)));
    size_t logIns = world.servers.Login.Received(101).size();
    world.Touch(OK_BUTTON);
    EXPECT_TRUE(world.bench.StepUntil([] { return !Scene::FindFirst<PlayLoop>(); }));
    world.bench.StepSeconds(3);
    // The way back uses the link that still stands: the number of log-ins must not grow.
    EXPECT_EQ(world.servers.Login.Received(101).size(), logIns);
}

// The game's question whether to leave comes up while the player is on the way already.
TEST_P(SongBadDay, WhoeverIsOnTheWayBackLogsInOnce) {
    SongWorld world(SongRoom(GetParam(), 1));
    world.Room().game = nullptr;
    ASSERT_TRUE(world.bench.StepUntil([] { return Scene::FindFirst<PlayLoop>()->HasEnded(); }, 150));
    // Makes the log-in slow, so that the question about leaving still finds the player on the way.
    world.servers.Habits.isCrowded = true;
    size_t logIns = world.servers.Login.Received(101).size();
    world.servers.SessionOf(world.Account())->Close();
    world.Touch(RECONNECT);
    ASSERT_TRUE(world.Shows(LEAVE, 35));
    world.Touch(LEAVE);
    EXPECT_TRUE(world.Shows("Create room", 150));
    // Both the reconnect and the answer to the question lead to the lobby, but together they may
    // cause one log-in.
    EXPECT_EQ(world.servers.Login.Received(101).size(), logIns + 1);
}

TEST_P(SongBadDay, AnEndWhileTheSceneIsStillBuilt) {
    SongWorld world(SongRoom(GetParam(), 1), SongWorld::Start::Later);
    world.Launch();
    // The end arrives before the scene is there to show it. It must be kept until the player can
    // be told and led back to the room.
    world.Room().TellAll(325);
    world.Room().EndGame();
    world.Touch("Popup_Ok/Close");
    world.WaitForRoom();
}

TEST_P(SongBadDay, StrangeScoresChangeNothing) {
    SongWorld world(SongRoom(GetParam(), 2));
    // Builds the notice of a score as the server would send it. The Classic one has an additional
    // byte before the combo, without which the client would read the combo from the wrong place.
    auto tellScore = [&](uint8_t slot, uint32_t mission, uint32_t combo) {
        BodyWriter notice = BodyWriter().U16(uint16_t(GetParam())).U8(1).U8(slot).U32(mission).U32(777).U8(4);
        world.Room().TellAll(346, (IsClassic() ? notice.U8(200) : notice).U32(combo));
    };
    world.servers.Misbehave(Trouble::Repeat);
    world.DanceTo(15);
    // With three players the slots are 0 to 2, so nobody is in any of these. The next line names a
    // real slot but a mission far beyond the song's.
    for (uint8_t slot : {5, 99, 255}) tellScore(slot, 1, 3);
    tellScore(1, 4000000000, 1000);
    world.DanceToResult();
    // Scores go on arriving while the result is shown: 200 of them, 50 for each slot from 0 to 3.
    // The player must stay in the first row.
    for (int frame = 0; frame < 200; ++frame) {
        tellScore(uint8_t(frame % 4), 2, 1000);
        world.bench.Step();
    }
    EXPECT_EQ(ResultText(world.bench, "Row0/Nickname"), "Lv.1  Luna");
    world.CloseResult();
}

TEST_P(SongBadDay, AMissingSong) {
    SongWorld::Options options = SongRoom(GetParam(), 1);
    options.beforeScene = [](RoomWorld& world) {
        world.bench.AllowErrors("song_04");
        // Arranged before the scene is built, so the very first request for the music fails.
        world.content->Misbehave("/music/", {.status = 404});
    };
    SongWorld world(options, SongWorld::Start::Later);
    world.Launch();
    ExpectWayToLobby(world, OK_BUTTON, Picture("no_song"));
}

TEST(BubbleBadDay, AChartThatWasDamagedSinceTheLastGame) {
    SongWorld world({.choose = [](Local::RoomOptions& room) { room.song = 4; }});
    // The first game has to run to its result, as it leaves the chart on the device for the second
    // one to read.
    world.WaitForResult();
    world.CloseResult();
    const char* file = "keynote/song_04_easy.bytes";
    std::vector<uint8_t> chart = MobileSaveLoad::ReadBytes(file).value();
    // Cuts the saved chart in half. It still exists, so the next game takes it from the device and
    // must notice the damage while reading.
    MobileSaveLoad::WriteBytes(file, std::span(chart).first(chart.size() / 2));
    world.Launch();
    ExpectWayToLobby(world, OK_BUTTON, "play/bubble/damaged_chart");
}

TEST_P(SongBadDay, AMissingScreen) {
    SongWorld world(SongRoom(GetParam(), 1), SongWorld::Start::Later);
    world.bench.AllowErrors("CLASSIC_SCORE");
    // The table is shared by the whole client, so the entry has to go before the launch asks for
    // the screen.
    BinaryDataReader::dicUITable.erase("CLASSIC_SCORE");
    world.Launch();
    ExpectWayToLobby(world, OK_BUTTON, Picture("no_screen"));
}

TEST_P(SongBadDay, ScoresThatCrossALogOutAreDropped) {
    SongWorld world(SongRoom(GetParam(), 1));
    // Only the server forgets the player; the client dances on and keeps sending. The count at the
    // end makes sure that scores really arrived after that.
    world.servers.Leave(world.Account());
    world.DanceTo(12);
    EXPECT_GT(world.servers.Game.Received(345).size(), 0u);
}

TEST_P(SongBadDay, TheLinkBreaksInTheMiddleOfTheSong) {
    SongWorld world(SongRoom(GetParam(), 2));
    world.DanceTo(15);
    world.servers.SessionOf(world.Account())->Close();
    ExpectWayToLobby(world, RECONNECT, Picture("link_lost"));
}

SURVIVES(PlainClassic, SongWorld, .mode = INDIVIDUAL_CLASSIC)
SURVIVES(PlainBubble, SongWorld, .mode = INDIVIDUAL_BUBBLE)

}  // namespace

// Fixes the mode and the number of computers in the type, so a world can be made without
// arguments. The aliases are needed for WANDER: the comma between the template arguments would
// split them into two macro arguments.
template <GAMEMODE mode, int computers>
struct WanderedSong : SongWorld {
    WanderedSong() : SongWorld(SongRoom(mode, computers)) {}
};
using ClassicSongForFour = WanderedSong<GAMEMODE::INDIVIDUAL_CLASSIC, 3>;
using BubbleSongAlone = WanderedSong<GAMEMODE::INDIVIDUAL_BUBBLE, 0>;
// The last argument is what is done before the wandering begins. The songs leave it empty and
// wander from the start of the dance, while Result dances to the end first.
WANDER(ClassicSong, ClassicSongForFour, )
WANDER(BubbleSong, BubbleSongAlone, )
WANDER(Result, ClassicSongForFour, world.DanceToResult())
