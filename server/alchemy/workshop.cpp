/*
 * Answers two requests of message 440: one makes a product from a recipe, the other turns jewels
 * into bonuses of a brooch. Both take the materials from a copy of the player's belongings and
 * move the copy back only after the last check, so a refusal leaves the real ones untouched. A
 * recipe may also have its product replaced by a weighted draw before it is stowed.
 */
#include "server/items/belongings.h"
#include "server/items/item_use.h"
#include "server/quests/presents.h"
#include "server/shop/goods.h"
#include "server/world/family.h"

namespace Local {

// Mixes and dyes things by recipe, and fuses jewels into brooches.
class Workshop : public Family {
public:
    explicit Workshop(GameWorld& world) : Family(world) {
        On(440, 1, Call(&Workshop::Fuse));
        On(440, 2, Call(&Workshop::Follow));
        MayRefuse(440);
    }

private:
    struct Portion {
        uint8_t kind = 0;
        uint32_t slot = 0, count = 0;
    };
    struct Product {
        uint8_t kind = 0;
        uint32_t id = 0;
    };

    // What is worn, rented or everyone's own is no material.
    static bool IsSpare(const OwnedThing& thing) { return !thing.isUsed && thing.period != 0 && thing.until.empty(); }

    // Wearables have no count: further copies come from other slots.
    static bool Take(Belongings& own, const Portion& portion) {
        OwnedThing* thing = own.InSlot(portion.kind, portion.slot);
        if (!thing || !IsSpare(*thing)) return false;
        // Kept by value, since the thing may be gone when further copies are looked for. With a
        // count of 3 and single copies, the first pass takes the one in the named slot and two
        // more passes each find a spare one of the same id. If they run out, what was taken stays
        // taken, so callers pass a copy of the belongings.
        uint32_t id = thing->id;
        for (uint32_t left = portion.count; left > 0;) {
            if (!thing) {
                auto copy = std::ranges::find_if(own.things, [&](const OwnedThing& other) {
                    return other.kind == portion.kind && other.id == id && IsSpare(other);
                });
                if (copy == own.things.end()) return false;
                thing = &*copy;
            }
            uint32_t taken = std::min(left, thing->count);
            left -= taken;
            if ((thing->count -= taken) == 0) own.Take(*thing);
            thing = nullptr;
        }
        return true;
    }

    // Gives 0 for unknown goods as well as for those without a group; Draw treats both as having
    // no group.
    static int64_t GroupOf(const GameWorld& world, uint8_t kind, uint32_t id) {
        std::optional<Goods> goods = Goods::Find(world, kind, id);
        return goods ? goods->row->Number("iItem_Group") : 0;
    }

    // Each material of the recipe has to be there, in its order, and nothing else.
    bool IsAsWritten(const Row& recipe, const std::vector<Portion>& portions, Belongings& own) {
        constexpr int PLACES = 10;
        size_t next = 0;
        for (int place = 1; place <= PLACES; ++place) {
            auto cell = [&](const char* name) { return recipe.Number(fmt::format("{}_{}", name, place)); };
            // An empty place uses up no portion: if only places 1 and 3 are filled, the first two
            // portions are matched with them.
            if (cell("item_seq") == 0) continue;
            if (next == portions.size()) return false;
            const Portion& portion = portions[next++];
            const OwnedThing* thing = own.InSlot(portion.kind, portion.slot);
            if (!thing || portion.kind != cell("item_type") || portion.count != cell("item_count")) return false;
            // For a group, item_seq is compared with the thing's group, so any member will do;
            // otherwise it has to be the thing's own id.
            bool isGroup = cell("is_group_sn") != 0;
            int64_t named = isGroup ? GroupOf(world, thing->kind, thing->id) : thing->id;
            if (named != cell("item_seq")) return false;
        }
        return next == portions.size();
    }

    void Follow(Request& request) {
        constexpr uint8_t SHORTAGE = 7;
        const Row* recipe = world.Tables.Find("tbl_composition", "composition_seq", request.U32());
        std::vector<Portion> portions(request.U8());
        for (Portion& portion : portions) {
            portion.kind = request.U8();
            portion.slot = request.U32();
            portion.count = request.U32();
        }
        if (!recipe) return request.Refuse();
        Product product{uint8_t(recipe->Number("reward_item_type")), uint32_t(recipe->Number("reward_item_seq"))};
        bool isOfUse =
            product.kind != ThingKind::GENERAL || world.Get<ItemUse>().NeededBy(request.account, product.id) > 0;
        if (!isOfUse) return request.Refuse();
        Belongings& own = request.Own<Belongings>();
        if (!IsAsWritten(*recipe, portions, own)) return request.Refuse(SHORTAGE);
        std::vector<uint32_t> used;
        // The ids are read before anything is taken, while each slot is still known to be filled:
        // IsAsWritten has just found a thing in every one.
        for (const Portion& portion : portions) used.push_back(own.InSlot(portion.kind, portion.slot)->id);
        // IsAsWritten looks at each portion by itself, so two portions that name the same slot can
        // both pass. Taking them in turn from one copy shows whether there is enough for all
        // together.
        Belongings rest = own;
        for (const Portion& portion : portions)
            if (!Take(rest, portion)) return request.Refuse(SHORTAGE);
        own = std::move(rest);

        if (recipe->Number("is_drawing") == 1) product = Draw(product, used, request.account);
        int64_t owner = recipe->Number("reward_item_owner");
        uint8_t period = owner >= Period::DAY && owner < Period::FOR_GOOD ? uint8_t(owner) : Period::FOR_GOOD;
        StowFor(world, request.account, product.kind, product.id, period);
        request.Done(BodyWriter().U8(product.kind).U32(product.id).U8(period));
    }

