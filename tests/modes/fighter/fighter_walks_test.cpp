/*
 * Plays duels of both styles against the local servers, from the opening to the result and back to
 * the lobby, and then on bad days with leavers, a start without a second team and strange
 * messages. FighterWorld reaches into the server's game and can tell points in its place, which
 * lets a test settle a duel as it needs. The tests step until a screen or an event shows, and
 * compare the display with what the manager and the server hold.
 */
#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "modes/fighter/hud/dance_fighter_manager.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "play/loop/play_loop.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "play/stage/light/spotlight_manager.h"
#include "server/fighter/fighter_game.h"
#include "server/items/belongings.h"
#include "server/rooms/rooms.h"
#include "support/hardships.h"
#include "support/heard.h"
#include "support/own_room.h"
#include "support/team_world.h"
#include "support/wanderer.h"

namespace {

using enum GAMEMODE;

const std::vector<std::string> ON_STAGE{"NameTag", "Lv. "};
const std::vector<std::string> OWN_OBJECTS{"DANCEFIGHTER_UI", "M_S_Dummy_TeamDanceFighter", "Slot_Studio"};

// Three against three by keys, or two against two by touch.
struct FighterWorld : TeamWorld {
    explicit FighterWorld(GAMEMODE mode, Start start = Start::AtOnce)
        : TeamWorld({.computers = mode == DANCE_FIGHTER_CLASSIC ? 5 : 3, .mode = mode}, start) {}
    // The cast throws if the room plays another game, so this is for use only while a duel is on.
    Local::FighterGame& Duel() { return dynamic_cast<Local::FighterGame&>(Game()); }
    bool IsEnding() { return bench.Shows("DANCEFIGHTER_UI/Outro"); }
    // As after the last round.
    void TellPoints(std::array<uint32_t, 2> rounds, std::array<uint32_t, 2> keys) {
        auto mode = uint16_t(Game().Mode());
        // The layout is that of a round: the mode, sub type 2, one number, both teams' rounds and
        // key points, the next dancers and the count of rows. Here nobody is next and there are no
        // rows.
        BodyWriter body = BodyWriter().U16(mode).U8(2).U32(1).U32(rounds[0]).U32(rounds[1]).U32(keys[0]).U32(keys[1]);
        // Only the Bubble style has crazy points. Without these eight bytes the zeros of the next
        // dancers would be read in their place, and the body would end too early.
        if (mode == uint16_t(DANCE_FIGHTER_BUBBLE)) body.U32(0).U32(0);
        Room().TellAll(346, body.U32(0).U32(0).U8(0));
    }
};

class FighterTest : public testing::TestWithParam<GAMEMODE> {
protected:
    static bool IsClassic() { return GetParam() == DANCE_FIGHTER_CLASSIC; }
    static std::string Picture(const std::string& name) {
        return fmt::format("modes/fighter/{}_{}", IsClassic() ? "classic" : "bubble", name);
    }
};
using FighterWalk = FighterTest;
using FighterBadDay = FighterTest;
auto StyleName = [](const auto& style) { return style.param == DANCE_FIGHTER_CLASSIC ? "Classic" : "Bubble"; };
INSTANTIATE_TEST_SUITE_P(, FighterWalk, testing::Values(DANCE_FIGHTER_CLASSIC, DANCE_FIGHTER_BUBBLE), StyleName);
INSTANTIATE_TEST_SUITE_P(, FighterBadDay, testing::Values(DANCE_FIGHTER_CLASSIC, DANCE_FIGHTER_BUBBLE), StyleName);

TEST_P(FighterWalk, FromTheOpeningToTheLobby) {
    FighterWorld world(GetParam());
    Bench& bench = world.bench;
    bench.StepUntil([] { return TeamWorld::PlayLength() >= 0.1; }, 5);
    bench.SavePicture("screens/" + Picture("punch"));
    bench.Look(Picture("opening"), ON_STAGE);
    Heard wins(EventHub::OnWinnerTeam);
    Heard wideWins(EventHub::OnTeamJudgeCount);
    // The seconds have to rise, since the dance only goes forward from one picture to the next.
    for (int second : {3, 8, 9, 11, 16, 17, 24, 31, 32, 38, 39, 40, 46}) {
        world.DanceTo(second);
        bench.SavePicture("screens/" + Picture(fmt::format("at_{:02}", second)));
    }
    // Both events are counted, because a round won by more than one point is told as a wide win
    // and not by OnWinnerTeam.
    EXPECT_GE(wins.Count() + wideWins.Count(), 3);
    // The weak pointer watches the studio's picture without keeping it alive, so the check after
    // the result can tell whether the stage has let go of it.
    std::weak_ptr<RenderTarget> film = Scene::Find("Slot_Studio")->GetInChildren<Camera>(true)->Target();
    EXPECT_FALSE(film.expired());
    ASSERT_TRUE(Dancer(bench).DanceUntil([&] { return world.IsEnding(); }));
    bench.StepSeconds(2);
    bench.Look(Picture("ending"), ON_STAGE);
    TEAM winner = DanceFighterManager::Find()->GameWinnerTeam();
    const std::array<int, 2>& points = DanceFighterManager::Find()->GetRecvScore().roundScore;
    // Red must be the winner exactly when it has more rounds. This takes for granted that the duel
    // isn't level and decided by key points.
    EXPECT_EQ(winner == TEAM::TEAM_A, points[0] > points[1]);
    for (const auto& user : CharManager_Ingame::Find()->Info())
        EXPECT_EQ(CharManager_Ingame::Find()->GetAvatar(user->m_SlotNum)->IsActive(), user->m_Team == winner);

    world.WaitForResult();
    bench.StepSeconds(2);
    bench.Look(Picture("result"));
    // These are read while the result is shown and compared again after the servers have
    // restarted, which proves that the rewards were stored and not just displayed.
    int exp = PlayerInfo::Inst()->m_Exp;
    uint32_t beat = world.Own<Local::Belongings>().beat;
    size_t things = world.Own<Local::Belongings>().things.size();
    EXPECT_GT(exp, 0);
    world.CloseResult();
    world.ExpectNothingLeft(OWN_OBJECTS);
    EXPECT_TRUE(film.expired());
    world.Touch("ExitButton");
    world.Touch("Yes");
    ASSERT_TRUE(world.IsInLobby());
    world.RestartServers();
    EXPECT_EQ(PlayerInfo::Inst()->m_Exp, exp);
    EXPECT_EQ(world.Own<Local::Belongings>().beat, beat);
    EXPECT_EQ(world.Own<Local::Belongings>().things.size(), things);
}

// The first count-down would cut it off.
TEST(FighterOpening, IsOverWhenTheFastestSongBegins) {
    SongWorld world({.computers = 5, .mode = DANCE_FIGHTER_CLASSIC, .choose = [](auto& room) { room.song = 10; }});
    TweenScale& punch = world.bench.Get<TweenScale>("DANCEFIGHTER_UI/Intro/punch");
    ASSERT_TRUE(world.bench.StepUntil([&] { return punch.IsEnabled(); }, 3));
    ASSERT_TRUE(world.bench.StepUntil([&] { return !punch.IsEnabled(); }, 3));
    // An object that is still active shows that the tween came to its own end. Had the count-down
    // cut it off, the object would be switched off by now.
    EXPECT_TRUE(punch.Object().IsActive());
}

TEST_P(FighterWalk, ByTouchFromAnOwnRoom) {
    OwnRoom world(GetParam());
    world.bench.StepSeconds(2);
    world.bench.Look(Picture("room"), {"runs into"});
    world.StartSong();
    world.DanceToTheLobby();
}

TEST_P(FighterWalk, ThePlayersDoubleComesWithTheirTurn) {
    FighterWorld world(GetParam());
    // The red tag waits beyond the left edge and counts as in view once its x is above -700.
    auto isInView = [] { return Scene::Find("TagRed")->FindChild("UI")->LocalPosition().x > -700; };
    ASSERT_TRUE(world.bench.StepUntil(isInView, 60));  // the own team misses all, and so each has a turn
    world.bench.StepSeconds(0.3);
    world.bench.Look(Picture("your_turn"), ON_STAGE);
    world.bench.StepSeconds(2);
    EXPECT_FALSE(isInView());
}

TEST_P(FighterWalk, KeyPointsDecideALevelDuel) {
    struct Case {
        std::array<uint32_t, 2> keys;
        const char* winner;
    };
    // The world starts later because each case launches a game of its own from the same room.
    FighterWorld world(GetParam(), SongWorld::Start::Later);
    for (const Case& it : {Case{{100, 200}, "Blue wins"}, Case{{300, 300}, "Draw"}}) {
        SCOPED_TRACE(it.winner);
        world.bench.StepSeconds(1);
        world.Launch();
        world.WaitForSong();
        // The points are told this late so that no round of the server's own replaces the 4 to 4
        // before the end.
        world.IdleTo(57.4);
        world.TellPoints({4, 4}, it.keys);
        bool hasEnding = false;
        // Stepping stops at the ending or at the result, whichever comes first, and hasEnding
        // keeps which of them it was.
        world.bench.StepUntil([&] { return (hasEnding |= world.IsEnding()) || SongWorld::ShowsResult(); }, 60);
        // An ending needs a winner: 100 to 200 key points has one, 300 to 300 goes straight to the
        // result.
        EXPECT_EQ(hasEnding, it.keys[0] != it.keys[1]);
        world.WaitForResult();
        world.bench.StepSeconds(1);
        world.bench.Look(Picture(fmt::format("result_{}", it.keys[0])));
        world.CloseResult();
    }
}

// ---- Bad days

TEST_P(FighterBadDay, ADancerWhoLeavesHasLostTheRound) {
    FighterWorld world(GetParam());
    Heard wins(EventHub::OnWinnerTeam);
    world.DanceTo(4);
    // The second entry is the blue dancer of the current round, which is why the round must go to
    // TEAM_A below.
    uint32_t leaver = world.Duel().dancers[1];
    world.servers.Get<Local::Rooms>().Leave(world.Room().Find(leaver)->account);
    ASSERT_TRUE(Dancer(world.bench).DanceUntil([&] { return wins.Count() > 0; }, 20));
    EXPECT_EQ(std::get<0>(wins.Last()), TEAM::TEAM_A);
    uint32_t next = DanceFighterManager::Find()->GetCurTeamUID(TEAM::TEAM_B);
    // The uid must belong to somebody who is still on the stage, as a new number alone could also
    // name nobody.
    EXPECT_TRUE(next != leaver && CharManager_Ingame::Find()->DancerOf(next));
    world.DanceToResult();
    world.CloseResult();
    world.ExpectNothingLeft(OWN_OBJECTS);
}

TEST_P(FighterBadDay, ABadStartIsToldAndLeadsToTheLogo) {
    FighterWorld world(GetParam(), SongWorld::Start::Later);
    world.servers.Game.On(345, [](ServerSession& session, BodyReader) {
        // One row is told: slot 0, team 1, order 1. Blue is missing, so the client has to refuse
        // the teams.
        BodyWriter onlyRed = BodyWriter().U8(1).U8(0).U8(1).U8(1);
        session.Send(346, BodyWriter().U16(uint16_t(GetParam())).U8(1).Raw(onlyRed));
    });
    world.Launch();
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.Shows("The game could not begin."); }, 60));
    world.Touch("Popup_Ok/Close");
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.Shows("LoginWindow") || world.IsInLobby(); }, 30));
}

