#pragma once
#include "net/request/event_component.h"

// The small things that a room's clients tell each other. What they hear becomes events of the EventHub.
class NetComponent_WaitingRoomNotify : public EventComponent {
public:
    NetComponent_WaitingRoomNotify();

    void SendStrength(int slot, int strength);
    void ReqStrength();
    void SendChangeTitle(uint32_t uid, int title1, int title2, int title3);
    void SendWaitingRoomMessage(const std::string& message, const std::string& targetName);  // empty: to everybody
    void RequestRankingRoomTime();
    void SendRankingRoomTime(const std::vector<uint32_t>& uids, uint32_t time);
    void ReqRefreshRoomData();

private:
    void RecvNotify(Packet& packet);
};
