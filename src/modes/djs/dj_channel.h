#pragma once
#include "modes/team/team_channel.h"

// Both styles against DJs. A judgement tells of them behind the players, by their own numbers.
class DjChannel : public TeamClassicChannel {
public:
    void SendScore(const MissionReport& report) override;
    void RecvScore(uint8_t subType, Packet& packet) override;

protected:
    void ReadMoreRows(Packet& packet, Players& players) override;
    void EndJudgement(bool isRoundOver) override;
    void DeliverResult(const ResultRows& rows) override;

private:
    bool IsBubble() const;
    void TellFocus() const;
    static void RecvNPCCrazy(Packet& packet);

    std::vector<int> m_focused;  // the DJs who are on fire since the last judgement
};
