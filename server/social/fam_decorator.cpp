/*
 * Shows a fam's members which decorations it has, and lets its master choose the skin and the
 * background. Both requests work on the Fam itself: its decorations are what it has, and two item
 * ids say what it shows. An id of 0 stands for showing none.
 */
#include "server/items/belongings.h"
#include "server/social/fam_office.h"

namespace Local {

// Which banner and which place a fam shows. Its master chooses among what the fam has.
class FamDecorator : public Family {
public:
    explicit FamDecorator(GameWorld& world) : Family(world) {
        On(389, LIST, Call(&FamDecorator::List));
        On(389, CHOOSE, Call(&FamDecorator::Choose));
    }

private:
    static constexpr uint8_t LIST = 34, CHOOSE = 35;

    void List(Request& request) {
        std::vector<BodyWriter> entries;
        // Somebody without a fam gets an empty list and no refusal.
        if (const Fam* fam = world.Get<FamOffice>().FamOf(request.account))
            for (const OwnedThing& thing : fam->decorations) {
                // Compared by item id and not by uid, so two copies of a chosen item would both be
                // marked as used.
                bool isUsed = thing.id == fam->skin || thing.id == fam->background;
                entries.push_back(BodyWriter()
                                      .U32(thing.id)
                                      .U64(thing.uid)
                                      .Bool(isUsed)
                                      .U8(thing.period)
                                      .U32(1)
                                      .Text(thing.until, 60));
            }
        request.DoneWithList(entries);
    }

    void Choose(Request& request) {
        uint32_t skin = request.U32(), background = request.U32();
        Fam* fam = world.Get<FamOffice>().FamOf(request.account);
        // The kind in the table must fit, so that a background can't be put in the skin's place.
        // The fam is read without a test here, which is why isAllowed tests it before calling
        // this.
        auto has = [&](uint32_t id, std::string_view kind) {
            const Row* item = world.Tables.Find("qva_itemtable_famprofile", "iItemSN", id);
            return id == 0 || (item && item->Text("eRelativeType") == kind &&
                               std::ranges::count(fam->decorations, id, &OwnedThing::id) > 0);
        };
        bool isAllowed =
            fam && fam->masterUid == request.account.uid && has(skin, "Skin") && has(background, "Background");
        // Both change or neither does: one id that isn't allowed leaves the other as it was too.
        if (isAllowed) fam->skin = skin, fam->background = background;
        request.DoneIf(isAllowed);
    }
};
FAMILY(FamDecorator)

}  // namespace Local
