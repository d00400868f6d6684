/*
 * Handles what a player wears and the looks that they save. Wear takes a whole outfit at once,
 * checks all of it against the player's belongings and then sets the isUsed flags anew. Saved
 * looks are kept by slot in the SavedLooks record, whose level limits the slots. That level is
 * raised through ItemUse, where OnStart puts the handlers.
 */
#include "server/wardrobe/wardrobe.h"

#include "server/items/belongings.h"
#include "server/items/item_use.h"
#include "server/social/kennel.h"
#include "server/world/family.h"

namespace Local {

// What a player wears, and the looks that they keep.
class Wardrobe : public Family {
public:
    explicit Wardrobe(GameWorld& world) : Family(world) {
        On(329, Call(&Wardrobe::Wear));
        On(406, 1, TellLook);
        On(406, 2, SaveLook);
        MayRefuse(329);
        MayRefuse(406);
    }
    void OnStart() override {
        // Get throws for a family that isn't made yet, so this waits for OnStart instead of the
        // constructor.
        world.Get<ItemUse>().Uses[MORE_SLOTS] = AddSlots;
        world.Get<ItemUse>().Needed[MORE_SLOTS] = [this](GameAccount& account) {
            // A new record has level 1, which leaves 2 - 1 = 1; at the last level it is 0.
            return LAST_LEVEL - world.Of<SavedLooks>(account).level;
        };
    }

private:
    static constexpr uint32_t MORE_SLOTS = 216, LAST_LEVEL = 2;

    void Wear(Request& request) {
        constexpr int PARTS = 5;
        Belongings& own = request.Own<Belongings>();
        // A slot that holds nothing puts a null into the list. The nulls are looked for once, when
        // the request is read to its end.
        std::vector<OwnedThing*> worn{own.InSlot(ThingKind::GENERAL, request.U32())};
        std::vector<uint32_t> parts;
        for (int i = 0; i < PARTS; ++i) parts.push_back(request.U32());
        int32_t set = request.I32();
        if (set > 0) worn.push_back(own.InSlot(ThingKind::SET, uint32_t(set)));
        // Under a set, a part may be left out.
        for (uint32_t slot : parts)
            if (set <= 0 || int32_t(slot) > 0) worn.push_back(own.InSlot(ThingKind::PART, slot));
        for (int count = request.U8(); count > 0; --count)
            worn.push_back(own.InSlot(ThingKind::ACCESSORY, request.U32()));
        // The null test comes first, as IsBody follows worn[0]. No flag has changed yet, so a
        // refusal leaves the old outfit on.
        if (std::ranges::count(worn, nullptr) || !IsBody(*worn[0])) return request.Refuse();

        // Whatever isn't in the new outfit is taken off here. General things that are no body keep
        // their flag, as it isn't this request's to change.
        for (OwnedThing& thing : own.things)
            if (thing.kind != ThingKind::GENERAL || IsBody(thing)) thing.isUsed = std::ranges::count(worn, &thing);
        world.Get<Kennel>().ShowBadge(request.account);
        request.Done();
    }

    bool IsBody(const OwnedThing& thing) const {
        const Row* item = world.Tables.Find("qva_generalitemtable", "iItemSN", thing.id);
        return item && !item->Text("byClass").empty();
    }

    static void TellLook(Request& request) {
        uint8_t slot = request.U8();
        const auto& looks = request.Own<SavedLooks>().bySlot;
        request.Done(BodyWriter().U8(slot).CountedText(looks.contains(slot) ? looks.at(slot) : ""));
    }

    static void SaveLook(Request& request) {
        SavedLooks& looks = request.Own<SavedLooks>();
        uint32_t slot = request.U8();
        std::string text = request.CountedText();
        // Level 1 allows slots 1 to 10, level 2 up to 15.
        if (slot < 1 || slot > looks.level * 5 + 5) return request.Refuse();
        if (text.empty())
            looks.bySlot.erase(slot);
        else
            looks.bySlot[slot] = text;
        request.Done();
    }

    static void AddSlots(Request& request, OwnedThing* bought) {
        constexpr uint32_t PRICE = 500'000;
        request.SkipRest();
        uint32_t& level = request.Own<SavedLooks>().level;
        // The level is tested before Charge, so nobody pays for slots beyond the last level, and
        // it rises only after the payment.
        if (level >= LAST_LEVEL || !ItemUse::Charge(request, bought, PriceType::BEAT, PRICE))
            return ItemUse::RefuseUse(request, MORE_SLOTS);
        ++level;
        request.Done(BodyWriter().U32(MORE_SLOTS));
    }
};
FAMILY(Wardrobe)

}  // namespace Local
