#include "modes/bomb/bomb_channel.h"

#include "events/event_hub.h"
#include "modes/team/score_columns.h"
#include "room/room_types.h"

void BombChannel::ReqInit() const {
    Send(INIT);
}

void BombChannel::SendScore(const MissionReport& report) {
    Send(JUDGEMENT, report.mission, report.score, uint8_t(report.judge), report.combo);
}

void BombChannel::RecvScore(uint8_t subType, Packet& packet) {
    if (subType == INIT) RecvInit(packet);
    if (subType == JUDGEMENT) RecvJudgement(packet);
}

void BombChannel::RecvInit(Packet& packet) {
    constexpr int TEAM_BYTES = 29;
    if (packet.Left() < 2) return;
    auto bombTeam = TEAM(packet.ReadAsByte());
    std::vector<TEAM> teams;
    std::array<std::vector<uint32_t>, 7> columns;  // life, three players, and the matches won, drawn and lost
    for (int left = packet.ReadAsByte(); left > 0 && packet.Left() >= TEAM_BYTES; --left) {
        teams.push_back(TEAM(packet.ReadAsByte()));
        for (std::vector<uint32_t>& column : columns) column.push_back(packet.ReadAsUInt32());
    }
    std::apply([&](const auto&... column) { EventHub::RecvInit_Bomb(bombTeam, teams, column...); }, columns);
}

void BombChannel::RecvJudgement(Packet& packet) {
    constexpr int BYTES_BEFORE_ROWS = 22;
    if (packet.Left() < BYTES_BEFORE_ROWS) return;
    struct Holder {
        uint32_t uid;
        TEAM team;
        uint8_t level;
    };
    auto readHolder = [&packet] {
        uint32_t uid = packet.ReadAsUInt32();
        auto team = TEAM(packet.ReadAsByte());
        return Holder{uid, team, packet.ReadAsByte()};
    };
    uint8_t result = packet.ReadAsByte();
    Holder now = readHolder(), next = readHolder();
    uint32_t redLife = packet.ReadAsUInt32(), blueLife = packet.ReadAsUInt32();
    ScoreColumns rows;
    rows.Read(packet, ScoreColumns::Tells::Judged);

    if (redLife == blueLife)
        EventHub::WinnerTeamSameLife();
    else
        EventHub::WinnerTeam(redLife > blueLife ? TEAM::TEAM_A : TEAM::TEAM_B);
    rows.Raise(true);
    EventHub::RecvScoreBoardData_Bomb(result, now.uid, now.team, now.level, next.uid, next.team, next.level, redLife,
                                      blueLife);
    EventHub::RecvPersonalScore_Bomb(rows.slot, rows.mission, rows.score, rows.judge, rows.combo, rows.isJudged);
    EventHub::RecvBombActiveOn(next.uid, next.level);
}

void BombChannel::RecvResult(Packet& packet) {
    if (packet.Left() < 1) return;
    EventHub::WinnerTeam(TEAM(packet.ReadAsByte()));
    ModeChannel::RecvResult(packet);
}
