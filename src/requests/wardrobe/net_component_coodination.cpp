/*
 * Loads, saves and deletes looks by slot number, with one Exchange for loading and one for saving.
 * A look travels as a counted text made by CostumeConverter, and ReadLook takes such a text out of
 * the answer to Request.
 */
#include "requests/wardrobe/net_component_coodination.h"

#include "core/rules/custom_function_looks.h"

static constexpr Exchange LOAD_LOOK{PacketType::CS_REQ_CODY, PacketType::SC_ANS_CODY, 1,
                                    Exchange::Results::TwoIsFailure};
static constexpr Exchange SAVE_LOOK{PacketType::CS_REQ_CODY, PacketType::SC_ANS_CODY, 2,
                                    Exchange::Results::TwoIsFailure};

Reply NetComponent_Coodination::Request(int slot) {
    return Ask(LOAD_LOOK, uint8_t(slot));
}

std::optional<std::string> NetComponent_Coodination::ReadLook(Packet& rest, int slot) {
    // An answer for another slot is given up after its first byte, so the packet's text stays
    // unread.
    if (rest.ReadAsByte() != slot) return std::nullopt;
    return rest.ReadAsString(rest.ReadAsUInt16() * 2);
}

Reply NetComponent_Coodination::Save(const FigureChar& look, const FigureChar_Slot& slots, int slot) {
    return Ask(SAVE_LOOK, uint8_t(slot), CountedText{CustomFunction::CostumeConverter(look, &slots)});
}

// Deleting is saving an empty text into the slot, so it gets the same kind of answer as Save.
Reply NetComponent_Coodination::Delete(int slot) {
    return Ask(SAVE_LOOK, uint8_t(slot), CountedText{""});
}
