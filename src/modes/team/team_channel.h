#pragma once
#include "modes/team/judged_player.h"
#include "play/net/mode_channel.h"

// A team song in rounds. Clients report what they have gained, and the server judges each mission for all at once.
class TeamChannel : public ModeChannel {
protected:
    using Players = std::vector<JudgedPlayer>;

    // Scores, rounds and Crazy hits of both teams.
    static constexpr size_t CLASSIC_TOTALS = 4, BUBBLE_TOTALS = 6;

    // The state of the round, the teams' totals, and the players.
    void RecvJudgement(Packet& packet, size_t totals);
    virtual void ReadMoreRows(Packet& packet, Players& players) {}
    virtual void OnJudged(const Players& players) {}  // before the hub hears it
    virtual void EndJudgement(bool isRoundOver);      // after that; tells it of the round
};

// In the Classic style the server's judgements number the missions: a round's end leaves some out.
class TeamClassicChannel : public TeamChannel {
public:
    void SendScore(const MissionReport& report) override;
    void RecvScore(uint8_t subType, Packet& packet) override;

protected:
    void OnJudged(const Players& players) override;
    uint32_t m_mission = 1;  // to report next
};

class TeamBubbleChannel : public TeamChannel {
public:
    void RecvScore(uint8_t subType, Packet& packet) override;
};
