/*
 * Drives NetScenario_Shop without touching a window and checks both ends of a purchase: the
 * client's inventory, cart and money, and the server's belongings. The fixture fetches the
 * player's data before it makes the shop. Most tests then call BuyItem, with one ware and its
 * price or with a list of cart slots, and pump until IsBuying is false. The last test goes past
 * the shop and sends hand-made prices, to show that the server checks them by itself.
 */
#include <gmock/gmock-matchers.h>

#include "data/inventory/cart_table.h"
#include "requests/request_fixture.h"
#include "requests/shop/net_component_item_buy.h"
#include "server/shop/coupons.h"
#include "server/shop/sale.h"
#include "server/shop/till.h"
#include "shop/net_scenario_shop.h"
#include "shop/prices/price_tag.h"

namespace {

using testing::ElementsAre;

constexpr int SHIRT = 1302, JACKET = 1304, GIRLS_SHIRT = 4302, HEADPHONES = 2002, BOX_OF_THE_DAY = 601;

class BuyingTest : public RequestTest {
protected:
    void SetUp() override {
        RequestTest::SetUp();
        ASSERT_TRUE(Fetch({USERINFO_TYPE::BASE_INFO, USERINFO_TYPE::CASH_INFO, USERINFO_TYPE::GENERAL_INVEN,
                           USERINFO_TYPE::PARTS_INVEN, USERINFO_TYPE::DISCOUNT_COUPON}));
        shop = Scene::Create("shop").Add<NetScenario_Shop>();
    }
    static std::shared_ptr<ItemTableClass> Entry(TABLE_TYPE type, int id) {
        return std::make_shared<ItemTableClass>(type, id);
    }
    // Searches by kind, while purchases name a coupon by its Slot. The result is null when the
    // player holds none of that kind.
    static std::shared_ptr<CouponInfo> CouponOfKind(int id) {
        for (const auto& coupon : Inventory().GetDiscountCoupon())
            if (coupon->ID() == id) return coupon;
        return nullptr;
    }
    // The day and the count are written to the item's record in ItemManager, not to the entry, and
    // the slot is read only after AddCart has been given the entry. The day is Day1 even for
    // things that are sold without a period.
    int PutIntoCart(TABLE_TYPE type, int id) {
        ItemInfo& item = *ItemManager::Item()->GetItemInfo(type, id);
        item.SelectDay = DAY::Day1;
        ++item.CartCount;
        auto entry = Entry(type, id);
        ItemManager::Cart()->AddCart(entry);
        return entry->CartSlotID;
    }
    bool WaitForEnd() {
        return PumpUntil([&] { return !shop->IsBuying(); });
    }
    size_t Sent() const { return world.Game.Received(326).size(); }

