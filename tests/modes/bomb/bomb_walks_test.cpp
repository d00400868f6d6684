/*
 * Plays whole bomb songs with simulated servers behind the client and checks that what the scene
 * shows agrees with what the server holds. A walk builds a world, lets the song begin, dances or
 * merely steps through time, and then compares the scene with world.Game() or with the judgements
 * heard on the EventHub. Where a test has to steer the outcome, it writes into the server's game
 * once the song is launched and before the moment that is judged. The test parameter runs each
 * walk in the Classic and the Bubble style, and the risk and wander suites at the end use the same
 * world.
 */
#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "avatar/render/layers.h"
#include "core/rules/game_mode.h"
#include "core/stage/stage_loader.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/loop/play_loop.h"
#include "play/net/net_scenario_ingame.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "play/stage/light/spotlight_manager.h"
#include "room/custom_function_rooms.h"
#include "server/ranking/regulars.h"
#include "server/social/fam_office.h"
#include "support/bomb_world.h"
#include "support/hardships.h"
#include "support/heard.h"
#include "support/own_room.h"
#include "support/wanderer.h"

namespace {

using enum GAMEMODE;

const std::vector<std::string> ON_STAGE{"NameTag", "Lv. "};

class BombTest : public testing::TestWithParam<GAMEMODE> {
protected:
    static bool IsClassic() { return GetParam() == BOMB_CLASSIC || GetParam() == FAMBOMB_CLASSIC; }
    // Fam modes get a prefix, so that the two kinds of match keep separate pictures:
    // FAMBOMB_BUBBLE with "start" gives modes/bomb/fam_bubble_start, BOMB_CLASSIC gives
    // modes/bomb/classic_start.
    static std::string Picture(const std::string& name) {
        bool isFamMatch = CustomFunction::CheckFamMode(GetParam());
        return fmt::format("modes/bomb/{}{}_{}", isFamMatch ? "fam_" : "", IsClassic() ? "classic" : "bubble", name);
    }
    // Without a SpotlightManager the answer is no, so this can be asked before the stage has one,
    // also from inside a StepUntil.
    static bool IsShowOn() { return SpotlightManager::Inst() && SpotlightManager::Inst()->IsTurnOn(); }
    // The Classic style has a dance time after ten missions.
    static void BeginSongWithDanceTime(BombWorld& world) {
        constexpr uint32_t LONG_SONG = 7;
        if (IsClassic()) {
            // The options are copied, changed and set as a whole, so that everything but the song
            // stays as it was. This and the second that follows must come before Launch, or the
            // song would begin with the old choice.
            Local::RoomOptions options = world.Room().options;
            options.song = LONG_SONG;
            world.Room().SetOptions(options);
            world.bench.StepSeconds(1);
        }
        world.Launch();
        world.WaitForSong();
    }
};
using BombWalk = BombTest;
using FamBombWalk = BombTest;
using BombBadDay = BombTest;
// gtest wants unique names within a suite. They are unique because each suite below takes one
// Classic and one Bubble mode; a second Classic mode in the same suite would clash.
auto StyleName = [](const auto& style) {
    return style.param == BOMB_CLASSIC || style.param == FAMBOMB_CLASSIC ? "Classic" : "Bubble";
};
// The three aliases are one class, but gtest names a suite by the word written in TEST_P, so each
// alias can be given modes of its own.
INSTANTIATE_TEST_SUITE_P(, BombWalk, testing::Values(BOMB_CLASSIC, BOMB_BUBBLE), StyleName);
INSTANTIATE_TEST_SUITE_P(, BombBadDay, testing::Values(BOMB_CLASSIC, BOMB_BUBBLE), StyleName);
INSTANTIATE_TEST_SUITE_P(, FamBombWalk, testing::Values(FAMBOMB_CLASSIC, FAMBOMB_BUBBLE), StyleName);

const std::vector<std::string> OWN_OBJECTS{"M_S_Dummy_BS", "Em_Ob_Bomb_Bomb"};

TEST_P(BombWalk, TheBombIsPassedOnUntilTheSongIsOver) {
    BombWorld world(GetParam());
    Bench& bench = world.bench;
    bench.Look(Picture("start"), ON_STAGE);
    // Has to listen before the dancing starts, as at least five judgements are expected by second
    // 42.
    Heard judgements(EventHub::OnRecvScoreBoardData_Bomb);
    for (int second : {6, 14, 22, 30, 42}) {
        world.DanceTo(second);
        // Nobody holds the bomb during a show, as the dance time test below checks, so the holder
        // can only be compared outside one.
        if (!IsShowOn()) EXPECT_EQ(world.Holders(), std::vector{world.Game().holder}) << second;
        bench.SavePicture("screens/" + Picture(fmt::format("at_{:02}", second)));
    }
    EXPECT_GT(judgements.Count(), 4);
    world.DanceToResult();
    bench.StepSeconds(2);
    bench.Look(Picture("result"));
    // Read while the result is still open. After the servers have been restarted the player's
    // experience must be this same number, so the gain has to have been stored and not just
    // displayed.
    int exp = std::stoi(bench.Get<Label>("GAMERESULT/Content/Row0/Exp").Text());
    world.CloseResult();
    world.ExpectNothingLeft(OWN_OBJECTS);
    world.Touch("ExitButton");
    world.Touch("Yes");
    ASSERT_TRUE(world.IsInLobby());
    world.RestartServers();
    EXPECT_EQ(PlayerInfo::Inst()->m_Exp, uint32_t(exp));
}

TEST_P(BombWalk, ATeamWithoutLifeHasLost) {
    BombWorld world({.computers = 3, .mode = GetParam()}, SongWorld::Start::Later);
    world.Launch();
    // With one life for each team the first explosion decides the match. The lives are written
    // after Launch but before the song starts, so no bomb can have gone off yet.
    world.Game().lives = {{1, 1}, {2, 1}};
    world.WaitForSong();
    Heard judgements(EventHub::OnRecvScoreBoardData_Bomb);
    Heard ends(EventHub::OnRecvIngameQuit);
    // Result 2 is the explosion. Count is asked first, so that Last is read only when something
    // has been heard.
    auto hasExploded = [&] { return judgements.Count() > 0 && std::get<0>(judgements.Last()) == 2; };
    ASSERT_TRUE(world.bench.StepUntil(hasExploded, 60));
    auto [result, victim, loser, level, next, nextTeam, nextLevel, redLife, blueLife] = judgements.Last();
    bool isRed = loser == TEAM::TEAM_A;
    // The loser drops from 1 to 0 and the other team keeps its 1: if TEAM_A has lost, the pair is
    // (0, 1), otherwise (1, 0).
    EXPECT_EQ(std::pair(redLife, blueLife), isRed ? std::pair(0u, 1u) : std::pair(1u, 0u));
    // The judgement is heard before the scene has finished showing it, so the heart and the new
    // holder are looked at only after this pause.
    world.bench.StepSeconds(1.3);
    EXPECT_EQ(world.bench.Get<Sprite>(isRed ? "Ingame/Red/Heart" : "Ingame/Blue/Heart").SpriteName(),
              "bomb_score_heart_disable");
    EXPECT_EQ(world.Holders(), std::vector{next});
    world.bench.Look(Picture("blown_up"), ON_STAGE);
    ASSERT_TRUE(world.bench.StepUntil(SongWorld::ShowsResult, 10));
    world.bench.StepSeconds(2);
    world.bench.Look(Picture("lost"));
    EXPECT_EQ(ends.Count(), 1);
    EXPECT_EQ(world.servers.Game.Received(323).size(), 1u);
    world.CloseResult();
    world.ExpectNothingLeft(OWN_OBJECTS);
}

TEST_P(BombWalk, TheLeadersHaveTheLightInADanceTime) {
    BombWorld world({.computers = 5, .mode = GetParam()}, SongWorld::Start::Later);
    BeginSongWithDanceTime(world);
    ASSERT_TRUE(Dancer(world.bench).DanceUntil([] { return IsShowOn(); }));
    // Both styles reach a show, but this effect is expected in Classic alone.
    EXPECT_EQ(world.bench.Shows("FEVER_EFFECT/DanceTime"), IsClassic());
    world.bench.StepSeconds(3);
    world.bench.Look(Picture("show"), ON_STAGE);
    EXPECT_THAT(world.Holders(), testing::IsEmpty());
    // Whoever has to make room for the leaders is found lower down, at a height of -1 or less.
    auto isOnStage = [&](int slot) { return world.DancerIn(slot)->Object().Position().y > -1; };
    // Neighbours must differ all the way round, the last comparison being slot 5 with slot 0. So
    // exactly three of the six are up, either 0, 2, 4 or 1, 3, 5, and the test need not know which
    // team leads.
    for (int slot = 0; slot < 6; ++slot) EXPECT_NE(isOnStage(slot), isOnStage((slot + 1) % 6)) << slot;
    ASSERT_TRUE(world.bench.StepUntil([] { return !IsShowOn(); }, 30));
    world.bench.StepSeconds(1);
    for (int slot = 0; slot < 6; ++slot) EXPECT_TRUE(isOnStage(slot)) << slot;
    EXPECT_EQ(world.Holders(), std::vector{world.Game().holder});
    world.bench.Look(Picture("after_show"), ON_STAGE);
    world.DanceToResult();
    world.CloseResult();
}

TEST_P(BombWalk, InARotationRoomAndOutToTheLobby) {
    BombWorld world(IsClassic() ? ROTATION_BOMB_CLASSIC : ROTATION_BOMB_BUBBLE);
    world.DanceToResult();
    world.Touch("OK");
    EXPECT_TRUE(world.IsInLobby());
}

// ---- Fam against fam

TEST_P(FamBombWalk, TwoFamsMeetDanceAndHonourTheWinners) {
    BombWorld world(GetParam());
    Bench& bench = world.bench;
    bench.StepSeconds(1);
    bench.Look(Picture("intro"), ON_STAGE);
    EXPECT_EQ(bench.Get<Label>("BOMB_INTRO/Red/Name").Text(), "Comets");
    EXPECT_EQ(bench.Get<Label>("BOMB_INTRO/Blue/Record").Text(), "0 won, 0 drawn, 0 lost");
    ASSERT_TRUE(bench.StepUntil([&] { return !bench.Shows("BOMB_INTRO"); }, 8));
    bench.StepSeconds(0.5);
    bench.Look(Picture("start"), ON_STAGE);
    ASSERT_TRUE(Dancer(bench).DanceUntil([&] { return bench.Shows("BOMB_UI/Outro"); }));
    bench.StepSeconds(1.5);
    bench.Look(Picture("honours"), ON_STAGE);
    world.WaitForResult();
    bench.StepSeconds(2);
    bench.Look(Picture("result"));
    world.CloseResult();
    world.ExpectNothingLeft(OWN_OBJECTS);
    auto& matches = world.servers.Shared<Local::FamMatches>();
    auto comets = matches.Of(71), owls = matches.Of(72);
    // Either fam may win, so the sums are compared: one win and one loss between the two, whoever
    // has which.
    EXPECT_EQ(std::tuple(comets.won + owls.won, comets.lost + owls.lost, comets.drawn), std::tuple(1u, 1u, 0u));
}

TEST_P(FamBombWalk, ByTouchFromAnOwnRoom) {
    // The regulars move in before the office is asked, because the result of Find(2) is
    // dereferenced and must be a fam. The account joins it here, and the intro later has to show
    // that fam's name on the red side.
    OwnRoom world(GetParam(), [](LobbyWorld& world) {
        world.servers.Get<Local::Regulars>().MoveIn();
        auto& office = world.servers.Get<Local::FamOffice>();
        office.Join(world.Account(), *office.Find(2));
    });
    world.bench.StepSeconds(2);
    world.bench.Look(Picture("room"), {"runs into"});
    world.StartSong();
    EXPECT_EQ(world.bench.Get<Label>("BOMB_INTRO/Red/Name").Text(), "Moonwalk");
    world.DanceToTheLobby();
}

TEST_P(FamBombWalk, ADraw) {
    BombWorld world(GetParam());
    auto isAlmostOver = [] { return TeamWorld::PlayLength() > 57; };
    ASSERT_TRUE(world.bench.StepUntil(isAlmostOver, 80));
    // Lives and scores are evened out only when the song is nearly over: 3 lives on both sides and
    // 1000 points for every dancer. Done earlier, the missions still to come could part the teams
    // again.
    world.Game().lives = {{1, 3}, {2, 3}};
    for (auto& [uid, dancer] : world.Game().performances) dancer.score = 1000;
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("BOMB_UI/Outro"); }, 20));
    world.bench.StepSeconds(1);
    world.bench.Look(Picture("draw"), ON_STAGE);
    world.WaitForResult();
    world.CloseResult();
    EXPECT_EQ(world.servers.Shared<Local::FamMatches>().Of(71).drawn, 1u);
}

