/*
 * Speaks the title match's messages: requests and scores go out under a subtype, and RecvScore
 * sorts what comes in. Title, votes and winner go straight to the match in the scene, while scores
 * are announced through EventHub. The two styles differ by one fever byte, which each SendScore
 * writes or leaves out and HasFever tells the reader.
 */
#include "modes/title_match/title_channel.h"

#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "modes/title_match/hud/ingame_title_mode_manager.h"

void TitleChannel::ReqTitleID() const {
    Send(TITLE);
}

void TitleChannel::Vote(uint32_t uid) const {
    if (!PlayerInfo::Inst()->IsObserver()) Send(VOTE, uid);
}

void TitleChannel::ReqVoteResult() const {
    Send(WINNER);
}

// Where beads are counted, nobody counts combos.
void TitleChannel::ObserveScore(const MissionReport& report) {
    MissionReport withoutCombo = report;
    withoutCombo.combo = 0;
    ModeChannel::ObserveScore(withoutCombo);
}

void TitleClassicChannel::SendScore(const MissionReport& report) {
    Send(SCORE, report.mission, report.score, uint8_t(report.judge), uint8_t(report.feverCount), report.combo);
}

void TitleBubbleChannel::SendScore(const MissionReport& report) {
    Send(SCORE, report.mission, report.score, uint8_t(report.judge), report.combo);
}

void TitleChannel::RecvScore(uint8_t subType, Packet& packet) {
    constexpr int NUMBER = 4;
    if (subType == SCORE) return RecvScore_Bead(packet);
    Ref<Ingame_TitleModeManager> match = Ingame_TitleModeManager::Find();
    // A vote carries voter and target, 8 bytes; the others need 4. Shorter packets are dropped
    // unread.
    if (!match || packet.Left() < (subType == VOTE ? 2 * NUMBER : NUMBER)) return;
    uint32_t number = packet.ReadAsUInt32();
    if (subType == TITLE) match->SetTitleID(int(number));
    if (subType == VOTE) match->RecvVote(number, packet.ReadAsUInt32());
    if (subType == WINNER) match->RecvWinner(number);
}

void TitleChannel::RecvScore_Bead(Packet& packet) const {
    constexpr int BYTES = 18;
    // 18 is slot 1, mission 4, score 4, judge 1, combo 4 and beads 4; HasFever() counts as 1,
    // which makes 19 in classic.
    if (packet.Left() < BYTES + HasFever()) return;
    int slot = packet.ReadAsByte();
    uint32_t mission = packet.ReadAsUInt32(), score = packet.ReadAsUInt32();
    MISSION_JUDGE judge = ReadJudge(packet);
    int feverCount = HasFever() ? packet.ReadAsByte() : 0;
    uint32_t combo = packet.ReadAsUInt32();
    // The beads are the only read inside the call, as C++ doesn't fix the order in which arguments
    // are evaluated.
    EventHub::RecvScore_Bead(mission, score, slot, judge, feverCount, combo, packet.ReadAsUInt32());
}
