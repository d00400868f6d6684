#include "social/ranking/net_component_req_play_data.h"

#include "social/ranking/play_data.h"

static void ReadPlayData(Packet& packet, PlayData& record) {
    if (GAMEMODE(packet.ReadAsUInt32()) != record.Mode) return;
    record.MusicID = packet.ReadAsInt32();
    record.UserUID = packet.ReadAsUInt32();
    record.UserName = packet.ReadAsString(60);
    record.Time = packet.ReadAsString(60);
    record.TotalScore = packet.ReadAsUInt32();
    if (record.IsTopRecord) record.Reward = packet.ReadAsInt32();
    record.ReadText(packet.ReadAsString(4096));
}

Reply NetComponent_ReqPlayData::Fetch(std::shared_ptr<PlayData> record) {
    constexpr double PATIENCE = 10;
    Exchange exchange{PacketType::CS_REQ_PLAYDATA, PacketType::SC_ANS_PLAYDATA, record->IsTopRecord ? 2 : 1,
                      Exchange::Results::TwoIsFailure};
    return Ask(exchange, uint32_t(record->Mode), uint32_t(record->MusicID))
        .Limit(PATIENCE)
        .OnEach(this, [record](Packet& rest) { ReadPlayData(rest, *record); });
}
