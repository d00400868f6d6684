#include "requests/net_component_attendance_reward.h"

#include "avatar/model/player_info.h"
#include "core/time/time_manager.h"
#include "data/inventory/item_manager.h"
#include "platform/device/settings.h"
#include "requests/feedback.h"

NetComponent_AttendanceReward::NetComponent_AttendanceReward() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_EVENT_ATTENDANCE, this,
                                  &NetComponent_AttendanceReward::RecvAttendance);
}

void NetComponent_AttendanceReward::SetType(int type, int day) {
    m_Type = type;
    m_Day = day;
}

void NetComponent_AttendanceReward::SetStamp(int count) {
    m_Type = UseStamp;
    m_UseStamp = count;
}

void NetComponent_AttendanceReward::OnComponent() {
    Feedback::StartSpinner();
    Packet packet(PacketType::CS_REQ_EVENT_ATTENDANCE, true);
    packet.Write(uint8_t(m_Type));
    if (m_Type == CheckIn || m_Type == LateCheckIn) packet.Write(uint8_t(m_Day));
    if (m_Type == UseStamp) packet.Write(uint32_t(m_UseStamp));
    packet.Send();
}

void NetComponent_AttendanceReward::RecvAttendance(Packet& packet) {
    int type = packet.ReadAsByte();
    if (type == Info) RecvInfo(packet);
    if (type == CheckIn) RecvCheckIn(packet.ReadAsByte() == 1);
    if (type == LateCheckIn) RecvLateCheckIn(packet.ReadAsByte() == 1);
    if (type == UseStamp) RecvUseStamp(packet.ReadAsByte() == 1);
    Feedback::EndSpinner();
}

static void RefetchWallet() {
    ItemManager::UpdateUserInfo(USERINFO_TYPE::CASH_INFO, true, GAMEMODE::NONE);
}

void NetComponent_AttendanceReward::RecvInfo(Packet& packet) {
    std::array<bool, 7> days{};  // the message begins with Monday
    for (size_t i = 1; i <= days.size(); ++i) days[i % days.size()] = packet.ReadAsByte() == 1;
    // pending: AttendanceRewardUI.SetInfo (days)
}

void NetComponent_AttendanceReward::RecvCheckIn(bool isSuccess) {
    // pending: AttendanceRewardUI.SuccessAttendance (m_Day, after a success)
    if (!isSuccess) Feedback::Message(TextEnum::Attendance_Error01);
    RefetchWallet();
}

void NetComponent_AttendanceReward::RecvLateCheckIn(bool isSuccess) {
    if (!isSuccess) return Feedback::Message(TextEnum::Attendance_Error01);
    // pending: AttendanceRewardUI.SuccessAttendance (m_Day)
    RefetchWallet();
    Settings::SetInt(std::to_string(PlayerInfo::Inst()->m_UID) + "AttendanceDay", TimeManager::GetDay());
}

void NetComponent_AttendanceReward::RecvUseStamp(bool isSuccess) {
    if (isSuccess) RefetchWallet();
    Feedback::Message(isSuccess ? TextEnum::Attendance_Stamp03 : TextEnum::Attendance_Stamp04);
}
