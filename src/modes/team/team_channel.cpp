#include "modes/team/team_channel.h"

#include "events/event_hub.h"

static constexpr uint8_t JUDGEMENT = 1, NOT_OURS = 2, CRAZY = 3;

void TeamChannel::RecvJudgement(Packet& packet, size_t totals) {
    constexpr uint8_t ROUND_IS_OVER = 2;
    if (packet.Left() < int(2 + 4 * totals)) return;
    bool isComplete = packet.ReadAsByte() == ROUND_IS_OVER;
    std::vector<int> teams;
    while (teams.size() < totals) teams.push_back(packet.ReadAsInt32());
    ScoreColumns rows;
    rows.Read(packet, ScoreColumns::Tells::StateAndJudged);
    ReadMoreRows(packet, rows);
    OnJudged(rows);
    EventHub::RecvTeamScore_TS(isComplete, teams);
    rows.Raise(isComplete);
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

void TeamClassicChannel::OnJudged(const ScoreColumns& rows) {
    auto missing = std::ranges::find(rows.isJudged, false);
    m_mission = missing == rows.isJudged.end() ? m_mission + 1 : rows.mission[size_t(missing - rows.isJudged.begin())] + 1;
}

void TeamBubbleChannel::RecvScore(uint8_t subType, Packet& packet) {
    if (subType == JUDGEMENT) RecvJudgement(packet, BUBBLE_TOTALS);
    if (subType == CRAZY) RecvCrazy(packet);
}
