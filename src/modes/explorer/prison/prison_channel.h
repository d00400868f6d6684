#pragma once
#include "platform/device/date_time.h"
#include "play/net/mode_channel.h"

// Players report their grades, and what they have made of each hit time. The server keeps everybody's locks and the
// bomb's time. Times are whole seconds.
class ZodaRazoChannel : public ModeChannel {
public:
    void ReqInitialize(uint32_t maxMissionTime, const std::array<uint32_t, 4>& nextMissionsTime) const;  // Bubble
    void ReqInitialize(uint32_t nextMissionTime) const;                                                  // Classic
    void SendGrade(uint32_t nextMissionTime, MISSION_JUDGE judge);
    void ReqHitTime(uint32_t nextMissionTime, uint8_t openLocks, uint8_t isExplosion);

    void RecvScore(uint8_t subType, Packet& packet) override;

private:
    void RecvInitialize(Packet& packet);
    static DateTime ReadTime(Packet& packet);

    uint32_t m_mission = 1;  // counts grades and hit times alike
    bool m_isInitialized = false;
};
