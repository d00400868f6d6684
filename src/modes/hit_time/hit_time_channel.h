#pragma once
#include "avatar/model/player_info.h"
#include "play/net/mode_channel.h"

// A mode with hit times tells how full each player's gauge was.
class HitTimeChannel : public ModeChannel {
public:
    void ReqHitTime(float rate) const {
        constexpr uint8_t HIT_TIME = 2;
        if (!PlayerInfo::Inst()->IsObserver()) Send(HIT_TIME, uint8_t(std::clamp(rate, 0.f, 1.f) * 100));
    }
};
