/*
 * Translates between the play's reports and the packets of a game mode. Scores go out behind a
 * header of mode and sub type, and notices are read field by field and passed on to EventHub, or
 * to the ResultKeeper for a result. The order and width of the reads and writes are the format
 * itself, so they can't be rearranged on one side alone. FeverChannel differs by a fever count in
 * its scores.
 */
#include "play/net/mode_channel.h"

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_modes.h"
#include "events/event_hub.h"
#include "play/net/prize_fields.h"
#include "play/result/result_keeper.h"

namespace {
constexpr uint8_t PLAIN_SCORE = 1;
constexpr uint8_t NO_PLAIN_NOTICE = 2;  // only modes with messages of their own hear it
constexpr int SCORE_NOTICE_BYTES = 14;  // without the fever
}  // namespace

// ---- Scores

Packet ModeChannel::Frame(uint8_t subType) const {
    Packet packet(PacketType::CS_REQ_GAMEMODE, true);
    // The casts fix the widths: two bytes for the mode, one for the sub type.
    packet.Write(uint16_t(m_gameMode));
    packet.Write(subType);
    return packet;
}

void ModeChannel::SendScore(const MissionReport& report) {
    Send(PLAIN_SCORE, report.mission, report.score, uint8_t(report.judge), report.combo);
}

void FeverChannel::SendScore(const MissionReport& report) {
    // The fever count stands between judge and combo, where RecvPlayerScore reads it.
    Send(PLAIN_SCORE, report.mission, report.score, uint8_t(report.judge), uint8_t(report.feverCount), report.combo);
}

void ModeChannel::ObserveScore(const MissionReport& report) {
    bool isIndividual = CustomFunction::GetModeSendType(m_gameMode);
    // In a mode that isn't individual the scores add up here: reports of 100 and 50 are sent on as
    // 100 and 150.
    uint32_t score = isIndividual ? report.score : m_ObserverScore += report.score;
    EventHub::SendScore_Observer(report.mission, score, report.judge, report.feverCount, report.combo);
    PlayerInfo::Inst()->ObserverScore = score;
}

void ModeChannel::RecvScore(uint8_t subType, Packet& packet) {
    if (subType != NO_PLAIN_NOTICE) RecvScoreWithoutFever(packet);
}

void FeverChannel::RecvScore(uint8_t subType, Packet& packet) {
    if (subType != NO_PLAIN_NOTICE) RecvScoreWithFever(packet);
}

// Those who hear a grade look it up in their tables, so one that nobody knows is a miss.
MISSION_JUDGE ModeChannel::ReadJudge(Packet& packet) {
    auto judge = MISSION_JUDGE(packet.ReadAsByte());
    // Holds only as long as ALL_CRAZY has the highest value of the judges.
    return judge <= MISSION_JUDGE::ALL_CRAZY ? judge : MISSION_JUDGE::MISS;
}

void ModeChannel::RecvPlayerScore(Packet& packet, bool hasFever) {
    // Slot 1, mission 4, score 4, judge 1 and combo 4 make 14 bytes, and a fever count makes 15. A
    // shorter notice is dropped before anything is read.
    if (packet.Left() < SCORE_NOTICE_BYTES + hasFever) return;
    int slot = packet.ReadAsByte();
    uint32_t mission = packet.ReadAsUInt32();
    uint32_t score = packet.ReadAsUInt32();
    MISSION_JUDGE judge = ReadJudge(packet);
    int feverCount = hasFever ? packet.ReadAsByte() : 0;
    // The combo is the only read among the arguments, because C++ doesn't fix the order in which
    // arguments are evaluated.
    EventHub::RecvScore(mission, score, slot, judge, feverCount, packet.ReadAsUInt32());
}

void ModeChannel::RecvCrazy(Packet& packet) {
    EventHub::IncreaseCrazyCount(packet.ReadAsByte());
}

// ---- The result

ResultRows ModeChannel::ReadResultRows(Packet& packet) {
    ResultRows rows;
    // Ends at the announced count or when no full row is left: 6 announced with bytes for 4 gives
    // 4 rows. ResultRowBytes has to agree with what ReadResultRow takes.
    for (int left = packet.ReadAsByte(); left > 0 && packet.Left() >= ResultRowBytes(); --left)
        ReadResultRow(packet, *rows.emplace_back(std::make_shared<ResultSlot>()));
    return rows;
}

void ReadPrize(Packet& packet, ResultSlot& row) {
    row.MagicGauge = packet.ReadAsUInt32();
    row.ItemType = packet.ReadAsByte();
    row.ItemID = packet.ReadAsUInt32();
    row.ItemExpration = packet.ReadAsByte();
    uint32_t flags = packet.ReadAsUInt32();
    // Bit 0 goes to Flag[0], so a value of 5 sets Flag[0] and Flag[2].
    for (size_t bit = 0; bit < row.Flag.size(); ++bit) row.Flag[bit] = flags >> bit & 1;
}

void ModeChannel::ReadResultRow(Packet& packet, ResultSlot& row) {
    row.Slot = packet.ReadAsByte();
    row.Rank = packet.ReadAsByte();
    row.Score = packet.ReadAsUInt32();
    row.Exp = packet.ReadAsInt32();
    row.Beat = packet.ReadAsInt32();
    ReadPrize(packet, row);
}

void ModeChannel::DeliverResult(const ResultRows& rows) {
    // Without a ResultKeeper the rows are dropped.
    if (Ref<ResultKeeper> board = ResultKeeper::Find()) board->SetResult(rows);
}
