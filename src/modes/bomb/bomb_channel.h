#pragma once
#include "play/net/mode_channel.h"

// The server says with each judgement who has the bomb, and with the result who has won.
class BombChannel : public ModeChannel {
public:
    enum Result : uint8_t { PASSED = 1, EXPLODED, SAVED };

    void ReqInit() const;  // the teams, and who begins
    void SendScore(const MissionReport& report) override;
    void RecvScore(uint8_t subType, Packet& packet) override;
    void RecvResult(Packet& packet) override;

private:
    static constexpr uint8_t INIT = 1, JUDGEMENT = 2;
    static void RecvInit(Packet& packet);
    static void RecvJudgement(Packet& packet);
};
