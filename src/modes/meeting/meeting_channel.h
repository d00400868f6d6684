#pragma once
#include "play/net/mode_channel.h"

// The server names the roles, and tells everybody who proposes to whom and who votes for whom.
class MeetingChannel : public ModeChannel {
public:
    void ProposeTo(uint32_t uid) { m_partnerUID = uid; }  // with the next report; 0 for nobody
    void SendScore(const MissionReport& report) override;
    void VoteMeetingPartner(uint32_t uid) const;
    void RecvScore(uint8_t subType, Packet& packet) override;

private:
    static constexpr uint8_t ROLES = 1, SCORE = 2, VOTE = 3;

    static void RecvMeetingInit(Packet& packet);
    static void RecvMeetingScore(Packet& packet);
    static void RecvPartner(Packet& packet);

    uint32_t m_partnerUID = 0;
};
