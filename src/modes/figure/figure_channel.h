#pragma once
#include "play/net/mode_channel.h"

// Each report has what the mission itself has brought; the server weighs it. What a spectator dances is weighed here.
class FigureChannel : public ModeChannel {
public:
    void SendScore(const MissionReport& report) override;
    void ObserveScore(const MissionReport& report) override;
    void RecvScore(uint8_t subType, Packet& packet) override;
};
