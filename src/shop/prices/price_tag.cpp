/*
 * Works out what an item costs for a period, with its coupon or sale, and keeps the result in a
 * PriceTag that can show itself and tell whether the player can pay. InShop looks for a sale first
 * and leaves the rest to Of.
 */
#include "shop/prices/price_tag.h"

#include "core/rules/helper.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "shop/prices/currency.h"

// A coupon for one period takes nothing off the others.
static bool CountsFor(const CouponInfo& coupon, DAY period) {
    return !coupon.TableInfo || coupon.TableInfo->Day == DAY::NONE || coupon.TableInfo->Day == period;
}

PriceTag PriceTag::Of(const ItemTableClass& entry, DAY period, const CouponInfo* coupon) {
    const ItemInfo* item = ItemManager::Item()->GetItemInfo(entry.TableType, entry.ID);
    if (!item) return {};
    PriceTag tag{.currency = entry.PriceType(), .period = period};
    // Dropped before its slot is noted, so the tag never names a coupon that had no part in the
    // price.
    if (coupon && !CountsFor(*coupon, period)) coupon = nullptr;
    if (coupon) tag.couponSlot = coupon->Slot;
    auto priceWith = [&](const CouponInfo* discount) {
        if (!entry.FamItemInfo) return Helper::GetRealPrice(*item, period, discount);
        // A fam offer without periods is priced as for one day, though the tag keeps the period
        // asked for.
        bool hasPeriods = item->BuyDate != BUY_DATE::NONE;
        return Helper::GetRealPrice(*entry.FamItemInfo, hasPeriods ? period : DAY::Day1, discount);
    };
    tag.fullPrice = priceWith(nullptr);
    tag.price = priceWith(coupon);
    return tag;
}

PriceTag PriceTag::InShop(const ItemTableClass& entry, DAY period, const CouponInfo* coupon) {
    const ItemInfo* item = ItemManager::Item()->GetItemInfo(entry.TableType, entry.ID);
    int rate = item && !entry.FamItemInfo ? ItemManager::Item()->GetSaleRate(*item) : 0;
    if (rate == 0) return Of(entry, period, coupon);
    // A sale replaces period and coupon: it is for unlimited use, and rounds down. At 995 and a
    // rate of 30, 69650 / 100 gives 696. The product is taken in 64 bits, as a high price times
    // 100 could overflow an int.
    return {.currency = item->PriceType,
            .period = DAY::UNLIMITED,
            .fullPrice = item->PriceIndefinite,
            .price = int(int64_t(item->PriceIndefinite) * (100 - rate) / 100),
            .saleRate = rate};
}

// Takes period and coupon from what is selected, on the fam offer if there is one, otherwise on
// the item.
PriceTag PriceTag::InShop(ItemTableClass& entry) {
    if (FamItemInfo* offer = entry.FamItemInfo.get()) return Of(entry, offer->SelectDay, offer->CouponInfo().get());
    const ItemInfo* item = ItemManager::Item()->GetItemInfo(entry.TableType, entry.ID);
    return InShop(entry, item ? item->SelectDay : DAY::NONE, entry.CouponInfo().get());
}

std::string PriceTag::Text() const {
    std::string amount = std::to_string(price);
    // The sale's colour goes before the coupon's.
    if (saleRate != 0) return "[ffff00]" + amount + "[-]";
    return couponSlot != 0 ? "[00ffd4]" + amount + "[-]" : amount;
}

std::optional<TextEnum> PriceTag::Refusal() const {
    // Measured by the reduced price, not the full one.
    return Currency::Refusal(currency, price);
}