TEST_P(FamBombWalk, AFamThatLeavesWhileTheyMeetHasLost) {
    BombWorld world(GetParam());
    world.bench.StepSeconds(1);
    EXPECT_TRUE(Scene::Find("Fam Wall"));
    // The team goes one second into the match, while the intro's wall still stands. The outro then
    // has to come within 20 seconds, with the wall gone and the stage no longer on the hidden
    // layer, and the match still counts in both fams' records.
    world.TeamLeaves(2);
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("BOMB_UI/Outro"); }, 20));
    world.bench.StepSeconds(1);
    EXPECT_FALSE(Scene::Find("Fam Wall"));
    EXPECT_NE(StageLoader::Inst()->m_Obj->Layer(), Layers::Index(GameLayers::HIDDEN));
    world.bench.Look(Picture("fled"), ON_STAGE);
    world.WaitForResult();
    world.CloseResult();
    auto& matches = world.servers.Shared<Local::FamMatches>();
    EXPECT_EQ(std::pair(matches.Of(71).won, matches.Of(72).lost), std::pair(1u, 1u));
}

// ---- Bad days

TEST_P(BombBadDay, WhoeverHasTheBombMayLeave) {
    // Each pass builds a world of its own. In the first the holder goes between Launch and the
    // song, in the second at second 15 of the song.
    for (bool isLoading : {true, false}) {
        SCOPED_TRACE(isLoading);
        BombWorld world({.computers = 5, .mode = GetParam()}, SongWorld::Start::Later);
        world.Launch();
        if (!isLoading) {
            world.WaitForSong();
            world.DanceTo(15);
        }
        // If the player has the bomb, nobody leaves, and the rest must hold all the same. The
        // pointer is not used again after Leave, which may take the member out of the room.
        Local::Member* holder = world.Room().Find(world.Game().holder);
        if (holder->IsComputer()) world.servers.Get<Local::Rooms>().Leave(holder->account);
        if (isLoading) world.WaitForSong();
        // Twelve seconds of song are played after the leaving in either pass: from 0 to 12, or
        // from 15 to 27.
        world.DanceTo(isLoading ? 12 : 27);
        if (!IsShowOn()) EXPECT_EQ(world.Holders(), std::vector{world.Game().holder});
        world.DanceToResult();
        EXPECT_EQ(world.servers.Game.Received(323).size(), 1u);
        world.CloseResult();
        world.ExpectNothingLeft(OWN_OBJECTS);
    }
}

