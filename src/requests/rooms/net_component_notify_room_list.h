#pragma once
#include "net/request/event_component.h"

struct RoomInfo;

// Hears of rooms that open, change and close. The own server has the number 0 here.
class NetComponent_NotifyRoomList : public EventComponent_OneWay {
public:
    NetComponent_NotifyRoomList();

    Event<void(const std::shared_ptr<RoomInfo>& room)> OnAdd;
    Event<void(int roomID, uint32_t serverNumber)> OnDelete;

private:
    void RecvRoomList(Packet& packet);
};
