/*
 * Runs a dealer who takes materials for recycling coins and sells others for them. Show, Take and
 * Sell answer the three kinds of request 460, and each first calls Today, which renews the offers
 * on a new day. The Dealership is shared, so what one player hands in lowers the count for
 * everybody.
 */
#include "server/shop/dealer.h"

#include "platform/device/date_time.h"
#include "server/items/belongings.h"
#include "server/world/family.h"

namespace Local {

class Dealer : public Family {
public:
    explicit Dealer(GameWorld& world) : Family(world) {
        On(460, VISIT, Call(&Dealer::Show));
        On(460, TAKE, Call(&Dealer::Take));
        On(460, SELL, Call(&Dealer::Sell));
        MayRefuse(460, [](Request& request) {
            request.SkipRest();
            // A refused visit has the same shape as the answer of Show: closed, both hours 0, and
            // two lists of length 0.
            if (*request.kind == VISIT) return request.Answer(BodyWriter().U8(0).U32(0).U32(0).U32(0).U32(0));
            request.Refuse();
        });
    }

private:
    static constexpr uint8_t VISIT = 1, TAKE = 2, SELL = 3;
    static constexpr uint32_t RECYCLING_COIN = 10;  // as a price's type

    Dealership& Today() {
        auto& shop = world.Shared<Dealership>();
        int64_t today = DateTime::FromTicks(world.Now()).Date().Ticks();
        // Stores today's date and compares the one before, so the first request of a day renews
        // the lists and no timer is needed. As day starts at 0, this also fills them the first
        // time. Offers found before this call may be gone after it.
        if (std::exchange(shop.day, today) == today) return shop;
        // Material, price and count: the first entry takes five of material 1 for 12 coins each.
        // What he sells has no count, and Sell doesn't ask for one.
        shop.takes = {{1, 12, 5}, {2, 18, 3}, {3, 24, 1}, {6, 45, 2}, {7, 28, 4}};
        shop.sells = {{54, 30}, {57, 30}, {171, 60}, {172, 60}, {101, 400}};
        return shop;
    }

    static BodyWriter ListWanted(const Dealership& shop) {
        BodyWriter list;
        list.U32(uint32_t(shop.takes.size()));
        for (const DealerOffer& offer : shop.takes) list.U32(offer.material).U32(offer.price).U32(offer.count);
        return list;
    }

    void Show(Request& request) {
        const Dealership& shop = Today();
        BodyWriter answer;
        answer.Bool(shop.isOpen).U32(shop.openingHour).U32(shop.closingHour).Raw(ListWanted(shop));
        answer.U32(uint32_t(shop.sells.size()));
        for (const DealerOffer& offer : shop.sells) answer.U32(offer.material).U32(offer.price);
        request.Answer(answer);
    }

    static DealerOffer* Find(std::vector<DealerOffer>& offers, uint32_t material) {
        auto offer = std::ranges::find(offers, material, &DealerOffer::material);
        return offer == offers.end() ? nullptr : &*offer;
    }

    void Take(Request& request) {
        Dealership& shop = Today();
        Belongings& own = request.Own<Belongings>();
        uint32_t material = request.U32();
        DealerOffer* offer = Find(shop.takes, material);
        OwnedThing* thing = own.Find(ThingKind::MATERIAL, material);
        // Everything is checked before anything changes, so a refusal costs neither the thing nor
        // a place in the count.
        bool isTaken = shop.isOpen && offer && offer->count > 0 && thing;
        if (isTaken) {
            own.UseUp(*thing);
            own.coins[RECYCLING_COIN] += offer->price;
            --offer->count;
        }
        BodyWriter answer;
        // The list is written after the count went down, so the client sees the new numbers. An
        // offer that has reached 0 stays in it. The price is 0 for a material he doesn't want.
        answer.U8(isTaken ? DONE : REFUSED).U32(material).U32(offer ? offer->price : 0).Raw(ListWanted(shop));
        request.Answer(answer);
    }

    void Sell(Request& request) {
        Dealership& shop = Today();
        DealerOffer* offer = Find(shop.sells, request.U32());
        Belongings& own = request.Own<Belongings>();
        // Pay stands last because it takes the coins: the checks before it must have passed by
        // then.
        if (!shop.isOpen || !offer || !own.Pay(RECYCLING_COIN, offer->price)) return request.Refuse();
        own.Stow(ThingKind::MATERIAL, offer->material, 1);
        request.Done(BodyWriter().U32(offer->material).U32(offer->price));
    }
};
FAMILY(Dealer)

}  // namespace Local
