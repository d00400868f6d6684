#include "server/shop/secret_shop.h"

#include "platform/device/date_time.h"
#include "server/items/belongings.h"
#include "server/world/family.h"

namespace Local {

class SecretShop : public Family {
public:
    explicit SecretShop(GameWorld& world) : Family(world) { On(426, TellSchedule); }

private:
    static void PlanToday(GameWorld& world, SecretSchedule& schedule) {
        DateTime today = DateTime::FromTicks(world.Now()).Date();
        if (std::exchange(schedule.day, today.Ticks()) == today.Ticks()) return;
        schedule.offers.clear();
        constexpr std::pair<uint8_t, uint32_t> GOODS[] = {{ThingKind::PART, 1304},      {ThingKind::PART, 4304},
                                                          {ThingKind::SET, 1002},       {ThingKind::SET, 4002},
                                                          {ThingKind::ACCESSORY, 2010}, {ThingKind::ACCESSORY, 2029},
                                                          {ThingKind::GENERAL, 601}};
        for (auto [kind, id] : GOODS)
            schedule.offers.push_back({today.Ticks(), today.AddDays(1).Ticks(), SecretOffer::VARUVA, kind, id});
    }

    static void TellSchedule(Request& request) {
        auto& schedule = request.world.Shared<SecretSchedule>();
        if (request.world.Rules.isGenerous) PlanToday(request.world, schedule);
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