TEST_P(BombBadDay, ABadStartIsToldAndLeadsToTheLogo) {
    BombWorld world({.computers = 5, .mode = GetParam()}, SongWorld::Start::Later);
    // Takes over the answer to 345, so it has to be in place before Launch; that is why the world
    // starts later. The reply carries the mode and the bytes 1, 1 and 0, upon which the client
    // must give up with a message instead of waiting on.
    world.servers.Game.On(345, [](ServerSession& session, BodyReader) {
        session.Send(346, BodyWriter().U16(uint16_t(GetParam())).U8(1).U8(1).U8(0));
    });
    world.Launch();
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.Shows("The game could not begin."); }, 60));
    world.Touch("Popup_Ok/Close");
    // Either the login window or the lobby will do as the place where the player ends up.
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.Shows("LoginWindow") || world.IsInLobby(); }, 30));
}

void ExpectBombOnItsWay(SongWorld& world) {
    // The cast holds because this check is handed to SURVIVES only together with BombWorld.
    auto& bombs = static_cast<BombWorld&>(world);
    EXPECT_FALSE(world.bench.Shows("BOMB_INTRO"));
    EXPECT_TRUE(world.bench.Shows("BOMB_UI/Ingame"));
    EXPECT_EQ(bombs.Holders(), std::vector{bombs.Game().holder});
}

