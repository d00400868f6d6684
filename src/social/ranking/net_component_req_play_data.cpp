/*
 * Asks for one play record and fills the caller's PlayData in place. The shared pointer is held by
 * the answer's handler, so the record lives until the answer is read.
 */
#include "social/ranking/net_component_req_play_data.h"

#include "social/ranking/play_data.h"

static constexpr int REWARDS = 3;  // the one kind of answer that is no record

// The other kinds needn't be the one that was asked for.
static void ReadPlayData(Packet& packet, PlayData& record) {
    constexpr int NONE = 2;
    packet.ReadAsByte();
    if (packet.ReadAsByte() == NONE) return;
    if (GAMEMODE(packet.ReadAsUInt32()) != record.Mode) return;
    record.MusicID = packet.ReadAsInt32();
    record.UserUID = packet.ReadAsUInt32();
    record.UserName = packet.ReadAsString(60);
    record.Time = packet.ReadAsString(60);
    record.TotalScore = packet.ReadAsUInt32();
    // Sent only with a top record. Reading it for the player's own would shift the text that
    // follows.
    if (record.IsTopRecord) record.Reward = packet.ReadAsInt32();
    record.ReadText(packet.ReadAsString(4096));
}

Reply NetComponent_ReqPlayData::Fetch(std::shared_ptr<PlayData> record) {
    constexpr double PATIENCE = 10;
    constexpr Exchange RECORD{PacketType::CS_REQ_PLAYDATA, PacketType::SC_ANS_PLAYDATA, Exchange::NO_KIND,
                              Exchange::Results::None};
    // NetComponent_ReqReward uses the same pair of packets. Its answers start with this kind and
    // are not records.
    auto isRewards = [](int, Packet& rest) { return rest.ReadAsByte() == REWARDS; };
    return Ask(RECORD, uint8_t(record->IsTopRecord ? 2 : 1), uint32_t(record->Mode), uint32_t(record->MusicID))
        .Limit(PATIENCE)
        .Ignoring({this, isRewards})
        .OnEach(this, [record](Packet& rest) { ReadPlayData(rest, *record); });
}
