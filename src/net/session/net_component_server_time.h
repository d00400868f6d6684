#pragma once
#include "net/request/event_component.h"

// Asks for the server's date and time. The answer comes with half the time that it took, in ticks of 100 ns, by which
// it lags behind.
class NetComponent_GetServerTime : public EventComponent {
public:
    NetComponent_GetServerTime();
    Event<void(int year, int month, int day, int hour, int minute, int second, int millisecond, int64_t revise)>
        OnServerTime;

private:
    void OnComponent() override;
    void RecvTime(Packet& packet);

    double m_Time = 0;  // of the last request, in real seconds
};