// Describes a bomb match to the shared hardships. Six strange messages come together: the short
// one listed here and five judgements from the loop.
GameAtRisk Bomb(GAMEMODE mode) {
    GameAtRisk game{.mode = mode,
                    .leadIn = 8,  // the bomb flies after the first mission
                    .expectPlaying = ExpectBombOnItsWay,
                    .ownObjects = OWN_OBJECTS,
                    .endsWithin = 15,
                    .questions = 1,
                    .needsAnswer = true,
                    .strangeMessages = {BodyWriter().U8(1).U8(3).U8(200).U32(7)}};
    // The results run from 0 to 3, then 77. The values after them follow the order of the
    // judgement taken apart above, with a team of 9 and a level of 200 among them. 4'000'000'000
    // does not fit a signed 32-bit number and would turn into -294'967'296 if read as one. The
    // writer is made anew in each round because the next line appends to it.
    for (uint8_t result : {0, 1, 2, 3, 77}) {
        BodyWriter judgement = BodyWriter().U8(2).U8(result).U32(4711).U8(9).U8(9).U32(4712).U8(9).U8(200);
        game.strangeMessages.push_back(judgement.U32(4'000'000'000).U32(5).U8(99).U8(77));
    }
    return game;
}
SURVIVES(BombClassic, BombWorld, Bomb(BOMB_CLASSIC))
SURVIVES(BombBubble, BombWorld, Bomb(BOMB_BUBBLE))

// They meet before the song, and honour the winners after it.
GameAtRisk FamBomb(GAMEMODE mode) {
    // What is not set here comes from Bomb, the strange messages and the check on playing
    // included. That check wants the intro gone, so it suits a fam match only once the fams have
    // met.
    GameAtRisk game = Bomb(mode);
    game.only = {"Pauses", "LeaversAtTheEnd"};
    game.leadIn = 8;
    game.isCeremony = [](SongWorld& world) { return world.bench.Shows("BOMB_UI/Outro"); };
    return game;
}
SURVIVES(FamBombClassic, BombWorld, FamBomb(FAMBOMB_CLASSIC))
SURVIVES(FamBombBubble, BombWorld, FamBomb(FAMBOMB_BUBBLE))

}  // namespace

// Puts the mode into the type, which gives each world a constructor without arguments.
template <GAMEMODE mode>
struct WanderedBombSong : BombWorld {
    WanderedBombSong() : BombWorld(mode) {}
};
using ClassicBombSong = WanderedBombSong<GAMEMODE::BOMB_CLASSIC>;
using BubbleBombSong = WanderedBombSong<GAMEMODE::BOMB_BUBBLE>;
using FamBombSong = WanderedBombSong<GAMEMODE::FAMBOMB_CLASSIC>;
WANDER(BombClassic, ClassicBombSong, )
WANDER(BombBubble, BubbleBombSong, )
WANDER(FamBomb, FamBombSong, )
