/*
 * Holds the table of a pet's written lines and reads a pet from a packet. The table drives the
 * reader as well as the message panel: its order is at once the order of the texts on the wire and
 * the numbering of the steps, so a row can't move without changing both.
 */
#include "social/pets/pet_data.h"

#include "core/texts/text_enum.h"
#include "net/link/packet.h"

const std::array<PetLine, PetLine::COUNT>& PetLine::All() {
    using enum TextEnum;
    using P = PetData;
    static const std::array<PetLine, COUNT> lines{{
        {&P::Massege_Feed, Pet_Feed_Title, 1, "feed"},
        {&P::Massege_Bathe, Pet_Bathe_Title, 1, "bathe"},
        {&P::Massege_Victory, Pet_GameWin_Title, 5, "ingame"},
        {&P::Massege_Play, Pet_Play_Title, 1, "play"},
        {&P::Massege_WaitingRoomEntry, Pet_InWaitingRoom_Title, 25, "waitroomIn"},
        {&P::Massege_Praise, Pet_Praise, 1, "praise"},
        {&P::Massege_Petster_Feeding, Pet_Petster_Feeding, 1, "petsterfeeding"},
        {&P::Massege_Petster_Patting, Pet_Petster_Patting, 1, "petsterpatting"},
        {&P::Massege_Petster_Playing, Pet_Petster_Playing, 1, "petsterplay"},
        {&P::Massege_Petster_Praise, Pet_Petster_Praise, 1, "petsterpraise"},
        {&P::Massege_Petster_Fail, Pet_Petster_Fail, 1, "petsterfail"},
    }};
    return lines;
}

// The reads follow the wire field by field, so their order and widths must stay. They add up to
// WIRE_SIZE: 8 + 4 + 60 + 8 * 4 + 4 + 60 + 11 * 200 = 2368 bytes.
PetData PetData::Read(Packet& packet) {
    constexpr int SHORT_TEXT = 60, LINE = 200;  // bytes
    PetData pet;
    pet.UID = packet.ReadAsUInt64();
    pet.AccItemID = packet.ReadAsInt32();
    pet.PetName = packet.ReadAsString(SHORT_TEXT);
    for (int PetData::*number : {&PetData::Level, &PetData::Love, &PetData::Hunger, &PetData::Clean, &PetData::BonusExp,
                                 &PetData::BonusBeat, &PetData::BonusLove, &PetData::BonusFan})
        pet.*number = packet.ReadAsInt32();
    pet.PrograssStemp = packet.ReadAsUInt32();
    pet.CreateDate = packet.ReadAsString(SHORT_TEXT);
    for (const PetLine& line : PetLine::All()) pet.*line.text = packet.ReadAsString(LINE);
    return pet;
}
