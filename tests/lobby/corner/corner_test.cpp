/*
 * Checks the new items and the juke box in the lobby by what they show and where a touch leads.
 * The item tests change the catalogue in memory first and then call OfferAsNew, which loads the
 * lobby again so that it is built from the changed data.
 */
#include "app/scene_manager.h"
#include "core/sound/juke_box.h"
#include "core/sound/music_records.h"
#include "core/sound/sound_manager.h"
#include "core/widgets/move_label.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "data/inventory/item_table_class.h"
#include "lobby/corner/new_item_list_ui.h"
#include "platform/device/settings.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "server/shop/sale.h"
#include "support/lobby_world.h"

// Builds the lobby again, with these clothes as the shop's new items.
static void OfferAsNew(LobbyWorld& world, const std::vector<int>& parts) {
    auto& list = ItemManager::Item()->Female.NewItem;
    // Emptied first, so that just the given ids are offered and an empty vector leaves no item at
    // all.
    list.clear();
    for (int id : parts) list.push_back(std::make_shared<ItemTableClass>(TABLE_TYPE::PARTS, id));
    SceneManager::Inst()->LoadScene(SCENE::LOBBY, true, false);
    world.bench.Step(2);
    world.GoToLobby();
}

static std::string ShownPrice(LobbyWorld& world) {
    return world.bench.Get<Label>("NewItems/Price").Text();
}

TEST(NewItems, EachIsShownForThreeSecondsAtThePriceOfItsPeriod) {
    LobbyWorld world;
    for (auto [id, period] : {std::pair(4302, BUY_DATE::ABC), {4402, BUY_DATE::B}, {4502, BUY_DATE::C}}) {
        ItemInfo& item = *ItemManager::Item()->GetItemInfo(TABLE_TYPE::PARTS, id);
        // With -1 here the price comes from the item's own three fields.
        item.BuyDate = period, item.FameInfoID = -1;
        item.PriceDay = 1000, item.PriceWeek = 2000, item.PriceMonth = 3000;
    }
    OfferAsNew(world, {4302, 4402, 4502});
    std::vector<std::string> prices;
    // Reads at 0, 3, 6 and 9 seconds: with three items the fourth read is back at the first. The
    // set does not tell which price came when.
    for (int i = 0; i < 4; ++i, world.bench.StepSeconds(3)) prices.push_back(ShownPrice(world));
    EXPECT_EQ(prices[3], prices[0]);
    EXPECT_EQ(std::set(prices.begin(), prices.end()), (std::set<std::string>{"1000", "2000", "3000"}));
}

TEST(NewItems, OneOfTheFamShopHasItsPriceAndLeadsThere) {
    LobbyWorld world;
    ItemInfo& pullover = *ItemManager::Item()->GetItemInfo(TABLE_TYPE::PARTS, 4303);
    pullover.BuyDate = BUY_DATE::B;
    // Period B asks for the weekly price, here taken from the entry behind FameInfoID instead of
    // the item.
    ItemManager::Item()->GetFamInfo(pullover.FameInfoID)->PriceWeek = 4711;
    OfferAsNew(world, {4303});
    EXPECT_EQ(ShownPrice(world), "4711");
    world.Touch("NewItems");
    EXPECT_EQ(Settings::GetInt("ShopState"), 3);
}

TEST(NewItems, OneOnSaleCostsLessAndLeadsToTheSale) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        // A day in units of 100 nanoseconds, ten million to the second. The sale runs from a day
        // before now to a day after, so it is on throughout the test.
        constexpr int64_t DAY = 24ll * 3600 * 10'000'000;
        Local::Sale& sale = world.servers.Shared<Local::Sale>();
        sale.start = world.servers.Now() - DAY;
        sale.end = world.servers.Now() + DAY;
        // All four rates are equal, so the result does not depend on which one applies.
        sale.rates = {30, 30, 30, 30};
    }});
    OfferAsNew(world, {4203});
    EXPECT_EQ(ShownPrice(world), "343") << "490 less 30 percent";
    world.Touch("NewItems");
    EXPECT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("SaleMenu"); }, 60));
}

TEST(NewItems, NeitherAMissingIconNorAnEmptyListKeepsThePlayerOut) {
    LobbyWorld world;
    OfferAsNew(world, {});
    EXPECT_TRUE(Scene::FindFirst<NewItemListUI>()->AllIconLoaded());

    // Icon requests fail from here on. A failed icon still counts as loaded, so the lobby does not
    // wait for it, and its picture is just switched off.
    world.content->Misbehave("/itemicon/", {.status = 404});
    world.bench.ExpectError("f2_tunic_02_icon");
    OfferAsNew(world, {4302});
    EXPECT_TRUE(Scene::FindFirst<NewItemListUI>()->AllIconLoaded());
    EXPECT_FALSE(world.bench.Get<TextureWidget>("NewItems/Slot/Picture").IsEnabled());
}

TEST(JukeBoxStrip, NamesTheSongAndItsButtonsChangeIt) {
    LobbyWorld world;
    JukeBox& box = *SoundManager::JukeBox();
    auto title = [&] { return world.bench.Get<MoveLabel>("JukeBox/Song/Title").Text(); };
    world.bench.StepSeconds(1);
    EXPECT_EQ(title(), "Paper Lanterns - The Quiet Street");
    world.Touch("JukeBox/Forward");
    world.bench.StepSeconds(1);
    EXPECT_NE(box.m_Now()->Title(), "Paper Lanterns");
    EXPECT_TRUE(title().starts_with(box.m_Now()->Title()));
    world.Touch("JukeBox/Rewind");
    world.bench.StepSeconds(1);
    EXPECT_EQ(title(), "Paper Lanterns - The Quiet Street");

    world.Touch("JukeBox/Play");
    EXPECT_TRUE(box.NowPause());
    world.bench.Look("lobby/corner/paused");
    // A touch on the song, and not just on Play, ends the pause.
    world.Touch("JukeBox/Song");
    EXPECT_FALSE(box.NowPause());
}
