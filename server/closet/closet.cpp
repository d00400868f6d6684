/*
 * Players give things up here for dust, paint, power stones or beat, and two items are put to use:
 * one raises the closet's level, the other sets the player back to level 1. Requests come in
 * through Delete, the items through the functions that OnStart hands to ItemUse. The closet's
 * level picks a row of inventoryslottable, from which HasRoom takes the limits and Extend the
 * price of the next level. Delete checks everything first, then takes the thing, and pays for it
 * last.
 */
#include "server/closet/closet.h"

#include "server/items/belongings.h"
#include "server/items/item_use.h"
#include "server/play/career.h"
#include "server/shop/goods.h"
#include "server/social/kennel.h"
#include "server/world/family.h"

namespace Local {

// A kind that ROOM doesn't list, or a level without a row, has no limit. With a limit of 30, 29
// things leave room for one more and 30 don't.
bool Closet::HasRoom(const GameWorld& world, const Belongings& own, uint8_t kind) const {
    static const std::map<uint8_t, const char*> ROOM = {
        {ThingKind::PART, "iParts"},      {ThingKind::ACCESSORY, "iAccessory"}, {ThingKind::SET, "iSet"},
        {ThingKind::GENERAL, "iGeneral"}, {ThingKind::MATERIAL, "iMaterial"},   {ThingKind::BLUEPRINT, "iBlueprint"}};
    auto room = ROOM.find(kind);
    const Row* row = room == ROOM.end() ? nullptr : world.Tables.Find("inventoryslottable", "iLevel", level);
    // Everyone's own take no room.
    auto takesRoom = [kind](const OwnedThing& thing) { return thing.kind == kind && thing.period != 0; };
    return !row || std::ranges::count_if(own.things, takesRoom) < row->Number(room->second);
}

// Gives things up for players, and sells them a larger closet.
class ClosetKeeper : public Family {
public:
    explicit ClosetKeeper(GameWorld& world) : Family(world) {
        On(341, Call(&ClosetKeeper::Delete));
        MayRefuse(341);
    }
    void OnStart() override {
        world.Get<ItemUse>().Uses[MORE_ROOM] = Extend;
        // How many more of these the player can use: the rows above the present level. With rows
        // for 0 to 5 and level 2 that is 3, and at the highest level it is 0.
        world.Get<ItemUse>().Needed[MORE_ROOM] = [this](GameAccount& account) {
            uint32_t level = world.Of<Closet>(account).level;
            return uint32_t(std::ranges::count_if(world.Tables.Rows("inventoryslottable"),
                                                  [&](const Row& row) { return row.Number("iLevel") > level; }));
        };
        world.Get<ItemUse>().Uses[BACK_TO_LEVEL_1] = BeginAgain;
    }

private:
    static constexpr uint32_t MORE_ROOM = 103, BACK_TO_LEVEL_1 = 213;

    void Delete(Request& request) {
        constexpr uint8_t NOT_THERE = 3, WORN = 4, EVERYONES = 5;
        constexpr uint8_t PLAINLY = 1, INTO_DUST = 2, INTO_PAINT = 3;
        constexpr uint32_t PAINT = 173, POWER_STONE = 430;
        Belongings& own = request.Own<Belongings>();
        uint8_t kind = request.U8();
        OwnedThing* thing = own.InSlot(kind, request.U32());
        uint8_t way = request.U8();
        if (!thing) return request.Refuse(NOT_THERE);
        if (thing->isUsed) return request.Refuse(WORN);
        if (thing->period == 0) return request.Refuse(EVERYONES);
        // Pets is told by uid after the thing has been taken, so the uid is copied while the thing
        // can still be read.
        uint64_t uid = thing->uid;
        // A way of 0 counts as plainly too. A thing with an end date can go this way, for nothing,
        // whereas alchemy refuses it.
        if (way <= PLAINLY) {
            GiveBack(own, own.Take(*thing));
            request.Own<Pets>().Forget(uid);
            return request.Done();
        }
        // Alchemy turns it into one of these.
        uint32_t material = way == INTO_DUST ? DustOf(*thing) : way == INTO_PAINT ? PAINT : POWER_STONE;
        // A way beyond the three named ones asks for a power stone, and only a pet gives one.
        uint32_t count = way == INTO_DUST    ? DustCount(material)
                         : way == INTO_PAINT ? PaintIn(*thing)
                                             : uint32_t(IsOf(*thing, "Pet"));
        // Refused before anything is taken, so the player keeps a thing that can't be turned into
        // this material.
        if (!thing->until.empty() || count == 0) return request.Refuse();
        own.Take(*thing);
        own.Stow(ThingKind::MATERIAL, material, count);
        request.Own<Pets>().Forget(uid);
        request.Done();
    }

