/*
 * Steps through the banners of one body type and has the window dress its avatar to match. Load
 * must come first, as it supplies the window, the turn handler and the table. The slider calls
 * Turn, and OnFrame drives the same slider once 30 seconds have passed without a reset.
 */
#include "social/attendance/attendance_fam_drag_panel.h"

#include "assets/address_records.h"
#include "avatar/model/player_info.h"
#include "core/tables/table_manager.h"
#include "core/widgets/texture_asset.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "social/attendance/attendance_fam_reward_ui.h"
#include "social/decorating/item_slider.h"
#include "social/social_records.h"

REFLECT(AttendanceFamDragPanel, Component, FIELDS(m_slider, m_days))

void AttendanceFamDragPanel::Load(AttendanceFamRewardUI& attendanceUI, int daysLeft) {
    m_attendanceUI = attendanceUI;
    m_days->SetText(fmt::format("D-{}", daysLeft));
    m_slider->OnTurn = {this, &AttendanceFamDragPanel::Turn};
    // Called for the table that it stores, which ShowBanner reads next.
    GetTableData(PlayerInfo::Inst()->m_Figure);
    ShowBanner();
}

std::shared_ptr<Notice_Attendance> AttendanceFamDragPanel::GetTableData(FIGURE figure) {
    // The index outlives the change of table. If the new list is too short for it, the result is
    // null.
    m_noticeTable = TableManager::GetNoticeAttendanceData(figure);
    return m_currentIndex < m_noticeTable.size() ? m_noticeTable[m_currentIndex] : nullptr;
}

void AttendanceFamDragPanel::ShowBanner() {
    if (m_currentIndex >= m_noticeTable.size()) return;
    const Notice_Attendance& notice = *m_noticeTable[m_currentIndex];
    m_slider->Card().Get<TextureAsset>()->SetTexture(std::make_shared<ABInfo>(notice.assetName, 1, notice.path));
}

bool AttendanceFamDragPanel::Turn(bool isNext) {
    // Refused while the avatar loads, so banner and look change together.
    if (m_noticeTable.empty() || m_attendanceUI->CharLoading()) return false;
    size_t count = m_noticeTable.size();
    // Going back adds count - 1, because an unsigned index cannot drop below 0: with 4 banners, 0
    // becomes 3.
    m_currentIndex = (m_currentIndex + (isNext ? 1 : count - 1)) % count;
    ShowBanner();
    m_attendanceUI->ChangeEquipItem(*m_noticeTable[m_currentIndex]);
    ResetTime();
    return true;
}

void AttendanceFamDragPanel::OnFrame() {
    constexpr float autoDragTime = 30;
    m_fTime += Time::Delta();
    if (!m_attendanceUI || m_fTime < autoDragTime) return;
    // Reset here as well as in Turn, so a refused turn is tried again after 30 seconds and not on
    // the next frame.
    ResetTime();
    m_slider->DragScroll(true);
}
