/*
 * Answers message 305, in which a client asks for its own player's data by the number of a kind:
 * character, money, coins or one of the inventories. Changes that it would not ask about go out as
 * message 306, with the same descriptions of money and things. INVENTORIES ties the asked number
 * to the kind of thing in both directions.
 */
#include "server/items/player_data.h"

#include "server/closet/closet.h"
#include "server/djs/dj_tickets.h"
#include "server/iq_tower/iq_tower.h"
#include "server/items/belongings.h"
#include "server/lobby/options.h"
#include "server/play/career.h"
#include "server/quiz_survival/quiz_survival.h"
#include "server/rooms/badges.h"
#include "server/wardrobe/wardrobe.h"
#include "server/world/family.h"

namespace Local {

namespace {

// First the number that clients ask with, then the kind of thing that is listed for it.
constexpr std::pair<uint8_t, uint8_t> INVENTORIES[] = {
    {3, ThingKind::PART},     {4, ThingKind::ACCESSORY}, {5, ThingKind::SET},     {6, ThingKind::GENERAL},
    {8, ThingKind::MATERIAL}, {9, ThingKind::BLUEPRINT}, {17, ThingKind::PROFILE}};

BodyWriter Numbers(std::initializer_list<uint32_t> numbers) {
    BodyWriter body;
    for (uint32_t number : numbers) body.U32(number);
    return body;
}

BodyWriter DescribeMoney(const Belongings& own) {
    // Seven numbers in a fixed order, the sixth of them a plain 0. The answer to kind 2 and
    // AnnounceMoney share them, so a change here reaches both.
    return Numbers({own.cash, own.beat, own.gold, own.luckyCoins, own.stamps, 0, own.bonusCash});
}

BodyWriter Describe(const GameWorld& world, const OwnedThing& thing) {
    BodyWriter entry;
    // A profile has no slot and a layout of its own, so it is done before the head that the other
    // kinds share.
    if (thing.kind == ThingKind::PROFILE)
        return entry.U32(thing.id).U64(thing.uid).Bool(thing.isUsed).U8(thing.period).U32(1).Text(thing.until, 60);
    entry.U32(thing.slot).U32(thing.id).U64(thing.uid).Bool(thing.isUsed).U8(thing.period);
    switch (thing.kind) {
        case ThingKind::PART:
        case ThingKind::SET:
            return entry.U32(0).Text(thing.until, 60);
        case ThingKind::ACCESSORY:
            // The number is a flag, not a count: 1 when there are bonuses, however many, and 0
            // without.
            return entry.Text(thing.until, 60).U32(!thing.bonuses.empty()).Raw(DescribeBonuses(thing));
        case ThingKind::GENERAL:
            return entry.U32(thing.count).Text(thing.until, 60).U8(IsCounted(world, thing));
        case ThingKind::MATERIAL:
            return entry.U32(thing.count).Text(thing.until, 60);
        default:
            return entry.Text(thing.until, 60).Text(thing.restsUntil, 60);
    }
}

}  // namespace

void AnnounceMoney(GameWorld& world, GameAccount& account) {
    world.Tell(account, 306, BodyWriter().U8(2).U8(DONE).Raw(DescribeMoney(world.Of<Belongings>(account))));
}

void AnnounceThing(GameWorld& world, GameAccount& account, const OwnedThing& thing) {
    // A kind that is not in the table is announced to nobody.
    for (auto [asked, kind] : INVENTORIES)
        if (kind == thing.kind)
            world.Tell(account, 306, BodyWriter().U8(asked).U8(DONE).U8(1).Raw(Describe(world, thing)));
}

// What a client fetches of its own player: who it is, its money and its inventories. Other families take more kinds.
class PlayerData : public Family {
public:
    explicit PlayerData(GameWorld& world) : Family(world) {
        On(305, 1, TellCharacter);
        On(305, 2, TellMoney);
        On(305, 21, ListCoins);
        for (auto [asked, kind] : INVENTORIES) On(305, asked, [kind](Request& request) { ListThings(request, kind); });
        // A kind without a handler gets an empty list and not a refusal.
        OnOtherKinds(305, [](Request& request) { request.DoneWithList({}); });  // of what no family keeps
        MayRefuse(305);
    }
    // Not while they are there: their client would go on with what has gone.
    void OnEnter(GameAccount& account) override {
        if (account.name.empty()) return;
        Belongings& own = world.Of<Belongings>(account);
        // Rents end first, so KeepFirstBody works with what is left after them.
        own.EndRents(world);
        own.KeepFirstBody(account);
    }

private:
    static void TellCharacter(Request& request) {
        // Read past, as the answer does not depend on it.
        request.U32();
        const GameAccount& account = request.account;
        BodyWriter answer;
        answer.Text(account.name, 60).U8(account.gender).U32(account.level);
        answer.U32(Career::ExpOf(request.world, request.account));
        const Career& career = request.Own<Career>();
        uint32_t macroPages = request.Own<PlayerOptions>().extraMacroPages;
        // The best floor told is at least the present one: with floor 12 and a kept best of 9,
        // both are told as 12.
        uint32_t floor = request.Own<Badges>().iq, bestFloor = std::max(floor, request.Own<Climb>().best);
        request.Done(answer.Raw(
            Numbers({request.Own<Closet>().level, macroPages, request.Own<SavedLooks>().level, bestFloor, floor,
                     career.DuelsToday(request.world), career.duels, request.Own<CouponGauge>().value, career.stars})));
    }

    static void TellMoney(Request& request) { request.Done(DescribeMoney(request.Own<Belongings>())); }

    static void ListCoins(Request& request) {
        if (request.U32() != 21) throw std::runtime_error("not a request for coins");
        // The count it returns is dropped here. The call stands before the loop, so the coins are
        // read after it.
        DjTickets::LeftToday(request.world, request.account);
        std::vector<BodyWriter> entries;
        for (auto [coin, amount] : request.Own<Belongings>().coins) entries.push_back(Numbers({coin, amount}));
        request.DoneWithList(entries);
    }

    static void ListThings(Request& request, uint8_t kind) {
        std::vector<BodyWriter> entries;
        // One list holds the things of all kinds, so each request goes through it whole. A player
        // without any of this kind gets an empty list.
        for (const OwnedThing& thing : request.Own<Belongings>().things)
            if (thing.kind == kind) entries.push_back(Describe(request.world, thing));
        request.DoneWithList(entries);
    }
};
FAMILY(PlayerData)

}  // namespace Local
