/*
 * Plays ranking matches between the player and one computer player, from the launch back to the
 * lobby, and compares the outcome on screen with the points at stake. MatchWorld sets up the room,
 * the points and the launch; the tests then dance, stand idle, or let the opponent leave at a
 * chosen moment. ShowsOutcome becomes true only when the sign is fully visible, so the tests wait
 * for it before they read the result. Each walk passes through ExpectLobby, which checks that
 * nothing of the match is left.
 */
#include <gmock/gmock.h>

#include "app/scene_manager.h"
#include "app/server.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "core/rules/helper.h"
#include "core/screens/ui_manager.h"
#include "lobby/rooms/room_list_ui.h"
#include "modes/ranking_match/ranking_match_result.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "play/launch/ingame_starter.h"
#include "play/loop/play_loop.h"
#include "play/net/net_scenario_ingame.h"
#include "requests/rooms/net_component_notify_user_list.h"
#include "requests/rooms/net_component_ready.h"
#include "server/play/song_game.h"
#include "server/rooms/computer_players.h"
#include "social/ranking/ranking_rows.h"
#include "support/dancer.h"
#include "support/lobby_world.h"

namespace {

// The player, with 100 points, has met a computer player in its room, and the match has been launched from the lobby.
class MatchWorld : public LobbyWorld, public Lifetime {
public:
    // With hasOpponent false the opponent leaves after the server has made the game but before the
    // client launches it, and the starter is given the player alone.
    explicit MatchWorld(GAMEMODE mode, bool hasOpponent = true)
        : LobbyWorld({.prepare = [](LobbyWorld& world) { world.Own<Local::Career>().ladderPoints = 100; }}) {
        constexpr int STAGE = 1, SHORT_SONG = 4;
        room = &servers.Get<Local::ComputerPlayers>().OpenRoom(
            Server::Inst()->m_NowServer->UID, {.mode = uint32_t(mode), .stage = STAGE, .song = SHORT_SONG}, 1);
        // The computer player has opened the room, so it is the first member.
        opponent = &room->members.front().account;
        servers.Of<Local::Career>(*opponent).ladderPoints = 80;
        Helper::SetGameRoomOption(mode, STAGE, SHORT_SONG);
        // The client's own list has to repeat the points set on the server, 80 and 100, because
        // both sides deal with them.
        Helper::g_LadderUserInfoList = {
            std::make_shared<LadderUserInfo>(LadderUserInfo{opponent->uid, 1, 80, GENDER::MALE, opponent->name}),
            std::make_shared<LadderUserInfo>(LadderUserInfo{Account().uid, 1, 100, GENDER::FEMALE, "Luna"})};

        auto members = MakeRequest<NetComponent_NotifyUserList>();
        auto ready = MakeRequest<NetComponent_Ready>();
        // Connected before SetRoom, so that no user who is announced on entering is missed.
        members->OnAddUser.Add(this, &MatchWorld::AddUser);
        RoomListUI::Inst()->SetRoom(int(room->number), "", ENTER_TYPE::PLAYER, {});
        EXPECT_TRUE(bench.StepUntil([&] { return users.size() == 2; }));
        ready->Ready(true);
        // The starter may only run once the server has a game for the room.
        EXPECT_TRUE(bench.StepUntil([&] { return room->game != nullptr; }));
        bench.Step();
        if (!hasOpponent) OpponentLeaves(), users.erase(opponent->uid);
        IngameStarter& starter = RoomListUI::Inst()->Object().Add<IngameStarter>();
        starter.Init(users, false);
        starter.GameStart(mode);
        EXPECT_TRUE(bench.StepUntil(SceneManager::InGameMode));
    }
    // The list is global and would otherwise reach the next test.
    ~MatchWorld() { Helper::g_LadderUserInfoList.clear(); }

    // Waits for the first message 345 to arrive at the server, which takes the loading of the game
    // with it.
    bool SaysItIsReady() {
        return bench.StepUntil([this] { return !servers.Game.Received(345).empty(); }, 60);
    }
    static bool SongRuns() {
        Ref<PlayLoop> loop = Scene::FindFirst<PlayLoop>();
        return loop && loop->HasStarted();
    }
    // Empty while there is no result object, while its panel is invisible, and while the sign is
    // still fading in. Only a sign with an alpha of exactly 1 gives its name.
    static std::string Outcome() {
        Ref<RankingMatchResult> versus = RankingMatchResult::Find();
        if (!versus || versus->Object().Get<Panel>()->Alpha() == 0) return "";
        Ref<Sprite> sign = versus->Object().FindChild("Result")->Get<Sprite>();
        return sign->Alpha() == 1 ? sign->SpriteName() : "";
    }
    static bool ShowsOutcome() { return !Outcome().empty(); }
    // Needs the result object, so it may be called only once that exists; it does from the intro
    // on.
    static std::string Text(const char* path) {
        return RankingMatchResult::Find()->Object().FindChild(path)->Get<Label>()->Text();
    }
    void OpponentLeaves() { servers.Get<Local::Rooms>().Leave(*opponent); }

