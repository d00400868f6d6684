#pragma once
#include "play/net/mode_channel.h"

enum class MoleTap : uint8_t;

// Players tell how they have hit the moles of a mission, and the server says what everybody has made of it so far.
class MoleChannel : public ModeChannel {
public:
    void ReqSendScoreMole(uint32_t mission, const std::vector<MoleTap>& taps) const;
    void RecvScore(uint8_t subType, Packet& packet) override;
};
