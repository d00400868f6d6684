#pragma once
#include "modes/hit_time/hit_time_channel.h"

struct ExplorerData;

// Players report their missions and how they have tapped. The server keeps the lives of all, and says after each turn
// what has become of them.
class ExplorerChannel : public HitTimeChannel {
public:
    void SendScore(const MissionReport& report) override;
    void RecvScore(uint8_t subType, Packet& packet) override;

protected:
    enum EXPLORER_PACKET : uint8_t { INIT = 1, HIT_TIME, SCORE, TURN, TURN_AFTER_HIT_TIME };
    using Roster = std::vector<std::shared_ptr<ExplorerData>>;
    static Roster ReadRoster(Packet& packet);
};

class ExplorerRuzizozChannel : public ExplorerChannel {
public:
    void RecvScore(uint8_t subType, Packet& packet) override;
};
