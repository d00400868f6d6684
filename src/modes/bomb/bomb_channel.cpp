/*
 * Turns the bomb game's packets into EventHub events and sends the own judgement to the server.
 * RecvScore() sorts incoming packets by subtype: the opening state goes out as one event, while a
 * judgement is fanned out to the score board, the hud and the dancers. The parsers keep no state
 * between packets, and a packet that is too short raises no event.
 */
#include "modes/bomb/bomb_channel.h"

#include "events/event_hub.h"
#include "modes/bomb/bomb_team_info.h"
#include "modes/team/judged_player.h"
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
    // One team's row: 1 byte of team, 4 of life, 3 x 4 of users and 3 x 4 of win, draw and lose
    // make 29.
    constexpr int TEAM_BYTES = 29;
    if (packet.Left() < 2) return;
    auto bombTeam = TEAM(packet.ReadAsByte());
    std::vector<BombTeamInfo> teams;
    // Stops at the announced count or at the first incomplete row, whichever comes first, so a cut
    // packet still yields its whole rows.
    for (int left = packet.ReadAsByte(); left > 0 && packet.Left() >= TEAM_BYTES; --left) {
        BombTeamInfo& team = teams.emplace_back();
        team.team = TEAM(packet.ReadAsByte());
        team.life = packet.ReadAsUInt32();
        for (uint32_t& uid : team.users) uid = packet.ReadAsUInt32();
        for (uint32_t* matches : {&team.win, &team.draw, &team.lose}) *matches = packet.ReadAsUInt32();
    }
    EventHub::RecvInit_Bomb(bombTeam, teams);
}

void BombChannel::RecvJudgement(Packet& packet) {
    // Result 1, two holders of 6 each and two lives of 4 each make 21, which leaves at least one
    // byte for ReadAll().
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
    std::vector<JudgedPlayer> players = JudgedPlayer::ReadAll(packet, JudgedPlayer::Tells::Judged);

    if (redLife == blueLife)
        EventHub::WinnerTeamSameLife();
    else
        EventHub::WinnerTeam(redLife > blueLife ? TEAM::TEAM_A : TEAM::TEAM_B);
    // Must go out before the score board data: in the Bubble style it may begin a dance time, and
    // BombStage::Judge() then only notes the new holder instead of moving anybody.
    EventHub::RecvScore_TS(true, players);
    EventHub::RecvScoreBoardData_Bomb(result, now.uid, now.team, now.level, next.uid, next.team, next.level, redLife,
                                      blueLife);
    EventHub::RecvPersonalScore_Bomb(players);
    EventHub::RecvBombActiveOn(next.uid, next.level);
}

// Takes the winner off the front; the base class reads on from the byte after it.
void BombChannel::RecvResult(Packet& packet) {
    if (packet.Left() < 1) return;
    EventHub::WinnerTeam(TEAM(packet.ReadAsByte()));
    ModeChannel::RecvResult(packet);
}
