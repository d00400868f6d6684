/*
 * Lets distant code send a room's notices by raising EventHub events. OnCreate makes the request
 * object and binds the sending events straight to it, so those calls never pass through this
 * component. It must have run before the two forwarding methods, which use m_net unchecked.
 * Requests for the ranking time are instead collected here until somebody takes the list.
 */
#include "requests/rooms/net_scenario_waiting_room_notify.h"

#include "events/event_hub.h"
#include "net/session/ping_rendering.h"
#include "platform/scene/scene.h"
#include "requests/rooms/net_component_waiting_room_notify.h"

REFLECT(NetScenario_WaitingRoomNotify, Component)

// The handlers end with their owners.
void NetScenario_WaitingRoomNotify::OnCreate() {
    using Net = NetComponent_WaitingRoomNotify;
    m_net = MakeRequest<Net>();
    EventHub::OnSendNetStrength.Add(m_net.get(), &Net::SendStrength);
    EventHub::OnRoomReqNetStrength.Add(m_net.get(), &Net::ReqStrength);
    EventHub::OnSendChangeTitle.Add(m_net.get(), &Net::SendChangeTitle);
    EventHub::OnSendWaitingRoomMessage.Add(m_net.get(), &Net::SendWaitingRoomMessage);
    EventHub::OnSendRankingRoomTime.Add(m_net.get(), &Net::SendRankingRoomTime);
    EventHub::OnRoomAnsNetStrength.Add(this, &NetScenario_WaitingRoomNotify::AnswerStrength);
    EventHub::OnStockRequestRankingRoomTime.Add(this, &NetScenario_WaitingRoomNotify::StockRequest);
}

void NetScenario_WaitingRoomNotify::OnDestroy() {
    // The forwarding methods must not be called after this, since they dereference m_net.
    m_net.reset();
}

void NetScenario_WaitingRoomNotify::RequestRankingRoomTime() {
    m_net->RequestRankingRoomTime();
}

void NetScenario_WaitingRoomNotify::ReqRefreshRoomData() {
    m_net->ReqRefreshRoomData();
}

std::vector<uint32_t> NetScenario_WaitingRoomNotify::GetRequestRankingRoomTimeUserList() {
    // The exchange hands over the list and leaves an empty one behind, so a user who asks again
    // later is listed again.
    return std::exchange(m_requestRankingRoomTimeUserList, {});
}

void NetScenario_WaitingRoomNotify::StockRequest(uint32_t uid) {
    // A user who asks twice before the list is taken stands in it once.
    if (!std::ranges::count(m_requestRankingRoomTimeUserList, uid)) m_requestRankingRoomTimeUserList.push_back(uid);
}

void NetScenario_WaitingRoomNotify::AnswerStrength() {
    if (Ref<PingRendering> badge = Scene::FindFirst<PingRendering>()) badge->SendPing();
}
