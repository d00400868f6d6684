/*
 * Plays the paper draw boards through their window and checks the server's cells, the purse and
 * the messages shown. Some boards belong to the player and are reached through Cells; board 12 is
 * shared, and others draw there too. BoardWorld opens a board with coins and carrots at hand, and
 * Draw touches a card and answers yes. To fix what would be chance, tests swap prizes under known
 * cards or send message 459, the news of a shared board, themselves. Cards are numbered from 1 on
 * the screen but from 0 in the cells and for IsDraw.
 */
#include <gtest/gtest.h>

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"
#include "lobby/menu/menu_bar_lobby.h"
#include "net/request/net_loading.h"
#include "platform/ui/label.h"
#include "server/items/belongings.h"
#include "server/shop/draw_boards.h"
#include "server/social/post_office.h"
#include "shop/boards/paper_draw_ui.h"
#include "support/lobby_world.h"
#include "support/wanderer.h"

using Local::Belongings;

namespace {

class BoardWorld : public LobbyWorld {
public:
    explicit BoardWorld(int board)
        : LobbyWorld({.prepare = [](LobbyWorld& world) {
              auto& own = world.Own<Belongings>();
              // Enough of both coins for every draw below. The carrots are added last, which a
              // later test relies on to remove them.
              own.coins[10] = own.coins[11] = 100;
              own.Add(Local::ThingKind::GENERAL, 611, 2);
          }}) {
        Open(board);
    }

    // Also reopens a board after a test has closed it or restarted the servers.
    void Open(int board) {
        Scene::FindFirst<MenuBar_Lobby>()->OnPaperDraw(board);
        EXPECT_TRUE(Shows("The next card"));
        Rest();
    }
    // Answers, purses and moving cards.
    void Rest() { bench.StepSeconds(2.5); }
    std::string Card(int number) { return fmt::format("Cards/{}", number); }
    void Draw(int number) {
        Touch(Card(number));
        Touch("Question/Card/Buttons/Yes");
        Rest();
    }
    bool Says(TextEnum text) { return Shows(TextManager::GetText(text)); }
    std::vector<Local::DrawCell>& Cells(uint32_t board) { return Own<Local::DrawBoards>().boards[board].cells; }
    // Puts a prize, by its number in the table, under a card.
    void Put(uint32_t board, size_t card, uint32_t prize) {
        // Swapping keeps the board's set of prizes as it was dealt. The prize must be on the
        // board, and the card counts from 1, so card 2 is cells[1].
        auto& cells = Cells(board);
        std::swap(cells[card - 1], *std::ranges::find(cells, prize, &Local::DrawCell::prize));
    }
};

}  // namespace

TEST(DrawBoard, IsDrawnEndedShownAndDealtAnew) {
    BoardWorld world(1);
    world.bench.Look("shop/board_new");
    world.Put(1, 2, 2), world.Put(1, 3, 8), world.Put(1, 9, 7);
    world.Touch("Show all cards");
    EXPECT_TRUE(world.Says(TextEnum::PaperDraw_Default_Error));

    world.bench.StepSeconds(3);  // the message lies over the first cards
    world.Touch(world.Card(2));
    world.bench.Look("shop/board_question");
    world.Touch("Question/Card/Buttons/No");
    // Answering no must leave the card closed on the server.
    EXPECT_FALSE(world.Cells(1)[1].isOpen);
    for (int card : {2, 3, 9}) world.Draw(card);
    // 100 less 10 and 11 is 79.
    EXPECT_EQ(world.Own<Belongings>().coins[10], 79u);  // 10 and 11; the other draw was free
    EXPECT_TRUE(world.bench.Shows("Paper Wings"));
    world.bench.Look("shop/board_drawn");
    ASSERT_EQ(world.Own<Local::Mailbox>().letters.size(), 1u);
    EXPECT_EQ(world.Own<Local::Mailbox>().letters[0].id, 2010u);
    // What was drawn has to outlast a restart: card 2 is still open and the till still says 2.
    world.RestartServers();
    world.Open(1);
    EXPECT_TRUE(world.Cells(1)[1].isOpen && world.bench.Shows("Table/Till/Now"));
    EXPECT_EQ(world.bench.Get<Label>("Table/Till/Now").Text(), "2");

    world.Touch("Show all cards");
    world.Touch("Question/Card/Buttons/Yes");
    ASSERT_TRUE(world.Shows("New board"));
    // Showing all the cards cost 30 of the 79.
    EXPECT_EQ(world.Own<Belongings>().coins[10], 49u);
    world.bench.Look("shop/board_over");
    world.bench.StepSeconds(3);
    world.Touch("New board");
    ASSERT_TRUE(world.Shows("Show all cards"));
    EXPECT_FALSE(world.Cells(1)[1].isOpen);
    world.Touch("Table/Close");
    world.bench.StepSeconds(1);
    EXPECT_FALSE(world.bench.Shows("PAPERDRAW_UI"));
}

