#pragma once
#include "net/request/event_component.h"
#include "platform/scene/scene_object.h"

class AttendanceSlot;
class Label;
class NetComponent_AttendanceReward;
enum class DayOfWeek : int;

// The week's attendance card. Opening it checks the player in for today; missed days can be made up for a price, and
// stamps traded for presents.
class AttendanceRewardUI : public Component {
    COMPONENT(AttendanceRewardUI)
public:
    // The lobby opens it once a day.
    static bool WasShownToday();
    static void RememberToday();

    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;

    // The server's answers. Sunday is the first of the days.
    void SetInfo(const std::array<bool, 7>& days);
    void SuccessAttendance(DayOfWeek day);

    Routine AdditionalAttendance(DayOfWeek day);
    Routine UseStamp(int count);
    void OnClickTab(Ref<SceneObject> tab);
    void TabButtonSetting();
    void OnHelp() { m_Help->SetActive(true); }
    void OffHelp() { m_Help->SetActive(false); }
    void Close();

private:
    Routine FetchWeek();
    Routine CheckInSoon();
    Routine PrepareFamView();
    Routine ShowFamView();
    void Send(int type, int day);
    void SetStamp(uint32_t stampCount);
    AttendanceSlot& Slot(DayOfWeek day) const;

    std::vector<Ref<AttendanceSlot>> m_DaySlot;  // by DayOfWeek
    Ref<SceneObject> m_Focus, m_AttendanceTab, m_Help;
    Ref<Label> m_StampLabel;
    Request<NetComponent_AttendanceReward> m_Net;
    int m_AttendanceCount = 0;  // this week
    Routine m_checkIn, m_switch;
};
