/*
 * Plays whole songs against the DJs, with client and server in one process. DjWorld gives the
 * player a ticket before the room exists; the tests then start the song, let a Dancer play or stay
 * idle, and compare what is on the stage with the server's DjGame and the player's coins. DjWalk
 * runs the two plain modes, and DjShow the two with cards, fire and an ending. The last part hands
 * the same worlds to the shared hardship and wandering tests.
 */
#include <gmock/gmock.h>

#include "app/scene_manager.h"
#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "avatar/render/char_rnd.h"
#include "avatar/tags/speech_balloon.h"
#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "modes/dj_types.h"
#include "modes/djs/show/move_ground.h"
#include "modes/team/board/score_manager_classic_ts.h"
#include "modes/team/dancers/char_ctrl_ts.h"
#include "platform/scene/scene.h"
#include "platform/stage/particle_system.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "play/loop/play_loop.h"
#include "play/net/net_scenario_ingame.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "server/djs/dj_game.h"
#include "server/djs/dj_tickets.h"
#include "server/items/belongings.h"
#include "social/chat_types.h"
#include "support/hardships.h"
#include "support/heard.h"
#include "support/team_world.h"
#include "support/wanderer.h"

namespace {

using enum GAMEMODE;
using Local::PriceType::DJ_COIN;
using Local::PriceType::DJ_GAMES_LEFT;

const std::vector<std::string> ON_STAGE{"NameTag", "Lv. "};

struct DjWorld : TeamWorld {
    // Start::Later leaves the room waiting, so that a test can still change tickets or handlers;
    // AtOnce goes straight into the song.
    explicit DjWorld(GAMEMODE mode, int computers = 0, Start start = Start::Later)
        : DjWorld({.computers = computers, .mode = mode}, start) {}
    DjWorld(Options options, Start start) : TeamWorld(WithTicket(std::move(options)), start) {}

    // Static, because it runs before the base class is built: with Start::AtOnce the song begins
    // inside that constructor, and a ticket given later would come too late. It replaces a prepare
    // step that the options already had.
    static Options WithTicket(Options options) {
        options.player.prepare = [](LobbyWorld& world) {
            Local::DjTickets::LeftToday(world.servers, world.Account()) = 1;
        };
        return options;
    }
    uint32_t Coins(uint32_t kind) { return Own<Local::Belongings>().coins[kind]; }
    // The cast is to a reference, so it throws if the room is running some other kind of game.
    Local::DjGame& Game() { return dynamic_cast<Local::DjGame&>(SongWorld::Game()); }

