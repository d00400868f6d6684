/*
 * Reports small facts to the server and logs its reply. A send method starts a packet with the
 * byte that names its kind, adds the fields of that kind and sends it at once. The reply arrives
 * separately, through the handler that the constructor registers, and changes nothing here.
 */
#include "core/tables/net_component_data_collector.h"

#include "avatar/model/player_info.h"
#include "diag/debug.h"

namespace {

enum class ReportKind : uint8_t { Device = 1, Gender = 2, LuckyCoin = 3 };

Packet MakeReport(ReportKind kind) {
    Packet packet(PacketType::CS_GIVE_DATA, true);
    packet.Write(uint8_t(kind));
    return packet;
}

}  // namespace

NetComponent_DataCollector::NetComponent_DataCollector() {
    m_PacketListner.AddPacketProc(PacketType::SC_GIVE_DATA, this, &NetComponent_DataCollector::RecvData);
}

Ref<NetComponent_DataCollector> NetComponent_DataCollector::OfPlayer() {
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    if (!player) return nullptr;
    // The player's field keeps the object, so later calls find it there and its handler is
    // registered just once per player.
    if (!player->m_DataCollector) player->m_DataCollector = MakeRequest<NetComponent_DataCollector>();
    return player->m_DataCollector.get();
}

void NetComponent_DataCollector::SendDeviceData(const std::string& deviceData, int latency) {
    constexpr int textSize = 200;
    Packet packet = MakeReport(ReportKind::Device);
    packet.Write(deviceData, textSize);
    packet.Write(int32_t(latency));
    packet.Send();
}

void NetComponent_DataCollector::SendSelectedGender(bool isMale) {
    Packet packet = MakeReport(ReportKind::Gender);
    // Male goes out as 1 and anything else as 2, so 0 is never sent.
    packet.Write(int32_t(isMale ? 1 : 2));
    packet.Send();
}

void NetComponent_DataCollector::SendGetLuckyCoin() {
    MakeReport(ReportKind::LuckyCoin).Send();
}

void NetComponent_DataCollector::RecvData(Packet& packet) {
    DEBUG::Log(fmt::format("The server has taken the report: {}", packet.ReadAsUInt08()));
}
