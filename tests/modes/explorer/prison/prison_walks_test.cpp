/*
 * Plays prison games from the launch to the result against the local servers. PrisonWorld::Play
 * drives them: frame by frame it looks at a condition, serves a hit time if one is running and
 * dances, until the condition holds or the limit is reached. Tests read the outcome from the
 * screen, from the server's PrisonGame and from the messages it has received. Several move the
 * server's bombEnd, because the bomb's clock could otherwise decide the game before the part under
 * test is reached. The same world also goes through the shared hardship and wandering tests.
 */
#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "avatar/tags/char_name_tag.h"
#include "core/rules/game_mode.h"
#include "core/widgets/marking_targets.h"
#include "modes/explorer/prison/hud/explorer_zodarazo_ui_manager.h"
#include "modes/explorer/prison/match/explorer_zodarazo_main_manager.h"
#include "modes/explorer/prison/stage/ingame_user_object.h"
#include "modes/hit_time/hit_clock.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/loop/play_loop.h"
#include "play/stage/dancers/char_ctrl_ingame.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "server/items/belongings.h"
#include "server/play/career.h"
#include "server/prison/prison_game.h"
#include "server/rooms/crowd.h"
#include "support/hardships.h"
#include "support/wanderer.h"

namespace {

using enum GAMEMODE;
using Prison = Local::PrisonGame;

// The names and marks stand where the players do.
const std::vector<std::string> ON_STAGE{"NameTag", "Lv. ", "EXPLORER_ZODARAZO_UI_3D/Mark"};
// Objects that the mode brings along, handed to ExpectNothingLeft after the result is closed. An
// object that is added to the mode has to be named here to be looked for.
const std::vector<std::string> OWN_OBJECTS{
    "EXPLORER_ZODARAZO_UI", "EXPLORER_ZODARAZO_UI_3D", "M_S_Camera_Prison", "M_S_Dummy_Zodarazo", "Zodarazo",
    "Prison Bomb"};

// Six players in their cells. The song is a short one, unless a test needs both of a long one's hit times.
class PrisonWorld : public SongWorld {
public:
    static constexpr uint32_t SHORT = 4, LONG = 21;

    explicit PrisonWorld(const Options& options, Start start = Start::AtOnce) : SongWorld(options, start) {}
    // The lambda copies song, since it is kept in the options and must not depend on a parameter
    // that may be gone when it is called.
    explicit PrisonWorld(GAMEMODE mode, uint32_t song = SHORT)
        : SongWorld({.computers = 5, .mode = mode, .choose = [song](Local::RoomOptions& room) { room.song = song; }}) {}

    // The cast to a reference throws if another kind of game is running, and at() in Self does so
    // for an unknown player, so a wrong setup fails at once.
    Prison& Server() { return dynamic_cast<Prison&>(Game()); }
    Prison::Prisoner& Self() { return Server().prisoners.at(Me().Uid()); }
    // No clock in the scene counts as no hit time, so this may be asked early. IsFree and HasEnded
    // use what they find without a check and need the prison's screen or the play loop to be
    // there.
    static bool IsHitTime() {
        Ref<HitClock> clock = Scene::FindFirst<HitClock>();
        return clock && clock->IsRunning();
    }
    static bool IsFree() { return Scene::FindFirst<ExplorerZodaRazo_UIManager>(true)->IsSquare; }
    static bool HasEnded() { return Scene::FindFirst<PlayLoop>()->HasEnded(); }

