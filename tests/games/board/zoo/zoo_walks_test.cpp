/*
 * Plays the zoo's game of pairs by touching its cards, with the server's own table telling the
 * test which cards match. ZooWorld puts the player first in the order, waits for their turn and
 * opens a matching or a differing pair as asked. One test finds pairs until all cards are open and
 * follows the stake and the prize. Another lets the clock pick, shows emotes and speech, and has a
 * player leave. FindPairs and Turns then drive the same game through the shared hardships.
 */
#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "games/board/zoo/in_game_manager_zoo.h"
#include "games/board/zoo/zoo_card_manager.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "server/items/belongings.h"
#include "server/rooms/rooms.h"
#include "server/zoo/zoo_game.h"
#include "support/hardships.h"
#include "support/own_room.h"
#include "support/wanderer.h"

namespace {

struct ZooWorld : SongWorld {
    // The player begins, and the others follow by their slots.
    explicit ZooWorld(int computers = 3)
        : SongWorld({.computers = computers,
                     .mode = GAMEMODE::QUIZ_ZOO_GOLD,
                     .beforeScene = [](RoomWorld& world) { world.Own<Local::Belongings>().gold = 1000; }},
                    Start::Later) {
        Launch();
        // The order belongs to the running game, so it can be replaced after Launch and not
        // before. The slots on the screen follow the same list of players, so Slot0 is the player.
        Zoo().order.clear();
        for (const Local::Member* player : Room().Players()) Zoo().order.push_back(player->Uid());
    }
    ZooWorld(const Options& options, Start start) : SongWorld(options, start) {}

