#include "social/ranking/net_component_req_play_data.h"

#include "social/ranking/play_data.h"

static void ReadPlayData(Packet& packet, PlayData& record) {
    if (GAMEMODE(packet.ReadAsUInt32()) != record.Mode) return;
    PlayData read = record;  // so that a message that is cut short leaves nothing behind
    read.MusicID = packet.ReadAsInt32();
    read.UserUID = packet.ReadAsUInt32();
    read.UserName = packet.ReadAsString(60);
    read.Time = packet.ReadAsString(60);
    read.TotalScore = packet.ReadAsUInt32();
    if (read.IsTopRecord) read.Reward = packet.ReadAsInt32();
    read.ReadText(packet.ReadAsString(4096));
    record = std::move(read);
}

Reply NetComponent_ReqPlayData::Fetch(std::shared_ptr<PlayData> record) {
    constexpr double PATIENCE = 10;
    Exchange exchange{PacketType::CS_REQ_PLAYDATA, PacketType::SC_ANS_PLAYDATA, record->IsTopRecord ? 2 : 1,
                      Exchange::Results::TwoIsFailure};
    return Ask(exchange, uint32_t(record->Mode), uint32_t(record->MusicID))
        .Limit(PATIENCE)
        .OnEach(this, [record](Packet& rest) { ReadPlayData(rest, *record); });
}
