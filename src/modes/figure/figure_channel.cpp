/*
 * Sends the raw score of each mission, adds up a spectator's own weighted score locally, and turns
 * score notices into events.
 */
#include "modes/figure/figure_channel.h"

#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "modes/figure/figure_classic_manager.h"
#include "platform/scene/scene.h"

void FigureChannel::SendScore(const MissionReport& report) {
    constexpr uint8_t SCORE = 1;
    Send(SCORE, report.mission, uint8_t(report.judge), report.score);
}

void FigureChannel::ObserveScore(const MissionReport& report) {
    Ref<Figure_ClassicManager> loop = Scene::FindFirst<Figure_ClassicManager>();
    if (!loop) return;
    // A score of 500 at a weight of 2 adds 1000 to the running total.
    m_ObserverScore += report.score * uint32_t(loop->GetScoreMag(report.mission));
    EventHub::SendScore_Observer(report.mission, m_ObserverScore, report.judge, 0, 0);
    PlayerInfo::Inst()->ObserverScore = m_ObserverScore;
}

void FigureChannel::RecvScore(uint8_t, Packet& packet) {
    constexpr int NOTICE_BYTES = 10;
    // A shorter packet is dropped whole, before anything is read.
    if (packet.Left() < NOTICE_BYTES) return;
    int slot = packet.ReadAsByte();
    uint32_t mission = packet.ReadAsUInt32();
    // Read in a statement of its own because it precedes the score in the packet, and the order in
    // which arguments are evaluated is not fixed.
    MISSION_JUDGE judge = ReadJudge(packet);
    EventHub::RecvScore(mission, packet.ReadAsUInt32(), slot, judge, 0, 0);
}
