/*
 * Plays through the dealer's stall in a whole lobby with its servers. OpenStall puts known offers
 * and belongings straight into the server's state, the tests then touch the door and the wares,
 * and the outcome is read both from the screen and from the server's own records. Some tests also
 * change the server's state while the client is running, to see how the window follows. How prices
 * are graded and which thing he speaks of is checked without a lobby, on offers made by hand.
 */
#include <gtest/gtest.h>

#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "net/request/net_loading.h"
#include "requests/dealer_types.h"
#include "server/items/belongings.h"
#include "server/shop/dealer.h"
#include "shop/dealer/dealer_ui.h"
#include "support/every_table.h"
#include "support/lobby_world.h"
#include "support/sample_world.h"
#include "support/wanderer.h"

using Local::Belongings;
using Local::ThingKind::MATERIAL;

namespace {

// An entry in takes is an item, its price and how many he still wants; one in sells is an item and
// its price. Thread (1) is wanted twice at 12, and the player owns three, so one is left over for
// him to refuse.
void OpenStall(LobbyWorld& world) {
    auto& shop = world.servers.Shared<Local::Dealership>();
    shop.day = DateTime::FromTicks(world.servers.Now()).Date().Ticks();
    shop.takes = {{1, 12, 2}, {2, 18, 5}, {6, 45, 1}, {3, 22, 0}};
    shop.sells = {{54, 30}, {171, 60}, {57, 30}, {101, 400}, {172, 60}};
    auto& own = world.Own<Belongings>();
    own.coins[10] = 50;
    own.Add(MATERIAL, 1, 3);
}

bool Says(LobbyWorld& world, TextEnum text) {
    return world.Shows(TextManager::GetText(text));
}

}  // namespace

TEST(Dealer, TradesUntilHeHasEnoughAndLeavesAtHisTime) {
    LobbyWorld world({.prepare = OpenStall});
    auto& own = world.Own<Belongings>();
    world.Touch("PackageShop/Dealer");
    ASSERT_TRUE(world.Shows("Thread"));
    world.bench.Touch("DEALER_UI/Window/Gacha");  // a board would hide him before he has come
    // The early touch on the board must not keep him from coming: his window still has to finish
    // its start.
    EXPECT_TRUE(world.bench.StepUntil([&] { return world.bench.Get<DealerUI>("DEALER_UI").IsInit(); }, 30));
    world.bench.Look("shop/dealer");

    // A thread brings 12: 50 + 12 = 62, then 62 + 12 = 74. The purse on the server is awaited
    // first, then the figure on the screen.
    for (uint32_t coins : {62u, 74u}) {
        world.Touch("Thread");
        EXPECT_TRUE(world.bench.StepUntil([&] { return own.coins[10] == coins; }));
        EXPECT_TRUE(world.Shows(std::to_string(coins)));
    }
    world.bench.Look("shop/dealer_has_enough");
    // He has the two threads he wanted, so the third is refused although the player still owns it.
    world.Touch("Thread");
    EXPECT_TRUE(Says(world, TextEnum::DealerShop_MaxSell));
    // The other way round: he would take five pieces of cloth, but the player has none.
    world.Touch("Cloth");
    EXPECT_TRUE(Says(world, TextEnum::Recycle_Sell_Empty));
    // 74 - 60 = 14 coins are left.
    world.Touch("Yellow Paint");
    EXPECT_TRUE(world.bench.StepUntil([&] { return own.Find(MATERIAL, 171); }));
    EXPECT_EQ(own.coins[10], 14u);
    EXPECT_TRUE(world.Shows("14"));
    // The paint was a single piece. A second touch only brings the notice, and the purse is still
    // at 14 when it is read again at the end.
    world.Touch("Yellow Paint");
    EXPECT_TRUE(Says(world, TextEnum::Recycle_Buy_Empty));

    world.Touch("DEALER_UI/Window/Gacha");
    EXPECT_TRUE(world.Shows("Scrap Board"));
    EXPECT_FALSE(world.bench.Shows("DEALER_UI"));
    world.bench.StepSeconds(2);
    world.bench.PressKey(Key::Escape);
    EXPECT_TRUE(world.Shows("DEALER_UI"));

    // His time still counts.
    world.servers.Shared<Local::Dealership>().closingHour = uint32_t(TimeManager::GetDateTime().Hour());
    EXPECT_TRUE(world.bench.StepUntil([&] { return !world.bench.Shows("DEALER_UI"); }));
    // The belongings are asked for anew after the restart instead of through own. What was traded
    // must have been kept: 14 coins, and 3 - 2 = 1 thread.
    world.RestartServers();
    EXPECT_EQ(std::tuple(world.Own<Belongings>().coins[10], world.Own<Belongings>().Find(MATERIAL, 1)->count),
              std::tuple(14u, 1u));
}