TEST(DrawBoard, TheGreatPrizeEndsItAndAsksWhetherToLook) {
    BoardWorld world(13);
    world.Put(13, 1, 34);
    world.Draw(1);
    ASSERT_TRUE(world.Shows("What was left?"));
    // The draw took one of the two carrots.
    EXPECT_EQ(world.Own<Belongings>().Find(Local::ThingKind::GENERAL, 611)->count, 1u);
    world.bench.Look("shop/board_won");
    world.Touch(world.Card(2));
    // With the great prize gone, a touch on another card gets this message and no question.
    EXPECT_TRUE(world.Says(TextEnum::PaperDraw_High_Product));
    world.Touch("What was left?");
    EXPECT_TRUE(world.Shows("New board", 20));
}

TEST(DrawBoard, WhoCantPayIsToldAndKeepsTheQuestion) {
    BoardWorld world(13);
    world.Own<Belongings>().things.pop_back();  // the carrots
    // The things were changed behind the client's back, so it has to be told.
    EventHub::UpdateInven();
    // With neither carrots nor coins there is no other way left to pay.
    world.Own<Belongings>().coins[11] = 0;
    world.Touch("Table/Close");
    world.bench.StepSeconds(1);
    world.Open(13);
    world.Touch(world.Card(1));
    world.Touch("Question/Card/Buttons/Yes");
    EXPECT_TRUE(world.Shows("You don't have enough of this: Carrot."));
}

TEST(DrawBoard, OneThatIsUnknownOrNeverComesCloses) {
    LobbyWorld world;
    auto open = [&](int board) {
        Scene::FindFirst<MenuBar_Lobby>()->OnPaperDraw(board);
        EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::UnKnown_Error), 30));
        world.bench.StepSeconds(1);
        EXPECT_FALSE(world.bench.Shows("PAPERDRAW_UI"));
    };
    open(77);
    world.bench.StepSeconds(3);
    // The server takes request 458 and never answers, so the window has to give up by itself.
    world.servers.Game.On(458, [](ServerSession&, BodyReader) {});
    open(1);
    // Neither failure may leave a loading sign behind.
    EXPECT_EQ(NetLoading::Inst()->GetLoadingCount(), 0);
}

TEST(DrawBoard, OthersDrawAtAPublicOne) {
    BoardWorld world(12);
    auto& board = world.servers.Shared<Local::DrawBoards>().boards[12];
    world.Draw(1);
    world.bench.StepSeconds(20);
    auto open = std::ranges::count(board.cells, true, &Local::DrawCell::isOpen);
    // The player drew only one, so the others must have opened at least two.
    EXPECT_GE(open, 3);
    world.bench.Look("shop/board_public");
    world.bench.Drag({800, 300}, {800, 600});
    world.bench.StepSeconds(1);
    world.bench.Look("shop/board_scrolled");
}

TEST(DrawBoard, WhoeverStaysAtAPublicOneHearsHowItEnds) {
    constexpr uint32_t GREAT_PRIZE = 26;
    BoardWorld world(12);
    world.bench.StepSeconds(100);
    auto& cells = world.servers.Shared<Local::DrawBoards>().boards[12].cells;
    // Indices from 0 of the cards that are left after the others have drawn for a while. The test
    // needs two: one for the great prize and one to touch afterwards.
    std::vector<size_t> closed;
    for (size_t card = 0; card < cells.size(); ++card)
        if (!cells[card].isOpen) closed.push_back(card);
    std::swap(cells[closed[0]], *std::ranges::find(cells, GREAT_PRIZE, &Local::DrawCell::prize));
    world.Draw(int(closed[0]) + 1);
    std::string another = world.Card(int(closed[1]) + 1);
    world.Touch(another);
    EXPECT_TRUE(world.Says(TextEnum::PaperDraw_High_Product));

    BodyWriter news;  // somebody has come, and has drawn the first card of the next deal
    // After the kind of news come the board, the card, the number of cards, the draws so far, the
    // coin, the price and the number of cells that follow. Here only card 0 is open, so the window
    // must forget the former deal.
    news.U8(2).U8(1).U32(12).U32(0).U32(42).U32(0).U32(11).U32(10).U32(uint32_t(cells.size()));
    for (size_t card = 0; card < cells.size(); ++card) news.Bool(card == 0).U8(0).U32(0).U8(0).U8(0).U32(0).U8(0);
    world.servers.Tell(world.Account(), 459, news);
    world.Rest();
    EXPECT_FALSE(Scene::FindFirst<PaperDraw_UI>()->IsDraw(int(closed[0]))) << "that was the last deal's";
    // The same card that was refused before must now lead to the question.
    world.Touch(another);
    EXPECT_TRUE(world.Shows("Question/Card/Buttons/Yes"));
}

TEST(DrawBoard, TheEndOfAPublicOneTakesAQuestionAlong) {
    BoardWorld world(12);
    world.Touch(world.Card(3));
    EXPECT_TRUE(world.Shows("Question/Card/Buttons/Yes"));
    auto& board = world.servers.Shared<Local::DrawBoards>().boards[12];
    BodyWriter all;  // somebody else has drawn the great prize
    all.U8(4).U32(uint32_t(board.cells.size()));
    // Every cell is sent as open, so the question about card 3 no longer has a card to ask about.
    for (size_t i = 0; i < board.cells.size(); ++i) all.Bool(true).U8(0).U32(0).U8(0).U8(0).U32(0).U8(0);
    world.servers.Tell(world.Account(), 459, all);
    world.Rest();
    EXPECT_FALSE(world.bench.Shows("Question/Card/Buttons/Yes"));
}

