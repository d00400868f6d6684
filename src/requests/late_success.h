#pragma once
#include "net/request/event_component.h"

// For requests that cost something: tells of a success that comes after the player has been told of silence.
class LateSuccess : public EventComponent {
public:
    explicit LateSuccess(const Exchange& exchange);
    void Await(std::function<void()> tell);  // the request has ended without an answer

private:
    void Hear(Packet& packet);

    Exchange m_exchange;
    std::function<void()> m_tell;
};