    float AlphaOf(const char* panel) { return bench.Get<Panel>(panel).Alpha(); }
    // The ending counts once its panel is fully opaque and the black has cleared completely, so a
    // picture isn't taken in the middle of a fade. The panels are looked up after the UI is known
    // to exist, as this is polled during the song too.
    bool ShowsEnding() {
        return Scene::Find("NPC_Mode_UI") && AlphaOf("NPC_Mode_UI/End") == 1 && AlphaOf("NPC_Mode_UI/Black") == 0;
    }
    void LeaveForLobby() {
        Touch("ExitButton");
        Touch("Yes");
        ASSERT_TRUE(IsInLobby());
    }
};

std::string Picture(GAMEMODE mode, const std::string& name) {
    return fmt::format("modes/djs/{}_{}", int(mode), name);
}
auto ModeName = [](const auto& mode) { return EnumName(mode.param); };

// What these modes add to the scene themselves, and what must be gone once the result is closed.
const std::vector<std::string> OWN_OBJECTS{"NPC_Mode_UI", "UI Background"};

using DjWalk = testing::TestWithParam<GAMEMODE>;
using DjShow = testing::TestWithParam<GAMEMODE>;
INSTANTIATE_TEST_SUITE_P(, DjWalk, testing::Values(TEAM_NPC_CLASSIC, TEAM_NPC_BUBBLE), ModeName);
INSTANTIATE_TEST_SUITE_P(, DjShow, testing::Values(TEAM_NPC_CLASSIC2, TEAM_NPC_BUBBLE2), ModeName);

// The plain modes cost no ticket: the one from WithTicket is still there after the song.
TEST_P(DjWalk, AloneAgainstThree) {
    DjWorld world(GetParam());
    world.Touch("START_BUTTON/Start");
    world.WaitForSong();
    std::vector<int> slots;
    for (const auto& [slot, dancer] : CharManager_Ingame::Find()->GetCharCtrl()) slots.push_back(slot);
    // The player is in slot 0, and a DJ in the slot of its id plus FIRST_DJ_SLOT. With three DJs
    // that makes the four dancers checked below.
    std::vector<int> invited{0};
    for (const Local::DjGame::Dj& dj : world.Game().djs) invited.push_back(int(dj.id) + FIRST_DJ_SLOT);
    EXPECT_THAT(slots, testing::ElementsAreArray(invited));
    EXPECT_EQ(slots.size(), 4u);
    world.DanceTo(20);
    world.bench.Look(Picture(GetParam(), "song"), ON_STAGE);
    world.DanceToResult();
    world.bench.StepSeconds(2);
    world.bench.Look(Picture(GetParam(), "result"));
    // Read from the result screen and compared after the restart, which shows that the server has
    // saved what the client displayed.
    int exp = std::stoi(world.bench.Get<Label>("GAMERESULT/Content/Row0/Exp").Text());
    EXPECT_GT(exp, 0);
    EXPECT_THAT(world.bench.Get<Label>("GAMERESULT/Content/Row3/Nickname").Text(), testing::StartsWith("NPC. "));
    EXPECT_EQ(world.Coins(DJ_GAMES_LEFT), 1u);
    world.CloseResult();
    world.ExpectNothingLeft(OWN_OBJECTS);
    world.LeaveForLobby();
    world.RestartServers();
    EXPECT_EQ(PlayerInfo::Inst()->m_Exp, uint32_t(exp));
}

TEST_P(DjShow, CardsLinesFireAndCoins) {
    DjWorld world(GetParam());
    Bench& bench = world.bench;
    Heard lines(EventHub::OnChat);
    world.Touch("START_BUTTON/Start");
    world.WaitForSong();
    // A show takes its ticket by the time the song runs, so the 1 has become 0.
    EXPECT_EQ(world.Coins(DJ_GAMES_LEFT), 0u);
    // The cards are up shortly before the music starts, while the score board is still hidden. A
    // step of 1.5 seconds from -0.6 leads to about 0.9, where the two have changed places; another
    // leads to about 2.4, when the three DJs have spoken.
    ASSERT_TRUE(bench.StepUntil([] { return TeamWorld::PlayLength() >= -0.6; }, 10));
    bench.Look(Picture(GetParam(), "cards"), ON_STAGE);
    EXPECT_EQ(world.AlphaOf("TS_CLASSIC_SCORE"), 0);
    bench.StepSeconds(1.5);
    EXPECT_EQ(world.AlphaOf("TS_CLASSIC_SCORE"), 1);
    EXPECT_EQ(world.AlphaOf("NPC_Mode_UI/Intro"), 0);
    bench.StepSeconds(1.5);
    EXPECT_EQ(lines.Count(), 3);  // everybody has introduced themselves
    EXPECT_EQ(std::get<2>(lines.Last()), ChatType::DJ);
    // A DJ may go by the player's name.
    for (ChatType type : {ChatType::DJ, ChatType::General}) {
        // The DJ's line comes first on purpose: after the general one the balloon would be up
        // already, and a wrongly shown DJ line couldn't be told from it.
        EventHub::Chat("Luna", "Hello!", type);
        bench.StepSeconds(0.2);
        EXPECT_EQ(world.DancerIn(0)->m_Info->GetCharRnd()->GetBalloon()->IsShown(), type == ChatType::General);
    }

    // The fires' objects may be there without burning, so what counts is whether one's particles
    // are playing.
    auto burns = [] {
        auto fires = Scene::FindAll<MoveGround>();
        return std::ranges::any_of(fires, [](const Ref<MoveGround>& fire) {
            return fire->Object().GetInChildren<ParticleSystem>()->IsPlaying();
        });
    };
    ASSERT_TRUE(Dancer(bench).DanceUntil(burns));
    bench.StepSeconds(0.6);
    bench.Look(Picture(GetParam(), "fire"), ON_STAGE);

    uint32_t worth = 0;
    // Whoever wins the show gets the coins of all its DJs together.
    for (const Local::DjGame::Dj& dj : world.Game().djs) worth += dj.coins;
    ASSERT_TRUE(Dancer(bench).DanceUntil([&] { return world.ShowsEnding(); }));
    bench.StepSeconds(1);
    bench.Look(Picture(GetParam(), "won"), ON_STAGE);
    EXPECT_EQ(bench.Get<Sprite>("End/Winner").SpriteName(), "rank_result_win");
    EXPECT_EQ(world.Coins(DJ_COIN), worth);
    world.WaitForResult();
    bench.StepSeconds(2);
    bench.Look(Picture(GetParam(), "result"));
    world.CloseResult();
    world.ExpectNothingLeft(OWN_OBJECTS);
    // The single ticket is spent, so the room offers to sell more.
    EXPECT_TRUE(world.Shows("Tickets/Charge"));
    world.LeaveForLobby();
    world.RestartServers();
    EXPECT_EQ(world.Coins(DJ_COIN), worth);
}

// With no Dancer the own team scores too little: the ending must still come, show the losing
// sprite and pay no coins.
TEST_P(DjShow, WhoDoesNothingHasLostAndGetsNothing) {
    DjWorld world(GetParam(), 1, SongWorld::Start::AtOnce);
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.ShowsEnding(); }, 150));
    world.bench.StepSeconds(1);
    world.bench.Look(Picture(GetParam(), "lost"), ON_STAGE);
    EXPECT_EQ(world.bench.Get<Sprite>("End/Winner").SpriteName(), "rank_result_lose");
    EXPECT_EQ(world.Coins(DJ_COIN), 0u);
    world.WaitForResult();
    world.CloseResult();
    world.ExpectNothingLeft(OWN_OBJECTS);
}

