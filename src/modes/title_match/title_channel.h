#pragma once
#include "play/net/mode_channel.h"

// The server draws the title, counts the beads and the votes, and names the winner.
class TitleChannel : public ModeChannel {
public:
    void ReqTitleID() const;
    void Vote(uint32_t uid) const;  // only a player's
    void ReqVoteResult() const;
    void ObserveScore(const MissionReport& report) override;
    void RecvScore(uint8_t subType, Packet& packet) override;

protected:
    static constexpr uint8_t TITLE = 1, SCORE = 2, VOTE = 3, WINNER = 4;
    virtual bool HasFever() const = 0;

private:
    void RecvScore_Bead(Packet& packet) const;
};

class TitleClassicChannel : public TitleChannel {
public:
    void SendScore(const MissionReport& report) override;

protected:
    bool HasFever() const override { return true; }
};

class TitleBubbleChannel : public TitleChannel {
public:
    void SendScore(const MissionReport& report) override;

protected:
    bool HasFever() const override { return false; }
};
