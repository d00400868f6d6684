/*
 * Registers a handler for items used under code 225. It checks that both the item and the named
 * thing are there, writes the news into one body, uses the item up, and sends that body to the
 * sender and then, behind a DONE byte, to the other accounts.
 */
#include "server/items/belongings.h"
#include "server/items/item_use.h"

namespace Local {

// Tells everybody on the servers of a fused brooch or a rare colour, for one item each time.
class Boasts : public Family {
public:
    using Family::Family;
    void OnStart() override {
        world.Get<ItemUse>().Uses[TO_EVERYBODY] = [this](Request& request, OwnedThing* item) { Boast(request, item); };
    }

private:
    static constexpr uint32_t TO_EVERYBODY = 225;

    void Boast(Request& request, OwnedThing* item) {
        constexpr uint8_t BROOCH = 1;
        uint8_t subject = request.U8();
        // A brooch implies its kind, so the request holds a kind byte only for other subjects; the
        // slot follows either way.
        uint8_t kind = subject == BROOCH ? ThingKind::ACCESSORY : request.U8();
        Belongings& own = request.Own<Belongings>();
        const OwnedThing* thing = own.InSlot(kind, request.U32());
        if (!item || !thing) return request.Answer(BodyWriter().U8(REFUSED).U32(TO_EVERYBODY));
        BodyWriter news = BodyWriter().U32(TO_EVERYBODY).U8(subject).Text(request.account.name, 60);
        if (subject == BROOCH)
            news.U32(thing->id).Raw(DescribeBonuses(*thing));
        else
            news.U8(kind).U32(thing->id);
        own.UseUp(*item);
        request.Done(news);
        for (const auto& account : world.Accounts)
            if (account.get() != &request.account) world.Tell(*account, 386, BodyWriter().U8(DONE).Raw(news));
    }
};
FAMILY(Boasts)

}  // namespace Local
