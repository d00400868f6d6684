/*
 * Turns a purchase request into a paid and delivered item. The client names the currency, kind, id
 * and period it wants; the goods and their price come from the tables, a sale or a coupon may
 * lower that price, and then the buyer's gender, level, copies, room and purchase limits are
 * tested. Payment comes after these tests and is the last step that can refuse, so coupons and
 * limit counts are used up by paid purchases alone.
 */
#include "server/shop/till.h"

#include "platform/device/date_time.h"
#include "server/closet/closet.h"
#include "server/items/belongings.h"
#include "server/items/item_use.h"
#include "server/items/warehouses.h"
#include "server/quests/presents.h"
#include "server/shop/coupons.h"
#include "server/shop/sale.h"
#include "server/shop/secret_shop.h"
#include "server/social/couples.h"
#include "server/social/fam_office.h"

namespace Local {

// In a request this kind makes the id that of a row in qva_itemtable_fam. FindOffer swaps both for
// the kind and id of the real item.
static constexpr uint8_t FAM_OFFER = 53;

Till::Till(GameWorld& world) : Family(world) {
    On(326, [this](Request& request) { Sell(request); });
    On(305, 16, Call(&Till::TellLimitedPurchases));
    MayRefuse(326);
}

uint32_t Till::Today() const {
    DateTime now = DateTime::FromTicks(world.Now());
    // Month and day take two digits each, so March 7 ends in 0307, and two numbers are equal just
    // when the days are.
    return uint32_t(now.Year() * 10'000 + now.Month() * 100 + now.Day());
}

void Till::Sell(Request& request) {
    // Braces run the reads from left to right, in the order of the fields in the body. Function
    // arguments in parentheses would have no such order.
    Purchase purchase{request.U8(), request.U8(), request.U32(), request.U8(), request.U32(), request.U8() == 1};
    if (uint8_t result = Sell(request.account, purchase); result != DONE) return request.Refuse(result);
    BodyWriter echo;
    echo.U8(purchase.priceType).U8(purchase.kind).U32(purchase.id).U8(purchase.period).U32(purchase.couponSlot);
    request.Done(echo);
}

// A guild's offer is one of the catalogue's items at prices of its own.
static std::optional<Goods> FindOffer(const GameWorld& world, uint8_t kind, uint32_t id) {
    if (kind != FAM_OFFER) return Goods::Find(world, kind, id);
    const Row* offer = world.Tables.Find("qva_itemtable_fam", "iItemSN", id);
    std::optional<Goods> goods =
        offer ? Goods::Find(world, uint8_t(offer->Number("item_type")), uint32_t(offer->Number("item_seq")))
              : std::nullopt;
    if (!goods) return std::nullopt;
    // Sale flag, currency and prices come from the offer. Gender, periods, limit and row stay
    // those of the item, so the later checks treat it like a plain purchase.
    goods->isSold = offer->Text("bSellEnable") == "yes";
    goods->priceType = PriceType::Of(*offer);
    goods->prices = {};
    // The prices are filled by position, so the cells must stay in this order.
    for (size_t i = 0; const char* cell : {"iPrice_Day", "iPrice_Week", "iPrice_Month", "iPrice_Indefinite"})
        goods->prices[i++] = uint32_t(offer->Number(cell));
    return goods;
}

uint8_t Till::Sell(GameAccount& buyer, const Purchase& purchase) {
    std::optional<Goods> goods = FindOffer(world, purchase.kind, purchase.id);
    // An item that the catalogue doesn't sell can still be bought while the secret schedule has
    // it. The schedule is asked with the kind and id as sent, which for a guild's offer are the
    // offer's own.
    bool isOffered = world.Shared<SecretSchedule>().IsSold(world.Now(), purchase.kind, purchase.id);
    if (!goods || !(goods->isSold || isOffered)) return NOT_SOLD;
    if (goods->priceType != purchase.priceType) return WRONG_CURRENCY;
    std::optional<uint32_t> price = goods->PriceFor(purchase.period);
    if (!price) return WRONG_PERIOD;

    uint32_t discount = purchase.isOnSale ? world.Shared<Sale>().RateOf(world, *goods) : 0;
    // Once the sale has ended, the purchase is refused instead of being charged at the full price.
    if (purchase.isOnSale && discount == 0) return SALE_IS_OVER;
    if (purchase.isOnSale && purchase.period != Period::FOR_GOOD) return WRONG_PERIOD;
    CouponBook& coupons = world.Of<CouponBook>(buyer);
    if (purchase.couponSlot != 0) {
        // A sale and a coupon don't add up: with both, the coupon stays null and the purchase ends
        // as WRONG_COUPON.
        const OwnedCoupon* coupon = purchase.isOnSale ? nullptr : coupons.InSlot(purchase.couponSlot);
        auto rate = coupon ? CouponBook::DiscountOn(world, *coupon, *goods, purchase.period) : std::nullopt;
        if (!rate) return WRONG_COUPON;
        discount = *rate;
    }
    if (uint8_t result = CheckBuyer(buyer, *goods); result != DONE) return result;
    if (uint8_t result = CountLimited(buyer, *goods, false); result != DONE) return result;
    Belongings& own = world.Of<Belongings>(buyer);
    // The discount is in percent and the result is rounded down: 999 with 15 off is 999 x 85 / 100
    // = 849. The product needs 64 bits, as 60,000,000 x 85 no longer fits into 32.
    if (!own.Pay(goods->priceType, uint32_t(uint64_t(*price) * (100 - discount) / 100))) return NOT_ENOUGH_MONEY;

    coupons.UseUp(purchase.couponSlot);
    CountLimited(buyer, *goods, true);
    // Goods without periods are stowed for good, whatever period the request named.
    uint8_t period = goods->periods.empty() ? Period::FOR_GOOD : purchase.period;
    constexpr double A_MOMENT = 1;
    // Goods and period are copied, because for couples this may run after the method has returned.
    auto stow = [=, this, &buyer] { StowFor(world, buyer, goods->kind, goods->id, period); };
    bool isLate = goods->kind == ThingKind::COUPLE && world.Habits.stowsForCouplesLate;
    isLate ? After(A_MOMENT, stow) : stow();
    return DONE;
}

uint8_t Till::CheckBuyer(GameAccount& buyer, const Goods& goods) {
    if (goods.gender != 0 && goods.gender != buyer.gender) return OTHER_GENDER;
    bool needsLevel = goods.kind == ThingKind::MATERIAL || goods.kind == ThingKind::BLUEPRINT;
    if (needsLevel && buyer.level < goods.row->Number("limit_level")) return LEVEL_TOO_LOW;

    // The master buys it, and it belongs to the fam.
    if (goods.kind == ThingKind::FAM_PROFILE) {
        // The guild's level and decorations count here, and each path returns, so the buyer's own
        // belongings and closet aren't looked at.
        const Fam* fam = world.Get<FamOffice>().FamOf(buyer);
        if (!fam || fam->masterUid != buyer.uid) return REFUSED;
        if (fam->level < goods.row->Number("limit_level")) return LEVEL_TOO_LOW;
        return std::ranges::count(fam->decorations, goods.id, &OwnedThing::id) ? OWNED_ALREADY : DONE;
    }

    uint32_t copies = 0;
    auto count = [&, now = DateText(world.Now())](const OwnedThing& thing) {
        // Things that have ended don't count as copies. Dates are compared as text, and an empty
        // one means no end.
        bool hasEnded = !thing.until.empty() && thing.until <= now;
        if (thing.kind == goods.kind && thing.id == goods.id && !hasEnded) copies += thing.count;
    };
    if (goods.kind == ThingKind::COUPLE) {
        const Couple* couple = world.Shared<Couples>().Of(buyer.uid);
        if (!couple || couple->Level(world.Tables) < goods.row->Number("limit_level")) return LEVEL_TOO_LOW;
        // Both use what either has bought.
        std::ranges::for_each(world.Of<Belongings>(*world.FindByUid(couple->PartnerOf(buyer.uid))).things, count);
    }
    Belongings& own = world.Of<Belongings>(buyer);
    std::ranges::for_each(own.things, count);
    for (const auto& [index, warehouse] : world.Of<Warehouses>(buyer).byIndex)
        std::ranges::for_each(warehouse.things, count);
    // The smaller number decides: with a limit of 5 and a need of 1, a single copy is enough to
    // refuse another.
    uint32_t needed = goods.kind == ThingKind::GENERAL ? world.Get<ItemUse>().NeededBy(buyer, goods.id) : goods.limit;
    if (copies >= std::min(goods.limit, needed)) return OWNED_ALREADY;

    // One more of a stack, or of something rented already, needs no new place, so the closet isn't
    // asked.
    bool isStacked = copies > 0 && (goods.kind == ThingKind::GENERAL || goods.kind == ThingKind::MATERIAL);
    bool hasPlace = isStacked || own.FindRented(goods.kind, goods.id);
    return hasPlace || world.Of<Closet>(buyer).HasRoom(world, own, goods.kind) ? DONE : NO_ROOM;
}

// Items of which each may buy only so many: in all, or on a day.
uint8_t Till::CountLimited(GameAccount& buyer, const Goods& goods, bool isSold) {
    constexpr uint32_t IDS_OF_A_KIND = 10'000'000;
    constexpr int64_t EACH_DAY = 2;
    for (const Row& row : world.Tables.Rows("tbl_limiteditem")) {
        if (row.Number("item_type") != goods.kind || row.Number("item_seq") != goods.id) continue;
        // Kind 3 with id 42 gets the key 30,000,042. The brackets make an entry where there is
        // none, so a mere check can leave one with a count of 0.
        auto& bought = world.Of<LimitedPurchases>(buyer).byItem[goods.kind * IDS_OF_A_KIND + goods.id];
        // A daily count starts again at the first call on another day, while other limits run on.
        // Sell calls this method twice: before payment to compare, and after it to add one.
        if (row.Number("limiteditem_type") == EACH_DAY && bought.day != Today()) bought.count = 0;
        bought.day = Today();
        if (isSold)
            ++bought.count;
        else if (bought.count >= row.Number("limiteditem_maxcount"))
            return LIMIT_REACHED;
    }
    return DONE;
}

void Till::TellLimitedPurchases(Request& request) {
    // Daily counts of an earlier day go out as they stand, along with that day; they are reset in
    // CountLimited, not here.
    const auto& bought = request.Own<LimitedPurchases>().byItem;
    BodyWriter answer;
    answer.U8(uint8_t(bought.size()));
    for (const auto& [item, purchases] : bought) answer.U32(item).U32(purchases.day).U32(purchases.count);
    request.Done(answer);
}

FAMILY(Till)

}  // namespace Local
