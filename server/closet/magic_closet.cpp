/*
 * Swaps things that were sold for cash for a random prize, or for a rare one once enough has gone
 * in. A ticket starts it through ItemUse: Use checks the request as a whole, takes the ticket, the
 * things and the coins, and adds the worth to the player's MagicCloset. Its total then decides
 * between GiveRareThing and GivePrize, which both send what they chose through Give. After the
 * second rare thing the closet is closed and Use refuses. Request 305 only tells how far it has
 * filled.
 */
#include "server/closet/magic_closet.h"

#include "server/items/belongings.h"
#include "server/items/item_use.h"
#include "server/shop/goods.h"
#include "server/social/post_office.h"
#include "server/world/family.h"

namespace Local {

// Takes two to five things that were sold for cash, and a ticket. What it gives comes by mail: the more went in, the
// better. When enough has gone in over time, it is one of the two rare things.
class MagicClosetKeeper : public Family {
public:
    explicit MagicClosetKeeper(GameWorld& world) : Family(world) {
        On(305, 18, [](Request& request) {
            const MagicCloset& own = request.Own<MagicCloset>();
            constexpr uint32_t HAS_FIRST = 2, HAS_SECOND = 4;
            // The second flag joins the first: 0 before any rare thing, 2 after one, 6 after both.
            uint32_t flags = (own.rareThings > 0 ? HAS_FIRST : 0) | (own.rareThings > 1 ? HAS_SECOND : 0);
            request.Done(BodyWriter().U32(MagicCloset::FULL).U32(own.magic).U32(flags));
        });
    }
    void OnStart() override {
        ItemUse& items = world.Get<ItemUse>();
        items.Uses[TICKET] = [this](Request& request, OwnedThing* ticket) { Use(request, ticket); };
        items.Needed[TICKET] = [this](GameAccount& account) {
            // No limit on tickets until both rare things are out, then none are needed.
            return IsClosed(world.Of<MagicCloset>(account)) ? 0 : std::numeric_limits<uint32_t>::max();
        };
    }

private:
    static constexpr uint32_t TICKET = 140;

    static bool IsClosed(const MagicCloset& closet) { return closet.rareThings == 2; }

    // From the first grade on: what must go in for the next, and at last the lucky coins that the best one may take.
    std::vector<uint32_t> Steps() const {
        std::vector<uint32_t> steps;
        // A row with an empty Cash cell gives its coins instead. Rows of 0, 1000 and 3000 cash and
        // a last one of 50 coins leave 1000, 3000, 50 once the first is gone.
        for (const Row& row : world.Tables.Rows("tbl_magiccloset_grade"))
            steps.push_back(uint32_t(row.Text("Cash").empty() ? row.Number("Lucky_coin") : row.Number("Cash")));
        steps.erase(steps.begin());  // nothing depends on the first
        return steps;
    }

    // Its worth, or 0 for what doesn't go in.
    uint32_t WorthOf(const OwnedThing* thing) const {
        if (!thing || thing->isUsed || thing->period == 0 || !thing->until.empty()) return 0;
        // Stacks stay out, and so do tickets, or the one being used could be put in as well.
        if (thing->count > 1 || (thing->kind == ThingKind::GENERAL && thing->id == TICKET)) return 0;
        std::optional<Goods> goods = Goods::Find(world, thing->kind, thing->id);
        // GivePrize sorts by this same price.
        return goods && goods->priceType == PriceType::CASH ? goods->prices[3] : 0;
    }

    void Use(Request& request, OwnedThing* ticket) {
        Belongings& own = request.Own<Belongings>();
        MagicCloset& closet = request.Own<MagicCloset>();
        uint32_t coins = request.U32(), worth = 0;
        std::set<uint64_t> chosen;
        uint8_t count = request.U8();
        bool isAllowed = ticket && count >= 2 && count <= 5 && !IsClosed(closet);
        // Every entry is read even if the request has already failed. The refusal comes after the
        // loop, when nothing has been taken yet.
        for (int i = 0; i < count; ++i) {
            uint8_t kind = request.U8();
            const OwnedThing* thing = own.InSlot(kind, request.U32());
            uint32_t itsWorth = WorthOf(thing);
            // A missing thing is worth 0, which ends the condition before the pointer is followed.
            // The insertion fails for a uid that is already in the set, so one thing can't count
            // twice.
            isAllowed = isAllowed && itsWorth != 0 && chosen.insert(thing->uid).second;
            worth += itsWorth;
        }
        std::vector<uint32_t> steps = Steps();
        // With steps of 1000, 3000 and 50 coins, a worth of 999 is grade 1, 1000 is grade 2 and
        // 3000 is grade 3. The loop stops short of the last entry, because that one is in coins.
        size_t grade = 1;
        while (grade < steps.size() && worth >= steps[grade - 1]) ++grade;
        // Coins are all or nothing: exactly the number in the sheet, only with the best grade, and
        // no more than the player has.
        if (coins != 0 && (coins != steps.back() || grade != steps.size() || coins > own.luckyCoins)) isAllowed = false;
        if (!isAllowed) return request.Refuse();

        // The ticket goes first, because erasing may move the things that pointers refer to. The
        // chosen ones are known by uid and can wait.
        own.UseUp(*ticket);
        std::erase_if(own.things, [&](const OwnedThing& thing) { return chosen.contains(thing.uid); });
        own.luckyCoins -= coins;
        // Coins make the things count half as much again, rounded down: 5001 becomes 7501.
        closet.magic += coins != 0 ? worth * 3 / 2 : worth;
        // A rare thing comes in place of the prize, not on top of it.
        bool isRare = closet.magic >= MagicCloset::FULL;
        request.Done(BodyWriter().U32(TICKET));
        isRare ? GiveRareThing(request.account, closet) : GivePrize(request.account, grade);
    }

