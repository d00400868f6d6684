/*
 * Turns the packets of a boss fight into EventHub events, and packs the local player's result for
 * the server. Both directions ask HasFiller, since in one style an extra byte follows the grade.
 * Each packet is measured before it is read, and one that is too short is dropped without an
 * event.
 */
#include "modes/boss_fight/boss_fight_channel.h"

#include "core/rules/game_mode.h"
#include "events/event_hub.h"

bool BossFightChannel::HasFiller() const {
    return Mode() == GAMEMODE::MONSTER_CLASSIC;
}

void BossFightChannel::SendScore(const MissionReport& report) {
    if (HasFiller())
        Send(PLAYER_JUDGE, report.mission, report.score, uint8_t(report.judge), uint8_t(0), report.combo);
    else
        Send(PLAYER_JUDGE, report.mission, report.score, uint8_t(report.judge), report.combo);
}

// The steps lie at 25, 50, 75 and exactly 100: 99 gives 16'000, and 24 gives 0, for which
// RecvScore raises no damage event.
uint32_t BossFightChannel::DamageOf(uint8_t rate) {
    if (rate == 100) return 20'000;
    return rate > 74 ? 16'000 : rate > 49 ? 12'000 : rate > 24 ? 8'000 : 0;
}

void BossFightChannel::RecvScore(uint8_t subType, Packet& packet) {
    if (subType == INIT && packet.Left() >= 8) {
        EventHub::InitializeMonsterLife(packet.ReadAsUInt32());
        EventHub::InitializeUserLife(packet.ReadAsUInt32());
    } else if (subType == HIT_TIME && packet.Left() >= 6) {
        EventHub::MonsterLife(packet.ReadAsUInt32());
        int slot = packet.ReadAsByte();
        if (uint32_t damage = DamageOf(packet.ReadAsByte())) EventHub::DamagedMonster(slot, damage);
    } else if (subType == PLAYER_JUDGE) {
        RecvPlayerJudge(packet);
    } else if (subType == BOSS_JUDGE && packet.Left() >= 6) {
        constexpr uint8_t RAGE_IS_OVER = 2;
        packet.ReadAsUInt32();  // of no meaning
        MISSION_JUDGE judge = ReadJudge(packet);
        EventHub::MonsterJudge(judge, packet.ReadAsByte() == RAGE_IS_OVER);
    }
}

void BossFightChannel::RecvPlayerJudge(Packet& packet) const {
    // Boss life 4, slot 1, mission and score 8, grade 1, combo and lives 8: that makes 22, or 23
    // with the filler.
    if (packet.Left() < 22 + HasFiller()) return;
    uint32_t bossLife = packet.ReadAsUInt32();
    int slot = packet.ReadAsByte();
    uint32_t mission = packet.ReadAsUInt32(), score = packet.ReadAsUInt32();
    MISSION_JUDGE judge = ReadJudge(packet);
    if (HasFiller()) packet.ReadAsByte();
    uint32_t combo = packet.ReadAsUInt32(), lives = packet.ReadAsUInt32();
    EventHub::MonsterLife(bossLife);
    constexpr uint32_t MOST = std::numeric_limits<int>::max();
    // Without the limit, lives above 2'147'483'647 would not fit into the int.
    EventHub::RecvScore(mission, score, slot, judge, int(std::min(lives, MOST)), combo);  // in the fever's place
}
