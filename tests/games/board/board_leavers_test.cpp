/*
 * Plays board games in which somebody leaves, loads slowly, loses or sleeps, and checks that
 * client and server still agree. The tests reach into the server's game to arrange turns,
 * positions, money and dice, then step the world and look at what the client shows. Those that
 * change who begins launch the game themselves, because the order must be set before loading is
 * over. One test stands apart and checks only where the marks of the Yut routes are drawn.
 */
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "games/board/yut/in_game_manager_yut.h"
#include "games/board/yut/yut_routes.h"
#include "platform/ui/label.h"
#include "server/dice/dice_game.h"
#include "server/items/belongings.h"
#include "server/rooms/rooms.h"
#include "server/yut/yut_game.h"
#include "server/zoo/zoo_game.h"
#include "support/song_world.h"

namespace {

// A room for any board game, with 1000 gold for the player, which is what the results below are
// reckoned from.
struct BoardWorld : SongWorld {
    BoardWorld(GAMEMODE mode, int computers, Start start = Start::AtOnce)
        : SongWorld({.computers = computers,
                     .mode = mode,
                     .beforeScene = [](RoomWorld& world) { world.Own<Local::Belongings>().gold = 1000; }},
                    start) {}

    template <class T>
    T& Game() {
        // There must be a game already, so with Start::Later this works only after Launch. A wrong
        // type throws instead of giving null.
        return dynamic_cast<T&>(*Room().game);
    }
    // Leaves on the server's side, as if the member had gone by itself; the uid must belong to
    // somebody in the room.
    void Leave(uint32_t uid) { servers.Get<Local::Rooms>().Leave(Room().Find(uid)->account); }
    std::string ResultTotal() {
        WaitForResult();
        bench.StepSeconds(1);
        return bench.Get<Label>("Quiz/Stakes/Total").Text();
    }
};

// The turn goes to a team mate, and nobody waits for the clock of who has gone.
TEST(YutLeavers, TheNextPlayerIsOnTurnAtOnce) {
    constexpr float WITH_THE_LAST_SHOW = 9;
    BoardWorld world(GAMEMODE::QUIZ_YUT_GOLD, 3);
    world.WaitForSong();
    auto& yut = world.Game<Local::YutGame>();
    uint32_t me = world.Me().Uid();
    // The side the player belongs to; the order of the sides isn't known beforehand.
    auto side = std::ranges::find_if(yut.sides, [me](const auto& one) { return std::ranges::count(one.players, me); });
    ASSERT_EQ(side->players.size(), 2u);
    // A side has two players here, so the mate is whichever of them isn't the player.
    uint32_t mate = side->players[side->players[0] == me ? 1 : 0];
    // The mate must be on turn when leaving, or the test would show nothing about handing the turn
    // on.
    ASSERT_TRUE(world.bench.StepUntil([&] { return yut.OnTurn() == mate; }, 120));
    world.Leave(mate);
    EXPECT_TRUE(
        world.bench.StepUntil([&] { return world.bench.Shows("YUT_UI/Play/Throw/Button"); }, WITH_THE_LAST_SHOW));
    // The button alone could belong to a wrong state; the client must also name the player as the
    // one on turn.
    EXPECT_EQ(InGameManager_Yut::Inst()->NowPlayUser(), me);
}

// The player, who is next, has heard by then who is to begin.
void LoseTheFirstWhileItLoads(BoardWorld& world, auto& game) {
    // Expects that the caller has put the player second in the order, and that the game was
    // launched but isn't running. A failed assertion here ends only this function, not the test
    // that called it.
    ASSERT_TRUE(world.bench.StepUntil([&] { return !world.servers.Game.Received(345).empty(); }, 30));
    world.bench.Step(2);
    // Makes sure that the first player really leaves during loading and not in the running game.
    ASSERT_FALSE(game.IsRunning());
    world.Leave(game.OnTurn());
    ASSERT_EQ(game.OnTurn(), world.Me().Uid());
    world.WaitForSong();
}

TEST(YutLeavers, TheNextOneBeginsWhenTheFirstHasLeftWhileItLoaded) {
    BoardWorld world(GAMEMODE::QUIZ_YUT_GOLD, 3, SongWorld::Start::Later);
    world.Launch();
    auto& yut = world.Game<Local::YutGame>();
    // Brings the player's side to the front, since the first side begins.
    auto& first = yut.sides.front();
    while (!std::ranges::count(first.players, world.Me().Uid())) std::swap(first, yut.sides.back());
    // The mate begins and the player follows: if the player is at index 0, next becomes 1,
    // otherwise 0.
    first.next = first.players[0] == world.Me().Uid() ? 1 : 0;
    LoseTheFirstWhileItLoads(world, yut);
    EXPECT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("YUT_UI/Play/Throw/Button"); }, 10));
}

TEST(ZooLeavers, TheNextOneBeginsWhenTheFirstHasLeftWhileItLoaded) {
    BoardWorld world(GAMEMODE::QUIZ_ZOO_GOLD, 3, SongWorld::Start::Later);
    world.Launch();
    // Turns the order round until the player is at index 1, right behind the one who is about to
    // leave. The others keep their sequence.
    auto& zoo = world.Game<Local::ZooGame>();
    while (zoo.order[1] != world.Me().Uid()) std::ranges::rotate(zoo.order, zoo.order.begin() + 1);
    LoseTheFirstWhileItLoads(world, zoo);
    Ref<Label> onTurn = world.bench.Get<Label>("ZOO_UI/Play/Top/Name");
    EXPECT_TRUE(world.bench.StepUntil([&] { return onTurn->Text() == PlayerInfo::Inst()->m_Nickname; }, 3));
}