    // A thing of another kind, or one that the sheet doesn't know, is none of these.
    bool IsOf(const OwnedThing& thing, std::string_view accessory) const {
        const Row* row =
            thing.kind == ThingKind::ACCESSORY ? world.Tables.Find("accessories", "iItemSN", thing.id) : nullptr;
        return row && row->Text("ePart") == accessory;
    }

    // Of clothes for cash; 0 for anything else.
    uint32_t DustOf(const OwnedThing& thing) const {
        static const std::map<std::string, uint32_t> DUST = {
            {"parts/tunic", 54}, {"parts/shoes", 57}, {"parts/pants", 60}, {"parts/hair", 63}};
        for (const auto& [sheet, dust] : DUST) {
            const Row* part = thing.kind == ThingKind::PART ? world.Tables.Find(sheet, "iItemSN", thing.id) : nullptr;
            // A part that isn't priced in cash is passed over, and the search goes on in the next
            // sheet.
            if (part && PriceType::Of(*part) == PriceType::CASH) return dust;
        }
        return 0;
    }

    uint32_t DustCount(uint32_t dust) const {
        const Row* row = world.Tables.Find("tbl_item_material", "iItemSN", dust);
        // A dust without a row makes 0, which Delete takes as a reason to refuse.
        return row ? uint32_t(row->Number("limit_single_quantity")) : 0;
    }

    uint32_t PaintIn(const OwnedThing& thing) const {
        constexpr uint32_t CASH_OF_A_PAINT = 5000;
        std::optional<Goods> goods = Goods::Find(world, thing.kind, thing.id);
        bool isPaint =
            goods && goods->priceType == PriceType::CASH && !IsOf(thing, "Brooch") && !IsOf(thing, "Balloon");
        // Only whole paints count: a last price of 12000 gives 2, and one of 4999 gives 0, so that
        // Delete refuses.
        return isPaint ? goods->prices.back() / CASH_OF_A_PAINT : 0;
    }

    // Clothes for cash turn to dust, anything else that would have lasted for good to beat.
    void GiveBack(Belongings& own, const OwnedThing& gone) {
        constexpr uint32_t BEAT = 100;
        // Nothing comes back for what would have run out anyway, for counted things and for
        // brooches.
        if (!gone.until.empty() || IsCounted(world, gone) || IsOf(gone, "Brooch")) return;
        if (uint32_t dust = DustOf(gone))
            own.Stow(ThingKind::MATERIAL, dust, DustCount(dust));
        else
            own.beat += BEAT;
    }

    static void Extend(Request& request, OwnedThing* bought) {
        request.SkipRest();
        uint32_t& level = request.Own<Closet>().level;
        const Row* next = request.world.Tables.Find("inventoryslottable", "iLevel", level + 1);
        // The order matters: without a next level Charge isn't called, so nobody pays at the top,
        // and the level rises only after Charge has agreed.
        if (!next || !ItemUse::Charge(request, bought, PriceType::CASH, uint32_t(next->Number("iPrice"))))
            return ItemUse::RefuseUse(request, MORE_ROOM);
        ++level;
        request.Done(BodyWriter().U32(MORE_ROOM));
    }

    static void BeginAgain(Request& request, OwnedThing* item) {
        request.SkipRest();
        // Extend leaves a missing item to Charge, but here there is no price to pay instead, so
        // the item must be there.
        if (!item) return request.Answer(BodyWriter().U8(REFUSED).U32(BACK_TO_LEVEL_1));
        request.account.level = 1;
        request.Own<Career>().exp = 0;
        request.Own<Belongings>().UseUp(*item);
        request.Done(BodyWriter().U32(BACK_TO_LEVEL_1).U32(request.account.uid));
    }
};
FAMILY(ClosetKeeper)

}  // namespace Local
