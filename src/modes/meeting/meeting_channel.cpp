/*
 * Turns meeting packets into events, and the player's reports and vote into packets. RecvScore
 * picks a reader by subtype; each reader drops a packet that is too short before it reads, then
 * raises its events on EventHub.
 */
#include "modes/meeting/meeting_channel.h"

#include "app/scene_manager.h"
#include "events/event_hub.h"
#include "modes/meeting/hud/meeting_mode_ui.h"

void MeetingChannel::SendScore(const MissionReport& report) {
    // m_partnerUID is not cleared by sending, so ProposeTo has to be called again, with 0 if need
    // be, before a report that proposes to nobody.
    Send(SCORE, report.mission, report.score, uint8_t(report.judge), report.combo, m_partnerUID);
}

void MeetingChannel::VoteMeetingPartner(uint32_t uid) const {
    Send(VOTE, uid);
}

void MeetingChannel::RecvScore(uint8_t subType, Packet& packet) {
    if (subType == ROLES) RecvMeetingInit(packet);
    if (subType == SCORE) RecvMeetingScore(packet);
    if (subType == VOTE) RecvPartner(packet);
}

void MeetingChannel::RecvMeetingInit(Packet& packet) {
    std::array<uint32_t, 6> roles{};
    if (packet.Left() < int(sizeof(roles))) return;
    for (uint32_t& uid : roles) uid = packet.ReadAsUInt32();
    if (Ref<MeetingMode_UI> present = MeetingMode_UI::Inst(); present && present->IsInit()) return;  // said twice
    std::apply([](auto... uids) { EventHub::RecvMeetingInit(uids...); }, roles);
    EventHub::RecvMeetingInitComplete();
}

void MeetingChannel::RecvMeetingScore(Packet& packet) {
    // Slot 1, five numbers of 4 and the judge 1 make 22.
    constexpr int BYTES = 22;
    if (packet.Left() < BYTES) return;
    // The others are in mid-song: there is no catching up with them any more. The way on is that of a lost link.
    if (SceneManager::Inst()->Loading()) EventHub::NetConnect(false);
    int slot = packet.ReadAsByte();
    // Declarators are evaluated from left to right, which keeps the reads in packet order.
    uint32_t mission = packet.ReadAsUInt32(), partnerScore = packet.ReadAsUInt32(), score = packet.ReadAsUInt32();
    MISSION_JUDGE judge = ReadJudge(packet);
    uint32_t combo = packet.ReadAsUInt32(), targetUID = packet.ReadAsUInt32();
    EventHub::RecvScore(mission, score, slot, judge, 0, combo);
    Ref<MeetingMode_UI> roles = MeetingMode_UI::Inst();
    if (targetUID == 0 || !roles) return;
    EventHub::RecvPartnerScore(targetUID, mission, partnerScore, roles->GetSlot(roles->GetTypeOf(targetUID)), judge);
}

void MeetingChannel::RecvPartner(Packet& packet) {
    constexpr int BYTES = 5;
    if (packet.Left() < BYTES) return;
    // Read ahead of the call, because the order in which arguments are evaluated is not fixed.
    int slot = packet.ReadAsByte();
    EventHub::RecvSelectPartner(slot, packet.ReadAsUInt32());
}
