/*
 * Buys things as a player does, by touching the shop's windows, and compares what is shown with
 * what the server's stores hold afterwards. With fixes the money and coupons of each test; the
 * ware is then found, its purchase window opened, mostly through OpenPurchase, and a period or
 * coupon chosen before the question is answered. Where a price matters, it is read from that
 * question and again from the money that is left.
 */
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "data/inventory/inventory_table.h"
#include "platform/scene/time.h"
#include "platform/ui/input_field.h"
#include "server/items/belongings.h"
#include "server/shop/coupons.h"
#include "server/shop/sale.h"
#include "server/shop/till.h"
#include "server/social/pen_pals.h"
#include "server/social/post_office.h"
#include "shop/shop_world.h"

namespace {

constexpr int USUAL_SHIRT = 4301, STRIPE_SHIRT = 4302;

// With so much money and these coupons only.
LobbyWorld::Options With(uint32_t beat, uint32_t cash, std::vector<uint32_t> coupons) {
    LobbyWorld::Options options;
    // The lambda copies the arguments, as prepare runs after With has returned and its parameters
    // are gone. Clearing the book first makes the given kinds the whole of it, in their order, so
    // {3, 7} puts kind 3 into the row Coupon1 and kind 7 into Coupon2.
    options.prepare = [=](LobbyWorld& world) {
        world.Own<Local::Belongings>().beat = beat;
        world.Own<Local::Belongings>().cash = cash;
        world.Own<Local::CouponBook>().coupons.clear();
        for (uint32_t kind : coupons) world.Own<Local::CouponBook>().Add(kind);
    };
    return options;
}

// Waits until touches are let in, then names the button by the full path of the item's own cell,
// so that no other cell's Buy is meant. If the window doesn't appear, the ASSERT ends this helper
// alone and the calling test goes on.
void OpenPurchase(ShopWorld& world, const std::string& item) {
    world.bench.StepUntil([] { return TouchCtrl::IsOpen(); });
    world.bench.Touch(world.Cell(item).Object().Path() + "/Buy");
    ASSERT_TRUE(world.Shows("BUYINGOPTION"));
}

// A week costs 1500 beat and coupon 1 takes a tenth off, so 1350 is asked and 3000 - 1350 = 1650
// remain. No has to lead back to the window with period and coupon kept, because the second Buy
// follows without choosing again.
TEST(BuyingOption, AShirtForAWeekWithACouponIsWornUntilItsTimeIsOver) {
    ShopWorld world(With(3000, 0, {1}));
    Bench& bench = world.bench;
    world.Search("Tops", "Striped Shirt");
    world.TouchCell("Striped Shirt");
    OpenPurchase(world, "Striped Shirt");
    bench.Touch("Day7");
    EXPECT_TRUE(bench.Shows("1500"));
    bench.Touch("Rows/Coupon1/Category");
    EXPECT_TRUE(bench.Shows("[00ffd4]1350[-]"));
    bench.Look("shop/buying/option");
    bench.Touch("Actions/Buy");
    ASSERT_TRUE(world.Shows("Buy Striped Shirt (7 days) for 1350 beat?"));
    bench.Look("shop/buying/question");
    bench.Touch("No");
    EXPECT_TRUE(bench.Shows("BUYINGOPTION"));
    bench.Touch("Actions/Buy");
    world.Touch("Yes");
    ASSERT_TRUE(world.Shows("Thank you for your purchase!"));
    bench.Look("shop/buying/bought");
    EXPECT_FALSE(bench.Shows("BUYINGOPTION"));
    EXPECT_TRUE(world.Own<Local::CouponBook>().coupons.empty());
    bench.StepUntil([&] { return world.Own<Local::Belongings>().Find(1, STRIPE_SHIRT)->isUsed; });

    world.RestartServers();
    EXPECT_EQ(world.Own<Local::Belongings>().beat, 1650u);
    EXPECT_EQ(PlayerInfo::Inst()->ID_Tunic(), STRIPE_SHIRT);
    EXPECT_EQ(PlayerInfo::Inst()->GameMoney(), 1650);

    // Exactly the seven days that were paid for. After them the shirt is no longer owned, and the
    // player is back in USUAL_SHIRT.
    Time::Advance(7 * 24 * 3600);
    world.RestartServers();
    EXPECT_EQ(world.Own<Local::Belongings>().Find(1, STRIPE_SHIRT), nullptr);
    EXPECT_EQ(PlayerInfo::Inst()->ID_Tunic(), USUAL_SHIRT);
}

// Day7 costs 1500 against 1000 beat, so Buy is refused at first. Coupon 3 then makes the price 0
// by moving the choice to its own period: the question says 1 day although Day7 was touched
// before. Putting the coupon back shows 300, not the 1500 of a week.
TEST(BuyingOption, CouponsForOnePeriodAndTooLittleMoney) {
    ShopWorld world(With(1000, 0, {3, 7}));  // a top for a day, and shoes
    Bench& bench = world.bench;
    world.Search("Tops", "Striped Shirt");
    OpenPurchase(world, "Striped Shirt");
    bench.Touch("Day7");
    bench.Touch("Actions/Buy");
    EXPECT_TRUE(world.Shows("You don't have enough money.", 2));
    bench.StepSeconds(4);
    bench.Touch("Rows/Coupon1/Category");
    EXPECT_TRUE(bench.Shows("[00ffd4]0[-]"));
    bench.Touch("Rows/Coupon2/Category");  // which counts for shoes only
    EXPECT_TRUE(bench.Shows("[00ffd4]0[-]"));
    bench.Touch("Rows/Coupon1/Category");
    EXPECT_TRUE(bench.Shows("300")) << "a second touch puts it back";
    bench.Touch("Rows/Coupon1/Category");
    bench.Touch("Actions/Buy");
    ASSERT_TRUE(world.Shows("Buy Striped Shirt (1 day) for 0 beat?"));
    bench.Touch("Yes");
    ASSERT_TRUE(world.Shows("Thank you for your purchase!"));
    EXPECT_EQ(world.Own<Local::Belongings>().beat, 1000u);

    bench.StepSeconds(4);
    OpenPurchase(world, "Striped Shirt");
    bench.Touch("Actions/Buy");
    // Gives a question time to come up; right after the touch, a missing Yes would prove nothing.
    bench.Step(10);
    EXPECT_FALSE(bench.Shows("Yes")) << "one is enough";
}

// With neither beat nor cash, only a price of 0 can go through. The coupon isn't bound to one
// period: it starts at 30 days, and after No the player can change to 7 days while the price stays
// 0.
TEST(BuyingOption, AFreeCouponTakesTheLongestPeriodAndCountsForAll) {
    ShopWorld world(With(0, 0, {7}));
    Bench& bench = world.bench;
    world.Search("Shoes", "Cloud Sneakers");
    OpenPurchase(world, "Cloud Sneakers");
    bench.Step(4);  // the list is out of sight first
    bench.Touch("Rows/Coupon1/Category");
    bench.Touch("Actions/Buy");
    ASSERT_TRUE(world.Shows("Buy Cloud Sneakers (30 days) for 0 beat?"));
    bench.Touch("No");
    bench.Touch("Day7");
    bench.Touch("Actions/Buy");
    ASSERT_TRUE(world.Shows("Buy Cloud Sneakers (7 days) for 0 beat?"));
    bench.Touch("Yes");
    ASSERT_TRUE(world.Shows("Thank you for your purchase!"));
    EXPECT_TRUE(world.Own<Local::CouponBook>().coupons.empty());
}

// The 100,000 beat outlast three boxes, so the fourth is refused for the count and not for the
// money. The window still opens at the limit; the refusal comes with the touch of Buy.
TEST(BuyingOption, ALimitedItemAtItsLimit) {
    ShopWorld world(With(100'000, 0, {}));
    Bench& bench = world.bench;
    world.Touch("LeftMenu/View/Rows/Limited");
    bench.Step(20);
    for (int i = 0; i < 3; ++i) {
        OpenPurchase(world, "Lucky Box");
        bench.Touch("Actions/Buy");
        world.Touch("Yes");
        ASSERT_TRUE(world.Shows("Thank you for your purchase!"));
        bench.StepSeconds(4);
    }
    OpenPurchase(world, "Lucky Box");
    bench.Look("shop/buying/limited");
    bench.Touch("Actions/Buy");
    EXPECT_TRUE(world.Shows("You have reached today's limit for this item.", 2));
    bench.StepSeconds(4);
    bench.Touch("Window/Chances");
    EXPECT_TRUE(world.Shows("CHANCE_NOTICE_UI", 3));
}

TEST(BuyingOption, OnSaleItCostsLessAndIsSoldForGood) {
    LobbyWorld::Options options = With(0, 1000, {1});
    // The capture copies the old prepare before the assignment replaces it, which keeps With's
    // money and coupon. Start 1 and the largest possible end keep the sale running at whatever
    // time the test runs.
    options.prepare = [before = options.prepare](LobbyWorld& world) {
        before(world);
        Local::Sale& sale = world.servers.Shared<Local::Sale>();
        sale.start = 1, sale.end = std::numeric_limits<int64_t>::max();
    };
    ShopWorld world(options);
    Bench& bench = world.bench;
    world.Touch("Sale");
    bench.Step(10);
    bench.Touch(world.Cell("Bear Costume").Object().Path() + "/Buy");
    ASSERT_TRUE(world.Shows("BUYINGOPTION"));
    bench.Look("shop/buying/sale");
    bench.Touch("Rows/Coupon1/Category");
    bench.Touch("Actions/Buy");
    // The touched coupon has no part in this price, only the sale rate has. The integer division
    // drops the fraction: a rate of 15 would give 690 * 85 / 100 = 586, not 586.5.
    const int price = 690 * (100 - ItemManager::Item()->GetSaleRate(*ItemManager::Item()->GetSetItem(4002))) / 100;
    ASSERT_TRUE(world.Shows(fmt::format("Buy Bear Costume (Forever) for {} cash?", price)));
    bench.Touch("Yes");
    ASSERT_TRUE(world.Shows("Thank you for your purchase!"));
    EXPECT_EQ(world.Own<Local::Belongings>().cash, uint32_t(1000 - price));
}

TEST(BuyingOption, ABookForAnHourIsNotSoldForever) {
    ShopWorld world(With(3000, 0, {}));
    world.Search("Quests", "One Busy Hour");
    OpenPurchase(world, "One Busy Hour");
    world.bench.Touch("Actions/Buy");
    EXPECT_TRUE(world.Shows("Buy One Busy Hour (1 hour) for 1000 beat?"));
}

TEST(BuyingOption, AWareIsGivenToAFriendOrAskedFor) {
    LobbyWorld::Options options = With(0, 100, {});
    options.level = 5;
    ShopWorld world(options);
    Bench& bench = world.bench;
    Local::PenPal(world.servers, 0);
    world.Search("Hair", "Moonlight Hair");
    for (const char* action : {"Give", "Wish"}) {
        OpenPurchase(world, "Moonlight Hair");
        bench.Touch("Day7");
        bench.Touch(std::string("Actions/") + action);
        ASSERT_TRUE(world.Shows("MailPopup_Shop"));
        bench.Get<InputField>("Writing/Receiver").SetValue("Marigold");
        bench.Get<InputField>("Writing/Message").SetValue("Please");
        bench.Look(std::string("shop/buying/") + action);
        world.Touch("Writing/Send");
        bench.StepUntil([&] { return !bench.Shows("BUYINGOPTION"); });
        // Holds in both rounds: the gift takes 49 of the 100 cash, and the wish takes nothing
        // more.
        EXPECT_EQ(world.Own<Local::Belongings>().cash, 51u);
        bench.StepSeconds(4);
    }
    EXPECT_EQ(world.Own<Local::Mailbox>().letters.size(), 2u) << "thanks, and the gift that was asked for";
}

// Level 1 is below the 2 that Rain Boots need, so Buy leads to no question. The pullover's price
// isn't lowered by coupons: a tenth off would make it 810 and leave 190, but 900 is asked and 100
// remain.
TEST(BuyingOption, AFamsOfferHasItsOwnPriceAndLevel) {
    ShopWorld world(With(1000, 0, {1}));
    Bench& bench = world.bench;
    PlayerInfo::Inst()->SetFamLevel(1);
    world.Touch("FamShop");
    world.Touch("LeftMenu/View/Rows/Shoes");
    bench.Step(20);
    OpenPurchase(world, "Rain Boots");
    bench.Look("shop/buying/fam_level");
    EXPECT_TRUE(bench.Shows("Your fam needs level 2 for this."));
    bench.Touch("Actions/Buy");
    bench.Step(10);
    EXPECT_FALSE(bench.Shows("Yes")) << "the fam's level is too low";
    bench.Touch("BUYINGOPTION/Window/Close");

    world.Touch("LeftMenu/View/Rows/Tops");
    bench.Step(20);
    OpenPurchase(world, "Cosy Pullover");
    bench.Touch("Rows/Coupon1/Category");
    bench.Touch("Day7");
    bench.Touch("Actions/Buy");
    ASSERT_TRUE(world.Shows("Buy Cosy Pullover (7 days) for 900 beat?")) << "without the coupon";
    bench.Touch("Yes");
    ASSERT_TRUE(world.Shows("Thank you for your purchase!"));
    EXPECT_EQ(world.Own<Local::Belongings>().beat, 100u);
    EXPECT_TRUE(world.Own<Local::Belongings>().Find(1, 4303));
}

}  // namespace