TEST_P(FighterBadDay, SpectatorsSeeNoEndingOnceATeamHasLeft) {
    constexpr uint8_t RED = 1, BLUE = 2;
    TeamWorld world({.computers = 6, .mode = GetParam(), .isMaster = false, .role = Local::Role::Spectator});
    world.IdleTo(25);
    TEAM leader = DanceFighterManager::Find()->GameWinnerTeam();
    ASSERT_NE(leader, TEAM::NONE);
    // The team that is behind leaves, so there is still a winner. A draw has no ending either, and
    // the test would then prove nothing.
    world.TeamLeaves(leader == TEAM::TEAM_A ? BLUE : RED);
    bool hasEnding = false;
    auto isOver = [&] { return (hasEnding |= world.bench.Shows("DANCEFIGHTER_UI/Outro")) || SongWorld::ShowsResult(); };
    EXPECT_TRUE(world.bench.StepUntil(isOver, 150));
    EXPECT_FALSE(hasEnding);
}

BodyWriter StrangeRound(int32_t points, uint32_t next) {
    BodyWriter body = BodyWriter().U8(2).U32(1);
    // The six numbers fall from points on, so -5 gives -5 to -10. The Bubble style reads them as
    // rounds, key points and crazy points, while the Classic style takes the last two for the next
    // dancers.
    for (int i = 0; i < 6; ++i) body.U32(uint32_t(points - i));
    // 99 rows are announced and one follows, with a slot, wins and a judge far out of range.
    return body.U32(next).U32(next).U8(99).U8(77).U32(1).U8(200).U8(200).U8(1);
}

