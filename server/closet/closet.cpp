#include "server/closet/closet.h"

#include "server/items/belongings.h"
#include "server/items/item_use.h"
#include "server/play/career.h"
#include "server/world/family.h"

namespace Local {

// Gives things up for players, and sells them a larger closet.
class ClosetKeeper : public Family {
public:
    explicit ClosetKeeper(GameWorld& world) : Family(world) {
        On(341, Call(&ClosetKeeper::Delete));
        MayRefuse(341);
    }
    void OnStart() override {
        world.Get<ItemUse>().Uses[MORE_ROOM] = Extend;
        world.Get<ItemUse>().Uses[BACK_TO_LEVEL_1] = BeginAgain;
    }

private:
    static constexpr uint32_t MORE_ROOM = 103, BACK_TO_LEVEL_1 = 213;

    void Delete(Request& request) {
        constexpr uint8_t NOT_THERE = 3, WORN = 4, EVERYONES = 5, PLAINLY = 1;
        Belongings& own = request.Own<Belongings>();
        uint8_t kind = request.U8();
        OwnedThing* thing = own.InSlot(kind, request.U32());
        if (request.U8() > PLAINLY) return request.Refuse();  // that is alchemy
        if (!thing) return request.Refuse(NOT_THERE);
        if (thing->isUsed) return request.Refuse(WORN);
        if (thing->period == 0) return request.Refuse(EVERYONES);
        GiveBack(own, own.Take(*thing));
        request.Done();
    }

    // Clothes for cash turn to dust, anything else that would have lasted for good to beat.
    void GiveBack(Belongings& own, const OwnedThing& gone) {
        constexpr uint32_t BEAT = 100;
        static const std::map<std::string, uint32_t> DUST = {
            {"parts/tunic", 54}, {"parts/shoes", 57}, {"parts/pants", 60}, {"parts/hair", 63}};
        if (!gone.until.empty() || gone.count > 1 || gone.kind == ThingKind::MATERIAL) return;
        const Row* accessory =
            gone.kind == ThingKind::ACCESSORY ? world.Tables.Find("accessories/all", "iItemSN", gone.id) : nullptr;
        if (accessory && accessory->Text("ePart") == "Brooch") return;
        for (const auto& [sheet, dust] : DUST) {
            const Row* part = gone.kind == ThingKind::PART ? world.Tables.Find(sheet, "iItemSN", gone.id) : nullptr;
            if (!part || PriceType::Of(*part) != PriceType::CASH) continue;
            own.Stow(ThingKind::MATERIAL, dust);
            return;
        }
        own.beat += BEAT;
    }

    // For cash, unless the player has bought one before.
    static void Extend(Request& request, OwnedThing* bought) {
        request.SkipRest();
        Belongings& own = request.Own<Belongings>();
        uint32_t& level = request.Own<Closet>().level;
        const Row* next = request.world.Tables.Find("inventoryslottable", "iLevel", level + 1);
        bool isPaid = next && (bought || own.Pay(PriceType::CASH, uint32_t(next->Number("iPrice"))));
        if (isPaid) ++level;
        if (isPaid && bought) own.UseUp(*bought);
        request.Answer(BodyWriter().U8(isPaid ? DONE : REFUSED).U32(MORE_ROOM));
    }

    static void BeginAgain(Request& request, OwnedThing* item) {
        request.SkipRest();
        if (!item) return request.Answer(BodyWriter().U8(REFUSED).U32(BACK_TO_LEVEL_1));
        request.account.level = 1;
        request.Own<Career>().exp = 0;
        request.Own<Belongings>().UseUp(*item);
        request.Done(BodyWriter().U32(BACK_TO_LEVEL_1).U32(request.account.uid));
    }
};
FAMILY(ClosetKeeper)

}  // namespace Local