// Neither a friend who leaves nor a late judgement takes anybody from the ending. And who had no ticket wins no coins.
TEST_P(DjShow, TheWinnersStayWhereTheyAre) {
    DjWorld world(GetParam(), 2);
    // Takes back the ticket from WithTicket before the launch. The game can still be played and
    // won, but it pays nothing.
    Local::DjTickets::LeftToday(world.servers, world.Account()) = 0;
    world.Launch();
    world.WaitForSong();
    int dj = int(world.Game().djs[0].id) + FIRST_DJ_SLOT;
    ASSERT_TRUE(Dancer(world.bench).DanceUntil([&] { return world.ShowsEnding(); }));
    EXPECT_EQ(world.bench.Get<Sprite>("End/Winner").SpriteName(), "rank_result_win");
    EXPECT_EQ(world.Coins(DJ_COIN), 0u);
    world.bench.StepSeconds(1);
    world.bench.Look(Picture(GetParam(), "three"), ON_STAGE);

    int own = world.Me().slot;
    auto place = [&](int slot) { return world.DancerIn(slot)->Object().Position(); };
    glm::vec3 before = place(own);
    world.TeamLeaves(1);
    // A judgement that arrives after the ending, laid out as the client expects it: Bubble has two
    // more totals, and the DJ's entry ends with the extra byte of a show.
    BodyWriter late = BodyWriter().U16(uint16_t(GetParam())).U8(2).U8(1).U32(1).U32(2).U32(0).U32(0);
    if (GetParam() == TEAM_NPC_BUBBLE2) late.U32(0).U32(0);
    late.U8(1).U8(uint8_t(own)).U32(9).U32(5).U8(0).U32(0).U8(2).U8(1);  // the player has missed, and is out
    late.U8(1).U32(uint32_t(dj - FIRST_DJ_SLOT)).U32(9).U32(9).U8(4).U32(0).U8(1).U8(1).U8(0);
    world.Room().TellAll(346, late);
    world.bench.StepSeconds(1);
    // The winner hasn't moved or been turned into a bucket, though the message said so, and the
    // beaten DJ stays far off at x > 100, though the same message names it again.
    EXPECT_LT(glm::distance(place(own), before), 0.1f);
    EXPECT_FALSE(world.DancerIn(own)->IsBucket());
    EXPECT_GT(place(dj).x, 100);
}

// A new day fills the tickets up to three but takes none away: 0 becomes 3, while 5 stays 5.
// LeftToday() returns a reference, which is how the test spends and adds them.
TEST(DjTickets, AreThreeADay) {
    GameWorld world;
    GameAccount& player = world.AddAccount("guest", "Luna", GameAccount::FEMALE);
    EXPECT_EQ(Local::DjTickets::LeftToday(world, player), 3u);
    Local::DjTickets::LeftToday(world, player) = 0;
    EXPECT_EQ(Local::DjTickets::LeftToday(world, player), 0u);
    world.Rules.clockAhead += 24 * 3600;
    EXPECT_EQ(Local::DjTickets::LeftToday(world, player), 3u);
    Local::DjTickets::LeftToday(world, player) = 5;  // two were bought
    world.Rules.clockAhead += 24 * 3600;
    EXPECT_EQ(Local::DjTickets::LeftToday(world, player), 5u);
}

// The server either sends the message without its list or says nothing at all. The client must
// give up in both cases and stay in a room that can be left; the silent case gets 50 seconds
// because there the client has to run out of patience first.
TEST_P(DjWalk, WithoutAListOfDjsThereIsNoGame) {
    for (bool isSilent : {false, true}) {
        DjWorld world(GetParam());
        world.bench.AllowErrors("NPC is NULL");
        world.servers.Game.On(345, [isSilent](ServerSession& session, BodyReader) {
            if (!isSilent) session.Send(346, BodyWriter().U16(uint16_t(GetParam())).U8(2));
        });
        world.Room().Start();
        world.bench.StepSeconds(isSilent ? 50 : 5);
        EXPECT_FALSE(CharManager_Ingame::Find());
        EXPECT_TRUE(world.Shows("ExitButton"));
        world.LeaveForLobby();
    }
}

