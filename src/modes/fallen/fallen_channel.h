#pragma once
#include "play/net/mode_channel.h"

// The plain dance of either style, where the server also says who has fallen and how well the villain danced.
class FallenChannel : public FeverChannel {
public:
    static constexpr int VILLAIN_SLOT = 99;

    void SendScore(const MissionReport& report) override;
    void RecvScore(uint8_t subType, Packet& packet) override;

private:
    bool HasFever() const;
};
