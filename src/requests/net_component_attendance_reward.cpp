/*
 * Sends one attendance request, of the kind in m_Type, over a single packet pair and applies the
 * answer to the card if the scene has one. SetType or SetStamp must come before OnComponent, which
 * builds the request from the stored fields.
 */
#include "requests/net_component_attendance_reward.h"

#include "core/texts/text_enum.h"
#include "data/inventory/item_manager.h"
#include "platform/scene/scene.h"
#include "social/attendance/attendance_reward_ui.h"

static void RefetchWallet() {
    ItemManager::UpdateUserInfo(USERINFO_TYPE::CASH_INFO, true);
}

static void StampCard(int day) {
    if (Ref<AttendanceRewardUI> card = Scene::FindFirst<AttendanceRewardUI>()) card->SuccessAttendance(DayOfWeek(day));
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
        // RecvInfo takes the first byte it reads as a day, so no result may be expected ahead of
        // it.
        exchange.results = Exchange::Results::None;
        Ask(exchange).Spinner().OnSuccess(this, &Self::RecvInfo);
    } else if (m_Type == UseStamp) {
        Ask(exchange, uint32_t(m_UseStamp))
            .Costs()
            .Says({{1, TextEnum::Attendance_Stamp03}})
            .Otherwise(TextEnum::Attendance_Stamp04)
            .OnSuccess(this, RefetchWallet);
    } else {
        Reply reply =
            Ask(exchange, uint8_t(m_Day)).Holding(Busy::SpinnerAndNoTouch()).Otherwise(TextEnum::Attendance_Error01);
        // RecvCheckIn gets failures too, whereas RecvLateCheckIn runs on success alone.
        if (m_Type == CheckIn) reply.Then(this, &Self::RecvCheckIn);
        if (m_Type == LateCheckIn) reply.Costs().OnSuccess(this, &Self::RecvLateCheckIn);
    }
}

void NetComponent_AttendanceReward::RecvInfo(Packet& packet) {
    std::array<bool, 7> days{};  // the message begins with Monday
    // Indices run 1 to 6 and then 0: the seventh byte has i = 7, and 7 % 7 = 0 is Sunday.
    for (size_t i = 1; i <= days.size(); ++i) days[i % days.size()] = packet.ReadAsByte() == 1;
    if (Ref<AttendanceRewardUI> card = Scene::FindFirst<AttendanceRewardUI>()) card->SetInfo(days);
}

void NetComponent_AttendanceReward::RecvCheckIn(Outcome& outcome) {
    if (outcome) StampCard(m_Day);
    // A refusal refetches the wallet as well; only silence leaves it alone.
    if (outcome.IsAnswered()) RefetchWallet();
}

void NetComponent_AttendanceReward::RecvLateCheckIn() {
    StampCard(m_Day);
    RefetchWallet();
    AttendanceRewardUI::RememberToday();
}
