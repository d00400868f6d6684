/*
 * Holds the things that two shops offer for a limited time and tells players the list. In a
 * generous world TellSchedule has PlanDay refill it before answering; otherwise the list goes out
 * as it stands. IsSold only reads, so it relies on an earlier call to have planned the day.
 */
#include "server/shop/secret_shop.h"

#include "platform/device/date_time.h"
#include "server/items/belongings.h"
#include "server/world/family.h"

namespace Local {

void SecretSchedule::PlanDay(int64_t now) {
    DateTime today = DateTime::FromTicks(now).Date();
    // The exchange marks today as planned and returns the mark before it, so only the first call
    // of a day goes on to replace the whole list.
    if (std::exchange(day, today.Ticks()) == today.Ticks()) return;
    offers.clear();
    auto offer = [&](uint8_t shop, uint8_t kind, std::initializer_list<uint32_t> ids) {
        for (uint32_t id : ids) offers.push_back({today.Ticks(), today.AddDays(1).Ticks(), shop, kind, id});
    };
    offer(SecretOffer::SECRET, ThingKind::PART, {1314, 1315, 4314, 4315});
    offer(SecretOffer::VARUVA, ThingKind::PART, {1311, 1312, 1313, 4311, 4312, 4313});
    offer(SecretOffer::VARUVA, ThingKind::ACCESSORY, {2041, 2042, 2049, 2050});
}

bool SecretSchedule::IsSold(int64_t now, uint8_t kind, uint32_t id) const {
    return std::ranges::any_of(offers, [&](const SecretOffer& offer) {
        // The end is exclusive and planned offers end at midnight, so yesterday's are over even
        // before a new plan is made.
        return offer.kind == kind && offer.id == id && offer.isOnSale && offer.start <= now && now < offer.end;
    });
}

class SecretShop : public Family {
public:
    explicit SecretShop(GameWorld& world) : Family(world) { On(426, TellSchedule); }

private:
    static void TellSchedule(Request& request) {
        auto& schedule = request.world.Shared<SecretSchedule>();
        if (request.world.Rules.isGenerous) schedule.PlanDay(request.world.Now());
        const std::vector<SecretOffer>& offers = schedule.offers;
        BodyWriter answer;
        answer.U16(uint16_t(offers.size()));
        for (const SecretOffer& offer : offers)
            answer.Date(offer.start).Date(offer.end).U8(offer.shop).U8(offer.kind).U32(offer.id).Bool(offer.isOnSale);
        request.Answer(answer);
    }
};
FAMILY(SecretShop)

}  // namespace Local
