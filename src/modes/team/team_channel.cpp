/*
 * Reads the server's judgements of team songs and passes them to the hub. RecvJudgement keeps a
 * fixed order: state, totals, player rows, OnJudged, the two score events and then EndJudgement,
 * so the scores go out before the end of the round.
 */
#include "modes/team/team_channel.h"

#include "events/event_hub.h"

static constexpr uint8_t JUDGEMENT = 1, NOT_OURS = 2, CRAZY = 3;

void TeamChannel::RecvJudgement(Packet& packet, size_t totals) {
    constexpr uint8_t ROUND_IS_OVER = 2;
    // State byte, totals and the players' count byte: 18 bytes for the 4 Classic totals, 26 for
    // the 6 of Bubble. A shorter packet is dropped unread.
    if (packet.Left() < int(2 + 4 * totals)) return;
    bool isComplete = packet.ReadAsByte() == ROUND_IS_OVER;
    std::vector<int> teams;
    while (teams.size() < totals) teams.push_back(packet.ReadAsInt32());
    Players players = JudgedPlayer::ReadAll(packet, JudgedPlayer::Tells::StateAndJudged);
    ReadMoreRows(packet, players);
    OnJudged(players);
    EventHub::RecvTeamScore_TS(isComplete, teams);
    EventHub::RecvScore_TS(isComplete, players);
    EndJudgement(isComplete);
}

void TeamChannel::EndJudgement(bool isRoundOver) {
    if (isRoundOver) EventHub::RoundComplete();
}

void TeamClassicChannel::SendScore(const MissionReport& report) {
    Send(JUDGEMENT, m_mission, report.score, uint8_t(report.judge), report.combo);
}

void TeamClassicChannel::RecvScore(uint8_t subType, Packet& packet) {
    if (subType != NOT_OURS) RecvJudgement(packet, CLASSIC_TOTALS);
}

void TeamClassicChannel::OnJudged(const Players& players) {
    auto missing = std::ranges::find(players, false, &JudgedPlayer::isJudged);
    // The first player not judged yet sets the number: one at mission 7 makes the next report 8.
    // If all are judged, the own number goes up by one.
    m_mission = (missing == players.end() ? m_mission : missing->mission) + 1;
}

void TeamBubbleChannel::RecvScore(uint8_t subType, Packet& packet) {
    if (subType == JUDGEMENT) RecvJudgement(packet, BUBBLE_TOTALS);
    if (subType == CRAZY) RecvCrazy(packet);
}
