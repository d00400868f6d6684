#include "server/shop/secret_shop.h"

#include "server/world/family.h"

namespace Local {

class SecretShop : public Family {
public:
    explicit SecretShop(GameWorld& world) : Family(world) { On(426, TellSchedule); }

private:
    static void TellSchedule(Request& request) {
        const std::vector<SecretOffer>& offers = request.world.Shared<SecretSchedule>().offers;
        BodyWriter answer;
        answer.U16(uint16_t(offers.size()));
        for (const SecretOffer& offer : offers)
            answer.Date(offer.start).Date(offer.end).U8(offer.shop).U8(offer.kind).U32(offer.id).Bool(offer.isOnSale);
        request.Answer(answer);
    }
};
FAMILY(SecretShop)

}  // namespace Local
