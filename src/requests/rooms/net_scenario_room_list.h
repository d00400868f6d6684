/*
 * Joins a request that turns the news of rooms on or off with the component that relays this news
 * to its own events.
 */
#pragma once
#include "net/request/event_component.h"
#include "platform/scene/component.h"

class NetComponent_NotifyRoomList;
struct RoomInfo;

// Subscribes to the news of rooms, or ends that.
class NetComponent_ReqRoomList : public EventComponent_SuccessOrFailure {
public:
    // 1 asks for the news and 2 ends it; without a call the first start asks for it.
    void Subscription(bool subscribe) { m_isSubscription = subscribe ? 1 : 2; }
    int Result = 0;

private:
    void OnComponent() override;

    uint8_t m_isSubscription = 1;
};

// The subscription together with its news.
class NetScenario_RoomList : public Component {
    COMPONENT(NetScenario_RoomList)
public:
    void OnCreate() override;
    void OnDestroy() override;
    void Subscription(bool subscribe);

    Event<void(const std::shared_ptr<RoomInfo>& room)> OnAdd;
    Event<void(int roomID, uint32_t serverNumber)> OnDelete;

private:
    // Relayed, so that listeners can attach to OnAdd and OnDelete before OnCreate has made
    // m_Notify.
    void Add(const std::shared_ptr<RoomInfo>& room) { OnAdd(room); }
    void Delete(int roomID, uint32_t serverNumber) { OnDelete(roomID, serverNumber); }

    Request<NetComponent_NotifyRoomList> m_Notify;
    Request<NetComponent_ReqRoomList> m_Room;
};
