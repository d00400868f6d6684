/*
 * Checks how an item's price is worked out and shown, and whether the player can pay it. The
 * fixture puts one item with four different prices into the shared tables, and the tests change
 * that entry in place before they ask for a PriceTag, so the number shown tells which price was
 * taken. Refusals and periods are checked by tables of cases.
 */
#include "avatar/model/player_info.h"
#include "core/texts/text_enum.h"
#include "core/time/time_manager.h"
#include "data/item_fixture.h"
#include "shop/prices/currency.h"
#include "shop/prices/periods.h"
#include "shop/prices/price_tag.h"

namespace {

class PriceTest : public ItemTest {
protected:
    // AddPart has to come first, since shirt() needs part 1 to be in the table. The part is hair
    // in spite of the helper's name, which is why the sale below switches on OnSaleHair.
    PriceTest() {
        AddPart(1, PARTS_TYPE::PART_HAIR, GENDER::MALE);
        shirt().BuyDate = BUY_DATE::All;
        shirt().PriceType = PRICE_TYPE::CASH;
        shirt().PriceDay = 10, shirt().PriceWeek = 99, shirt().PriceMonth = 300, shirt().PriceIndefinite = 999;
        Start();
    }
    static PartsInfo& shirt() { return *Reader::dicPartsInfo.at(1); }
    static std::shared_ptr<CouponInfo> Coupon(int slot, int rate, DAY day = DAY::NONE) {
        CouponInfo coupon{.Slot = slot};
        coupon.TableInfo = std::make_shared<CouponTableInfo>(CouponTableInfo{.DiscountRate = rate, .Day = day});
        return std::make_shared<CouponInfo>(coupon);
    }
    std::string Shown(DAY period, const std::shared_ptr<CouponInfo>& coupon = nullptr) const {
        return PriceTag::Of(entry, period, coupon.get()).Text();
    }

