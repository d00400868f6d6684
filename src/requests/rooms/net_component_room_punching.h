#pragma once
#include "net/request/event_component.h"

// Guessing a punching room's code. A request is prepared, then started; ResultCallback hears the answers and the news.
class NetComponent_RoomPunching : public EventComponent_Result {
public:
    enum Kind : uint8_t { OPENED = 1, INFORMATION = 3, CHALLENGE = 4 };

    NetComponent_RoomPunching();
    void RequestEventInformation(int room);
    void RequestEventChallenge(int room, const std::string& code);

    // What the wrong guesses have earned, newest first. It is paid for, and outlasts the window.
    struct Hints {
        std::string event;  // another one in the same room has another code
        std::string text;
    };
    std::map<int, Hints> HintsOf;  // by room number

private:
    void OnComponent() override;
    void RecvPunching(Packet& packet);

    const Exchange* m_prepared = nullptr;
    Packet m_packet;
};
