/*
 * Fills the table in ItemUse at the start, so that using one of four items ends up here. A hat
 * looks for one guest to call into the user's room and falls back on a computer player. A boast is
 * built once, as a single body that serves both as the user's answer and as news for the others.
 * Nothing is remembered between uses.
 */
#include "server/items/belongings.h"
#include "server/items/item_use.h"
#include "server/rooms/computer_players.h"
#include "server/rooms/rooms.h"
#include "server/social/couples.h"
#include "server/social/pen_pals.h"
#include "server/wardrobe/wardrobe.h"

namespace Local {

// The items behind emotes that do more than move an avatar: the goblin hats, and boasts.
class EmoteItems : public Family {
public:
    using Family::Family;

    void OnStart() override {
        auto& uses = world.Get<ItemUse>().Uses;
        // Each handler needs its own copy of hat, for the loop's variable is gone when the item is
        // used.
        for (uint32_t hat : {RED_HAT, BLUE_HAT})
            uses[hat] = [this, hat](Request& request, OwnedThing* thing) { CallSomebody(request, hat, thing); };
        uses[BROOCH_BOAST] = [this](Request& request, OwnedThing*) { BoastOfBrooch(request); };
        uses[COLLECTION_BOAST] = [this](Request& request, OwnedThing*) {
            BodyWriter boast = BodyWriter().U32(COLLECTION_BOAST).Text(request.account.name, 60);
            Boast(request, boast.Raw(DescribeBonuses({.bonuses = request.Own<CollectionBook>().Bonuses(world)})));
        };
    }

private:
    static constexpr uint32_t RED_HAT = 105, BLUE_HAT = 106, BROOCH_BOAST = 226, COLLECTION_BOAST = 227;
    static constexpr uint16_t ITEM_NEWS = 386;

    // The red hat calls the partner, or for a single whoever waits in the lobby; the blue one somebody of the other
    // gender. When nobody does, a computer player comes.
    void CallSomebody(Request& request, uint32_t hat, OwnedThing* thing) {
        constexpr uint8_t OTHERS_USE = 3;
        Rooms& rooms = world.Get<Rooms>();
        Room* room = rooms.RoomOf(request.account);
        // All checks come before UseUp, so a refusal costs no hat.
        if (!thing || !room || !room->FreeSlot(Role::Player)) return request.Answer(BodyWriter().U8(REFUSED).U32(hat));
        request.Own<Belongings>().UseUp(*thing);
        request.Done(BodyWriter().U32(hat));

        // Stays null for the blue hat and for singles, which leaves the lobby open to more than
        // the partner.
        const Couple* couple = hat == RED_HAT ? world.Shared<Couples>().Of(request.account.uid) : nullptr;
        if (couple) {
            GameAccount& partner = *world.FindByUid(couple->PartnerOf(request.account.uid));
            if (IsComputer(partner)) return world.Get<ComputerPlayers>().Invite(partner, request.account);
        }

        uint8_t other = request.account.gender == GameAccount::MALE ? GameAccount::FEMALE : GameAccount::MALE;
        for (GameAccount* guest : rooms.InLobby(room->server)) {
            if (hat == BLUE_HAT && guest->gender != other) continue;
            // With a couple, everybody but the partner is passed over; a partner who isn't in the
            // lobby is replaced by a computer player.
            if (couple && !couple->Has(guest->uid)) continue;
            BodyWriter call = BodyWriter().U8(OTHERS_USE).U32(hat).Text(request.account.name, 60);
            // Returning here calls only the first who fits. The password goes along, as the room
            // may be locked.
            return world.Tell(*guest, ITEM_NEWS,
                              call.U32(room->server).U32(room->number).Text(room->options.password, 20));
        }
        world.Get<ComputerPlayers>().Add(*room, {.isLively = true}, Role::Player, other);
    }

    void BoastOfBrooch(Request& request) {
        OwnedThing* brooch = request.Own<Belongings>().InSlot(ThingKind::ACCESSORY, request.U32());
        if (!brooch) return request.Answer(BodyWriter().U8(REFUSED).U32(BROOCH_BOAST));
        Boast(request, BodyWriter()
                           .U32(BROOCH_BOAST)
                           .Text(request.account.name, 60)
                           .U32(brooch->id)
                           .Raw(DescribeBonuses(*brooch)));
    }

    // The whole room gets the answer.
    void Boast(Request& request, const BodyWriter& boast) {
        request.Done(boast);
        // The user already has the answer from Done and is left out. Outside a room the boast ends
        // with that answer.
        if (Room* room = world.Get<Rooms>().RoomOf(request.account))
            room->TellAll(ITEM_NEWS, BodyWriter().U8(DONE).Raw(boast), room->Find(request.account.uid));
    }
};
FAMILY(EmoteItems)

}  // namespace Local
