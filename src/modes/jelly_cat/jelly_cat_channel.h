#pragma once
#include "play/net/mode_channel.h"

struct JellyCatStanding;

// Players only report how well they have danced. All else is the server's, and goes to the hub as records.
class JellyCatChannel : public ModeChannel {
public:
    void SendScore(const MissionReport& report) override;
    void RecvScore(uint8_t subType, Packet& packet) override;
    uint8_t CrazyReport() const override { return CRAZY; }

private:
    enum JELLY_PACKET : uint8_t { INIT = 1, MISSION, BULLET, CRAZY };
    static void RecvStanding(Packet& packet, std::shared_ptr<JellyCatStanding> standing, bool isInit);
    static void RecvFire(Packet& packet);
};