    void ExpectLobby() {
        // A failed ASSERT leaves only this function, and the calling test goes on.
        ASSERT_TRUE(IsInLobby());
        bench.StepSeconds(2);
        EXPECT_FALSE(servers.Get<Local::Rooms>().RoomOf(Account()));
        EXPECT_FALSE(UIManager::IngamePlaying);
        EXPECT_FALSE(Scene::FindFirst<NetScenario_Ingame>() || Scene::FindFirst<PlayLoop>());
        EXPECT_FALSE(RankingMatchResult::Find() || Scene::Find("WIN_SPOT"));
    }

    Local::Room* room;
    // Used even after OpponentLeaves, so it has to point to an account that outlives the
    // membership in the room.
    GameAccount* opponent;

private:
    void AddUser(const std::shared_ptr<UserInfo>& user) { users[user->m_UID] = user; }
    IngameStarter::Users users;
};

class MatchWalk : public testing::TestWithParam<GAMEMODE> {
protected:
    static bool IsClassic() { return GetParam() == GAMEMODE::RANK_CLASSIC; }
    static std::string Picture(const char* name) {
        return fmt::format("modes/ranking_match/{}_{}", IsClassic() ? "classic" : "bubble", name);
    }
};
// Named by position, so the order of the modes above must stay.
INSTANTIATE_TEST_SUITE_P(, MatchWalk, testing::Values(GAMEMODE::RANK_CLASSIC, GAMEMODE::RANK_BUBBLE),
                         [](const auto& style) { return style.index == 0 ? "Classic" : "Bubble"; });

TEST_P(MatchWalk, APerfectDanceWins) {
    MatchWorld world(GetParam());
    Bench& bench = world.bench;
    ASSERT_TRUE(world.SaysItIsReady());
    bench.StepSeconds(3);
    bench.Look(Picture("intro"));
    EXPECT_EQ(world.Text("Right/Name"), "Luna");
    // Classic stands at 6.5 s and Bubble at 8.5 s, just before the song. The 0.4 s that follow
    // must see it start.
    bench.StepSeconds(IsClassic() ? 3.5 : 5.5);  // Bubble has its lead-in after the 6.7 s
    EXPECT_FALSE(world.SongRuns());
    bench.StepSeconds(0.4);
    ASSERT_TRUE(world.SongRuns());

    Dancer dancer(bench);
    dancer.DanceFor(20);
    bench.SavePicture("screens/" + Picture("song"));
    ASSERT_TRUE(dancer.DanceUntil(world.ShowsOutcome));
    bench.StepSeconds(2);
    bench.Look(Picture("win"));
    EXPECT_EQ(world.Outcome(), "rank_result_win");
    // The winner goes from 100 to 125 and the loser from 80 to 70; the change follows in its own
    // colour.
    EXPECT_EQ(world.Text("Right/Score"), "125 [3366ff](+25)");
    EXPECT_EQ(world.Text("Left/Score"), "70 [cc2929](-10)");
    world.ExpectLobby();
    bench.Look(Picture("lobby"), {"NameTag"});
    EXPECT_EQ(PlayerInfo::Inst()->GameMoney(), 3000 + 250);
    // The points must have been stored and not just kept in the running servers.
    world.RestartServers();
    EXPECT_EQ(world.Own<Local::Career>().ladderPoints, 125u);
}

TEST_P(MatchWalk, WhoDoesNotDanceLoses) {
    MatchWorld world(GetParam());
    // The bench steps without a dancer, so the player scores nothing by itself.
    ASSERT_TRUE(world.bench.StepUntil(world.ShowsOutcome, 150));
    world.bench.StepSeconds(2);
    world.bench.Look(Picture("loss"));
    EXPECT_EQ(world.Outcome(), "rank_result_lose");
    EXPECT_EQ(world.Text("Right/Score"), "90 [cc2929](-10)");
    world.ExpectLobby();
}

TEST_P(MatchWalk, EqualScoresAreADraw) {
    MatchWorld world(GetParam());
    auto game = std::dynamic_pointer_cast<Local::SongGame>(world.room->game);
    ASSERT_TRUE(world.SaysItIsReady());
    ASSERT_TRUE(Dancer(world.bench, {.error = 0.07}).DanceUntil([&] {
        // Copied before every check, because the player's score keeps growing and both must be
        // equal whenever the server compares them.
        game->performances[world.opponent->uid].score = game->performances[world.Account().uid].score;
        return world.ShowsOutcome();
    }));
    // Lets go of the shared pointer, which would otherwise keep the game alive after its room has
    // dropped it.
    game.reset();
    world.bench.StepSeconds(2);
    world.bench.Look(Picture("draw"));
    EXPECT_EQ(world.Outcome(), "rank_result_draw");
    EXPECT_EQ(world.Text("Right/Score"), "105 [3366ff](+5)");
    world.ExpectLobby();
}

TEST_P(MatchWalk, AnOpponentWhoLeavesHasLostAtOnce) {
    // The -1 stands for leaving without waiting for the ready message; the others are seconds
    // after it.
    for (double after : {-1, 3, 25}) {  // while it loads, in the intro, in the song
        SCOPED_TRACE(after);
        MatchWorld world(GetParam());
        if (after > 0) {
            ASSERT_TRUE(world.SaysItIsReady());
            world.bench.StepSeconds(after);
        }
        world.OpponentLeaves();
        // Once the game is ready the outcome has 2 s to appear. During loading it gets 30, as the
        // screen has to come first.
        ASSERT_TRUE(world.bench.StepUntil(world.ShowsOutcome, after > 0 ? 2 : 30));
        world.bench.StepSeconds(5);
        world.bench.Look(Picture(after < 0 ? "left_early" : after < 7 ? "left_in_intro" : "left_in_song"));
        // Leaving costs the opponent 20 of its 80 points, twice as much as an ordinary defeat.
        EXPECT_EQ(world.Outcome(), "rank_result_win");
        // The master has the left side, and while the game loads that passes to the player.
        EXPECT_EQ(world.Text(after < 0 ? "Right/Score" : "Left/Score"), "60 [cc2929](-20)");
        // In the first two cases the song must not have started, although five more seconds have
        // passed.
        EXPECT_EQ(world.SongRuns(), after == 25);
        world.ExpectLobby();
        EXPECT_EQ(world.servers.Game.Received(323).size(), 1u);
    }
}

TEST_P(MatchWalk, AnOpponentWhoIsGoneAtTheLaunchHasLost) {
    MatchWorld world(GetParam(), false);
    ASSERT_TRUE(world.bench.StepUntil(world.ShowsOutcome, 60));
    world.bench.StepSeconds(5);
    world.bench.Look(Picture("never_came"));
    EXPECT_EQ(world.Outcome(), "rank_result_win");
    EXPECT_FALSE(world.SongRuns());
    world.ExpectLobby();
}

TEST_P(MatchWalk, NobodyHasToWaitForDancesAfterTheOpponentHasLeft) {
    if (!IsClassic()) GTEST_SKIP() << "its end waits for none";
    MatchWorld world(GetParam());
    world.bench.AllowErrors("no byte for 30 s");
    // The dances are asked for but never arrive, so the client is still waiting for them when the
    // opponent goes. The silence is reported as an error, which is why that text is allowed above.
    world.content->Misbehave("/dance/", {.isSilent = true});
    ASSERT_TRUE(world.bench.StepUntil([] { return bool(Scene::FindFirst<PlayLoop>()); }, 30));
    world.OpponentLeaves();
    auto& match = dynamic_cast<Local::ChannelGame&>(*world.room->game);
    match.OnStop(*world.room->Find(world.Account().uid));  // a server needn't wait until the client has heard of it
    world.Touch("Popup_YesOrNo/Yes");
    // Content is delivered again before the lobby is checked.
    world.content->Behave();
    world.ExpectLobby();
}

TEST_P(MatchWalk, AnEndWithoutAResultLeadsToTheLobby) {
    MatchWorld world(GetParam());
    ASSERT_TRUE(world.bench.StepUntil(world.SongRuns, 60));
    // Everyone is sent message 325 and the game ends with no result, so the client has to offer a
    // popup in place of the outcome.
    world.room->TellAll(325);
    world.room->EndGame();
    world.Touch("Popup_Ok/Close");
    world.ExpectLobby();
}

}  // namespace
