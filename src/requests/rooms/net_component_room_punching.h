#pragma once
#include "net/request/event_component.h"

// Guessing a punching room's code. A request is prepared, then started; ResultCallback hears the answers and the news.
class NetComponent_RoomPunching : public EventComponent_Result {
public:
    enum Kind : uint8_t { OPENED = 1, INFORMATION = 3, CHALLENGE = 4 };

    NetComponent_RoomPunching();
    void RequestEventInformation(int room);
    void RequestEventChallenge(int room, const std::string& code);

private:
    void OnComponent() override;
    void RecvPunching(Packet& packet);

    const Exchange* m_prepared = nullptr;
    Packet m_packet;
};
