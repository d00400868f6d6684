/*
 * Sends three kinds of question about the collection book and passes the answers on through the
 * OnCall callbacks. All three share one pair of packet types and are told apart by the number in
 * their Exchange. Each request goes through Counted, which keeps the shared count behind
 * IsWaiting, and then attaches its own reader of the answer. The readers take the fields in the
 * order in which they lie in the packet.
 */
#include "requests/wardrobe/net_component_collection.h"

#include "core/rules/custom_function_looks.h"

static constexpr Exchange COLLECTION_STATE{PacketType::CS_REQ_COLLECTION, PacketType::SC_ANS_COLLECTION, 1,
                                           Exchange::Results::None};
static constexpr Exchange COLLECTION_REGISTER{PacketType::CS_REQ_COLLECTION, PacketType::SC_ANS_COLLECTION, 2};
static constexpr Exchange COLLECTION_LOOK{PacketType::CS_REQ_COLLECTION, PacketType::SC_ANS_COLLECTION, 3};

// Counts a request for as long as it is open. A reply that is no longer waiting is passed through
// uncounted, so the count goes up only where a matching step down is attached.
Reply NetComponent_Collection::Counted(Reply reply) {
    if (!reply.IsWaiting()) return reply;
    ++m_waiting;
    return reply.Then(this, [this] { --m_waiting; });
}

Reply NetComponent_Collection::ReqCollectionState(uint32_t uid) {
    // An entry is two 32-bit numbers, hence 8 bytes. The loop ends at the announced count or when
    // less than a whole entry is left: a count of 3 with 20 bytes gives two entries.
    return Counted(Ask(COLLECTION_STATE, uid)).OnSuccess(this, [this](Packet& rest) {
        constexpr int ENTRY_BYTES = 8;
        rest.ReadAsByte();
        uint32_t owner = rest.ReadAsUInt32();
        States states;
        for (int count = rest.ReadAsInt16(); count > 0 && rest.Left() >= ENTRY_BYTES; --count) {
            // Read into a variable first, because the order in which a call's arguments are
            // evaluated is not fixed and the two numbers could change places.
            uint32_t collection = rest.ReadAsUInt32();
            states.emplace_back(collection, rest.ReadAsUInt32());
        }
        OnCallRecvState(states, owner);
    });
}

Reply NetComponent_Collection::ReqCollectionRegister(uint32_t collUID, uint32_t collSlot, TABLE_TYPE itemType,
                                                     int invenSlot, const FigureChar& coordiInfo, bool isChangeCoordi) {
    std::string look = CustomFunction::CostumeConverter(coordiInfo, nullptr);
    return Counted(
               Ask(COLLECTION_REGISTER, collUID, uint8_t(collSlot), uint8_t(itemType), invenSlot, CountedText{look}))
        .Then(this, [this, isChangeCoordi](Outcome& outcome) {
            // Without any answer no callback is made; a refusal is reported with zeros.
            if (!outcome.IsAnswered()) return;
            if (!outcome) return OnCallChangeState(0, 0, false);
            uint32_t collection = outcome.Rest.ReadAsUInt32();
            OnCallChangeState(collection, outcome.Rest.ReadAsUInt32(), isChangeCoordi);
        });
}

Reply NetComponent_Collection::ReqCollectionCoordiInto(uint32_t uid, uint32_t collUID, uint32_t collSlot) {
    return Counted(Ask(COLLECTION_LOOK, uid, collUID, uint8_t(collSlot)))
        .OnFailure(this, [this] { OnCallCoordi(0, 0, 0, nullptr); })
        .OnSuccess(this, [this](Packet& rest) {
            // Declarators separated by commas are evaluated from left to right, so these three
            // reads keep the packet's order.
            uint32_t owner = rest.ReadAsUInt32(), collection = rest.ReadAsUInt32(), slot = rest.ReadAsByte();
            // The length counts units of two bytes: a length of 10 takes 20 bytes.
            FigureChar look = CustomFunction::GetFigure(rest.ReadAsString(rest.ReadAsUInt16() * 2));
            // The look is a local of this handler, so a listener must copy what it wants to keep
            // beyond the call.
            OnCallCoordi(owner, collection, slot, &look);
        });
}
