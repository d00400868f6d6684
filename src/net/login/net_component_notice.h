#pragma once
#include "net/request/event_component.h"

// What the servers tell everyone at any time. These hear from their making on.
class NetComponent_Notice : public EventComponent_OneWay {
public:
    NetComponent_Notice();

private:
    void RecvNotice(Packet& packet);
    void RecvIQTower(Packet& packet);  // another player's record in the tower
};

class NetComponent_LevelUp : public EventComponent_OneWay {
public:
    NetComponent_LevelUp();

private:
    void RecvLevelUp(Packet& packet);
};