// The ticket is gone by then.
TEST_P(DjWalk, AListOfDjsThatATunnelHoldsBackIsInTime) {
    DjWorld world(GetParam());
    world.Room().Start();
    // Switched on after the start, so what is held back for 20 seconds is what the client needs to
    // get into the game. The trouble ends once it is there, and the song itself runs undisturbed.
    world.servers.Misbehave(Trouble::Delay, 20);
    ASSERT_TRUE(world.bench.StepUntil(SceneManager::InGameMode, 40));
    world.servers.Misbehave(Trouble::None);
    world.WaitForSong();
}

void ExpectCardsAreGone(SongWorld& world) {
    // Unchecked, so this may be used just with worlds that are a DjWorld, as in the SURVIVES lines
    // below.
    auto& djs = static_cast<DjWorld&>(world);
    EXPECT_EQ(djs.AlphaOf("NPC_Mode_UI/Intro"), 0);
    EXPECT_EQ(djs.AlphaOf("TS_CLASSIC_SCORE"), 1);
}

// Friends dance together against the DJs, and go on when one leaves.
GameAtRisk Djs(GAMEMODE mode) {
    GameAtRisk game{.mode = mode, .computers = 2, .ownObjects = OWN_OBJECTS, .questions = 1};
    bool isClassic = mode == TEAM_NPC_CLASSIC || mode == TEAM_NPC_CLASSIC2;
    if (isClassic) game.isDanceTime = nullptr;
    // These bodies start at the subtype, without the mode that leads the judgements written out
    // above. Bubble again has its two extra totals.
    BodyWriter totals = BodyWriter().U8(2).U8(1).U32(1).U32(2).U32(0).U32(0);
    if (!isClassic) totals.U32(4000).U32(4000);
    // DJs that aren't in the game, at awkward ids: 246 + 10 is 256, which would be slot 0 if it
    // were cut to a byte, and 4'000'000'000 doesn't fit a signed 32-bit int. The player's slot,
    // 200, is out of place too. Each body starts from a copy of the totals, so they don't pile up.
    for (uint32_t dj : {0u, 99u, 246u, 4'000'000'000u}) {
        BodyWriter judgement = BodyWriter(totals).U8(0).U8(200).U32(dj).U32(5).U32(9).U8(77).U32(1).U8(9).U8(9);
        game.strangeMessages.push_back(judgement);
    }
    for (uint8_t kind : {0, 1, 2, 9}) game.strangeMessages.push_back(BodyWriter().U8(3).U8(kind).U32(4711));
    return game;
}
// Adds what the shows have beyond the plain modes: a longer lead-in for the cards, an ending that
// counts as the ceremony, and the check that the cards have made way for the score board.
GameAtRisk DjsInAShow(GAMEMODE mode) {
    GameAtRisk game = Djs(mode);
    game.leadIn = 7;
    game.isCeremony = [](SongWorld& world) { return static_cast<DjWorld&>(world).ShowsEnding(); };
    game.expectPlaying = ExpectCardsAreGone;
    return game;
}
SURVIVES(DjShowClassic, DjWorld, DjsInAShow(TEAM_NPC_CLASSIC2))
SURVIVES(DjShowBubble, DjWorld, DjsInAShow(TEAM_NPC_BUBBLE2))

GameAtRisk DjsOnly(GAMEMODE mode) {
    // The plain modes go through the strange messages alone; the shows above take the full set.
    GameAtRisk game = Djs(mode);
    game.only = {"StrangeMessages"};
    return game;
}
SURVIVES(DjClassic, DjWorld, DjsOnly(TEAM_NPC_CLASSIC))
SURVIVES(DjBubble, DjWorld, DjsOnly(TEAM_NPC_BUBBLE))

}  // namespace

// Fixes the mode in the type, because the wandering tests build their world without arguments. The
// song starts at once, so they need no opening step.
template <GAMEMODE mode>
struct WanderedDjSong : DjWorld {
    WanderedDjSong() : DjWorld(mode, 0, Start::AtOnce) {}
};
using ClassicDjSong = WanderedDjSong<GAMEMODE::TEAM_NPC_CLASSIC2>;
using BubbleDjSong = WanderedDjSong<GAMEMODE::TEAM_NPC_BUBBLE2>;
WANDER(DjClassic, ClassicDjSong, )
WANDER(DjBubble, BubbleDjSong, )