    void Give(GameAccount& player, uint8_t kind, uint32_t id) {
        world.Get<PostOffice>().Deliver(player, {.kind = Letter::PRESENT_OF_THE_GAME,
                                                 .sender = "Magic closet",
                                                 .text = "This is what came out.",
                                                 .thing = kind,
                                                 .id = id,
                                                 .period = Period::FOR_GOOD});
    }

    void GiveRareThing(GameAccount& player, MagicCloset& closet) {
        const char* body = player.gender == GameAccount::MALE ? "M1" : "F2";
        for (const Row& row : world.Tables.Rows("tbl_magiccloset_rare")) {
            if (row.Text("Figure") != body) continue;
            // Chosen before the counter goes up: r1 is the first rare thing, r2 the second.
            uint32_t id = uint32_t(row.Number(closet.rareThings == 0 ? "r1" : "r2"));
            // What went in beyond FULL isn't carried over: 12,000 becomes 0 as well.
            closet.magic = 0;
            ++closet.rareThings;
            Give(player, ThingKind::ACCESSORY, id);
            constexpr uint8_t NEWS = 3;
            world.Game.SendAll(386, BodyWriter()
                                        .U8(NEWS)
                                        .U32(TICKET)
                                        .U32(player.uid)
                                        .Text(player.name, 60)
                                        .U8(ThingKind::ACCESSORY)
                                        .U32(id));
            return;
        }
    }

    // The chances are those that players are told, and the grade of the box is the least that it gives.
    void GivePrize(GameAccount& player, size_t grade) {
        const std::string body = player.gender == GameAccount::FEMALE ? "F2" : "M1";  // the one that everybody owns
        std::vector<Goods> prizes;
        for (auto [kind, sheet] : {std::pair(ThingKind::PART, "parts"), {ThingKind::ACCESSORY, "accessories"}})
            for (const Row& row : world.Tables.Rows(sheet)) {
                auto goods = Goods::Find(world, kind, uint32_t(row.Number("iItemSN")));
                const std::string& wearer = row.Text("byClass");
                bool fits = goods && (wearer.empty() || wearer == "COMMON" || wearer == body) &&
                            (goods->gender == 0 || goods->gender == player.gender);
                if (fits && goods->isSold && goods->priceType == PriceType::CASH) prizes.push_back(*goods);
            }
        // Cheapest first, so that a higher level below means a dearer part of the list.
        std::ranges::stable_sort(prizes, {}, [](const Goods& goods) { return goods.prices[3]; });
        const std::vector<Row>& chances = world.Tables.Rows("tbl_magiccloset_per");
        // Each level takes its share off the draw. With chances of 50, 30 and 20, a draw of 60
        // passes the first, has 10 left and stops at level 2.
        int64_t draw = world.Dice() % 100;
        size_t level = 1;
        while (level < chances.size() && draw >= chances[level - 1].Number("percent_val"))
            draw -= chances[level++ - 1].Number("percent_val");
        level = std::max(level, grade);
        // Each level has an equal part of the sorted list: with 100 prizes and 5 chances, level 2
        // draws from 20 to 39.
        size_t first = prizes.size() * (level - 1) / chances.size(), end = prizes.size() * level / chances.size();
        // With fewer prizes than levels a part can be empty, and max then keeps the remainder from
        // dividing by 0. For 3 prizes, 5 chances and level 1 both ends are 0, so prize 0 is given.
        const Goods& prize = prizes.at(first + world.Dice() % std::max<size_t>(end - first, 1));
        Give(player, prize.kind, prize.id);
    }
};
FAMILY(MagicClosetKeeper)

}  // namespace Local
