/*
 * Plays the shop's cart on a simulated screen with local servers behind it, and checks both sides:
 * ItemManager::Cart() and the labels tell what the client believes, world.Own tells what the
 * server holds. The cart is filled by trying things on, by PutIntoCart or by a saved look, and
 * then changed and bought through touches. What the player owns must be set in the options, before
 * the shop opens, unless a test wants the two sides to differ. The steps between touches belong to
 * the tests, because windows, messages and repeated taps need their time.
 */
#include <gmock/gmock-matchers.h>

#include "avatar/wardrobe/saved_looks/coordination_slot.h"
#include "data/inventory/cart_table.h"
#include "data/inventory/inventory_table.h"
#include "platform/ui/label.h"
#include "requests/refusals.h"
#include "server/items/belongings.h"
#include "server/shop/coupons.h"
#include "server/wardrobe/wardrobe.h"
#include "shop/cart/cart_filling.h"
#include "shop/shop_world.h"

namespace {

// The lambda copies beat and coupons, because it runs after this function has returned. The coupon
// book is emptied first, so a test that asks for {1, 8} has exactly two coupons.
LobbyWorld::Options With(uint32_t beat, std::vector<uint32_t> coupons) {
    LobbyWorld::Options options;
    options.prepare = [=](LobbyWorld& world) {
        world.Own<Local::Belongings>().beat = beat;
        world.Own<Local::CouponBook>().coupons.clear();
        for (uint32_t kind : coupons) world.Own<Local::CouponBook>().Add(kind);
    };
    return options;
}

std::string TextOf(Bench& bench, const std::string& what) {
    return bench.Get<Label>(what).Text();
}

// One shirt for beat and one hair for cash go through prices, periods, a coupon, a refused
// purchase and a good one. The shirt costs 300 at first, 1500 after one touch on its period and
// 4500 for 30 days.
TEST(Cart, TakesALookAndIsBoughtButForWhatIsRefused) {
    ShopWorld world(With(5000, {1, 8}));
    Bench& bench = world.bench;
    world.Search("Tops", "Striped Shirt");
    world.TouchCell("Striped Shirt");
    world.Search("Hair", "Moonlight Hair");
    world.TouchCell("Moonlight Hair");  // for cash, which the player hasn't
    // The purchase button is touched only when the avatar has loaded both pieces and touches are
    // let through again.
    bench.StepUntil([&] { return !world.Avatar().IsLoading() && TouchCtrl::IsOpen(); });
    bench.Touch("SHOP_TAG/Purchase");
    ASSERT_TRUE(world.Shows("CART"));
    ASSERT_EQ(ItemManager::Cart()->ItemCount(), 2);
    bench.Look("shop/cart/look");
    EXPECT_EQ(TextOf(bench, "Menu/Beat"), "300");
    EXPECT_EQ(TextOf(bench, "Menu/Cash"), "9");
    bench.Touch("CART/Tabs/Items");
    EXPECT_EQ(TextOf(bench, "Menu/Cash"), "0") << "only what is listed is bought";
    bench.Touch("CART/Tabs/Clothes");
    EXPECT_EQ(TextOf(bench, "Menu/Cash"), "9");
    bench.Step(4);

    std::string shirt = world.Cell("Striped Shirt").Object().Path();
    bench.Touch(shirt + "/Period");
    EXPECT_EQ(TextOf(bench, "Menu/Beat"), "1500");
    bench.Touch(shirt + "/Coupon");
    ASSERT_TRUE(world.Shows("BUYINGOPTION"));
    bench.Step(4);
    bench.Touch("Rows/Coupon1/Category");  // free for a week
    bench.Look("shop/cart/coupon");
    bench.Touch("Confirm");
    EXPECT_EQ(TextOf(bench, "Menu/Beat"), "0");
    bench.Touch("30 days");
    EXPECT_EQ(TextOf(bench, "Menu/Beat"), "4500") << "the coupon was for a week";
    bench.Look("shop/cart/changed");

    // Both entries are still ticked here, and the 9 cash for the hair can't be paid. Without its
    // tick the hair is left out, and the shirt can be bought alone.
    bench.Touch("Purchase");
    world.Touch("Yes");
    EXPECT_TRUE(world.Shows("You don't have enough money.", 3));
    bench.StepSeconds(4);
    bench.Touch(world.Cell("Moonlight Hair").Object().Path() + "/Tick");
    bench.Touch("Purchase");
    world.Touch("Yes");
    ASSERT_TRUE(world.Shows("Thank you for your purchase!", 20));
    // The unticked hair stays in the cart. The shirt took 4500 of the 5000 beat, and both coupons
    // are left because the one that was picked didn't fit 30 days.
    EXPECT_EQ(ItemManager::Cart()->ItemCount(), 1);
    EXPECT_EQ(world.Own<Local::Belongings>().beat, 500u);
    EXPECT_EQ(world.Own<Local::CouponBook>().coupons.size(), 2u);

    bench.StepSeconds(4);
    bench.Touch("Tick all");
    bench.Touch("Remove");
    bench.Look("shop/cart/empty");
    EXPECT_EQ(ItemManager::Cart()->ItemCount(), 0);
}

TEST(Cart, NamesWhatIsRefusedAndWhy) {
    ShopWorld world(With(5000, {}));
    Bench& bench = world.bench;
    // The first pair gives the list its type, which lets the second be written in plain braces.
    for (auto [kind, name] : {std::pair("Tops", "Striped Shirt"), {"Hair", "Windswept Hair"}}) {
        world.Search(kind, name);
        world.TouchCell(name);
    }
    bench.StepUntil([&] { return !world.Avatar().IsLoading() && TouchCtrl::IsOpen(); });
    bench.Touch("SHOP_TAG/Purchase");
    ASSERT_TRUE(world.Shows("CART"));
    // The touch goes to a place on the screen, as a hasty second tap would. Half a second later
    // the same button is meant for the cart.
    bench.Touch(bench.PlaceOf("Purchase"));
    EXPECT_FALSE(bench.Shows("Yes")) << "a second tap still means the shop's button";
    bench.StepSeconds(0.5);
    world.Own<Local::Belongings>().beat = 0;  // spent on another device
    bench.Touch("Purchase");
    world.Touch("Yes");
    EXPECT_TRUE(world.Shows("Striped Shirt, Windswept Hair: You don't have enough of it.", 5));
    bench.Look("shop/cart/refused");
    EXPECT_EQ(ItemManager::Cart()->ItemCount(), 2);

    bench.StepSeconds(4);
    // Names with the same reason share a line, and after three of them the rest are counted: five
    // names become three and "2 more". Each other reason gets a line of its own.
    Refusals many;
    for (const char* name : {"Striped Shirt", "Windswept Hair", "Denim Skirt", "Party Hat", "Red Shoes"})
        many.Add(name, "You don't have enough of it.");
    many.Add("Moonlight Hair", "You can't own any more of it.");
    many.Tell();
    EXPECT_TRUE(
        world.Shows("Striped Shirt, Windswept Hair, Denim Skirt and 2 more: You don't have enough of it.\n"
                    "Moonlight Hair: You can't own any more of it."));
    bench.Look("shop/cart/refused_many");
}

TEST(Cart, ClosingTheWindowLeavesTheEntryAsItWas) {
    ShopWorld world(With(5000, {8}));
    Bench& bench = world.bench;
    // Put in directly for one day, which makes the price 300 without any trying on.
    PutIntoCart(std::make_shared<ItemTableClass>(TABLE_TYPE::PARTS, 4302), DAY::Day1);
    world.Touch("Cart");
    ASSERT_TRUE(world.Shows("CART"));
    bench.Step(4);  // the list is out of sight first
    bench.Touch(world.Cell("Striped Shirt").Object().Path() + "/Coupon");
    ASSERT_TRUE(world.Shows("BUYINGOPTION"));
    bench.Touch("Rows/Coupon1/Category");
    bench.Touch("BUYINGOPTION/Window/Close");
    // The coupon was picked but never confirmed, so neither the price nor the coupon itself may
    // have changed.
    EXPECT_EQ(TextOf(bench, "Menu/Beat"), "300");
    EXPECT_TRUE(ItemManager::Cart()->EnableCoupon(1));
}

TEST(Cart, TakesASavedLookThatIsTouchedInTheShop) {
    ShopWorld world(LobbyWorld::Options{.prepare = [](LobbyWorld& world) {
        world.Own<Local::SavedLooks>().bySlot[1] = "304,6202,6101,6302,6402,6501,-1,0,";
    }});
    world.Touch("CoordiButton");
    // The check for an empty list is needed because none_of holds for no pictures at all, which
    // would end the wait too early.
    world.bench.StepUntil([] {
        auto pictures = Scene::FindAll<CoordinationCharSlot>();
        return !pictures.empty() && std::ranges::none_of(pictures, [](const auto& it) { return it->Loading(); });
    });
    world.Touch("Looks/Look1");
    ASSERT_TRUE(world.Shows("Some pieces of this look aren't yours. Buy them?"));
    world.Touch("Yes");
    ASSERT_TRUE(world.Shows("CART"));
    EXPECT_TRUE(world.Wears(6302));
    std::vector<int> taken;
    for (const auto& entry : ItemManager::Cart()->GetItemList()) taken.push_back(entry->ID);
    // Only these three are required, so the look may bring other pieces into the cart without
    // failing the test.
    EXPECT_THAT(taken, testing::IsSupersetOf({6202, 6302, 6402}));
    EXPECT_THAT(taken, testing::Not(testing::Contains(6501))) << "they come with the body";
}

}  // namespace
