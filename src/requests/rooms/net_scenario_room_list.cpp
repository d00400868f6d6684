/*
 * Asks the server to start or end the news of rooms and passes that news on. OnCreate makes both
 * requests and attaches to the news before a subscription can be sent. After OnDestroy,
 * Subscription does nothing.
 */
#include "requests/rooms/net_scenario_room_list.h"

#include "core/waiting/long_wait.h"
#include "platform/scene/log.h"
#include "requests/rooms/net_component_notify_room_list.h"

// The result comes second, after a byte that says nothing.
static constexpr Exchange ROOM_LIST{PacketType::CS_REQ_ROOMLIST, PacketType::SC_ANS_ROOMLIST, Exchange::NO_KIND,
                                    Exchange::Results::None};

void NetComponent_ReqRoomList::OnComponent() {
    Ask(ROOM_LIST, m_isSubscription).Limit(LONGEST_ANSWER).Quiet().Then(this, [this](Outcome& outcome) {
        outcome.Rest.ReadAsByte();
        // Without an answer there is no byte to read, so Result takes the outcome's own code; only
        // 1 is success.
        Result = outcome ? outcome.Rest.ReadAsByte() : outcome.Result;
        if (Result == 1) return Success();
        Log::Info("The room list's subscription has failed with {}", Result);
        Failure();
    });
}

REFLECT(NetScenario_RoomList, Component)

void NetScenario_RoomList::OnCreate() {
    m_Notify = MakeRequest<NetComponent_NotifyRoomList>();
    m_Notify->OnAdd.Add(this, &NetScenario_RoomList::Add);
    m_Notify->OnDelete.Add(this, &NetScenario_RoomList::Delete);
    m_Room = MakeRequest<NetComponent_ReqRoomList>();
}

void NetScenario_RoomList::OnDestroy() {
    m_Notify.reset();
    m_Room.reset();
}

void NetScenario_RoomList::Subscription(bool subscribe) {
    if (!m_Room) return;
    // The choice must be set before OnEvent, which starts the request.
    m_Room->Subscription(subscribe);
    m_Room->OnEvent();
}
