/*
 * Serves the players' collection books. A player fills a slot of a collection by showing a thing
 * that matches the tables, and anybody can ask by uid for a book or for one look in it.
 * Registering changes the asker's own CollectionBook record, while the two questions work on a
 * copy. Bonuses adds up what the full collections give.
 */
#include "server/items/belongings.h"
#include "server/wardrobe/wardrobe.h"
#include "server/world/family.h"

namespace Local {

// A collection counts once its filled slots reach max_item: with a max_item of 3, two looks add
// nothing. The four cells go to places 0 to 3 of the sum, and the fifth stays 0.
std::vector<uint32_t> CollectionBook::Bonuses(const GameWorld& world) const {
    std::vector<uint32_t> sum(5);
    for (const auto& [collection, slots] : looks) {
        const Row* row = world.Tables.Find("collection_info", "collection_uid", collection);
        if (!row || std::ssize(slots) < row->Number("max_item")) continue;
        for (size_t i = 0; const char* cell : {"bonus_exp", "bonus_beat", "bonus_Love", "bonus_Fam"})
            sum[i++] += uint32_t(row->Number(cell));
    }
    return sum;
}

// The players' collection books, which everybody may look into.
class Collections : public Family {
public:
    explicit Collections(GameWorld& world) : Family(world) {
        On(430, 1, Call(&Collections::TellBook));
        On(430, 2, Call(&Collections::Register));
        On(430, 3, Call(&Collections::TellLook));
        MayRefuse(430);
    }

private:
    // One bit for each filled slot: slots 1 and 3 give 2 + 8 = 10.
    static uint32_t Bits(const std::map<uint32_t, std::string>& slots) {
        uint32_t bits = 0;
        for (const auto& [slot, look] : slots) bits |= 1u << slot;
        return bits;
    }

    CollectionBook BookOf(uint32_t uid) {
        GameAccount* owner = world.FindByUid(uid);
        return owner ? world.Of<CollectionBook>(*owner) : CollectionBook();
    }

    void TellBook(Request& request) {
        uint32_t uid = request.U32();
        CollectionBook book = BookOf(uid);
        BodyWriter answer;
        answer.U32(uid).I16(int16_t(book.looks.size()));
        for (const auto& [collection, slots] : book.looks) answer.U32(collection).U32(Bits(slots));
        request.Done(answer);
    }

    void Register(Request& request) {
        uint32_t collection = request.U32(), slot = request.U8();
        uint8_t kind = request.U8();
        const OwnedThing* thing = request.Own<Belongings>().InSlot(kind, request.U32());
        std::string look = request.CountedText();

        const Row* row = world.Tables.Find("collection_info", "collection_uid", collection);
        // For a man's slot 3 this reads man_itemtype_3 and man_itemseq_3. It follows row, so the
        // null test below has to come before the first call.
        auto cell = [&](const char* name) {
            return row->Number(
                fmt::format("{}_{}_{}", request.account.gender == GameAccount::MALE ? "man" : "woman", name, slot));
        };
        if (!row || !thing || cell("itemtype") != kind || cell("itemseq") != thing->id)
            return request.Answer(BodyWriter().U8(REFUSED).U32(collection));
        // The subscript makes the collection if the book lacks it, so it waits until nothing can
        // be refused any more.
        auto& slots = request.Own<CollectionBook>().looks[collection];
        slots[slot] = look;
        request.Done(BodyWriter().U32(collection).U32(Bits(slots)));
    }

    void TellLook(Request& request) {
        uint32_t uid = request.U32(), collection = request.U32();
        uint8_t slot = request.U8();
        // The subscripts add empty entries for what is missing, but only to BookOf's copy, so
        // asking never fills a slot.
        std::string look = BookOf(uid).looks[collection][slot];
        if (look.empty()) return request.Refuse();
        request.Done(BodyWriter().U32(uid).U32(collection).U8(slot).CountedText(look));
    }
};
FAMILY(Collections)

}  // namespace Local
