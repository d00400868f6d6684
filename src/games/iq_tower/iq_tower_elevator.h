#pragma once
#include "platform/scene/scene_object.h"

class Animator;
class Label;
class Sprite;

// A floor of the tower: two doors, and a sign with its number. Two of these take turns while the camera passes them.
class IQTowerElevator : public Component {
    COMPONENT(IQTowerElevator)
public:
    void OpenDoorLeft() { Open(LeftOpen); }
    void OpenDoorRight() { Open(RightOpen); }
    void CloseDoor();  // the one that was opened last
    void SetPosition(glm::vec3 pos) { Object().SetLocalPosition(pos); }
    void SetFloor(int floor);

    static bool IsRandomFloor(int floor) { return floor % 10 == 9; }  // which asks questions of chance

private:
    enum DoorState { LeftOpen, RightOpen, Close };
    void Open(DoorState door);

    Ref<Animator> doorLeft, doorRight;
    Ref<Sprite> spFloorBackground;
    Ref<Label> labelFloor;
    DoorState state = Close;
};

// The text that follows a floor's number.
std::string FloorText(int floor);
