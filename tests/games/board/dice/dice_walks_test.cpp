/*
 * Plays the dice game on its board, from the choice of who begins to the result, and checks walks,
 * bets, bankruptcy, leaving and sleeping. The helpers put chosen dice into the server's game,
 * touch the client's buttons and wait for the walk, so each move is known beforehand. Positions
 * and money are set on the server, while most checks read the figures and labels of the client.
 * The last part hands the same world to the shared tests of hardships and wandering.
 */
#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "games/board/dice/char_manager_rps.h"
#include "games/board/dice/in_game_manager_rps.h"
#include "games/board/dice/in_game_ui_rps.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "server/dice/dice_game.h"
#include "server/items/belongings.h"
#include "server/rooms/rooms.h"
#include "support/hardships.h"
#include "support/wanderer.h"

namespace {

struct DiceWorld : SongWorld {
    explicit DiceWorld(int computers = 3, GAMEMODE mode = GAMEMODE::QUIZ_DICE_GOLD, const std::string& name = "Luna")
        : SongWorld({.computers = computers,
                     .mode = mode,
                     .beforeScene = [](RoomWorld& world) { world.Own<Local::Belongings>().gold = 1000; },
                     .player = {.name = name}}) {}
    // Takes the options as they are, so the 1000 gold of the other constructor aren't given here.
    DiceWorld(const Options& options, Start start) : SongWorld(options, start) {}

