#pragma once
#include "net/request/event_component.h"

// Measures how long the server takes to answer: the mean of seven echoes, one after another, in milliseconds.
class NetComponent_Ping : public EventComponent_OneWay {
public:
    NetComponent_Ping();
    void PingCheck();

    bool m_CheckComplete = false;  // stays set once a measurement has been completed
    int ping = 0;

private:
    void Ping();
    void RecvPing(Packet& packet);

    std::vector<int> m_samples;
    double m_sendTime = 0;
};

// Reports the ping; the server answers with the time at which the game starts for everyone.
class NetComponent_Latency : public EventComponent_OneWay {
public:
    NetComponent_Latency();
    void Latency(int ping);

private:
    void RecvLatency(Packet& packet);
};
