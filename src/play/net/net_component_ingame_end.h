#pragma once
#include "net/request/event_component.h"

// The end of a game: each player says that it is over for them, and the server ends it when all have. Next follows
// that notice.
class NetComponent_IngameEnd : public EventComponent_OneWay {
public:
    NetComponent_IngameEnd();
    void Stop();

private:
    void RecvStop(Packet& packet);
    void RecvQuit(Packet& packet);
};
