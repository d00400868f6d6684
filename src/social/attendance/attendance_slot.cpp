/*
 * Fills the rewards of the attendance card and shows how each day stands: open, stamped or missed.
 * The slots keep no record of the player; their buttons go up through Card() to the
 * AttendanceRewardUI above them. SetAttendance draws a known state at once, while Attendance plays
 * a new stamp coming down.
 */
#include "social/attendance/attendance_slot.h"

#include "core/time/time_manager.h"
#include "core/widgets/move_label.h"
#include "platform/ui/button.h"
#include "social/attendance/attendance_reward_ui.h"
#include "social/attendance/stamping.h"
#include "social/quests/reward_icon.h"
#include "social/social_records.h"

REFLECT(AttendanceSlot, Component, FIELDS(m_Icon, m_Label))
REFLECT(AttendanceDaySlot, AttendanceSlot, FIELDS(m_Disable, m_Stamp, m_Check, m_DayOfWeek), METHODS(Aditional))
REFLECT(AttendanceSlot_Stamp, AttendanceSlot, FIELDS(UseStamp, m_Trade), METHODS(Trade))

// Everybody is shown the men's reward.
void AttendanceSlot::SetInfo(const AttendanceInfo& row) {
    m_Label->SetText(row.Male_ItemStr);
    m_Icon->Show({row.Male_ItemType, row.Male_ItemSeq, row.Male_Day, true, true});
}

AttendanceRewardUI& AttendanceSlot::Card() const {
    return *Object().GetInParents<AttendanceRewardUI>();
}

// The card's week runs from Monday to Sunday, so neither Sunday nor the bonus is ever past.
void AttendanceDaySlot::SetAttendance(bool isCheck) {
    constexpr int SUNDAY = 7;
    auto place = [](int day) { return day == 0 ? SUNDAY : day; };
    // On a Wednesday an unstamped Monday is missed (1 < 3) and Sunday is still ahead (7 < 3
    // fails); on a Sunday, Monday to Saturday can be missed.
    Show(isCheck, !isCheck && place(int(m_DayOfWeek)) < place(TimeManager::GetDayOfWeek()));
}

void AttendanceDaySlot::Show(bool isStamped, bool isMissed) {
    m_Disable->SetActive(isStamped || isMissed);
    m_Stamp->SetActive(isStamped);
    m_Check->SetActive(isMissed);
}

Routine AttendanceDaySlot::Stamp() {
    // The mark of a missed day goes first, and m_Disable comes on after the stamp has settled.
    m_Check->SetActive(false);
    co_await PressStamp(m_Stamp);
    m_Disable->SetActive(true);
}

void AttendanceDaySlot::Aditional() {
    Card().AdditionalAttendance(m_DayOfWeek);
}

// It can still be touched, and then tells what is missing.
void AttendanceSlot_Stamp::ShowStamps(uint32_t owned) {
    m_Trade->SetNormalSprite(owned >= uint32_t(UseStamp) ? "button_green" : "button_silver");
}

void AttendanceSlot_Stamp::Trade() {
    Card().UseStamp(UseStamp);
}
