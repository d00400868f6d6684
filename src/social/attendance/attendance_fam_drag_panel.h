#pragma once
#include "platform/scene/component.h"

class AttendanceFamRewardUI;
class DecorationItemSlider;
class Label;
enum class FIGURE : int;
struct Notice_Attendance;

// The banners of the fam's attendance, one at a time: each shows a look, and the avatar beside it puts that on. They
// move on by a swipe, by the arrows, and by themselves.
class AttendanceFamDragPanel : public Component {
    COMPONENT(AttendanceFamDragPanel)
public:
    void Load(AttendanceFamRewardUI& attendanceUI, int daysLeft);
    void OnFrame() override;

    std::shared_ptr<Notice_Attendance> GetTableData(FIGURE figure);  // the present banner's, now for that body type
    void ResetTime() { m_fTime = 0; }

private:
    bool Turn(bool isNext);
    void ShowBanner();

    Ref<DecorationItemSlider> m_slider;
    Ref<Label> m_days;
    Ref<AttendanceFamRewardUI> m_attendanceUI;
    std::vector<std::shared_ptr<Notice_Attendance>> m_noticeTable;
    size_t m_currentIndex = 0;
    float m_fTime = 0;
};
