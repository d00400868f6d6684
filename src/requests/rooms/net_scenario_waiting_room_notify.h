#pragma once
#include "net/request/event_component.h"
#include "platform/scene/component.h"

class NetComponent_WaitingRoomNotify;

// Turns the sending events of the EventHub into the room's notices, for as long as the room's scene has it.
class NetScenario_WaitingRoomNotify : public Component {
    COMPONENT(NetScenario_WaitingRoomNotify)
public:
    void OnCreate() override;
    void OnDestroy() override;

    void RequestRankingRoomTime();
    void ReqRefreshRoomData();
    // Those who have asked for that time while nobody could tell it; each is handed out once.
    std::vector<uint32_t> GetRequestRankingRoomTimeUserList();

private:
    void StockRequest(uint32_t uid);
    void AnswerStrength();

    Request<NetComponent_WaitingRoomNotify> m_net;
    std::vector<uint32_t> m_requestRankingRoomTimeUserList;
};