    Local::ZooGame& Zoo() { return dynamic_cast<Local::ZooGame&>(*Room().game); }
    bool IsMyTurn() { return InGameManager_Zoo::Inst() && InGameManager_Zoo::Inst()->MayPick(); }
    // The first closed card of another animal, or of the same one.
    int Partner(int card, bool isTwin) {
        // Looks into the server's table, so it knows cards nobody has opened yet. A card fits when
        // "same animal" equals isTwin. If there is none, the result is -1.
        for (int other = 0; other < Local::ZooGame::CARDS; ++other)
            if (other != card && !Zoo().isOpen[size_t(other)] &&
                (Zoo().animals[size_t(other)] == Zoo().animals[size_t(card)]) == isTwin)
                return other;
        return -1;
    }
    // With all cards open, find stops at the end and the index is the number of cards. Callers
    // compare it with CARDS to see that the board is done.
    int FirstClosed() { return int(std::ranges::find(Zoo().isOpen, false) - Zoo().isOpen.begin()); }
    // Eight cards make a row: card 10 is Row1_2.
    static std::string Balloon(int card) { return fmt::format("ZOO_UI/Play/Board/Row{}_{}", card / 8, card % 8); }
    void Pick(int card) {
        bench.Touch(Balloon(card));
        bench.StepSeconds(0.4f);
    }
    void PickPair(bool isMatch) {
        // The cards are chosen after the wait, because the others open some in the meantime.
        bench.StepUntil([this] { return IsMyTurn() && !InGameManager_Zoo::Inst()->HasEnded(); }, 60);
        // If all cards are open, Partner finds no closed one and gives -1, so nothing is touched.
        int card = FirstClosed(), partner = Partner(card, isMatch);
        if (partner < 0) return;  // the server has just picked for who was away
        Pick(card);
        Pick(partner);
    }
    std::string Text(const std::string& path) { return bench.Get<Label>("ZOO_UI/Play/" + path).Text(); }
    uint32_t& MyGold() { return Own<Local::Belongings>().gold; }
};

TEST(Zoo, PairsAreFoundUntilAllIsOpen) {
    ZooWorld world;
    world.WaitForSong();
    world.bench.StepSeconds(1.2f);
    world.bench.Look("games/zoo/title");
    EXPECT_EQ(world.Text("Top/Name"), world.Account().name);
    world.PickPair(true);
    world.bench.Look("games/zoo/match");
    EXPECT_EQ(world.Text("Top/Score"), "100");
    EXPECT_EQ(world.Text("Slot0/Strip/Score"), "0");  // the turn goes on
    EXPECT_EQ(world.MyGold(), 950u);                  // the stake

    // A miss ends the turn. The 100 points shown at the top until now are then added to the
    // player's slot.
    world.PickPair(false);
    world.bench.StepSeconds(0.3f);
    world.bench.Look("games/zoo/miss");
    EXPECT_EQ(world.Text("Slot0/Strip/Score"), "100");
    EXPECT_TRUE(world.bench.Shows("ZOO_UI/Play/Slot0/Crown"));
    world.bench.StepUntil([&] { return world.IsMyTurn(); }, 60);  // three others have tried
    world.bench.Look("games/zoo/turn");
    while (world.FirstClosed() < Local::ZooGame::CARDS) world.PickPair(true);
    world.bench.StepSeconds(4);
    world.bench.Look("games/zoo/scores");
    world.WaitForResult();
    world.bench.StepSeconds(2);
    world.bench.Look("games/zoo/result");
    // Four players staked 50 each, which makes the prize of 200. The total of 150 is the prize
    // less the player's own stake, and the gold goes from 950 to 1150.
    EXPECT_EQ(world.bench.Get<Label>("GAMERESULT/Content/Quiz/Stakes/Prize/Value").Text(), "200");
    EXPECT_EQ(world.bench.Get<Label>("GAMERESULT/Content/Quiz/Stakes/Total").Text(), "150");
    EXPECT_EQ(world.MyGold(), 1150u);
    world.CloseResult();
    world.ExpectNothingLeft({"ZOO_UI", "ZooGame_Manager", "CharManager_Zoo", "DanceTable"});
}

// Who lets the clock run out has one card picked, or two. What the others do comes from the server.
TEST(Zoo, TheClockPicksAndPlayersShowWhatTheyFeel) {
    ZooWorld world;
    world.WaitForSong();
    world.bench.StepUntil([&] { return world.IsMyTurn(); }, 60);
    int first = world.FirstClosed();
    world.Pick(first);
    // The second touch must not count as a pick, so the clock still has to choose the other card.
    // That ends the turn, or by luck makes a pair worth 100.
    world.Pick(first);  // it is open already
    EXPECT_TRUE(world.bench.StepUntil([&] { return !world.IsMyTurn() || world.Text("Top/Score") == "100"; }, 7));

    world.bench.Touch("ZOO_UI/Play/Emote1");
    world.Room().Say(world.Computer(0), "Where was the dragon?");
    world.bench.StepSeconds(1);
    world.bench.Look("games/zoo/emote");
    EXPECT_GT(world.bench.Get<Sprite>("ZOO_UI/Play/Slot0/Emotes/Background").Alpha(), 0);
    EXPECT_GT(world.bench.Get<Sprite>("ZOO_UI/Play/Slot1/Balloon").Alpha(), 0);

    world.bench.StepUntil([&] { return world.IsMyTurn(); }, 60);
    // This time no card is touched, so both picks are the clock's. Again the turn ends or a pair
    // scores.
    EXPECT_TRUE(world.bench.StepUntil([&] { return !world.IsMyTurn() || world.Text("Top/Score") != "0"; }, 7));
    world.servers.Get<Local::Rooms>().Leave(world.Computer(0).account);
    world.bench.StepSeconds(1);
    EXPECT_EQ(world.Text("Slot1/Strip/Name"), "");
    EXPECT_TRUE(world.bench.StepUntil([&] { return world.IsMyTurn(); }, 60)) << "the turn goes round without them";
}

// The play of the hardships: opens pairs on the player's turn and otherwise lets time pass, until
// the condition holds or the limit runs out.
bool FindPairs(SongWorld& world, const GameAtRisk::Condition& condition, double limit) {
    // The cast isn't checked at run time. It holds because SURVIVES below is given ZooWorld.
    auto& zoo = static_cast<ZooWorld&>(world);
    double end = Time::RealSinceStart() + limit;
    while (!condition() && Time::RealSinceStart() < end) {
        if (zoo.IsMyTurn() && zoo.FirstClosed() < Local::ZooGame::CARDS)
            zoo.PickPair(true);
        else
            world.bench.Step();
    }
    return condition();
}

// Counts as 0 while there is no zoo game, so progress can be asked for before the start and after
// the end.
double Turns(SongWorld& world) {
    auto* game = dynamic_cast<Local::ZooGame*>(world.Room().game.get());
    return game ? game->Turns() : 0;
}

// Here .middle, .end and .pauses are numbers of turns, as Turns gives them.
SURVIVES(
    Zoo, ZooWorld, .mode = GAMEMODE::QUIZ_ZOO_GOLD, .play = FindPairs, .progress = Turns, .middle = 6, .end = 18,
    .pauses = {2, 10, 20}, .isDanceTime = nullptr, .ownObjects = {"ZOO_UI", "ZooGame_Manager", "DanceTable"},
    .endsWithin = 60, .questions = 1, .needsAnswer = true,
    .strangeMessages = {
        BodyWriter().U8(1).U32(5).U8(9).U32(1), BodyWriter().U8(3).U32(9).U8(200).U32(77),
        BodyWriter().U8(2).U32(1).U8(0).U32(5).U32(5).U8(99).U8(41).U32(0).U32(900).U8(3).U32(1).U32(2).U32(0).U8(0)})

WANDER(Zoo, ZooWorld, )

}  // namespace
