/*
 * Covers the dealer from three sides: the hours he is open, his trades, and the boards on which
 * prizes are drawn. The hours are worked out by a plain function and need no server. The other two
 * tests set coins, stock or prizes directly on the server, send requests one at a time and pump
 * for the answers. They then compare the events the client raised with what the server holds, so a
 * refused request has to show up as an event and still change nothing.
 */
#include "server/shop/dealer.h"
#include "app/player_prefs_manager.h"
#include "core/time/time_manager.h"
#include "events/event_hub.h"
#include "requests/request_fixture.h"
#include "requests/shop/net_component_dealer.h"
#include "requests/shop/net_component_dealer_gacha.h"
#include "server/shop/draw_boards.h"

using DealerRequestTest = RequestTest;
using Kind = e_DEAR_PACKET_TYPE;

// The window is the one around the given time, or else that day's. From 22 to 2, one o'clock
// belongs to the window that began the evening before, hence -2 to 2, while at three the next one
// counts, 22 to 26. Neither end belongs to the window. Equal hours give an empty window; 0 to 24
// gives the whole day.
TEST(DealersHours, MayRunOverMidnight) {
    struct Case {
        int now, opening, closing;  // hours
        int opens, closes;          // hours after the day's beginning
        bool isOpen;
    };
    // The type is spelled out because it can't be deduced from nested braces.
    for (const Case& c : std::initializer_list<Case>{{12, 10, 20, 10, 20, true},
                                                     {9, 10, 20, 10, 20, false},
                                                     {10, 10, 20, 10, 20, false},  // not yet in that moment
                                                     {20, 10, 20, 10, 20, false},
                                                     {12, 10, 10, 10, 10, false},
                                                     {1, 22, 2, -2, 2, true},
                                                     {3, 22, 2, 22, 26, false},
                                                     {23, 22, 2, 22, 26, true},
                                                     {12, 0, 24, 0, 24, true}}) {
        DateTime day(2026, 3, 1), now = day + TimeSpan::FromSeconds(c.now * 3600);
        auto window = NetComponent_Dealer::WindowAt(now, c.opening, c.closing);
        // Hours are counted from the day's midnight, so a window that opened the evening before
        // has a negative beginning.
        auto hours = [day](DateTime time) { return (time - day).TotalHours(); };
        EXPECT_EQ(std::tuple(hours(window.opens), hours(window.closes), window.Contains(now)),
                  std::tuple(double(c.opens), double(c.closes), c.isOpen))
            << c.now << ": " << c.opening << " to " << c.closing;
    }
}

// The coins tell the story: 35 + 12 for the material sold makes 47, less 40 for the one bought
// leaves 7, too few for another. Both refusals leave coins and belongings alone.
TEST_F(DealerRequestTest, ATradeChangesMoneyStockAndOffers) {
    Own().coins[10] = 35;
    Own().Add(Local::ThingKind::MATERIAL, 1, 2);
    Heard results(EventHub::OnDealerResult);
    auto dealer = MakeRequest<NetComponent_Dealer>();
    dealer->ReqPacket(Kind::ON_OFF);
    Pump(3);
    ASSERT_TRUE(dealer->Offers());
    EXPECT_TRUE(dealer->Offers()->isopen);
    EXPECT_TRUE(PlayerPrefsManager::GetBoolean("IsDealer") && PlayerPrefsManager::GetBoolean("IsOpenTime"));
    // The offers change on the server only after the client has fetched them, so the new stock can
    // reach it only through later answers.
    auto& shop = world.Shared<Local::Dealership>();
    shop.takes = {{1, 12, 1}, {2, 5, 9}};
    shop.sells = {{54, 40}};

    dealer->ReqPacket(Kind::SELL, 1);
    // Sent while the sale is still open. Its answer must neither end the trade nor be reported as
    // a result, which is why the results below hold just the four trades.
    dealer->ReqPacket(Kind::ON_OFF);  // its answer is not the trade's
    EXPECT_TRUE(dealer->IsTrading());
    Pump(3);
    EXPECT_FALSE(dealer->IsTrading());
    // He wanted one piece and has it now.
    EXPECT_EQ(dealer->NewestOffer(1)->count, 0);
    EXPECT_EQ(Own().coins[10], 47u);
    dealer->ReqPacket(Kind::SELL, 1);  // he wants no more
    Pump(3);
    dealer->ReqPacket(Kind::BUY, 54);
    Pump(3);
    dealer->ReqPacket(Kind::BUY, 54);  // 7 coins are left
    Pump(3);
    EXPECT_EQ(results.All(), (std::vector<std::tuple<Kind, bool>>{
                                 {Kind::SELL, true}, {Kind::SELL, false}, {Kind::BUY, true}, {Kind::BUY, false}}));
    EXPECT_EQ(Own().coins[10], 7u);
    EXPECT_EQ(Own().Find(Local::ThingKind::MATERIAL, 1)->count, 1u);
    EXPECT_EQ(Own().Find(Local::ThingKind::MATERIAL, 54)->count, 1u);
}

