/*
 * Writes the worn inventory slots into one request and turns an answer, good or bad, into the
 * event WearChange; without an answer there is no event.
 */
#include "requests/wardrobe/net_component_item_wear.h"

#include "events/event_hub.h"

Reply NetComponent_ItemWear::SetWear(const WearSlots& slots) {
    constexpr Exchange WEAR{PacketType::CS_REQ_ITEMWEAR, PacketType::SC_ANS_ITEMWEAR};
    auto [face, hair, tunic, pants, shoes] = slots.parts;
    // The packet has the hair before the face, unlike the array. The number of accessories comes
    // last, just ahead of their slots.
    Packet request =
        WEAR.Request(slots.figure, hair, face, tunic, pants, shoes, slots.set, uint8_t(slots.accessories.size()));
    for (int slot : slots.accessories) request.Write(slot);
    return AskWith(WEAR, request).Then(this, [](Outcome& outcome) {
        if (outcome.IsAnswered()) EventHub::WearChange(outcome.IsSuccess);
    });
}