TEST(DrawBoard, APaidDrawGetsItsAnswerWhateverOthersDrawMeanwhile) {
    for (bool isSameCard : {false, true}) {
        SCOPED_TRACE(isSameCard);
        BoardWorld world(12);
        auto& cells = world.servers.Shared<Local::DrawBoards>().boards[12].cells;
        // Gives the given card itself if it is closed, otherwise the next closed one. There has to
        // be one further on, as nothing stops the search at the end.
        auto closedAfter = [&](size_t card) {
            while (cells[card].isOpen) ++card;
            return card;
        };
        uint32_t coins = world.Own<Belongings>().coins[11];
        // If cell 0 is open and 1 and 2 are closed, the player picks 1, and the other draws either
        // 2 or the same 1.
        size_t card = closedAfter(0), others = isSameCard ? card : closedAfter(card + 1);
        world.Touch(world.Card(int(card) + 1));
        world.servers.Misbehave(Trouble::Delay, 2);
        // Opened on the server at once, so in the second round the player's yes comes too late
        // there, while the client can't know yet.
        cells[others].isOpen = true;
        BodyWriter news;  // it comes between the player's yes and its answer
        news.U8(2).U8(1).U32(12).U32(uint32_t(others)).U32(42).U32(0).U32(11).U32(10).U32(uint32_t(cells.size()));
        for (const Local::DrawCell& cell : cells) news.Bool(cell.isOpen).U8(0).U32(0).U8(0).U8(0).U32(0).U8(0);
        // Sent before the yes and delayed just as long, it arrives ahead of the answer.
        world.servers.Tell(world.Account(), 459, news);
        world.bench.Step(3);
        world.Touch("Question/Card/Buttons/Yes");
        if (isSameCard) {
            EXPECT_TRUE(world.Says(TextEnum::UnKnown_Error));
            // A card lost to somebody else must not cost anything.
            EXPECT_EQ(world.Own<Belongings>().coins[11], coins);
        }
        world.bench.StepSeconds(4);
        EXPECT_TRUE(world.bench.Get<PaperDraw_DrawSlot>(world.Card(int(card) + 1)).IsCap());
        EXPECT_EQ(Scene::FindFirst<PaperDraw_UI>()->IsDraw(int(card)), !isSameCard) << "whose prize it is";
        world.servers.Misbehave(Trouble::None);
        world.bench.StepSeconds(5);
        world.Touch(world.Card(int(closedAfter(card)) + 1));
        EXPECT_TRUE(world.Shows("Question/Card/Buttons/Yes")) << "nothing is awaited any more";
    }
}

TEST(DrawBoard, WhatOthersDrawKeepsNobodyWithASlowLinkFromDrawing) {
    BoardWorld world(12);
    auto& cells = world.servers.Shared<Local::DrawBoards>().boards[12].cells;
    auto drawn = [&] { return std::ranges::count(cells, true, &Local::DrawCell::isOpen); };
    world.servers.Misbehave(Trouble::Delay, 3);
    auto before = drawn();
    ASSERT_TRUE(world.bench.StepUntil([&] { return drawn() > before; }, 30));
    // At a delay of 3 the news is in after 3.5 seconds, while an answer to anything asked on its
    // arrival would need about 6. Drawing must not wait for that.
    world.bench.StepSeconds(3.5);  // the news has come, but no answer to what it may have made the client ask
    size_t card = 1;
    while (cells[card - 1].isOpen) ++card;
    world.Touch(world.Card(int(card)));
    EXPECT_TRUE(world.Shows("Question/Card/Buttons/Yes"));
}

TEST(DrawBoard, WhatOthersDrawAtTheLastOneDoesntCountOnTheNext) {
    BoardWorld world(12);
    world.Touch("Table/Close");
    world.bench.StepSeconds(1);
    world.Open(13);
    auto& board = world.servers.Shared<Local::DrawBoards>().boards[12];
    auto drawn = [&] { return std::ranges::count(board.cells, true, &Local::DrawCell::isOpen); };
    auto before = drawn();
    world.bench.StepSeconds(20);
    // Another test sees others draw within the same 20 seconds, but there a guest has the board
    // open.
    EXPECT_EQ(drawn(), before) << "it has no guests any more";

    BodyWriter news;  // that was on its way: after 5 draws of 20 the next one costs 77 beat
    news.U8(2).U8(1).U32(12).U32(0).U32(20).U32(5).U32(2).U32(77).U32(0);
    world.servers.Tell(world.Account(), 459, news);
    world.Rest();
    // Board 13 is on the screen, so news of 12 must not turn its 0 into 5.
    EXPECT_EQ(world.bench.Get<Label>("Table/Till/Now").Text(), "0");
}

WANDER(DrawBoard, LobbyWorld, Scene::FindFirst<MenuBar_Lobby>()->OnPaperDraw(12))