GameAtRisk Fighter(GAMEMODE mode) {
    GameAtRisk game{.mode = mode};
    game.isCeremony = [](SongWorld& world) { return world.bench.Shows("DANCEFIGHTER_UI/Outro"); };
    if (mode == DANCE_FIGHTER_CLASSIC) game.isDanceTime = nullptr;
    game.ownObjects = OWN_OBJECTS;
    game.endsWithin = 10;  // an ending would take longer
    game.questions = 1;
    game.needsAnswer = true;
    // The first message is a team list with a single dancer, in slot 0, of team 3, which is
    // neither red nor blue. The rounds bring negative and very large totals, all within the range
    // of int32_t even after the steps down.
    game.strangeMessages = {BodyWriter().U8(1).U8(1).U8(0).U8(3).U8(1), StrangeRound(-5, 1),
                            StrangeRound(2'000'000'000, 0), StrangeRound(-2'000'000'000, 4'000'000'000)};
    return game;
}
SURVIVES(FighterClassic, TeamWorld, Fighter(DANCE_FIGHTER_CLASSIC))
SURVIVES(FighterBubble, TeamWorld, Fighter(DANCE_FIGHTER_BUBBLE))

}  // namespace

// The mode is part of the type, so each alias can be built without arguments.
template <GAMEMODE mode>
struct WanderedDuel : TeamWorld {
    WanderedDuel() : TeamWorld(mode) {}
};
using ClassicDuel = WanderedDuel<GAMEMODE::DANCE_FIGHTER_CLASSIC>;
using BubbleDuel = WanderedDuel<GAMEMODE::DANCE_FIGHTER_BUBBLE>;
WANDER(FighterClassic, ClassicDuel, )
WANDER(FighterBubble, BubbleDuel, )
