#pragma once
#include "play/net/mode_channel.h"

// One dancer of each team decides a round. The server tells their order to whoever asks, and then how each round ended.
class FighterChannel : public ModeChannel {
public:
    void ReqMode_Init() const;
    void SendScore(const MissionReport& report) override;
    void RecvScore(uint8_t subType, Packet& packet) override;

private:
    void RecvInitDanceFighter(Packet& packet);
    void RecvRound(Packet& packet);
};

// The style shows the grades of both dancers and counts no Crazy hits.
bool IsClassicDuel();
