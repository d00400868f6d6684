#pragma once
#include "net/request/event_component.h"

// Getting ready and starting. It raises EventHub::Ready, Go and GameStart.
class NetComponent_Ready : public EventComponent_OneWay {
public:
    NetComponent_Ready();

    Reply Ready(bool isReady);  // its answer is the player's own notice: uid and state
    // Once, until it is refused or reset. No touch leads elsewhere before the start, which may use up tickets.
    void Go();
    void Reset() { m_isStart = false; }

private:
    void RecvReady(Packet& packet);
    void RecvGo(Packet& packet);
    void RecvStart(Packet& packet);
    void NotStarted();

    bool m_isStart = false;
    Reply m_go;
};
