/*
 * Follows the gold through the games that are played for stakes. Begin gives each player the same
 * purse, starts the game, which takes the stakes, and waits until it runs; the tests then push the
 * game close to its end, let people leave and count the gold again. The players have no clients,
 * so the games' own clocks make their moves and PumpUntil only lets time pass. Accounts are
 * remembered apart from the members, since a member is gone once they leave while the gold stays
 * with the account.
 */
#include "avatar/model/player_info.h"
#include "server/bridge/bridge_game.h"
#include "server/dice/dice_game.h"
#include "server/items/belongings.h"
#include "server/liar/liar_game.h"
#include "server/rooms/rooms_fixture.h"
#include "server/suika/merge_game.h"
#include "server/suika/whale_coins.h"
#include "server/yut/yut_game.h"
#include "server/zoo/zoo_game.h"

namespace {

using namespace Local;

// Games for gold between people without clients: the clocks act for them.
class Stakes : public ServerRooms {
protected:
    static constexpr uint32_t GOLD = 1000;

    // The gold has to be set before the start, when the stake is taken. The last parameter lets
    // one player go between the start and the loading. Each call opens a new room and forgets the
    // accounts of the one before.
    template <class Game>
    Game& Begin(uint32_t mode, int players, bool lastOneLeavesOnTheWay = false) {
        room =
            &Computers().OpenRoom(Rooms::QUIZ_SERVER, {.mode = mode}, players, {.getsReady = false, .starts = false});
        accounts.clear();
        uint8_t team = 0;
        for (Member& member : room->members) {
            member.ear = nullptr;
            accounts.push_back(&member.account);
            world.Of<Belongings>(member.account).gold = GOLD;
            // Where teams are free everyone gets a team of their own, numbered from 1.
            if (room->Rules().teams == Teams::Free) member.team = ++team;
        }
        room->Start(0);
        auto& game = dynamic_cast<Game&>(*room->game);
        if (lastOneLeavesOnTheWay) Leave(room->members.back().Uid());
        for (Member& member : room->members) game.OnLoaded(member);
        EXPECT_TRUE(PumpUntil([&] { return game.IsRunning(); }, 12));
        return game;
    }
    // Everybody who began must still be in the room, as each account is looked up there.
    void Finish(ChannelGame& game) {
        for (GameAccount* account : accounts) game.OnStop(*room->Find(account->uid));
    }
    void Leave(uint32_t uid) { world.Get<Local::Rooms>().Leave(*world.FindByUid(uid)); }
    uint32_t GoldOf(GameAccount& account) { return world.Of<Belongings>(account).gold; }

