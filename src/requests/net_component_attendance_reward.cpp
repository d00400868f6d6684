#include "requests/net_component_attendance_reward.h"

#include "avatar/model/player_info.h"
#include "core/texts/text_enum.h"
#include "core/time/time_manager.h"
#include "data/inventory/item_manager.h"
#include "platform/device/settings.h"

static void RefetchWallet() {
    ItemManager::UpdateUserInfo(USERINFO_TYPE::CASH_INFO, true, GAMEMODE::NONE);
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
    using Self = NetComponent_AttendanceReward;
    Exchange exchange{PacketType::CS_REQ_EVENT_ATTENDANCE, PacketType::SC_ANS_EVENT_ATTENDANCE, m_Type};
    if (m_Type == Info) {
        exchange.results = Exchange::Results::None;
        Ask(exchange).Spinner().OnSuccess(this, &Self::RecvInfo);
    } else if (m_Type == UseStamp) {
        Ask(exchange, uint32_t(m_UseStamp))
            .Spinner()
            .Says({{1, TextEnum::Attendance_Stamp03}})
            .Otherwise(TextEnum::Attendance_Stamp04)
            .OnSuccess(this, RefetchWallet);
    } else {
        Reply reply = Ask(exchange, uint8_t(m_Day)).Spinner().Otherwise(TextEnum::Attendance_Error01);
        if (m_Type == CheckIn) reply.Then(this, &Self::RecvCheckIn);
        if (m_Type == LateCheckIn) reply.OnSuccess(this, &Self::RecvLateCheckIn);
    }
}

void NetComponent_AttendanceReward::RecvInfo(Packet& packet) {
    std::array<bool, 7> days{};  // the message begins with Monday
    for (size_t i = 1; i <= days.size(); ++i) days[i % days.size()] = packet.ReadAsByte() == 1;
    // pending: AttendanceRewardUI.SetInfo (days)
}

void NetComponent_AttendanceReward::RecvCheckIn(Outcome& outcome) {
    // pending: AttendanceRewardUI.SuccessAttendance (m_Day, after a success)
    if (outcome.IsAnswered()) RefetchWallet();
}

void NetComponent_AttendanceReward::RecvLateCheckIn() {
    // pending: AttendanceRewardUI.SuccessAttendance (m_Day)
    RefetchWallet();
    Settings::SetInt(std::to_string(PlayerInfo::Inst()->m_UID) + "AttendanceDay", TimeManager::GetDay());
}