TEST_F(DealerRequestTest, ABoardComesWithEveryAnswerAndHidesWhatIsClosed) {
    using Net = NetComponent_DealerGacha;
    auto net = MakeRequest<Net>();
    Heard boards(net->OnDataUpdate);
    Heard reveals(net->OnCellDataUpdate);
    // Asks for the newest update on each call, so the checks after a draw see the board from that
    // draw's answer.
    auto board = [&] { return std::get<2>(boards.Last()); };
    Own().coins[10] = 100;

    // CLEAR sends nothing, so it neither blocks the INIT that follows nor appears among the
    // updates at the end.
    net->ReqPapreDraw(Net::ePAPER_DRAW::CLEAR, 1, 0);
    EXPECT_FALSE(net->IsSend());
    net->ReqPapreDraw(Net::ePAPER_DRAW::INIT, 1, 0);
    EXPECT_TRUE(net->IsSend());
    Pump(3);
    ASSERT_TRUE(boards.Count() == 1 && !net->IsSend());
    EXPECT_EQ(std::tuple(board()->cellCount, board()->nowTryCount, board()->nextPriceType, board()->nextPriceCount),
              std::tuple(21, 0, 10, 10));
    // A closed cell must not give away its prize: its type and number arrive as zero.
    for (const DealerGacha_CellData& cell : board()->listCellData)
        EXPECT_EQ(std::tuple(cell.iscap, cell.maleItemType, cell.femaleItemNo), std::tuple(false, 0, 0));

    // Something costly in the third place, the great prize in the fifth.
    auto& cells = Own<Local::DrawBoards>().boards[1].cells;
    // Changes places with whichever cell holds the wanted prize, so each prize still exists
    // exactly once and the draws below have a known result. Places count from zero, so 2 is the
    // third.
    auto swap = [&](size_t place, uint32_t prize) {
        std::swap(cells[place], *std::ranges::find(cells, prize, &Local::DrawCell::prize));
    };
    swap(2, 2), swap(4, 1);
    net->ReqPapreDraw(Net::ePAPER_DRAW::DRAW, 1, 2);
    Pump(3);
    const DealerGacha_CellData& drawn = board()->listCellData[2];
    EXPECT_EQ(std::tuple(drawn.iscap, drawn.maleItemType, drawn.maleItemNo, drawn.maleItemDateType),
              std::tuple(true, 7, 2010, 4));
    // The first draw cost 10 of the 100 coins, and the next one costs 11.
    EXPECT_EQ(std::tuple(board()->nowTryCount, board()->nextPriceCount, Own().coins[10]), std::tuple(1, 11, 90u));
    EXPECT_EQ(reveals.Count(), 0);
    net->ReqPapreDraw(Net::ePAPER_DRAW::DRAW, 1, 2);  // it lies open
    Pump(3);
    // The great prize ends the board: only now does the reveal come, with all 21 cells open,
    // including those nobody drew.
    net->ReqPapreDraw(Net::ePAPER_DRAW::DRAW, 1, 4);
    Pump(3);
    ASSERT_EQ(reveals.Count(), 1);
    const auto& shown = std::get<0>(reveals.Last());
    ASSERT_EQ(shown.size(), 21u);
    EXPECT_EQ(std::ranges::count(shown, true, &DealerGacha_CellData::iscap), 21);
    EXPECT_EQ(std::tuple(shown[4].maleItemNo, shown[4].femaleItemNo), std::tuple(1002, 4002));
    using enum Net::ePAPER_DRAW;
    std::vector<std::pair<Net::ePAPER_DRAW, bool>> heard;
    for (const auto& [kind, isSuccess, data] : boards.All()) heard.emplace_back(kind, isSuccess);
    // The refused draw is reported too, as a failure; without that update whoever asked would
    // never hear of it.
    EXPECT_EQ(heard, (decltype(heard){{INIT, true}, {DRAW, true}, {DRAW, false}, {DRAW, true}}));
}
