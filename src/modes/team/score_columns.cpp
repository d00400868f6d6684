/*
 * Reads a judgement packet into parallel columns and hands them to the hub in one event. An index
 * means the same player in every column, so ReadRow has to append one value to each. Nothing is
 * cleared: a second Read adds its rows to those of the first.
 */
#include "modes/team/score_columns.h"

#include "events/event_hub.h"
#include "net/link/packet.h"

int ScoreColumns::RowBytes(Tells tells) {
    return tells == Tells::StateAndJudged ? 15 : 14;
}

void ScoreColumns::Read(Packet& packet, Tells tells) {
    // Stops at the first row that is cut short; the slot byte is not part of RowBytes, hence > and
    // not >=.
    for (int left = packet.ReadAsByte(); left > 0 && packet.Left() > RowBytes(tells); --left)
        ReadRow(packet, packet.ReadAsByte(), tells);
}

void ScoreColumns::ReadRow(Packet& packet, uint8_t slotNum, Tells tells) {
    constexpr uint8_t STILL_IN = 1;
    slot.push_back(slotNum);
    mission.push_back(packet.ReadAsUInt32());
    score.push_back(packet.ReadAsUInt32());
    // Those who hear a grade look it up in their tables, so one that nobody knows is a miss.
    auto grade = MISSION_JUDGE(packet.ReadAsByte());
    judge.push_back(grade <= MISSION_JUDGE::ALL_CRAZY ? grade : MISSION_JUDGE::MISS);
    combo.push_back(packet.ReadAsUInt32());
    isOut.push_back(tells == Tells::StateAndJudged && packet.ReadAsByte() != STILL_IN);
    isJudged.push_back(packet.ReadAsBoolean());
}

void ScoreColumns::Raise(bool isComplete) const {
    // The slot column gives the count for all of them.
    EventHub::RecvScore_TS(isComplete, int(slot.size()), mission, score, slot, judge, combo, isOut, isJudged);
}
