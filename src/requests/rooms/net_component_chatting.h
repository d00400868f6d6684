#pragma once
#include "net/request/event_component.h"

// The talk of the lobby or the room. Every line, the player's own too, comes as EventHub::Chat.
class NetComponent_Chatting : public EventComponent_OneWay {
public:
    static constexpr int LONGEST_LINE = 41;

    NetComponent_Chatting();
    bool InputChat(const std::string& text);  // false: the player is told why it isn't said

private:
    void RecvChat(Packet& packet);
};