// A server may tell it once, when the first player asks.
TEST(CommonSeed, IsntAwaitedAgainByWhoLoadsSlowly) {
    using enum GAMEMODE;
    for (GAMEMODE mode : {QUIZ_YUT_GOLD, QUIZ_DICE_GOLD, QUIZ_ZOO_GOLD, QUIZ_RUDEVABRIDGE}) {
        SCOPED_TRACE(EnumName(mode));
        BoardWorld world(mode, 3, SongWorld::Start::Later);
        // The server's answer to this message is replaced by nothing, so the client can't get the
        // seed by asking. What is told below, while it still loads, is all it will hear.
        world.servers.Game.On(357, [](ServerSession&, BodyReader) {});
        world.Launch();
        world.Room().TellAll(358, BodyWriter().U32(4711));
        // A client that forgot the early seed would stay in the loading scene until the limit.
        EXPECT_TRUE(world.bench.StepUntil([&] { return !world.bench.Shows("LoadingScene"); }, 25));
    }
}

TEST(YutResult, ALossIsNegative) {
    BoardWorld world(GAMEMODE::QUIZ_YUT_GOLD, 1);
    world.WaitForSong();
    auto& yut = world.Game<Local::YutGame>();
    // Only the other side is moved close to the goal, so the player is sure to be the one who
    // loses.
    for (Local::YutGame::Side& side : yut.sides)
        if (side.players[0] != world.Me().Uid())
            for (Local::YutGame::Unit& unit : side.units) unit.stone = 20;
    yut.nextThrows = {Local::YutGame::DO, Local::YutGame::DO};
    // The stake of 50 is gone: the label shows it with its sign, and the 1000 gold from the start
    // become 950.
    EXPECT_EQ(world.ResultTotal(), "-50");
    world.CloseResult();
    EXPECT_EQ(PlayerInfo::Inst()->Gold(), 950u);
}

TEST(YutRoutes, MarksStepAsideFromTheirNeighbours) {
    using Routes = std::vector<YutRoutes::Route>;
    // The mark of a route lies on its last tile. Those on 3 and 4 are neighbours and move half a
    // unit apart, while 7 and 9 have a tile between them and stay. In the case with ends on 5, 6
    // and 2, only the first two step aside, and each in its own direction.
    struct {
        Routes routes;
        std::vector<glm::vec3> marks;
    } cases[] = {
        {{{3}}, {{0, 0, 0}}},
        {{{3}, {3, 4}}, {{0.5f, 0, 0}, {-0.5f, 0, 0}}},
        {{{7}, {7, 8, 9}}, {{0, 0, 0}, {0, 0, 0}}},
        {{{21}, {21, 22}}, {{0, 0.5f, 0}, {0, -0.5f, 0}}},
        {{{4, 5}, {4, 5, 6}, {2}}, {{0.5f, 0, 0}, {0, -0.5f, 0}, {0, 0, 0}}},
        {{}, {}},
    };
    for (const auto& [routes, marks] : cases) EXPECT_EQ(YutRoutes::MarksBeside(routes), marks) << routes.size();
}

// All others have lost everything.
TEST(DiceLeavers, TheGameEndsWithTheLastOneWhoCouldPlay) {
    BoardWorld world(GAMEMODE::QUIZ_DICE_GOLD, 3);
    world.WaitForSong();
    auto& dice = world.Game<Local::DiceGame>();
    // OnTurn is 0 until somebody has been chosen, so both conditions are needed to catch another
    // player's turn.
    ASSERT_TRUE(world.bench.StepUntil([&] { return dice.OnTurn() != 0 && dice.OnTurn() != world.Me().Uid(); }, 90));
    // The player goes broke too, so the one on turn is the last who could go on, and then leaves.
    for (Local::DiceGame::Runner& runner : dice.runners)
        if (runner.uid != dice.OnTurn()) runner.money = 0;
    world.Leave(dice.OnTurn());
    EXPECT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("RPS_UI/Bankruptcy"); }, 30));
    world.bench.StepSeconds(1.5f);
    world.bench.Look("games/dice/all_bankrupt");
    // The loss is the stake, not the money that was taken from the runner within the game.
    EXPECT_EQ(world.ResultTotal(), "-50");
}

// The first roll comes while the order is still shown. The players appear all the same.
TEST(DicePause, SleepsThroughTheChoiceOfWhoBegins) {
    BoardWorld world(GAMEMODE::QUIZ_DICE_GOLD, 2);
    world.WaitForSong();
    world.bench.StepSeconds(1);
    SongWorld::Pause(10);
    auto& dice = world.Game<Local::DiceGame>();
    ASSERT_TRUE(world.bench.StepUntil([&] { return dice.OnTurn() != 0; }, 5));
    // The second sleep lasts beyond the first roll, which the server has to have counted soon
    // after waking.
    SongWorld::Pause(60);
    ASSERT_TRUE(world.bench.StepUntil([&] { return dice.Rolls() > 0; }, 1));
    world.bench.StepSeconds(1);
    EXPECT_TRUE(world.bench.Shows("RPS_UI/Play/Slot1/Content"));
    dice.nextDice = {{1, 1}};  // to a tile that brings money
    SongWorld::Pause(60);
    world.bench.StepSeconds(1);
    // After a long sleep the strips must show the server's amounts, also for moves that the client
    // never saw as they happened. Slots are numbered by the runner's order, not by the place in
    // the list.
    for (const Local::DiceGame::Runner& runner : dice.runners)
        EXPECT_EQ(world.bench.Get<Label>(fmt::format("RPS_UI/Play/Slot{}/Content/Strip/Gold", runner.order)).Text(),
                  std::to_string(runner.money));
}

}  // namespace
