/*
 * Turns the duel's packets into records and passes these to the event hub. RecvScore chooses the
 * reader by sub type: the order of the dancers before the song, the standing after each round, or
 * the Crazy hits, which count in the Bubble style only. The readers compare the bytes left with
 * what they need, so a packet that is cut short brings fewer rows or no event at all.
 */
#include "modes/fighter/fighter_channel.h"

#include "app/scene_manager.h"
#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "modes/fighter/fighter_records.h"

static constexpr uint8_t INIT = 1, ROUND = 2, CRAZY = 3;

void FighterChannel::ReqMode_Init() const {
    Send(INIT);
}

void FighterChannel::SendScore(const MissionReport& report) {
    Send(ROUND, report.mission, report.score, uint8_t(report.judge));
}

void FighterChannel::RecvScore(uint8_t subType, Packet& packet) {
    if (subType == INIT && packet.Left() > 0) RecvInitDanceFighter(packet);
    if (subType == ROUND) RecvRound(packet);
    if (subType == CRAZY && packet.Left() > 0 && Mode() == GAMEMODE::DANCE_FIGHTER_BUBBLE) RecvCrazy(packet);
}

void FighterChannel::RecvInitDanceFighter(Packet& packet) {
    constexpr int ROW_BYTES = 3;
    std::vector<std::shared_ptr<DanceFighter_RecvUser>> users;
    // Ends at the announced count or before the first incomplete row: a count of 6 with 10 bytes
    // left gives three users.
    for (int left = packet.ReadAsByte(); left > 0 && packet.Left() >= ROW_BYTES; --left) {
        DanceFighter_RecvUser& user = *users.emplace_back(std::make_shared<DanceFighter_RecvUser>());
        user.slot = packet.ReadAsByte();
        user.team = TEAM(packet.ReadAsByte());
        user.order = packet.ReadAsByte();
    }
    // Listeners get the dancers in the order of their turns, and equal numbers stay as they were
    // sent.
    std::ranges::stable_sort(users, {}, [](const auto& user) { return user->order; });
    EventHub::RecvInit_DanceFighter(users);
}

void FighterChannel::RecvRound(Packet& packet) {
    // The 29 bytes are the mission (4), four scores (16), two UIDs (8) and the number of rows (1).
    // Bubble adds two hit counts of 4 bytes and so needs 37.
    constexpr int BYTES = 29, CRAZY_BYTES = 8, ROW_BYTES = 8;
    bool hasCrazy = Mode() == GAMEMODE::DANCE_FIGHTER_BUBBLE;
    if (packet.Left() < BYTES + (hasCrazy ? CRAZY_BYTES : 0)) return;
    auto record = std::make_shared<DanceFighter_RecvScore>();
    packet.ReadAsUInt32();  // the mission: rounds follow one another anyway
    for (int& points : record->roundScore) points = packet.ReadAsInt32();
    for (int& points : record->keynoteScore) points = packet.ReadAsInt32();
    if (hasCrazy)
        for (int& hits : record->crazyScore) hits = packet.ReadAsInt32();
    for (uint32_t& uid : record->nextPlayerUID) uid = packet.ReadAsUInt32();
    for (int left = packet.ReadAsByte(); left > 0 && packet.Left() >= ROW_BYTES; --left) {
        DanceFighter_RecvUser& user = record->user.emplace_back();
        user.slot = packet.ReadAsByte();
        user.score = packet.ReadAsUInt32();
        user.wincount = packet.ReadAsByte();
        user.judge = ReadJudge(packet);
        user.judgeCheck = packet.ReadAsBoolean();
    }
    EventHub::RecvScore_DanceFighter(record);
}

bool IsClassicDuel() {
    return GAMEMODE(SceneManager::GameMode()) == GAMEMODE::DANCE_FIGHTER_CLASSIC;
}
