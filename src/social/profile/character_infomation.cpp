/*
 * Reads a player's card from a packet and looks up its decorations by kind through
 * CARD_DECORATIONS.
 */
#include "social/profile/character_infomation.h"

#include "core/rules/custom_function_looks.h"
#include "requests/social/social_wire.h"

// The fields have no names in the packet, so the order of the reads is the format: moving one
// shifts all that follow. The uid isn't among them and comes from the caller.
CharacterInfomation CharacterInfomation::Read(Packet& packet, uint32_t uid) {
    constexpr int INTRODUCTION_BYTES = 200;
    CharacterInfomation card;
    card.UID = uid;
    card.Name = SocialWire::ReadName(packet);
    card.Level = packet.ReadAsInt32();
    card.Exp = packet.ReadAsInt32();
    card.Introduce = packet.ReadAsString(INTRODUCTION_BYTES);
    card.FamUID = packet.ReadAsUInt32();
    card.FamName = SocialWire::ReadName(packet);
    card.LadderRank = packet.ReadAsInt32();
    card.Char = CustomFunction::GetFigure(SocialWire::ReadCountedText(packet));
    card.CreationDate = packet.ReadAsString(60);
    card.CurrentIQ = packet.ReadAsUInt32();
    card.RecordIQ = packet.ReadAsUInt32();
    card.Skin = packet.ReadAsUInt32();
    card.Pose = packet.ReadAsUInt32();
    card.Background = packet.ReadAsUInt32();
    return card;
}

uint32_t CharacterInfomation::Decoration(COUPLE_TYPE kind) const {
    // A new kind needs only a row in CARD_DECORATIONS to be found here.
    for (const CardDecoration& decoration : CARD_DECORATIONS)
        if (decoration.kind == kind) return this->*decoration.id;
    return 0;
}
