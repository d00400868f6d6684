#pragma once
#include "platform/scene/component.h"
#include "social/pet_types.h"

namespace PetUtillity {

// The clip of a motion; one of so many for STAND, and none for NONE.
std::string ConvertAniName(PetAnimation ani, int standCount);

}  // namespace PetUtillity

// Stands on pets, so that touches find them.
class PetRoomData : public Component {
    COMPONENT(PetRoomData)
public:
    void OnStart() override;
};