// Closes the window 2, 20 and 90 frames after it has loaded, so at different moments of its
// opening. A second later no loading notice may still be counted and his studio must be gone. One
// world serves all three rounds, so each has to leave it fit for the next.
TEST(Dealer, NothingIsLeftOnWhenHisWindowClosesWhileItOpens) {
    LobbyWorld world({.prepare = OpenStall});
    for (int frames : {2, 20, 90}) {
        world.Touch("PackageShop/Dealer");
        ASSERT_TRUE(world.bench.StepUntil([] { return UIManager::Inst()->Loaded(UITYPE::DEALER_UI); }));
        world.bench.Step(frames);
        world.bench.Get<DealerUI>("DEALER_UI").Close();
        world.bench.StepSeconds(1);
        EXPECT_EQ(NetLoading::Inst()->GetLoadingCount(), 0);
        EXPECT_FALSE(Scene::Find("ShopNpc_Studio"));
    }
}

TEST(Dealer, WhoComesWhileHeIsAwayIsTold) {
    LobbyWorld world({.prepare = OpenStall});
    world.bench.StepSeconds(2);
    // Changed on the server alone. The touch follows without a frame between, so the client still
    // takes him to be there and has to learn otherwise from the answer.
    world.servers.Shared<Local::Dealership>().isOpen = false;
    world.Touch("PackageShop/Dealer");  // the door has not noticed yet
    EXPECT_TRUE(Says(world, TextEnum::DealerShop_NotOpen));
    world.bench.StepSeconds(2);
    // A window that is loaded but hidden would be a failure too.
    EXPECT_FALSE(world.bench.Shows("DEALER_UI") || UIManager::Inst()->Loaded(UITYPE::DEALER_UI));
}

TEST(Dealer, SpeaksOfHisBestPriceAndHisCheapestThing) {
    SampleWorld::LoadTables();
    // There is no lobby here to set up the item data, which the names and kinds of the things come
    // from.
    Scene::Create("ItemManager").Add<ItemManager>().Init();
    auto sell = [](int no, int price, int count) {
        auto offer = std::make_shared<Dealer_SellData>();
        offer->no = no, offer->price = price, offer->count = count;
        return offer;
    };
    auto buy = [](int no, int price) {
        auto offer = std::make_shared<Dealer_BuyData>();
        offer->no = no, offer->price = price;
        return offer;
    };
    constexpr int THREAD = 1, CLOTH = 2, GLASS_BEAD = 7,
                  BEAT_JEWEL = 101;  // two everyday things, a magic one, and a jewel
    // The level depends on the kind of thing and on bands of prices. Thread has 1 at 10 to 15, 2
    // from 16, 3 at 21 to 25, and 0 below and above. The bead's bands lie higher and end at 50.
    for (auto [material, price, level] : std::initializer_list<std::array<int, 3>>{{THREAD, 9, 0},
                                                                                   {THREAD, 10, 1},
                                                                                   {THREAD, 15, 1},
                                                                                   {THREAD, 16, 2},
                                                                                   {THREAD, 21, 3},
                                                                                   {THREAD, 25, 3},
                                                                                   {THREAD, 26, 0},
                                                                                   {GLASS_BEAD, 19, 0},
                                                                                   {GLASS_BEAD, 30, 1},
                                                                                   {GLASS_BEAD, 31, 2},
                                                                                   {GLASS_BEAD, 50, 3},
                                                                                   {GLASS_BEAD, 51, 0},
                                                                                   {BEAT_JEWEL, 20, 0}})
        EXPECT_EQ(DealerUI::GetLevel(*sell(material, price, 1)), level) << material << " at " << price;

    Dealer_InitData offers;
    EXPECT_EQ(DealerUI::GetRandomItem(offers, true), "...");
    EXPECT_EQ(DealerUI::GetRandomItem(offers, false), "...");
    offers.listBuy = {buy(THREAD, 30), buy(CLOTH, 20), buy(GLASS_BEAD, 20)};
    // By the levels above, the jewel has 0 in spite of the highest price, the bead 2 at 31, the
    // thread 1 at 12 and the cloth 2 at 16. So the level decides, not the coins.
    offers.listSell = {sell(BEAT_JEWEL, 45, 1), sell(GLASS_BEAD, 31, 1), sell(THREAD, 12, 1), sell(CLOTH, 16, 1)};
    EXPECT_EQ(DealerUI::GetRandomItem(offers, true), "Cloth");
    EXPECT_EQ(DealerUI::GetRandomItem(offers, false), "Cloth");  // as good as the bead, and an everyday thing
    // The list holds shared pointers, so this changes the listed bead itself. At 41 it outranks
    // the cloth, which stays at level 2.
    offers.listSell[1]->price = 41;
    EXPECT_EQ(DealerUI::GetRandomItem(offers, false), "Glass Bead");
    offers.listSell[1]->count = 0;
    EXPECT_EQ(DealerUI::GetRandomItem(offers, false), "");
}

WANDER(Dealer, LobbyWorld, OpenStall(world), world.Touch("PackageShop/Dealer"))
