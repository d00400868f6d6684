#include "server/items/item_use.h"

#include "server/items/belongings.h"

namespace Local {

static constexpr uint32_t DJ_TICKET = 700;

static void ChangeName(Request& request, OwnedThing* ticket) {
    constexpr uint8_t NAME_TAKEN = 4, NO_TICKET = 7;
    std::string name = request.Text(60);
    if (!ticket) return request.Refuse(NO_TICKET);
    if (request.world.FindByName(name)) return request.Refuse(NAME_TAKEN);
    request.account.name = name;
    request.Done(BodyWriter().U32(ticket->id).Text(name, 60));
    request.Own<Belongings>().UseUp(*ticket);
    request.world.Game.SendAll(395, BodyWriter().U32(request.account.uid).Text(name, 60));
}

static void RefuseUse(Request& request, uint32_t id) {
    request.Answer(BodyWriter().U8(REFUSED).U32(id));
}

// One more game against the computer's DJs today.
static void ChargeTicket(Request& request, OwnedThing* ticket) {
    constexpr uint32_t TICKETS_LEFT = 10001;  // among the coins
    request.SkipRest();
    if (!ticket) return RefuseUse(request, DJ_TICKET);
    ++request.Own<Belongings>().coins[TICKETS_LEFT];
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
    if (Boxes.contains(id)) return OpenBox(request, id, thing);
    request.SkipRest();  // on what it is used
    if (!thing) return RefuseUse(request, id);
    own.UseUp(*thing);
    request.Done(BodyWriter().U32(id));
}

void ItemUse::OpenBox(Request& request, uint32_t id, OwnedThing* box) {
    constexpr uint32_t NEW_DRAW = 77;
    constexpr uint8_t FOR_GOOD = 4;
    uint32_t draw = request.U32();
    bool isTaken = request.Bool();
    if (!box) return RefuseUse(request, id);
    auto [kind, prize] = Boxes.at(id);
    if (isTaken) {
        request.Own<Belongings>().UseUp(*box);
        request.Own<Belongings>().Add(kind, prize);
    }
    request.Done(BodyWriter().U32(id).U32(draw ? draw : NEW_DRAW).Bool(isTaken).U8(kind).U32(prize).U8(FOR_GOOD));
}

FAMILY(ItemUse)

}  // namespace Local
