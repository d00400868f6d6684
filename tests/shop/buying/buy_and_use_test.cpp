/*
 * Checks a list of usable things in which each row can be used or, when none is left, bought on
 * the spot. Feeder stands for the caller: it opens the list with two callbacks and records what
 * they report, while the tests tap the rows and compare the counts shown and the server's
 * belongings. Buying goes through a different window in the shop than in a waiting room. The
 * arcade coin offer is tested here too, because its message must not take a player out of a room
 * or a game.
 */
#include "shop/buying/buy_and_use.h"

#include <gtest/gtest.h>

#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "platform/ui/label.h"
#include "server/items/belongings.h"
#include "shop/buying/arcade_coins.h"
#include "shop/shop_world.h"
#include "support/song_world.h"

using Local::Belongings;
using Local::ThingKind::GENERAL;

namespace {

constexpr int BISCUIT = 1421, FISH = 1422, FEAST = 1423;
// Rows are counted from 0 in the order in which Feeder lists the foods: 0 is BISCUIT, 1 is FISH
// and 2 is FEAST.
const std::string ROWS = "PopupItemSelect_BuyAndUse/Window/List/View/Rows/";

// Whoever has such things used.
class Feeder : public Component {
    COMPONENT(Feeder)
public:
    void Open() {
        PopupItemSelect_BuyAndUse::Items foods;
        for (int id : {BISCUIT, FISH, FEAST}) foods.push_back(ItemManager::Item()->GetGeneralItem(id));
        PopupItemSelect_BuyAndUse::Open(*this, foods, "Feed", {this, &Feeder::Use}, {this, &Feeder::Closed});
    }
    std::vector<int> used;
    int closed = 0;

private:
    // Only notes the id and takes nothing from the belongings, so using a thing here doesn't lower
    // its count.
    void Use(const ItemInfo& item) { used.push_back(item.ID); }
    void Closed() { ++closed; }
};
REFLECT(Feeder, Component)

Feeder& OpenFood(LobbyWorld& world) {
    Feeder& feeder = Scene::Create("Feeder").Add<Feeder>();
    feeder.Open();
    // Waits for the last row; once its button shows, the rows before it can be tapped as well.
    EXPECT_TRUE(world.Shows(ROWS + "2/Buy"));
    return feeder;
}

// Compares the label's text, not a number, and keeps stepping until it matches, because a purchase
// reaches the open list with a delay.
bool Counts(LobbyWorld& world, const std::string& row, const std::string& count) {
    return world.bench.StepUntil([&] { return world.bench.Get<Label>(ROWS + row + "/Card/Count").Text() == count; });
}

}  // namespace

TEST(BuyAndUse, WhatIsMissingIsBoughtInTheShopAndUsed) {
    ShopWorld world(LobbyWorld::Options{.prepare = [](LobbyWorld& it) { it.Own<Belongings>().Add(GENERAL, BISCUIT, 2); }});
    Bench& bench = world.bench;
    Feeder& feeder = OpenFood(world);
    bench.Look("shop/buying/buy_and_use");
    EXPECT_TRUE(Counts(world, "0", "2"));
    bench.Touch(ROWS + "0/Use");
    bench.Touch(ROWS + "1/Use");  // there is none
    // Row 1 was tapped as well, but with none in stock its tap must not reach the callback.
    EXPECT_EQ(feeder.used, std::vector{BISCUIT});

    bench.Touch(ROWS + "1/Buy");
    ASSERT_TRUE(world.Shows("BUYINGOPTION/Window/Actions/Buy"));
    bench.PressKey(Key::Escape);
    bench.Step(5);
    EXPECT_FALSE(bench.Shows("BUYINGOPTION/Window"));
    bench.Touch(ROWS + "1/Buy");  // the list is still there
    ASSERT_TRUE(world.Shows("BUYINGOPTION/Window/Actions/Buy"));
    bench.Touch("BUYINGOPTION/Window/Actions/Buy");
    world.Touch("Yes");
    EXPECT_TRUE(Counts(world, "1", "1"));
    EXPECT_EQ(world.Own<Belongings>().beat, 2600u);
    bench.StepSeconds(4);
    bench.Touch(ROWS + "1/Use");
    EXPECT_EQ(feeder.used, (std::vector{BISCUIT, FISH}));
    bench.PressKey(Key::Escape);
    bench.Step(5);
    EXPECT_FALSE(bench.Shows("PopupItemSelect_BuyAndUse"));
    EXPECT_EQ(feeder.closed, 1);
}

TEST(BuyAndUse, InAWaitingRoomItIsBoughtThere) {
    RoomWorld world;
    OpenFood(world);
    world.bench.Touch(ROWS + "2/Buy");
    ASSERT_TRUE(world.Shows("BUYINGOPTION_COMMON/Window/Buy"));
    world.bench.Touch("BUYINGOPTION_COMMON/Window/Buy");
    EXPECT_TRUE(Counts(world, "2", "1"));
    EXPECT_EQ(world.Own<Belongings>().beat, 2400u);
}

// The message with their way to the closet stays while a game begins.
TEST(ArcadeCoins, LeadNobodyAwayWhoIsReadyOrPlays) {
    for (bool isPlaying : {false, true}) {
        SongWorld world({.computers = 1,
                         .isMaster = false,
                         .manners = {.starts = false},
                         .player = {.prepare = [](LobbyWorld& it) { it.Own<Belongings>().cash = 5000; }}},
                        SongWorld::Start::Later);
        world.Touch("START_BUTTON/Start");
        ASSERT_TRUE(world.bench.StepUntil([&] { return world.Me().isReady; }));
        ArcadeCoins::Offer(*UIManager::Inst());
        world.Touch("BUYINGOPTION_COMMON/Window/Buy");
        ASSERT_TRUE(world.Shows("Popup_Ok/Close"));
        if (isPlaying) world.Launch();
        // Read after the launch, so that in the second round the game's scene is the one that has
        // to stay.
        SCENE scene = SceneManager::NowScene();
        world.Touch("Popup_Ok/Close");
        world.bench.StepSeconds(5);
        EXPECT_EQ(SceneManager::NowScene(), scene);
    }
}

TEST(BuyAndUse, ALimitIsToldBeforeThePurchase) {
    ShopWorld world;
    ItemInfo& fish = *ItemManager::Item()->GetGeneralItem(FISH);
    // This changes the shared item table in place, before the list opens. One purchase is allowed
    // and one has been made, so nothing is left.
    fish.LimitedItemType = 2, fish.LimitedCount = 1, fish.BuyingCount = 1;
    OpenFood(world);
    EXPECT_TRUE(world.bench.Shows(ROWS + "1/Limited"));
    world.bench.Touch(ROWS + "1/Buy");
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::LimitedItemDayOver)));
    EXPECT_FALSE(world.bench.Shows("BUYINGOPTION/Window"));

    // With the last purchase on an earlier day, the used-up count no longer holds. The list isn't
    // opened again, so the limit has to be judged at the tap.
    fish.BuyedDay = 20200101;  // another day has begun since
    world.bench.StepSeconds(4);
    world.bench.Touch(ROWS + "1/Buy");
    EXPECT_TRUE(world.Shows("BUYINGOPTION/Window"));
}