    // Dances, and plays the hit times as a person would.
    static bool Play(SongWorld& world, const GameAtRisk::Condition& condition, double limit) {
        Dancer dancer(world.bench);
        // The condition is looked at before the frame, so one that already holds returns without
        // moving the world.
        for (double time = 0; time < limit; time += 1 / 60.0) {
            if (condition()) return true;
            if (IsHitTime()) PlayHitTime(world.bench);
            dancer.Step();
        }
        // Reaching the limit is a failure by itself. The false lets callers stop with ASSERT_TRUE
        // instead of going on in a wrong state.
        ADD_FAILURE() << "It has taken longer than " << limit << " s";
        return false;
    }
    bool PlayUntil(const GameAtRisk::Condition& condition, double limit = 150) { return Play(*this, condition, limit); }

private:
    // The bomb is tapped in each frame in which it can be touched. The key is tapped only within
    // 30 units of the keyhole, because a miss makes the bar rest and costs time.
    static void PlayHitTime(Bench& bench) {
        if (bench.Shows("Games/Bomb/Touch")) return bench.Touch("Games/Bomb/Touch");
        if (!bench.Shows("Key/All/Keyhole")) return;
        constexpr float NEAR = 30;
        float distance = bench.Find("Key/All/Keyhole").LocalPosition().x - bench.Find("Key/All/Key").LocalPosition().x;
        if (std::abs(distance) < NEAR) bench.Touch("Key/All/Bar");
    }
};

void LookAtResult(PrisonWorld& world, const std::string& picture) {
    world.WaitForResult();
    world.bench.StepSeconds(2);
    world.bench.Look(picture);
}

TEST(PrisonWalk, ClassicLocksOpenByGradesAndByTheKey) {
    PrisonWorld world(EXPLORER_ZODARAZO_CLASSIC);
    Bench& bench = world.bench;
    bench.StepSeconds(2);
    bench.Look("modes/prison/classic_intro", ON_STAGE);
    ASSERT_TRUE(world.PlayUntil([] { return SongWorld::PlayLength() > 3; }));
    bench.Look("modes/prison/classic_cell", ON_STAGE);
    ASSERT_EQ(world.Server().locks.size(), 3u);

    // The perfect grade opens the first lock of its kind, and not the one that asks for less.
    ASSERT_TRUE(world.PlayUntil([&] { return world.Self().openLocks != 0; }));
    EXPECT_EQ(world.Self().openLocks, 0b001);
    bench.StepSeconds(0.3);
    bench.Look("modes/prison/classic_opened", ON_STAGE);

    ASSERT_TRUE(world.PlayUntil(PrisonWorld::IsHitTime));
    ASSERT_FALSE(PrisonWorld::IsFree());
    bench.StepSeconds(0.3);
    bench.Look("modes/prison/classic_key", ON_STAGE);
    ASSERT_TRUE(world.PlayUntil(PrisonWorld::IsFree, 8));
    bench.StepSeconds(1.5);
    bench.SavePicture("screens/modes/prison/classic_running");
    ASSERT_TRUE(world.PlayUntil([] { return !PrisonWorld::IsHitTime(); }));
    // The screen frees the player first and the server hears of it by a report, so its record is
    // looked at half a second after the hit time.
    bench.StepSeconds(0.5);
    EXPECT_TRUE(world.Self().isFree);
    ASSERT_TRUE(world.PlayUntil([] { return SongWorld::PlayLength() > 42; }));
    bench.Look("modes/prison/classic_square", ON_STAGE);
    // The name is either on the tag or at the cell: for each player exactly one of the two must be
    // active, whether freed or still locked in.
    for (Ref<Ingame_UserObject> user : Scene::FindAll<Ingame_UserObject>()) {
        bool hasTag = user->Object().GetInChildren<CharNameTag>(true)->Object().IsActive();
        EXPECT_NE(hasTag, user->CellName->Object().IsActive()) << user->NickName;
    }

    ASSERT_TRUE(world.PlayUntil([&] { return bench.Shows("EXPLORER_ZODARAZO_UI/Win"); }));
    bench.StepSeconds(1);
    bench.SavePicture("screens/modes/prison/classic_escape");
    bench.StepSeconds(1);
    bench.Look("modes/prison/classic_won", ON_STAGE);
    LookAtResult(world, "modes/prison/classic_result");
    // The server must have got 323 exactly once when the result is there.
    EXPECT_EQ(world.servers.Game.Received(323).size(), 1u);
    world.CloseResult();
    world.ExpectNothingLeft(OWN_OBJECTS);
}

TEST(PrisonWalk, BubbleHoldsTheBombBackInTheDark) {
    // The long song is needed for the second hit time: the first is the key that frees the player,
    // the second the bomb.
    PrisonWorld world(EXPLORER_ZODARAZO_BUBBLE, PrisonWorld::LONG);
    Bench& bench = world.bench;
    ASSERT_TRUE(world.PlayUntil([] { return SongWorld::PlayLength() > 9; }));
    bench.Look("modes/prison/bubble_cell", ON_STAGE);
    ASSERT_TRUE(world.PlayUntil(PrisonWorld::IsHitTime));
    bench.StepSeconds(0.3);
    bench.Look("modes/prison/bubble_key", ON_STAGE);
    ASSERT_TRUE(world.PlayUntil(PrisonWorld::IsFree));
    ASSERT_TRUE(world.PlayUntil([] { return !PrisonWorld::IsHitTime(); }));

    ASSERT_TRUE(world.PlayUntil(PrisonWorld::IsHitTime));
    // The capture takes the song's time once, when the lambda is made, so this waits until 2
    // seconds into the bomb's hit time.
    ASSERT_TRUE(world.PlayUntil([time = SongWorld::PlayLength()] { return SongWorld::PlayLength() > time + 2; }));
    bench.Look("modes/prison/bubble_bomb", ON_STAGE);
    // Dropping what has been received makes sure that the last 345 below is newer than the key's
    // report. The report of a hit time ends with the last argument of ReqHitTime, here 0.
    world.servers.Game.Forget();
    ASSERT_TRUE(world.PlayUntil([] { return !PrisonWorld::IsHitTime(); }));
    bench.StepSeconds(0.5);
    std::vector<uint8_t> report = world.servers.Game.Received(345).back();
    EXPECT_EQ(report.back(), 0);  // it has not gone off
    bench.Look("modes/prison/bubble_square", ON_STAGE);

    // Its time runs out with missions to come.
    world.Server().bombEnd = world.servers.Now() + 30'000'000;
    ASSERT_TRUE(world.PlayUntil(PrisonWorld::HasEnded, 60));
    bench.StepSeconds(1);
    bench.Look("modes/prison/bubble_blown_up", ON_STAGE);
    // The flag that marks zombies in other modes also marks a player who was blown up.
    EXPECT_TRUE(CharManager_Ingame::Find()->GetCharCtrl(0)->m_isZombie);
    LookAtResult(world, "modes/prison/bubble_result");
    EXPECT_EQ(world.servers.Game.Received(323).size(), 1u);
    world.CloseResult();
    world.ExpectNothingLeft(OWN_OBJECTS);
}

TEST(PrisonWalk, WhoIsStillLockedInAtTheEndHasLost) {
    PrisonWorld world(EXPLORER_ZODARAZO_BUBBLE);
    Bench& bench = world.bench;
    // Called in each frame, this keeps the bomb's end far ahead, so the loss below can't come from
    // an explosion. With max an end that is later still stays as it is.
    auto keepTicking = [&] {
        world.Server().bombEnd = std::max(world.Server().bombEnd, world.servers.Now() + 300'000'000);
    };
    // A bombEnd of 0 means that the clock has not been started. Pushing it earlier would start it
    // in the server's place.
    ASSERT_TRUE(bench.StepUntil([&] { return world.Server().bombEnd != 0; }));
    // StepUntil neither dances nor touches anything, so no lock opens by a grade or the key and
    // the player stays in the cell.
    ASSERT_TRUE(bench.StepUntil([&] { return keepTicking(), bench.Shows("EXPLORER_ZODARAZO_UI/Lose"); }, 90));
    EXPECT_FALSE(PrisonWorld::IsFree());
    bench.StepSeconds(1);
    bench.Look("modes/prison/bubble_locked_in", ON_STAGE);
    EXPECT_FALSE(PrisonWorld::HasEnded());
    ASSERT_TRUE(bench.StepUntil(PrisonWorld::HasEnded, 5));
    world.WaitForResult();
    world.CloseResult();

    // The next game begins with closed doors, in full colour.
    world.Launch();
    world.WaitForSong();
    // What the lost game left behind has to be cleared by the new start: the open square on the
    // screen as well as IsDied in PlayerInfo, which both games share.
    EXPECT_FALSE(PrisonWorld::IsFree());
    EXPECT_FALSE(PlayerInfo::Inst()->IsDied);
    bench.StepSeconds(1);
    bench.SavePicture("screens/modes/prison/bubble_next_game");
}

TEST(PrisonWalk, WhoComesBackAfterTheSongHearsTheVerdict) {
    PrisonWorld world(EXPLORER_ZODARAZO_CLASSIC);
    Bench& bench = world.bench;
    ASSERT_TRUE(world.PlayUntil(PrisonWorld::IsFree));
    // The index stays 0 because each kick moves the next computer up to that place.
    for (int computer = 0; computer < 5; ++computer) world.Room().Kick(world.Computer(0));
    bench.StepSeconds(3);
    EXPECT_FALSE(bench.Shows("INGAME_SHORTCUT/Exit")) << "the last one plays on";
    // The bomb's end is put far beyond the pause, so that the player comes back to the end of the
    // song and not to an explosion.
    world.Server().bombEnd += 600'000'000;
    SongWorld::Pause(60);
    bench.StepSeconds(1);
    EXPECT_TRUE(bench.Shows("EXPLORER_ZODARAZO_UI/Win"));
    // The win is shown before 323 has gone out; that message belongs to the result.
    EXPECT_TRUE(world.servers.Game.Received(323).empty());
    world.WaitForResult();
    world.CloseResult();
}

// ---- From the lobby and back

TEST(PrisonWalk, NobodyStartsWithoutAPass) {
    constexpr uint32_t PASS = 327;
    PrisonWorld world({.computers = 5,
                       .mode = EXPLORER_ZODARAZO_CLASSIC,
                       .choose = [](Local::RoomOptions& room) { room.song = PrisonWorld::SHORT; }},
                      SongWorld::Start::Later);
    // Three stars are a known number to compare with: after the refused start X 3 must still be
    // shown.
    world.Own<Local::Career>().stars = 3;
    world.Touch("START_BUTTON/Start");
    ASSERT_TRUE(world.Shows("The game can't start now. It may need more players, other teams or a pass."));
    EXPECT_EQ(world.Room().state, Local::Room::State::Waiting);
    world.bench.Look("modes/prison/no_pass", ON_STAGE);
    world.bench.StepSeconds(4);
    EXPECT_TRUE(world.Shows("X 3"));
    world.Own<Local::Belongings>().Add(Local::ThingKind::GENERAL, PASS);
    world.Touch("START_BUTTON/Start");
    world.WaitForSong();
    ASSERT_TRUE(world.PlayUntil(SongWorld::ShowsResult));
    // The experience on the result row has to be what the player owns in the lobby, also after the
    // servers have been restarted.
    int exp = std::stoi(world.bench.Get<Label>("GAMERESULT/Content/Row0/Exp").Text());
    EXPECT_GT(exp, 0);
    world.CloseResult();
    world.Touch("ExitButton");
    world.Touch("Yes");
    ASSERT_TRUE(world.IsInLobby());
    world.RestartServers();
    EXPECT_EQ(PlayerInfo::Inst()->m_Exp, uint32_t(exp));
}

// ---- Bad days

bool IsOutcomeShown(SongWorld& world) {
    return world.bench.Shows("EXPLORER_ZODARAZO_UI/Win") || world.bench.Shows("EXPLORER_ZODARAZO_UI/Lose");
}

// The bomb waits, so that there is time for everything.
bool PlayWithoutBomb(SongWorld& world, const GameAtRisk::Condition& condition, double limit) {
    // If there is no game or one of another kind, the cast gives null and nothing is moved. A
    // bombEnd of 0 is left alone, so the server still starts the clock itself.
    auto keepTicking = [&] {
        auto* prison = dynamic_cast<Prison*>(world.Room().game.get());
        if (prison && prison->bombEnd != 0)
            prison->bombEnd = std::max(prison->bombEnd, world.servers.Now() + 200'000'000);
    };
    return PrisonWorld::Play(
        world, [&] { return keepTicking(), condition(); }, limit);
}

// Fits the prison to the shared hardship tests: hit times stand for dance time, a win or a loss
// for the ceremony, and the screen's presence for being in play. The hooks get a plain SongWorld,
// which is why PrisonWorld::Play is static and takes one.
GameAtRisk AnyPrison(GAMEMODE mode) {
    return {.mode = mode,
            .only = {"Leavers", "LeaversAtTheEnd", "Pauses", "APlainDevice", "OnlyWatching", "MissingMessages"},
            .play = PlayWithoutBomb,
            .leadIn = 7,
            .isDanceTime = [](SongWorld&) { return PrisonWorld::IsHitTime(); },
            .isCeremony = IsOutcomeShown,
            .expectPlaying = [](SongWorld& world) { EXPECT_TRUE(world.bench.Shows("EXPLORER_ZODARAZO_UI")); },
            .ownObjects = OWN_OBJECTS,
            .needsStage = true};
}
SURVIVES(PrisonClassic, PrisonWorld, AnyPrison(EXPLORER_ZODARAZO_CLASSIC))
SURVIVES(PrisonBubble, PrisonWorld, AnyPrison(EXPLORER_ZODARAZO_BUBBLE))

TEST(PrisonWalk, ALossThatTheServerDoesNotConfirmEndsTheGameAllTheSame) {
    PrisonWorld world(EXPLORER_ZODARAZO_CLASSIC);
    ASSERT_TRUE(world.PlayUntil([] { return SongWorld::PlayLength() > 4; }));
    // An empty handler swallows the reports, so the server never answers them with a verdict.
    world.servers.Game.On(345, [](ServerSession&, BodyReader) {});
    Ref<CharCtrl_Ingame> runner = CharManager_Ingame::Find()->GetCharCtrl(1);
    // One player's entry in an answer, ending with the open locks as bits: 7 is 0b111, which opens
    // three and sets the runner's door moving.
    BodyWriter isFree = BodyWriter().U32(runner->UID()).U8(2).U8(4).U8(7);
    world.Room().TellAll(346, BodyWriter()
                                  .U16(uint16_t(EXPLORER_ZODARAZO_CLASSIC))
                                  .U8(2)
                                  .U32(2)
                                  .Text("", 60)
                                  .U8(30)
                                  .U8(30)
                                  .U8(1)
                                  .Raw(isFree));
    world.bench.StepSeconds(0.5);
    // The place is noted before the bomb goes off. If the explosion didn't stop the escape, the
    // runner would stand elsewhere nine seconds later.
    glm::vec3 cell = runner->Object().Position();
    Scene::FindFirst<ExplorerZodaRazo_MainManager>()->BombRunsOut();
    world.bench.StepSeconds(0.3);
    world.bench.SavePicture("screens/modes/prison/classic_explosion");
    EXPECT_TRUE(world.bench.Shows("EXPLORER_ZODARAZO_UI/Lose"));
    world.bench.StepSeconds(9);
    EXPECT_EQ(runner->Object().Position(), cell);  // the door was opening, but stones don't run
    EXPECT_TRUE(world.servers.Game.Received(323).empty());
    world.WaitForResult();
    EXPECT_EQ(world.servers.Game.Received(323).size(), 1u);
}

TEST(PrisonWalk, AfterTheLastMissionOnlyTheServerLetsTheBombGoOff) {
    PrisonWorld world(EXPLORER_ZODARAZO_BUBBLE);
    double lastMission = world.Server().song.judgeTimes.back();
    // Half a second after the last judgement no mission is left. From then on BombRunsOut alone
    // shows no outcome, unlike in the test before, and the loss comes with the server's subtype 4.
    ASSERT_TRUE(PlayWithoutBomb(
        world, [&] { return SongWorld::PlayLength() > lastMission + 0.5; }, 120));
    ASSERT_FALSE(IsOutcomeShown(world));
    Scene::FindFirst<ExplorerZodaRazo_MainManager>()->BombRunsOut();
    EXPECT_FALSE(IsOutcomeShown(world));
    world.Room().TellAll(346, BodyWriter().U16(uint16_t(EXPLORER_ZODARAZO_BUBBLE)).U8(4));
    world.bench.StepSeconds(0.5);
    EXPECT_TRUE(world.bench.Shows("EXPLORER_ZODARAZO_UI/Lose"));
    world.WaitForResult();
}

// One message means the end, so it isn't among these.
TEST(PrisonWalk, StrangeMessagesOpenNothing) {
    PrisonWorld world(EXPLORER_ZODARAZO_CLASSIC);
    ASSERT_TRUE(world.PlayUntil([] { return SongWorld::PlayLength() > 8; }));
    auto tell = [&](const BodyWriter& body) {
        world.Room().TellAll(346, BodyWriter().U16(uint16_t(EXPLORER_ZODARAZO_CLASSIC)).Raw(body));
        world.bench.StepSeconds(0.2);
    };
    // These bodies break off after a single byte, so known subtypes are too short and the others
    // mean nothing. Both have to be ignored.
    for (uint8_t subType : {0, 1, 2, 3, 5, 255}) tell(BodyWriter().U8(subType).U8(9));
    // Initial data in the middle of a running game, with one lock of grade 0 and a bomb of 1
    // second.
    tell(BodyWriter().U8(1).U8(1).U8(0).Text("", 60).Text("", 60).U8(1).U8(1));
    // Two players are listed, with the ids 77 and 0, the grades 99 and 9 and a date that can't be
    // read. Taking such an entry for the own player could open the cell.
    for (uint8_t subType : {2, 3})
        tell(BodyWriter()
                 .U8(subType)
                 .U32(9)
                 .Text("never", 60)
                 .U8(0)
                 .U8(0)
                 .U8(2)
                 .U32(77)
                 .U8(2)
                 .U8(99)
                 .U8(255)
                 .U32(0)
                 .U8(9)
                 .U8(9)
                 .U8(9));
    EXPECT_FALSE(PrisonWorld::IsFree());
    EXPECT_FALSE(PrisonWorld::HasEnded());
    ASSERT_TRUE(PlayWithoutBomb(world, SongWorld::ShowsResult, 90));
}

TEST(PrisonWalk, WithoutStageJailerOrBombThePlayerIsLedBack) {
    for (const char* missing : {"/stage/", "set_zodarazo", "set_bomb"}) {
        SCOPED_TRACE(missing);
        // Start::Later leaves room to make one download fail before Launch asks for it.
        PrisonWorld world({.computers = 5, .mode = EXPLORER_ZODARAZO_BUBBLE}, SongWorld::Start::Later);
        world.bench.AllowErrors("");
        world.content->Misbehave(missing, {.status = 404});
        world.Launch();
        ASSERT_TRUE(world.Shows("Popup_Ok/Close", 60));
        world.Touch("Popup_Ok/Close");
        EXPECT_TRUE(world.IsInLobby());
    }
}

}  // namespace

// WANDER is given a type without arguments for it, so the mode has to be part of the type.
template <GAMEMODE mode>
struct WanderedPrison : SongWorld {
    WanderedPrison() : SongWorld({.computers = 5, .mode = mode}) {}
};
using ClassicPrison = WanderedPrison<GAMEMODE::EXPLORER_ZODARAZO_CLASSIC>;
using BubblePrison = WanderedPrison<GAMEMODE::EXPLORER_ZODARAZO_BUBBLE>;
WANDER(PrisonClassic, ClassicPrison, )
WANDER(PrisonBubble, BubblePrison, )
