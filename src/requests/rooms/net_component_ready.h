#pragma once
#include "net/request/event_component.h"

// Getting ready and starting. It raises EventHub::Ready, Go and GameStart.
class NetComponent_Ready : public EventComponent_OneWay {
public:
    NetComponent_Ready();

    void Ready(bool isReady);
    void Go();  // once, until it is refused or reset. Silence counts as a refusal.
    void Reset() { m_isStart = false; }

private:
    void RecvReady(Packet& packet);
    void RecvGo(Packet& packet);
    void RecvStart(Packet& packet);
    void NotStarted();

    bool m_isStart = false;
    Reply m_go;
};
