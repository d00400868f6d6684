#pragma once
#include "platform/scene/component.h"

class AttendanceRewardUI;
class Button;
class MoveLabel;
class RewardIcon;
enum class DayOfWeek : int;
struct AttendanceInfo;

// A reward on the attendance card.
class AttendanceSlot : public Component {
    COMPONENT(AttendanceSlot)
public:
    void SetInfo(const AttendanceInfo& row);
    virtual void SetAttendance(bool isCheck) {}  // as the week stands
    virtual void Attendance() {}                 // a new stamp

protected:
    AttendanceRewardUI& Card() const;

private:
    Ref<RewardIcon> m_Icon;
    Ref<MoveLabel> m_Label;
};

// A day of the week, or the bonus for all of them.
class AttendanceDaySlot : public AttendanceSlot {
    COMPONENT(AttendanceDaySlot)
public:
    void OnCreate() override { Show(false, false); }
    void SetAttendance(bool isCheck) override;
    void Attendance() override { Stamp(); }
    void Aditional();  // the button of a day that was missed

private:
    void Show(bool isStamped, bool isMissed);
    Routine Stamp();

    Ref<SceneObject> m_Disable, m_Stamp, m_Check;
    DayOfWeek m_DayOfWeek{};
};

// What stamps can be traded for.
class AttendanceSlot_Stamp : public AttendanceSlot {
    COMPONENT(AttendanceSlot_Stamp)
public:
    void Trade();
    void ShowStamps(uint32_t owned);  // whether they are enough

private:
    int UseStamp = 0;
    Ref<Button> m_Trade;
};