    Ref<NetScenario_Shop> shop;
};

TEST_F(BuyingTest, TheCouponAndTheMoneyAreGoneAndTheShirtIsThere) {
    EXPECT_EQ(Inventory().GetDiscountCoupon(0)->Discount_Rate(), 0);
    auto shirt = Entry(TABLE_TYPE::PARTS, SHIRT);
    // The shared_ptr keeps the coupon alive, so its Slot can still be read below after the
    // inventory has dropped it.
    std::shared_ptr<CouponInfo> tenPercent = CouponOfKind(1);
    PriceTag price = PriceTag::Of(*shirt, DAY::Day7, tenPercent.get());
    shop->BuyItem(shirt, price);
    shop->BuyItem(shirt, price);  // the same tap
    EXPECT_TRUE(PlayerInfo::Inst()->NowBuying);
    ASSERT_TRUE(WaitForEnd());

    EXPECT_EQ(Sent(), 1u);
    EXPECT_FALSE(PlayerInfo::Inst()->NowBuying);
    EXPECT_EQ(PlayerInfo::Inst()->GameMoney(), 3000 - 1350);
    EXPECT_EQ(Inventory().GetItemCount(TABLE_TYPE::PARTS, SHIRT), 1);
    EXPECT_EQ(Inventory().GetInvenItem(TABLE_TYPE::PARTS, SHIRT)->Expiration, Own().Find(1, SHIRT)->until);
    EXPECT_FALSE(Inventory().GetDiscountCoupon(tenPercent->Slot));
    EXPECT_FALSE(Own<Local::CouponBook>().InSlot(uint32_t(tenPercent->Slot)));
}

TEST_F(BuyingTest, ARefusedEntryStaysInTheCart) {
    int tooDear = PutIntoCart(TABLE_TYPE::ACCESSORY, HEADPHONES), hat = PutIntoCart(TABLE_TYPE::ACCESSORY, 2001),
        shirt = PutIntoCart(TABLE_TYPE::PARTS, SHIRT);
    Heard left(EventHub::OnPurchaseItem);
    // The refused entry stands in the middle, so the hat shows that the list goes on after a
    // refusal. Only the slots that were bought are announced and leave the cart; 300 and 200 are
    // paid, and 2500 remain.
    shop->BuyItem(std::vector{shirt, tooDear, hat});
    ASSERT_TRUE(WaitForEnd());
    EXPECT_THAT(left.All(), ElementsAre(std::tuple(shirt), std::tuple(hat)));
    EXPECT_TRUE(ItemManager::Cart()->GetItem(tooDear));
    EXPECT_EQ(ItemManager::Cart()->ItemCount(), 1);
    EXPECT_EQ(Own().beat, 3000u - 300 - 200);
}

// Else "buy all" would buy it again.
TEST_F(BuyingTest, WhatIsBoughtPastTheCartLeavesItToo) {
    Own().beat = 100'000;
    for (auto [type, id, period] : {std::tuple(TABLE_TYPE::PARTS, SHIRT, DAY::Day1),
                                    std::tuple(TABLE_TYPE::GENERAL, BOX_OF_THE_DAY, DAY::UNLIMITED)}) {
        // The cart's entry and the bought item are two objects, and for the box they differ in
        // period as well, Day1 against UNLIMITED. Type and id have to be enough to find the entry.
        int slot = PutIntoCart(type, id);
        auto item = Entry(type, id);
        shop->BuyItem(item, PriceTag::Of(*item, period, nullptr));
        ASSERT_TRUE(WaitForEnd());
        EXPECT_EQ(Inventory().GetItemCount(type, id), 1);
        EXPECT_FALSE(ItemManager::Cart()->GetItem(slot)) << id;
    }
}

TEST_F(BuyingTest, WithoutAnEmptyFaceNoExpressionIsSold) {
    int face = 0;
    for (const auto& [id, part] : ItemManager::Item()->GetPartsItem())
        if (part->Category == PARTS_CATEGORY::M_FACE_FACIAL) face = id;
    // The shirt stands first and could be bought alone, yet nothing is sent: the list is checked
    // as a whole before its first request.
    shop->BuyItem(std::vector{PutIntoCart(TABLE_TYPE::PARTS, SHIRT), PutIntoCart(TABLE_TYPE::PARTS, face)});
    Pump(10);
    EXPECT_EQ(Sent(), 0u);
    EXPECT_FALSE(shop->IsBuying());
}

TEST_F(BuyingTest, LeavingTheShopMeanwhileLosesNothing) {
    auto shirt = Entry(TABLE_TYPE::PARTS, SHIRT);
    shop->BuyItem(shirt, PriceTag::Of(*shirt, DAY::Day1, nullptr));
    // The purchase is still running when its owner goes. NowBuying has to be cleared all the same,
    // or it would stay set with no shop left to end it.
    Scene::Destroy(shop->Object());
    Pump(1);
    EXPECT_FALSE(PlayerInfo::Inst()->NowBuying);
    ASSERT_TRUE(WaitForData());
    EXPECT_EQ(Inventory().GetItemCount(TABLE_TYPE::PARTS, SHIRT), 1);
}

// What was sent may be bought, so the cart doesn't offer it again.
TEST_F(BuyingTest, ASilentServerEndsTheListAndTheLink) {
    world.Misbehave(Trouble::Silent);
    shop->BuyItem(std::vector{PutIntoCart(TABLE_TYPE::PARTS, SHIRT), PutIntoCart(TABLE_TYPE::ACCESSORY, 2001)});
    // The silence after the first request ends the list, so the second entry is never sent and is
    // the one still in the cart.
    ASSERT_TRUE(PumpUntil([&] { return !shop->IsBuying(); }, 50));
    EXPECT_EQ(Sent(), 1u);
    EXPECT_EQ(ItemManager::Cart()->ItemCount(), 1);
    EXPECT_FALSE(manager->IsConnected());
    EXPECT_FALSE(PlayerInfo::Inst()->NowBuying);
}

TEST_F(BuyingTest, ASuccessThatComesLateIsTold) {
    constexpr uint16_t BUY = 326;
    world.Game.Watch(
        [this](uint16_t type, BodyReader) { world.Game.Misbehave(type == BUY ? Trouble::Delay : Trouble::None, 20); });
    auto shirt = Entry(TABLE_TYPE::PARTS, SHIRT);
    shop->BuyItem(shirt, PriceTag::Of(*shirt, DAY::Day1, nullptr));
    Pump(17 * 60);
    // 777 is written on the server alone, so the client can show it only by fetching the money
    // again.
    Own().beat = 777;  // fetched again with the news
    EXPECT_TRUE(PumpUntil([&] { return PlayerInfo::Inst()->GameMoney() == 777; }, 8));
}

TEST_F(BuyingTest, TheServerChecksEverythingItself) {
    using Local::Till;
    Own().cash = 1000;
    Own().Add(Local::ThingKind::ACCESSORY, 2001);
    auto unit = MakeRequest<NetComponent_ItemBuy>();
    auto buy = [&](TABLE_TYPE type, int id, PriceTag price) {
        Reply reply = unit->BuyItem(ItemTableClass(type, id), price);
        // Zero stands for not yet answered, so every result, DONE included, has to be something
        // else.
        int result = 0;
        reply.Then(&*shop, [&](Outcome& outcome) { result = outcome.Result; });
        EXPECT_TRUE(PumpUntil([&] { return result != 0; }));
        return result;
    };
    using enum TABLE_TYPE;
    constexpr PRICE_TYPE BEATS = PRICE_TYPE::GAMEMONEY, WITH_CASH = PRICE_TYPE::CASH;
    int forHair = CouponOfKind(2)->Slot, forADay = CouponOfKind(3)->Slot;
    struct Case {
        const char* what;
        TABLE_TYPE type;
        int id;
        PriceTag price;
        int result;
    };
    // The refused cases come first and must cost nothing, not even a coupon: forADay is turned
    // down for a week and still has to be there for the last case, where it makes the day free. So
    // 3000 beat remain at the end.
    const Case cases[] = {
        {"period", PARTS, SHIRT, {BEATS, DAY::UNLIMITED}, Till::WRONG_PERIOD},
        {"currency", PARTS, SHIRT, {WITH_CASH, DAY::Day1}, Till::WRONG_CURRENCY},
        {"money", PARTS, SHIRT, {BEATS, DAY::Day30}, Till::NOT_ENOUGH_MONEY},
        {"gender", PARTS, GIRLS_SHIRT, {BEATS, DAY::Day1}, Till::OTHER_GENDER},
        {"another kind's coupon", PARTS, SHIRT, {BEATS, DAY::Day1, 0, 0, 0, forHair}, Till::WRONG_COUPON},
        {"another period's coupon", PARTS, SHIRT, {BEATS, DAY::Day7, 0, 0, 0, forADay}, Till::WRONG_COUPON},
        {"no such coupon", PARTS, SHIRT, {BEATS, DAY::Day1, 0, 0, 0, 99}, Till::WRONG_COUPON},
        {"no sale", PARTS, SHIRT, {BEATS, DAY::Day1, 0, 0, 20}, Till::SALE_IS_OVER},
        {"owned", ACCESSORY, 2001, {BEATS, DAY::Day1}, Till::OWNED_ALREADY},
        {"everyone's own", PARTS, 1301, {BEATS, DAY::Day1}, Till::NOT_SOLD},
        {"free with its coupon", PARTS, SHIRT, {BEATS, DAY::Day1, 0, 0, 0, forADay}, Local::DONE},
    };
    for (const auto& [what, type, id, price, result] : cases) EXPECT_EQ(buy(type, id, price), result) << what;
    EXPECT_EQ(Own().beat, 3000u);

    const ItemInfo& box = *ItemManager::Item()->GetItemInfo(GENERAL, BOX_OF_THE_DAY);
    PriceTag price = PriceTag::Of({GENERAL, BOX_OF_THE_DAY}, DAY::UNLIMITED, nullptr);
    // Ample money leaves the limit as the reason for the refusal below. The count belongs to a
    // day: with the clock 24 hours ahead, the same purchase goes through.
    Own().beat = 100'000;
    for (uint32_t i = 0; i < box.LimitedCount; ++i) EXPECT_EQ(buy(GENERAL, BOX_OF_THE_DAY, price), Local::DONE);
    ASSERT_TRUE(WaitForData());
    EXPECT_EQ(box.BuyingCount, box.LimitedCount);
    EXPECT_EQ(buy(GENERAL, BOX_OF_THE_DAY, price), Till::LIMIT_REACHED);
    world.Rules.clockAhead += 24 * 3600;
    EXPECT_EQ(buy(GENERAL, BOX_OF_THE_DAY, price), Local::DONE) << "the next day";
}

}  // namespace
