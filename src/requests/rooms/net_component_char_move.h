#pragma once
#include "net/request/event_component.h"

// Where avatars walk. Heights don't travel.
class NetComponent_CharMove : public EventComponent {
public:
    enum Kind { MOVE = 1, PLACE = 2, EVERYBODY = 3 };

    NetComponent_CharMove();

    void SetMove(int kind, glm::vec3 position, glm::vec3 direction);  // as of now, by the server's clock
    void SetStop(int kind, glm::vec3 position, glm::vec3 direction);
    void ReLoad(glm::vec3 position, glm::vec3 direction) { SetStop(PLACE, position, direction); }

    Event<void(int kind, uint32_t uid, glm::vec3 position, glm::vec3 direction, int64_t tick)> OnCharMove;

private:
    void RecvMove(Packet& packet);
    void ReadMove(int kind, Packet& packet);
};