    // Something else of the same group, seldom a rare one; without a group, anything of its kind that is sold and fits.
    Product Draw(const Product& usual, const std::vector<uint32_t>& used, const GameAccount& player) {
        constexpr int USUAL_CHANCE = 5;
        const std::string body = player.gender == GameAccount::FEMALE ? "F2" : "M1";
        int64_t group = GroupOf(world, usual.kind, usual.id);
        // An id stands here as often as its weight. Two usual ones and a rare one make 5 + 5 + 1 =
        // 11 lots, so the rare one comes up about once in eleven draws.
        std::vector<uint32_t> lots;
        for (const Row& row : world.Tables.Rows(Goods::SheetOf(usual.kind))) {
            auto id = uint32_t(row.Number("iItemSN"));
            if (std::ranges::count(used, id)) continue;
            if (group != 0) {
                if (row.Number("iItem_Group") != group || id == usual.id || row.Text("bSellEnable") == "no") continue;
                lots.insert(lots.end(), IsRare(usual.kind, group, id) ? 1 : USUAL_CHANCE, id);
            } else {
                const std::string& fits = row.Text("byClass");
                std::optional<Goods> goods = Goods::Find(world, usual.kind, id);
                if (goods->isSold && (fits == body || fits == "COMMON")) lots.push_back(id);
            }
        }
        // With no candidates the recipe's own product stays, which also keeps the remainder from
        // dividing by zero.
        return lots.empty() ? usual : Product{usual.kind, lots[world.Dice() % lots.size()]};
    }

    bool IsRare(uint8_t kind, int64_t group, uint32_t id) const {
        for (const Row& row : world.Tables.Rows("tbl_item_dyeing")) {
            if (row.Number("Item_Type") != kind || row.Number("Item_Group") != group) continue;
            for (int place = 1; place <= 5; ++place)
                if (row.Number(fmt::format("Item_Rare{}", place)) == id) return true;
        }
        return false;
    }

    // Each jewel adds something between its least and its most.
    void Fuse(Request& request) {
        constexpr size_t JEWELS = 3;
        // By the jewel's stat, from 1 on: beat, experience, fam, couple and lucky coins.
        constexpr std::array<int64_t, 6> MOST = {0, 60, 60, 3, 6, 90};
        uint32_t slot = request.U32();
        std::vector<uint32_t> jewels(request.U8());
        for (uint32_t& jewel : jewels) jewel = request.U32();

        Belongings rest = request.Own<Belongings>();
        std::array<int64_t, 6> most{}, bonus{};
        // An id may be listed repeatedly: each pass looks it up again in the copy and uses one up,
        // so every mention needs a jewel of its own.
        for (uint32_t id : jewels) {
            const Row* jewel = world.Tables.Find("jeweltable", "itemseq", id);
            OwnedThing* thing = rest.Find(ThingKind::MATERIAL, id);
            if (!jewel || !thing) return request.Refuse();
            auto stat = size_t(jewel->Number("iStateType"));
            int64_t least = jewel->Number("iMin"), span = jewel->Number("iMax") - least;
            most.at(stat) += least + span;
            // The remainder is taken of span + 1 so that both ends can come up: from 10 to 14 the
            // span is 4, the roll is 0 to 4 and the bonus 10 to 14.
            bonus.at(stat) += least + int64_t(world.Dice() % uint32_t(span + 1));
            // The limit holds for the sum of the highest possible values, not for what was rolled,
            // so luck never decides whether a fusion is allowed. For stat 3, jewels with an iMax
            // of 1 and 2 just fit; 2 and 2 make 4 and are refused.
            if (most[stat] > MOST[stat]) return request.Refuse();
            rest.UseUp(*thing);
        }
        OwnedThing* brooch = rest.InSlot(ThingKind::ACCESSORY, slot);
        const Row* row = brooch ? world.Tables.Find("accessories", "iItemSN", brooch->id) : nullptr;
        bool isPlain = row && row->Text("ePart") == "Brooch" && !brooch->isUsed && brooch->bonuses.empty();
        if (jewels.size() != JEWELS || !isPlain) return request.Refuse();

        // All five values are stored, zeros too, in the order of the answer rather than of the
        // stats. The list is then no longer empty, so isPlain refuses to fuse this brooch again.
        for (size_t stat : {2, 1, 4, 3, 5}) brooch->bonuses.push_back(uint32_t(bonus[stat]));
        BodyWriter answer;
        for (uint32_t value : brooch->bonuses) answer.U32(value);
        request.Own<Belongings>() = std::move(rest);
        request.Done(answer);
    }
};
FAMILY(Workshop)

}  // namespace Local
