/*
 * Puts the challenge's requests to the server and reads its answers. A stage, a continuation and a
 * free pass share one pair of packet types and differ by the kind number. A stage's answer is read
 * field by field into a DailyChallengeInfo, so the order of the reads is the format itself. The
 * same packet type also brings the word that time is over, which a listener passes on to EventHub.
 */
#include "social/challenge/net_scenario_daily_challenge.h"

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "social/challenge/daily_challenge_info.h"
#include "social/ranking/play_data.h"

static constexpr Exchange ChallengeExchange(int kind, Exchange::Results results = Exchange::Results::OneIsSuccess) {
    return {PacketType::CS_REQ_CHALLENGE, PacketType::SC_ANS_CHALLENGE, kind, results};
}
// CONTINUE has no rule for its result byte, so its outcome alone doesn't tell whether the stage
// may be danced again; HasContinued reads that from the rest.
static constexpr Exchange STAGE = ChallengeExchange(1, Exchange::Results::TwoIsFailure),
                          CONTINUE = ChallengeExchange(5, Exchange::Results::None), FREE_PASS = ChallengeExchange(7);
static constexpr double PATIENCE = 10;

NetScenario_DailyChallenge::NetScenario_DailyChallenge() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_CHALLENGE, this, &NetScenario_DailyChallenge::RecvPacket);
}

// Only a first byte of 2 matters to this listener. Packets that begin otherwise pass without
// effect.
void NetScenario_DailyChallenge::RecvPacket(Packet& packet) {
    constexpr int TIME_IS_OVER = 2;
    if (packet.ReadAsByte() == TIME_IS_OVER) EventHub::ChallengeTimeOver();
}

static const ItemInfo* ReadReward(Packet& packet) {
    auto type = TABLE_TYPE(packet.ReadAsByte());
    int item = packet.ReadAsInt32();
    // This byte isn't used but has to be read, or the second reward would start one byte too
    // early.
    packet.ReadAsByte();
    return ItemManager::Item()->GetItemInfo(type, item);
}

static std::shared_ptr<DailyChallengeInfo> ReadStage(Packet& packet, int stage) {
    auto info = std::make_shared<DailyChallengeInfo>();
    info->ChallengeType = packet.ReadAsInt32();
    info->GameMode = packet.ReadAsInt32();
    info->Difficulty = packet.ReadAsByte();
    packet.ReadAsByte();  // the stage, which is the one that was asked for
    info->Stage = stage;
    info->DJ = BinaryDataReader::GetDJInfo(packet.ReadAsInt32());
    info->MusicID = packet.ReadAsInt32();
    info->userUID = packet.ReadAsUInt32();
    info->Score = packet.ReadAsInt32();
    bool isClassic = info->Mode() == GAMEMODE::CHALLENGE_CLASSIC;
    info->Record = std::make_shared<PlayData>();
    // The record is kept under the individual mode that matches the challenge's. Whatever isn't
    // CHALLENGE_CLASSIC counts as bubble.
    info->Record->Mode = isClassic ? GAMEMODE::INDIVIDUAL_CLASSIC : GAMEMODE::INDIVIDUAL_BUBBLE;
    info->Record->UserUID = info->userUID;
    info->Record->ReadText(packet.ReadAsString(4096));
    // Both rewards are read before one is chosen, because the second can only be reached past the
    // first. The declarators run from left to right, which keeps the men's first.
    const ItemInfo *forMen = ReadReward(packet), *forOthers = ReadReward(packet);
    info->Reward = PlayerInfo::Inst()->m_Gender == GENDER::MALE ? forMen : forOthers;
    return info;
}

Reply NetScenario_DailyChallenge::ReqChallengeInfo(int stage,
                                                   Callback<void(std::shared_ptr<DailyChallengeInfo>)> receive) {
    // The stage number is captured because ReadStage takes it from the request and not from the
    // answer. Without a success, receive isn't called from here.
    return Ask(STAGE, uint8_t(stage)).Limit(PATIENCE).Quiet().OnSuccess(this, [stage, receive](Packet& rest) {
        receive(ReadStage(rest, stage));
    });
}

Reply NetScenario_DailyChallenge::ReqFreePass() {
    return Ask(FREE_PASS).Limit(PATIENCE).Costs();
}

Reply NetScenario_DailyChallenge::ReqContinue(bool isUseItem) {
    constexpr uint8_t WITH_MONEY = 1, WITH_ITEM = 2;
    return Ask(CONTINUE, isUseItem ? WITH_ITEM : WITH_MONEY).Limit(PATIENCE).Costs();
}

// The result comes after a byte that means nothing.
bool NetScenario_DailyChallenge::HasContinued(const Outcome& answer) {
    // The answer is const and reading moves on through a packet, so a copy is read. A rest of 0, 1
    // gives true and 0, 0 gives false; fewer than two bytes count as a refusal.
    Packet rest = answer.Rest;
    if (!answer || rest.Left() < 2) return false;
    rest.ReadAsByte();
    return rest.ReadAsByte() == 1;
}
