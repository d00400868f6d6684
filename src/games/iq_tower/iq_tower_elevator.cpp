/*
 * Shows the elevator's doors and its floor sign. Open notes which door it opens, so that CloseDoor
 * can close the same one; while the state is Close, CloseDoor does nothing.
 */
#include "games/iq_tower/iq_tower_elevator.h"

#include "core/texts/text_manager.h"
#include "platform/stage/animator.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(IQTowerElevator, Component, FIELDS(doorLeft, doorRight, spFloorBackground, labelFloor))

std::string FloorText(int floor) {
    constexpr int TOWER_FLOOR = 808;  // in the text table
    // Floor 12 gives 12 followed by that text, for the lobby's labels as well as the sign.
    return std::to_string(floor) + TextManager::GetText(TOWER_FLOOR);
}

void IQTowerElevator::Open(DoorState door) {
    state = door;
    (door == LeftOpen ? doorLeft : doorRight)->SetTrigger("Open");
}

void IQTowerElevator::CloseDoor() {
    if (state != Close) (state == LeftOpen ? doorLeft : doorRight)->SetTrigger("Close");
}

void IQTowerElevator::SetFloor(int floor) {
    spFloorBackground->SetSpriteName(IsRandomFloor(floor) ? "iq_stair_type2" : "iq_stair_type1");
    labelFloor->SetText("IQ " + FloorText(floor));
}
