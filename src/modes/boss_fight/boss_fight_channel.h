#pragma once
#include "modes/hit_time/hit_time_channel.h"

// Players report their missions and how they have tapped. The server keeps all lives, and says what has become of them.
class BossFightChannel : public HitTimeChannel {
public:
    void SendScore(const MissionReport& report) override;
    void RecvScore(uint8_t subType, Packet& packet) override;

    static uint32_t DamageOf(uint8_t rate);  // of a gauge that is so many percent full; 0 when that is too little

private:
    enum BOSS_PACKET : uint8_t { INIT = 1, HIT_TIME, PLAYER_JUDGE, BOSS_JUDGE };
    bool HasFiller() const;  // a byte of no meaning behind a grade
    void RecvPlayerJudge(Packet& packet) const;
};