    Room* room = nullptr;
    std::vector<GameAccount*> accounts;
};

TEST_F(Stakes, WhoHasWonMayLeaveBeforeTheEnd) {
    // Each case brings its game to the point where the winner is certain but the game still runs.
    // Where three play, the winner ends with their own purse and the stakes of the two others.
    struct {
        const char* name;
        std::function<uint32_t()> win;  // gives the winner
        uint32_t gold;                  // theirs afterwards
    } cases[] = {
        {"yut",
         [this] {
             auto& game = Begin<YutGame>(48, 3);
             // The one on turn is noted before the throw, because the turn can pass on afterwards.
             uint32_t first = game.OnTurn();
             // The first side stands close to its goal, and the throw set below brings it home.
             for (YutGame::Unit& unit : game.sides[0].units) unit.stone = 20;
             game.nextThrows = {YutGame::DO};
             EXPECT_TRUE(PumpUntil([&] { return game.sides[0].HasFinished(); }, 60));
             return first;
         },
         GOLD + 2 * 50},
        {"dice",
         [this] {
             auto& game = Begin<DiceGame>(39, 3);
             // With every runner just before the goal, whoever rolls first has won with that roll.
             for (DiceGame::Runner& runner : game.runners) runner.tile = 28;
             EXPECT_TRUE(PumpUntil([&] { return game.OnTurn() != 0; }, 20));
             uint32_t first = game.OnTurn();
             EXPECT_TRUE(PumpUntil([&] { return game.Rolls() > 0; }, 60));
             return first;
         },
         GOLD + 2 * 50},
        {"animal pairs",
         [this] {
             auto& game = Begin<ZooGame>(70, 3);
             // Only the cards of animal 1 stay closed, so the first on turn finds what is left and
             // wins.
             for (size_t card = 0; card < ZooGame::CARDS; ++card) game.isOpen[card] = game.animals[card] != 1;
             uint32_t first = game.OnTurn();
             EXPECT_TRUE(PumpUntil([&] { return !std::ranges::count(game.isOpen, false); }, 60));
             return first;
         },
         GOLD + 2 * 50},
        {"whale",
         [this] {
             auto& game = Begin<MergeGame>(73, 3);
             Member& first = room->members.front();
             // The member has risen through each step up to the last animal, which decides the
             // game at once.
             for (int step = 2; step <= MergeGame::LAST_ANIMAL; ++step) game.Rise(first, step);
             return first.Uid();
         },
         GOLD + 2 * 500},
        {"liar",  // too few are left, and the others share what is in the pot
         [this] {
             auto& game = Begin<LiarGame>(63, 4);
             // Two of four leave, and the rest share the pot: 4 * 800 / 2 = 1600 for each, which
             // makes 1000 - 800 + 1600 = 1800.
             Leave(room->members.back().Uid());
             Leave(room->members.back().Uid());
             EXPECT_TRUE(PumpUntil([&] { return game.phase == LiarGame::Phase::Ending; }, 60));
             return room->members.front().Uid();
         },
         GOLD - 800 + 4 * 800 / 2},
    };
    for (auto& [name, win, gold] : cases) {
        SCOPED_TRACE(name);
        uint32_t winner = win();
        Leave(winner);
        // The winner must have been paid by the time they are gone, before the game itself ends.
        EXPECT_EQ(GoldOf(*world.FindByUid(winner)), gold);
        EXPECT_TRUE(PumpUntil([&] { return !room->game; }, 60));
        uint32_t all = 0;
        // The sum covers those who left as well. It equals what all began with, so the end of the
        // game has neither paid the pot a second time nor lost any of it.
        for (GameAccount* account : accounts) all += GoldOf(*account);
        EXPECT_EQ(all, GOLD * accounts.size()) << "nobody else is paid";
    }
}

TEST_F(Stakes, WhoLeavesBeforeTheStartHasNothingInThePot) {
    // The third player goes before the game runs, so the winner gains the 500 of the second only
    // and not 1000.
    auto& game = Begin<MergeGame>(73, 3, true);
    for (int step = 2; step <= MergeGame::LAST_ANIMAL; ++step) game.Rise(room->members.front(), step);
    EXPECT_TRUE(PumpUntil([&] { return !room->game; }, 60));
    EXPECT_EQ(GoldOf(*accounts[0]), GOLD + 500);
}

TEST_F(Stakes, AClientThatHangsHoldsUpOneTurnOfDiceOnly) {
    constexpr uint8_t ROLL = 4, PLAIN = 1;
    auto& game = Begin<DiceGame>(39, 3);
    ASSERT_TRUE(PumpUntil([&] { return game.OnTurn() != 0; }, 20));
    // The first roll may have to wait out the time allowed to the silent client. After that the
    // game no longer waits for it, and two seconds must do.
    for (double limit : {60, 2, 2}) {
        // Both clients ask for the same numbered roll, and together they must bring exactly one.
        uint32_t next = game.Rolls() + 1;
        BodyWriter request = BodyWriter().U32(next).U8(PLAIN);
        // Slot 2 never asks; it is the client that hangs.
        for (int slot : {0, 1}) {
            // Reading uses up a body, so each message gets a reader of its own.
            BodyReader body(request);
            game.OnMessage(*room->InSlot(Role::Player, slot), ROLL, body);
        }
        EXPECT_TRUE(PumpUntil([&] { return game.Rolls() == next; }, limit)) << next;
    }
}

TEST_F(Stakes, WhoHasPutThePhoneAwayHoldsUpNobodyOnTheWhale) {
    constexpr int MINUTE = 60 * 60;  // in frames
    auto& game = Begin<MergeGame>(73, 2);
    game.Sink(*room->InSlot(Role::Player, 0));
    for (int minute = 0; minute < 7; ++minute) {
        // A key that changes shows that the account's client is still alive. While both change,
        // the game goes on, although one player is out already.
        for (GameAccount* awake : accounts) ++awake->key;
        Pump(MINUTE);
    }
    EXPECT_TRUE(room->game) << "who is awake may think";
    for (int minute = 0; minute < 7; ++minute) {
        // Now only the player who has sunk gives signs of life. The other, for whom the game
        // waits, is silent and must be given up within seven minutes.
        ++accounts[0]->key;
        Pump(MINUTE);
    }
    EXPECT_FALSE(room->game);
}

TEST_F(Stakes, EqualsShareThePotAndTheirPlace) {
    // Places by slot: two share the first, so the next is third and nobody is second.
    const std::map<int, int> two_first{{0, 1}, {1, 3}, {2, 1}};
    auto& whales = Begin<MergeGame>(73, 3);
    auto places = HearPlaces(*room);
    for (int slot : {0, 2})
        for (int step = 2; step <= 5; ++step) whales.Rise(*room->InSlot(Role::Player, slot), step);
    for (Member* player : room->Players()) whales.Sink(*player);
    Finish(whales);
    EXPECT_EQ(*places, two_first);
    // Each paid 500 and gets half of the 1500 in the pot: 1000 - 500 + 750 = 1250.
    for (int slot : {0, 2}) EXPECT_EQ(GoldOf(*accounts[size_t(slot)]), GOLD - 500 + 3 * 500 / 2);

    auto& bridge = Begin<BridgeGame>(38, 3);
    // Begin has opened another room, so its places need a listener of their own.
    places = HearPlaces(*room);
    for (size_t slot : {0, 1, 2}) bridge.gold[accounts[slot]->uid] = slot == 1 ? 20 : 50;
    Finish(bridge);
    EXPECT_EQ(*places, two_first);
}

TEST_F(Stakes, TheNextAfterAWinnerWhoHasLeftIsSecond) {
    auto& game = Begin<DiceGame>(39, 4);
    auto places = HearPlaces(*room);
    for (DiceGame::Runner& runner : game.runners) runner.tile = 28;
    ASSERT_TRUE(PumpUntil([&] { return game.OnTurn() != 0; }, 20));
    // The winner is noted before the roll, since the turn may have passed on by the time they
    // leave.
    uint32_t winner = game.OnTurn();
    ASSERT_TRUE(PumpUntil([&] { return game.Rolls() > 0; }, 60));
    Leave(winner);
    EXPECT_TRUE(PumpUntil([&] { return !room->game; }, 60));
    std::set<int> seen;
    for (auto [slot, place] : *places) seen.insert(place);
    // The winner who has left is told no place, but the first place stays theirs: the three others
    // get 2 to 4 and nobody moves up.
    EXPECT_EQ(seen, (std::set<int>{2, 3, 4}));
}

TEST_F(Stakes, WhoLeavesTheEndShowHasTheirCoinsToo) {
    auto& game = Begin<MergeGame>(73, 3);
    Member& first = room->members.front();
    // The account is kept by reference, as the member may not be used any more after Leave.
    GameAccount& winner = first.account;
    uint32_t before = world.Of<Belongings>(winner).luckyCoins;
    game.OnLuckyCoin(first);
    for (int step = 2; step <= MergeGame::LAST_ANIMAL; ++step) game.Rise(first, step);
    Leave(winner.uid);
    // The coin is paid out on leaving, without waiting for the end of the show.
    EXPECT_EQ(world.Of<Belongings>(winner).luckyCoins, before + 1);
    EXPECT_EQ(WhaleCoins::CollectedToday(world, winner), 5u);
}

TEST_F(Stakes, WhoLeavesSeesWhatIsLeftInThePurse) {
    Own().gold = GOLD;
    // Here the player with the real client takes part, so the test can look at the purse the
    // client shows.
    room = &EnterRoomOf(2, {.mode = 73}, {.getsReady = false, .starts = false});
    room->Start(0);
    ASSERT_TRUE(PumpUntil([&] { return room->game != nullptr; }, 12));
    auto& game = dynamic_cast<MergeGame&>(*room->game);
    for (Member& member : room->members) game.OnLoaded(member);
    ASSERT_TRUE(PumpUntil([&] { return game.IsRunning(); }, 12));
    Leave(account->uid);
    // The news of the purse needs a few frames to reach the client.
    Pump(3);
    // Leaving a running game forfeits the stake, and the client must show the purse without it.
    EXPECT_EQ(PlayerInfo::Inst()->Gold(), GOLD - 500);
}

TEST_F(Stakes, WhoWatchesSeesTheEndAlsoWhenOneComputerPlaysOnAlone) {
    constexpr uint32_t QUIZ = 23, BRIDGE = 38, DICE = 39, YUT = 48, PAIRS = 70;
    // The clients end board games at once.
    const std::pair<uint32_t, double> limits[] = {{QUIZ, 1200}, {BRIDGE, 1200}, {DICE, 20}, {YUT, 20}, {PAIRS, 20}};
    GameAccount& player = world.AddAccount("player", "Ada", GameAccount::FEMALE);
    GameAccount& watcher = world.AddAccount("watcher", "Bo", GameAccount::MALE);
    for (auto [mode, limit] : limits)
        for (bool hasBegun : {true, false}) {
            // The computer gets ready by its habit but doesn't start, so the test chooses the
            // moment.
            room = &Computers().OpenRoom(Rooms::QUIZ_SERVER, {.mode = mode}, 1, {.starts = false});
            world.Get<Local::Rooms>().Enter(*room, {.account = player});
            world.Get<Local::Rooms>().Enter(*room, {.account = watcher, .role = Role::Spectator});
            room->Start(0);
            auto& game = dynamic_cast<ChannelGame&>(*room->game);
            if (hasBegun) {
                // Only the player reports that they have loaded; the game must begin without
                // waiting for the watcher.
                game.OnLoaded(*room->Find(player.uid));
                ASSERT_TRUE(PumpUntil([&] { return game.IsRunning(); }, 12));
            }
            // One computer and the watcher remain. The game has to come to its end by itself, also
            // when the player goes while it is still loading.
            Leave(player.uid);
            EXPECT_TRUE(PumpUntil([&] { return !room->game; }, limit)) << mode << (hasBegun ? "" : ", while it loads");
        }
}

TEST_F(Stakes, TheBridgesHallOfFameHasRoomForNewNames) {
    BridgeFame fame;
    // Nine names with equal results for eight places: the oldest, "a", makes way for the newest,
    // so a full list of equals doesn't shut others out.
    for (char name = 'a'; name <= 'i'; ++name) fame.Note(12, {name});
    EXPECT_EQ(fame.names, (std::vector<std::string>{"b", "c", "d", "e", "f", "g", "h", "i"}));
}

}  // namespace