    ItemTableClass entry{TABLE_TYPE::PARTS, 1};
};

TEST_F(PriceTest, ACouponCountsForItsPeriods) {
    EXPECT_EQ(Shown(DAY::Day7), "99");
    EXPECT_EQ(Shown(DAY::UNLIMITED, Coupon(0, 0)), "999");
    // 30 percent off 999 is 699.3, shown as 699; the colour marks a reduced price.
    EXPECT_EQ(Shown(DAY::UNLIMITED, Coupon(3, 30)), "[00ffd4]699[-]");
    EXPECT_EQ(Shown(DAY::Day30, Coupon(3, 100)), "[00ffd4]0[-]");
    EXPECT_EQ(Shown(DAY::Day7, Coupon(3, 100, DAY::Day7)), "[00ffd4]0[-]");
    // A coupon for seven days leaves the price for thirty alone, while the one without a day
    // counted for it.
    EXPECT_EQ(Shown(DAY::Day30, Coupon(3, 100, DAY::Day7)), "300");
    EXPECT_EQ(PriceTag::Of(entry, DAY::Day30, Coupon(3, 100, DAY::Day7).get()).couponSlot, 0) << "nor is it used up";
}

TEST_F(PriceTest, WithoutPeriodsEachCostsTheSame) {
    shirt().BuyDate = BUY_DATE::NONE;
    for (DAY period : {DAY::Day1, DAY::UNLIMITED}) EXPECT_EQ(Shown(period), "10");
}

TEST_F(PriceTest, OnSaleItIsSoldForGoodAndTakesNoCoupon) {
    shirt().IsSaleEnable = true;
    DateTime now = TimeManager::GetDateTime();
    // The item has to be of the current year for thisYearSaleRate to count. Its month doesn't
    // matter, as the sale covers them all.
    shirt().Year = now.Year(), shirt().Month = 6;
    ItemTable::Sale sale{.onSale = true, .thisYearSaleRate = 33, .OnSaleHair = true};
    sale.startTime = now.AddDays(-1), sale.endTime = now.AddDays(1);
    sale.OnSaleMonth.fill(true);
    ItemManager::Item()->SetSaleItem(sale);
    PriceTag tag = PriceTag::InShop(entry, DAY::Day1, Coupon(3, 50).get());
    // 999 less 33 percent is 669.33. One day was asked for, at 10, but the sale's price starts
    // from the one for good, and the coupon's 50 percent is left out.
    EXPECT_EQ(tag.Text(), "[ffff00]669[-]");
    EXPECT_EQ(std::tuple(tag.period, tag.couponSlot, tag.fullPrice), std::tuple(DAY::UNLIMITED, 0, 999));
}

TEST_F(PriceTest, AGuildsOfferHasItsOwnPricesAndCurrency) {
    FamItemInfo offer{.ID = 7, .TableType = TABLE_TYPE::PARTS, .SubID = 1, .PriceType = PRICE_TYPE::GAMEMONEY};
    offer.PriceDay = 1, offer.PriceWeek = 2, offer.SelectDay = DAY::Day7;
    ItemTableClass cell(std::make_shared<FamItemInfo>(offer));
    PriceTag tag = PriceTag::InShop(cell);
    // The offer's own price for its SelectDay, 2, stands in place of the part's 99.
    EXPECT_EQ(std::tuple(tag.price, tag.currency, tag.period), std::tuple(2, PRICE_TYPE::GAMEMONEY, DAY::Day7));
    // Whether there are periods is still up to the part: without them the offer's day price is
    // taken, although SelectDay says seven days.
    shirt().BuyDate = BUY_DATE::NONE;
    EXPECT_EQ(PriceTag::InShop(cell).price, 1);
}

TEST_F(PriceTest, EveryPurseHasItsRefusal) {
    PlayerInfo& player = Scene::Create("PlayerInfo").Add<PlayerInfo>();
    // Cash and sub-cash count together, so 100 can be paid and 101 can't.
    player.SetCash(60), player.SetSubCash(40);
    player.SetNPCCoin(5);
    // No value means that the player can pay. The last two are refused even at a price of 0, so it
    // is the currency that is turned down and not the amount.
    const std::tuple<PRICE_TYPE, int, std::optional<TextEnum>> cases[] = {
        {PRICE_TYPE::CASH, 100, std::nullopt},
        {PRICE_TYPE::CASH, 101, TextEnum::Shop_Buy_Error_Money},
        {PRICE_TYPE::GOLD, 1, TextEnum::Shop_Buy_Error_Money},
        {PRICE_TYPE::NpcCoin, 5, std::nullopt},
        {PRICE_TYPE::NpcCoin, 6, TextEnum::Empty_NPCCoin},
        {PRICE_TYPE::ThankCoin, 1, TextEnum::Empty_ThanksCoin},
        {PRICE_TYPE::FAMCASH, 1, TextEnum::Attendance_Error_FamCash},
        {PRICE_TYPE::FAMBEAT, 0, TextEnum::UnKnown_Error},  // only the fam itself spends it
        {PRICE_TYPE::NONE, 0, TextEnum::UnKnown_Error},
    };
    for (const auto& [currency, price, refusal] : cases)
        EXPECT_EQ(Currency::Refusal(currency, price), refusal) << EnumName(currency) << price;
}

TEST(PeriodsTest, AnItemIsSoldForSomeOfThem) {
    // An item without periods has an empty list, yet its shortest period is still one day.
    const std::tuple<BUY_DATE, std::vector<DAY>, DAY> cases[] = {
        {BUY_DATE::NONE, {}, DAY::Day1},
        {BUY_DATE::All, {DAY::Day1, DAY::Day7, DAY::Day30, DAY::UNLIMITED}, DAY::Day1},
        {BUY_DATE::ABC, {DAY::Day1, DAY::Day7, DAY::Day30}, DAY::Day1},
        {BUY_DATE::B, {DAY::Day7}, DAY::Day7},
        {BUY_DATE::D, {DAY::UNLIMITED}, DAY::UNLIMITED},
    };
    for (const auto& [offer, periods, shortest] : cases) {
        EXPECT_TRUE(std::ranges::equal(PeriodsOf(offer), periods)) << EnumName(offer);
        EXPECT_EQ(ShortestPeriod(offer), shortest) << EnumName(offer);
    }
}

}  // namespace
