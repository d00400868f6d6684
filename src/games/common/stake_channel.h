#pragma once
#include "play/net/mode_channel.h"

// A game for money: its result has what each player has won or lost in place of a score, and their IQ in place of a
// level.
class StakeChannel : public ModeChannel {
protected:
    int ResultRowBytes() const override { return 20; }
    void ReadResultRow(Packet& packet, ResultSlot& row) override;
    void DeliverResult(const ResultRows& rows) override;
};
