#pragma once
#include "avatar/model/look_types.h"

// A look has one ride at most, in either of two slots.
constexpr bool IsRideSlot(ACCESSORY_TYPE slot) {
    return slot == ACCESSORY_TYPE::RIDING || slot == ACCESSORY_TYPE::DUALRIDING;
}
