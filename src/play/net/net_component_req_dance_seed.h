#pragma once
#include "net/request/event_component.h"

// The seed that a game's players share. The master draws it, and the server sends it to all, the master too.
class NetComponent_ReqDanceSeed : public EventComponent_OneWay {
public:
    NetComponent_ReqDanceSeed();
    void SendSeed(int seed);

    bool m_isSeed = false;              // it has come
    Callback<void(int seed)> callback;  // takes it in place of the shared generator

private:
    void RecvSeed(Packet& packet);
};
