/*
 * Carries the judgements, crazy notes and results of games against DJs, for both styles. A
 * judgement's DJ rows become players in slots from 10 on, and the DJs on fire are set aside until
 * EndJudgement announces them. At the end the DJs' own rows, kept by the NPC manager, are added to
 * the server's.
 */
#include "modes/djs/dj_channel.h"

#include "core/rules/custom_function_modes.h"
#include "events/event_hub.h"
#include "modes/dj_types.h"
#include "modes/djs/bubble_npc_manager.h"

static constexpr uint8_t DJ_JUDGEMENT = 2, DJ_CRAZY = 3;

bool DjChannel::IsBubble() const {
    return CustomFunction::IsBubbleMode(Mode());
}

void DjChannel::SendScore(const MissionReport& report) {
    // Bubble reports carry their own mission number; for Classic the channel's count is sent.
    Send(DJ_JUDGEMENT, IsBubble() ? report.mission : m_mission, report.score, uint8_t(report.judge), report.combo);
}

void DjChannel::RecvScore(uint8_t subType, Packet& packet) {
    // Classic takes every sub-type as a judgement; Bubble tells two apart and ignores others.
    if (!IsBubble()) return RecvJudgement(packet, CLASSIC_TOTALS);
    if (subType == DJ_JUDGEMENT) RecvJudgement(packet, BUBBLE_TOTALS);
    if (subType == DJ_CRAZY) RecvNPCCrazy(packet);
}

void DjChannel::ReadMoreRows(Packet& packet, Players& players) {
    constexpr auto TELLS = JudgedPlayer::Tells::StateAndJudged;
    const bool hasFocus = IsDjShow(Mode());
    // Four bytes for the DJ's number, the judged row, and one more for the focus flag in a show.
    // The loop below reads a row only if that many bytes are left, so a count that is too high
    // ends early.
    const int rowBytes = int(sizeof(uint32_t)) + JudgedPlayer::RowBytes(TELLS) + hasFocus;
    m_focused.clear();
    for (int left = packet.ReadAsByte(); left > 0 && packet.Left() >= rowBytes; --left) {
        // Capped so that the slot fits its byte: 245 + 10 is 255, while 246 would wrap round to 0.
        int dj = int(std::min<uint32_t>(packet.ReadAsUInt32(), LAST_DJ));
        players.push_back(JudgedPlayer::Read(packet, uint8_t(dj + FIRST_DJ_SLOT), TELLS));
        if (hasFocus && packet.ReadAsBoolean()) m_focused.push_back(dj);
    }
}

// Who is out of a round in the Classic style burns only in the next one.
void DjChannel::EndJudgement(bool isRoundOver) {
    if (!IsBubble()) TellFocus();
    TeamClassicChannel::EndJudgement(isRoundOver);
    if (IsBubble()) TellFocus();
}

void DjChannel::TellFocus() const {
    for (int dj : m_focused) EventHub::OnNPCMode_Forcus(dj);
}

void DjChannel::RecvNPCCrazy(Packet& packet) {
    enum Kind : uint8_t { PLAYER = 1, DJ };
    uint8_t kind = packet.ReadAsByte();
    uint32_t uid = packet.ReadAsUInt32();
    // Of any other kind, or if nobody has that number, the slot is -1.
    EventHub::IncreaseCrazyCount(kind == PLAYER || kind == DJ ? Bubble_NPC_Manager::GetSlot(uid, kind == DJ) : -1);
}

void DjChannel::DeliverResult(const ResultRows& rows) {
    // A copy, since the given rows are const. The DJs' ranks count only among themselves.
    ResultRows all = rows;
    if (Ref<Bubble_NPC_Manager> djs = Bubble_NPC_Manager::Inst())
        for (const auto& row : djs->GetNPCResultData()) all.push_back(row);
    TeamClassicChannel::DeliverResult(all);
}
