#pragma once
#include "net/request/event_component.h"

// Small reports that the server gathers. The player's record holds the one in use.
class NetComponent_DataCollector : public EventComponent {
public:
    NetComponent_DataCollector();
    // Made at its first use; null without a player.
    static Ref<NetComponent_DataCollector> OfPlayer();

    void SendDeviceData(const std::string& deviceData, int latency);  // in hundredths of a second
    void SendSelectedGender(bool isMale);                             // for a meeting room
    void SendGetLuckyCoin();

private:
    void RecvData(Packet& packet);
};