    Local::DiceGame& Dice() { return dynamic_cast<Local::DiceGame&>(*Room().game); }
    // Everybody picks a die, and the player begins.
    void Begin() {
        WaitForSong();
        bench.StepSeconds(1);
        bench.Look("games/dice/order");
        bench.Touch("RPS_UI/Order/Ground/Item2/Dice");
        // The client names nobody, that is 0, until the order is settled.
        bench.StepUntil([] { return InGameManager_RPS::Inst()->NowPlayUser() != 0; }, 20);
        bench.StepSeconds(2.5f);
    }
    bool IsMyTurn() { return bench.Shows("RPS_UI/Dice/Buttons/Roll"); }
    void WaitForTurn() {
        bench.StepUntil([this] { return IsMyTurn(); }, 200);
    }
    CharManager_RPS::Player Me3D() {
        // The figure of the player, as the client has it. It needs the game's cast to be there.
        return GameCast::Find().As<CharManager_RPS>()->GetCharacterData(PlayerInfo::Inst()->m_UID);
    }
    // At its next turn, and until the move is over.
    void Roll(uint8_t one, uint8_t other, const char* button = "Roll") {
        // The dice are queued only when it's the player's turn, or a computer's roll before it
        // would use them up.
        WaitForTurn();
        Dice().nextDice.push_back({one, other});
        uint32_t rolls = Dice().Rolls();
        bench.Touch(fmt::format("RPS_UI/Dice/Buttons/{}", button));
        // This ends when the server has counted the roll; the figure may still be walking, so
        // callers go on with WaitForMove.
        bench.StepUntil([&] { return Dice().Rolls() > rolls; });
    }
    void WaitForMove() {
        // The walk doesn't begin at once. Without this pause the figure would still stand, and the
        // wait below would be over too early.
        bench.StepSeconds(2.5f);
        bench.StepUntil([] { return !GameCast::Find().As<CharManager_RPS>()->IsMoving(); }, 30);
    }
    std::string Text(const std::string& path) { return bench.Get<Label>("RPS_UI/Play/" + path).Text(); }
};

TEST(DiceGame, FromTheFirstDieToThePot) {
    DiceWorld world;
    world.Begin();
    // 1000 gold less the stake of 50.
    EXPECT_EQ(world.Own<Local::Belongings>().gold, 950u);
    Local::DiceGame::Runner& me =
        *std::ranges::find(world.Dice().runners, world.Account().uid, &Local::DiceGame::Runner::uid);
    std::string slot = fmt::format("Slot{}/Content/Strip/Gold", me.order);
    EXPECT_EQ(world.Text(slot), "150");

    world.Roll(1, 2);  // to the ladder on 3, which leads to 10
    world.bench.StepSeconds(1.5f);
    world.bench.Look("games/dice/roll");
    world.bench.StepSeconds(3);
    world.bench.Look("games/dice/ladder");
    world.WaitForMove();
    EXPECT_EQ(world.Me3D()->nowTile, 10);
    // The angle without its sign and full turns: 190 and -170 both give 170, and 180 is the
    // largest value.
    auto yaw = [&] { return std::abs(std::remainder(world.Me3D()->charObj->Euler().y, 360.0f)); };
    auto other = std::ranges::find_if(world.Dice().runners, [&](const auto& one) { return one.uid != me.uid; });
    // An emotion makes the figure turn to the other one for a while; then it must look ahead
    // again.
    EventHub::Emotion(1, me.uid, other->uid);
    world.bench.StepSeconds(1);
    EXPECT_LT(yaw(), 179);  // towards the other one
    world.bench.StepSeconds(2);
    EXPECT_NEAR(yaw(), 180, 1);

    world.bench.Touch("RPS_UI/Play/View");
    world.WaitForTurn();
    world.bench.StepSeconds(0.7f);
    world.bench.Look("games/dice/my_turn");
    // From 26 the roll of 1 and 3 leads to 30, which ends the game.
    me.tile = 26;
    world.Roll(1, 3, "Bet/Odd");  // lost: 4 is even
    world.bench.StepSeconds(3.5f);
    world.bench.Look("games/dice/run");
    world.WaitForMove();
    world.bench.Look("games/dice/ending");
    world.WaitForResult();
    world.bench.StepSeconds(2);
    world.bench.Look("games/dice/result");
    // The bet is lost, yet whoever reaches the goal gets more than nothing: the gold is above the
    // 950 that were left.
    EXPECT_GT(world.Own<Local::Belongings>().gold, 950u);
    world.CloseResult();
    world.ExpectNothingLeft({"RPS_UI", "Quiz_Manager", "DiceBoard", "RPS_CameraCtrl"});
}

TEST(DiceGame, WhoIsLeftAloneBeforeTheFirstRollWinsThePot) {
    DiceWorld world;
    world.Begin();
    // Gathered before anybody goes, since leaving may change the list that this loop walks
    // through.
    std::vector<GameAccount*> others;
    for (Local::Member& member : world.Room().members)
        if (member.IsComputer()) others.push_back(&member.account);
    for (GameAccount* other : others) world.servers.Get<Local::Rooms>().Leave(*other);
    world.WaitForResult();
    world.bench.StepSeconds(1);
    auto stakes = [&](const char* name) { return world.bench.Get<Label>(fmt::format("Stakes/{}", name)).Text(); };
    // Four stakes of 50 make the pot of 200; less the player's own 50, the gain is 150.
    EXPECT_EQ(std::tuple(stakes("Prize/Value"), stakes("Entry/Value"), stakes("Total")),
              std::tuple("200", "-50", "150"));
}

TEST(DiceGame, WhoSleptOverTheStartSeesWhoBegins) {
    DiceWorld world({.computers = 3, .mode = GAMEMODE::QUIZ_DICE_GOLD}, SongWorld::Start::Later);
    world.Launch();
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.Dice().IsRunning(); }, 60));
    world.bench.StepSeconds(0.3);
    SongWorld::Pause(12);  // the order is known after ten
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("RPS_UI/Play/View"); }, 5));
    // The choice was made during the sleep, so the client has to catch up with the server's turn.
    EXPECT_EQ(InGameManager_RPS::Inst()->NowPlayUser(), world.Dice().OnTurn());
    world.WaitForTurn();
    world.bench.Look("games/dice/after_sleep");
}

