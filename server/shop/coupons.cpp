/*
 * Keeps a player's discount coupons in numbered slots, works out whether one counts for a
 * purchase, and lists them for request 305. Begin fills a new book through Add, and UseUp frees a
 * slot again.
 */
#include "server/shop/coupons.h"

#include "server/items/belongings.h"
#include "server/shop/goods.h"
#include "server/world/family.h"

namespace Local {

void CouponBook::Begin(GameWorld& world, const GameAccount& account) {
    // The account's uid fills the upper 32 bits, so coupons of different accounts don't share a
    // uid. Account 7 starts from 30064771072, and its first coupon gets one more. This must come
    // before Add, which counts on from here.
    lastUid = uint64_t(account.uid) << 32;
    for (const Row& kind : world.Tables.Rows("tbl_item_discountcoupon")) Add(uint32_t(kind.Number("iItemSN")));
}

void CouponBook::Add(uint32_t id, const std::string& until) {
    // Takes the lowest free slot from 1 on: with 1 and 3 taken it is 2. Slots are used again,
    // while uids only count up.
    uint32_t slot = 1;
    while (InSlot(slot)) ++slot;
    coupons.push_back({slot, id, ++lastUid, until});
}

// The pointer leads into the vector, so it is good only until the next Add or UseUp.
OwnedCoupon* CouponBook::InSlot(uint32_t slot) {
    auto coupon = std::ranges::find(coupons, slot, &OwnedCoupon::slot);
    return coupon == coupons.end() ? nullptr : &*coupon;
}

void CouponBook::UseUp(uint32_t slot) {
    std::erase_if(coupons, [slot](const OwnedCoupon& coupon) { return coupon.slot == slot; });
}

// The places that a coupon for clothes may be for.
static std::string_view PlaceOf(int64_t number) {
    // 3 gives "Tunic"; 0, negative numbers and those from 6 on give an empty text.
    static constexpr std::string_view PLACES[] = {"", "Head", "Face", "Tunic", "Pants", "Shoes"};
    return number > 0 && number < std::ssize(PLACES) ? PLACES[number] : "";
}

std::optional<uint32_t> CouponBook::DiscountOn(const GameWorld& world, const OwnedCoupon& coupon, const Goods& goods,
                                               uint8_t period) {
    const Row* kind = world.Tables.Find("tbl_item_discountcoupon", "iItemSN", coupon.id);
    // The dates are compared as texts, so until has to be written the way DateText does it. A
    // coupon whose text equals today's still counts.
    if (!kind || (!coupon.until.empty() && coupon.until < DateText(world.Now()))) return std::nullopt;
    int64_t of = kind->Number("iItem_type"), only = kind->Number("iRetention");
    if (of != ALL_KINDS && of != goods.kind) return std::nullopt;
    // Only coupons for clothes are tied to a place as well; ALL_KINDS passes over this check. An
    // iRetention of 0 below fits every period.
    if (of == ThingKind::PART && PlaceOf(kind->Number("iPart")) != goods.row->Text("ePart")) return std::nullopt;
    if (only != 0 && only != period) return std::nullopt;
    return uint32_t(kind->Number("iDiscount"));
}

class CouponDesk : public Family {
public:
    explicit CouponDesk(GameWorld& world) : Family(world) { On(305, 14, List); }

private:
    static void List(Request& request) {
        constexpr uint8_t UNLIMITED = 1, UNTIL_A_DATE = 2;
        std::vector<BodyWriter> entries{BodyWriter().U32(0).U32(0).U64(0).U8(0).U8(UNLIMITED).Text("", 60)};
        for (const OwnedCoupon& coupon : request.Own<CouponBook>().coupons)
            entries.emplace_back()
                .U32(coupon.slot)
                .U32(coupon.id)
                .U64(coupon.uid)
                .U8(0)
                .U8(coupon.until.empty() ? UNLIMITED : UNTIL_A_DATE)
                .Text(coupon.until, 60);
        request.DoneWithList(entries);
    }
};
FAMILY(CouponDesk)

}  // namespace Local
