#pragma once
#include "net/request/event_component.h"

// Asks how many whale coins the player has collected today. Nothing depends on it: without an answer there is no count.
class WhaleCoinInven : public EventComponent {
public:
    static constexpr int DAILY_MAX_WHALECOIN_COUNT = 10;

    Reply RequestWhaleCoinInven();
    // What the waiting room tells of a game that brought so many. Empty when there is nothing to tell.
    std::string whaleResultMsg(int gained) const;

private:
    void Read(Packet& rest);

    std::optional<int> m_today;
};
