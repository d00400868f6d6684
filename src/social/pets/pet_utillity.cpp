/*
 * Turns a pet's motion into the name of the clip that plays it, and tags pet objects as they
 * start.
 */
#include "social/pets/pet_utillity.h"

#include "platform/device/chance.h"
#include "platform/scene/scene_object.h"

REFLECT(PetRoomData, Component)

std::string PetUtillity::ConvertAniName(PetAnimation ani, int standCount) {
    using enum PetAnimation;
    switch (ani) {
        case STAND:
            // Clips are numbered from 1 while the draw begins at 0, so a draw of 2 gives "Stand3".
            return fmt::format("Stand{}", Chance::Cosmetic().Int(0, standCount) + 1);
        case WALK:
            return "Walk";
        case FEED:
            return "Feed";
        case BATHE:
            return "Bathe";
        case EMOTION:
            return "Emotion";
        case EMOTION_COUPLE:
            return "Emotion_Couple";
        case FEED_BATHE_UNDER30:
            return "Under30";
        case EVOLUTION:
            return "Evolution";
        case PLAY:
            return "Play";
        case Praise:
        case Pair_Emotion1:
            return "Pair_Emotion1";
        case Pair_Emotion2:
        case Pester_Patting:
        case Pester_Playing:
        case Pester_Feeding:
        case Pester_Fail:
        case Pester_Praise:
            // These clips are named like their enumerators, so renaming one of them in
            // PetAnimation changes the clip asked for.
            return std::string(EnumName(ani));
        default:
            return {};
    }
}

void PetRoomData::OnStart() {
    Object().SetTag("Pet");
}
