#pragma once
#include "net/request/event_component.h"

// The seed that a game's players share. The master draws it, and the server sends it to all, the master too.
class NetComponent_ReqDanceSeed : public EventComponent_OneWay {
public:
    NetComponent_ReqDanceSeed();
    void SendSeed(int seed);

    void Take(Callback<void(int seed)> take);  // in place of the shared generator

    bool m_isSeed = false;  // it has come

private:
    void RecvSeed(Packet& packet);
    void HandOver();

    Callback<void(int seed)> m_take;
    int m_seed = 0;
};
