/*
 * Answers message 385, in which a player uses a general item. The id is looked up among the
 * player's things, and a handler registered for it in Uses takes over, even when the player has
 * none. Without a handler, one of the item is simply used up.
 */
#include "server/items/item_use.h"

#include "server/djs/dj_tickets.h"
#include "server/items/belongings.h"
#include "server/world/former_names.h"

namespace Local {

static constexpr uint32_t DJ_TICKET = 700;

static void ChangeName(Request& request, OwnedThing* ticket) {
    constexpr uint8_t NAME_TAKEN = 4, NO_TICKET = 7;
    std::string name = request.Text(60);
    if (!ticket) return request.Refuse(NO_TICKET);
    FormerNames& former = request.world.Shared<FormerNames>();
    // Both tests come before any change, so a refused player keeps the ticket.
    if (request.world.FindByName(name) || !former.MayTake(request.account, name)) return request.Refuse(NAME_TAKEN);
    // Note gets just the account, so it has to run while that still holds the old name.
    former.Note(request.account);
    request.account.name = name;
    request.Done(BodyWriter().U32(ticket->id).Text(name, 60));
    request.Own<Belongings>().UseUp(*ticket);
    request.world.Game.SendAll(395, BodyWriter().U32(request.account.uid).Text(name, 60));
}

void ItemUse::RefuseUse(Request& request, uint32_t id) {
    request.SkipRest();
    request.Answer(BodyWriter().U8(REFUSED).U32(id));
}

uint32_t ItemUse::NeededBy(GameAccount& account, uint32_t id) const {
    auto needed = Needed.find(id);
    // An item without an entry counts as needed without limit.
    return needed == Needed.end() ? std::numeric_limits<uint32_t>::max() : needed->second(account);
}

bool ItemUse::Charge(Request& request, OwnedThing* bought, uint32_t priceType, uint32_t price) {
    Belongings& own = request.Own<Belongings>();
    // With a bought one at hand the price is not looked at.
    if (!bought) return own.Pay(priceType, price);
    own.UseUp(*bought);
    return true;
}

// One more game against the computer's DJs today.
static void ChargeTicket(Request& request, OwnedThing* ticket) {
    request.SkipRest();
    if (!ticket) return ItemUse::RefuseUse(request, DJ_TICKET);
    ++DjTickets::LeftToday(request.world, request.account);
    request.Own<Belongings>().UseUp(*ticket);
    request.Done(BodyWriter().U32(DJ_TICKET));
}

ItemUse::ItemUse(GameWorld& world) : Family(world) {
    constexpr uint32_t NAME_CHANGE = 8;
    Uses[DJ_TICKET] = ChargeTicket;
    Uses[NAME_CHANGE] = ChangeName;
    On(385, Call(&ItemUse::Use));
    MayRefuse(385, [](Request& request) { RefuseUse(request, request.U32()); });
}

void ItemUse::Use(Request& request) {
    uint32_t id = request.U32();
    Belongings& own = request.Own<Belongings>();
    OwnedThing* thing = own.Find(ThingKind::GENERAL, id);
    if (Uses.contains(id)) return Uses.at(id)(request, thing);
    // Skipped just here, as a handler from Uses reads the rest of the request itself.
    request.SkipRest();  // on what it is used
    if (!thing) return RefuseUse(request, id);
    own.UseUp(*thing);
    request.Done(BodyWriter().U32(id));
}

FAMILY(ItemUse)

}  // namespace Local
