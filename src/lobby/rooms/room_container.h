#pragma once
#include "platform/scene/component.h"

class Room;
struct RoomInfo;

// A row of the room list: two tiles, or the menus that take their places.
class RoomContainer : public Component {
    COMPONENT(RoomContainer)
public:
    using Info = std::shared_ptr<RoomInfo>;

    void OnCreate() override;
    void SetInfo(const Info& first, const Info& second);  // the second may be none
    void SetOff() { SetInfo(nullptr, nullptr); }

private:
    Ref<SceneObject> Place(const Info& entry, bool isRight);

    std::vector<Ref<Room>> m_Room;
    std::array<Ref<SceneObject>, 2> m_menus;
};