// A snake, a place that is taken, a tile that doubles all others, and the end of the money.
TEST(DiceGame, TheWayHasSurprises) {
    DiceWorld world(3, GAMEMODE::QUIZ_DICE_GOLD, "MoonlightWhisper");  // as long as names may be
    world.Begin();
    Local::DiceGame& game = world.Dice();
    // Gives the player's runner for true, and for false the first of the others.
    auto runner = [&](bool isMine) -> Local::DiceGame::Runner& {
        return *std::ranges::find_if(game.runners,
                                     [&](const auto& one) { return (one.uid == world.Account().uid) == isMine; });
    };
    auto roll = [&](uint32_t from, uint8_t one, uint8_t other, float picture, const std::string& name) {
        world.WaitForTurn();
        // Everybody goes to tile 2 first, so that nobody stands on the target by chance and one
        // case doesn't disturb the next.
        for (Local::DiceGame::Runner& each : game.runners) each.tile = 2;
        runner(true).tile = from;
        // Puts another runner where the player will land: from 10 with 1 and 3, that is tile 14.
        if (name == "swap") runner(false).tile = from + one + other;
        world.Roll(one, other);
        world.bench.StepSeconds(picture);
        world.bench.Look("games/dice/" + name);
        world.WaitForMove();
        return world.Me3D()->nowTile;
    };
    // 9 and 3 make 12, where the snake leads down to 5.
    EXPECT_EQ(roll(9, 1, 2, 4.5f, "snake"), 5);
    uint32_t other = runner(false).uid;
    EXPECT_EQ(roll(10, 1, 3, 5, "swap"), 14);
    // The two have changed places: the other one now stands on 10, where the player came from.
    EXPECT_EQ(GameCast::Find().As<CharManager_RPS>()->GetCharacterData(other)->nowTile, 10);
    EXPECT_EQ(roll(5, 1, 2, 4.5f, "double"), 8);
    runner(true).money = 20;
    // The money was set to 20, which is too little for the cost on tile 4.
    EXPECT_EQ(roll(2, 1, 1, 5, "bankrupt"), 4);  // costs 30, and now twice that
    world.bench.StepSeconds(3);
    EXPECT_TRUE(world.Me3D()->IsOut());
    uint32_t rolls = game.Rolls();
    // More than three further rolls show that the game doesn't stop with the player's bankruptcy.
    EXPECT_TRUE(world.bench.StepUntil([&] { return game.Rolls() > rolls + 3; }, 120)) << "the others play on";
    EXPECT_NE(game.OnTurn(), world.Account().uid);
}

// Null if the room has no game or one of another kind; the callers below check for it.
Local::DiceGame* GameOf(SongWorld& world) {
    return dynamic_cast<Local::DiceGame*>(world.Room().game.get());
}

// A whole game takes minutes: after a few rolls all stand shortly before the goal.
bool RollOn(SongWorld& world, const GameAtRisk::Condition& condition, double limit) {
    constexpr uint32_t ROLLS = 5, NEAR_THE_GOAL = 28;
    double end = Time::RealSinceStart() + limit;
    while (!condition() && Time::RealSinceStart() < end) {
        world.bench.Step();
        Local::DiceGame* game = GameOf(world);
        // From the fifth roll on, everybody is put back to tile 28 in each frame, so whoever moves
        // next is close to the goal.
        if (game && game->Rolls() >= ROLLS)
            for (Local::DiceGame::Runner& runner : game->runners) runner.tile = NEAR_THE_GOAL;
    }
    // Asked once more after the loop, so that reaching the limit gives false unless the condition
    // holds by then.
    return condition();
}

double Rolls(SongWorld& world) {
    return GameOf(world) ? GameOf(world)->Rolls() : 0;
}

// Progress is counted in rolls here, and 5, given as the end, is also the number from which RollOn
// moves everybody near the goal.
SURVIVES(Dice, DiceWorld, .mode = GAMEMODE::QUIZ_DICE_GOLD, .computers = 3,
         .only = {"Leavers", "LeaversAtTheEnd", "Pauses", "APlainDevice", "OnlyWatching", "StrangeMessages",
                  "MissingMessages", "SilenceAtItsStart"},
         .play = RollOn, .progress = Rolls, .middle = 3, .end = 5, .pauses = {0, 2, 4}, .leadIn = 9,
         .isDanceTime = nullptr, .ownObjects = {"RPS_UI", "Quiz_Manager", "DiceBoard"}, .endsWithin = 60,
         .questions = 1, .needsAnswer = true,
         .strangeMessages = {
             BodyWriter().U8(1).U32(5).U32(9).U32(3), BodyWriter().U8(2).U8(1).U32(77).U8(200),
             BodyWriter().U8(3).U8(9).U32(1).U8(7).U32(5),
             BodyWriter().U8(4).U32(9).U32(5).U8(99).U8(0).U8(2).U32(5).U32(1).U8(3).U32(5).U32(900).U32(1).U32(2)})

WANDER(Dice, DiceWorld, )

}  // namespace
