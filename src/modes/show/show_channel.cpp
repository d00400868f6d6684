/*
 * Turns the packets of a show into events for the board, the crowd and the scores. PutBeats
 * handles newly laid beats and ReadOutcome the result of a mission, which each style then tells in
 * its own order. m_PreBeat lives on between packets: a winner is told what lay on the board
 * before, so an outcome may overwrite it only after TellWinner.
 */
#include "modes/show/show_channel.h"

#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "events/event_hub.h"
#include "room/room_types.h"

void ShowChannel::ReqSMTB_FirstBeat() const {
    Send(BEATS);
}

void ShowChannel::SendScore(const MissionReport& report) {
    Send(OUTCOME, report.mission, report.score, uint8_t(report.judge), report.combo);
}

// ---- Reading

void ShowChannel::PutBeats(Packet& packet, bool showsSecond) {
    constexpr int BYTES = 8;
    if (packet.Left() < BYTES) return;
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_SMTB_Roll);
    m_PreBeat = packet.ReadAsInt32();
    int second = packet.ReadAsInt32();
    // The first number is kept for the next winner, even where the second is the one shown.
    EventHub::RecvTotalBeat_SMTB(showsSecond ? second : m_PreBeat);
}

std::optional<ShowChannel::Outcome> ShowChannel::ReadOutcome(Packet& packet, bool hasCrazy) {
    // The fixed part is 4 + 4 + 1 + 6 * 4 = 33 bytes, and three counts add 12. A shorter packet is
    // dropped before anything is read from it.
    constexpr int BYTES = 33, CRAZY_BYTES = 12;
    if (packet.Left() < BYTES + (hasCrazy ? CRAZY_BYTES : 0)) return std::nullopt;
    Outcome outcome;
    outcome.totalBeat = packet.ReadAsInt32();
    outcome.beat = packet.ReadAsInt32();
    outcome.winTeam = packet.ReadAsByte();
    for (int& value : outcome.teams) value = packet.ReadAsInt32();
    if (hasCrazy)
        for (int& count : outcome.crazy) count = packet.ReadAsInt32();
    outcome.players = JudgedPlayer::ReadAll(packet, JudgedPlayer::Tells::Judged);
    return outcome;
}

// ---- Telling

void ShowChannel::TellWinner(const Outcome& outcome) const {
    auto team = TEAM(outcome.winTeam);
    // The value comes straight from the packet, so one beyond the last team is ignored.
    if (team > TEAM::TEAM_C) return;
    // A draw tells what stays on the board, a win what the team has taken: if 30 beats lay there,
    // the winner is told 30, not the new total.
    EventHub::RecvWinTeam_SMTB(team, team == TEAM::NONE ? outcome.beat : m_PreBeat);
}

void ShowChannel::TellTeams(const Outcome& outcome) {
    // The array is spread into six arguments, so its order has to match the event's.
    std::apply([](auto... values) { EventHub::RecvScoreBoardData_SMTB(values...); }, outcome.teams);
}

// ---- The styles: each tells it in its own order

void ShowClassicChannel::RecvScore(uint8_t subType, Packet& packet) {
    // In this style a packet of any other sub type is read as an outcome.
    if (subType == BEATS) return PutBeats(packet, false);
    std::optional<Outcome> outcome = ReadOutcome(packet, false);
    if (!outcome) return;
    // Mission 1 of a report becomes 0 for the listeners.
    for (JudgedPlayer& player : outcome->players) --player.mission;  // reports count from 1
    TellWinner(*outcome);
    TellTeams(*outcome);
    EventHub::RecvPersonalScore_SMTB(outcome->players);
    EventHub::RecvTotalBeat_SMTB(outcome->totalBeat);
    m_PreBeat = outcome->totalBeat;
}

void ShowBubbleChannel::RecvScore(uint8_t subType, Packet& packet) {
    if (subType == BEATS) return PutBeats(packet, true);
    if (subType == CRAZY && packet.Left() > 0) return RecvCrazy(packet);
    if (subType != OUTCOME) return;
    std::optional<Outcome> outcome = ReadOutcome(packet, true);
    if (!outcome) return;
    // The board hears the new total first here. TellWinner still finds the old one, as m_PreBeat
    // changes only at the end.
    EventHub::RecvTotalBeat_SMTB(outcome->totalBeat);
    TellTeams(*outcome);
    EventHub::RecvCrazyCount_SMTB(TEAM(outcome->winTeam), outcome->crazy[0], outcome->crazy[1], outcome->crazy[2]);
    EventHub::RecvPersonalScore_SMTB(outcome->players);
    TellWinner(*outcome);
    m_PreBeat = outcome->totalBeat;
}
