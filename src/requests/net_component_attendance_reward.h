#pragma once
#include "net/request/event_component.h"

// The daily attendance card: what is on it, checking in today or afterwards, and spending its stamps.
class NetComponent_AttendanceReward : public EventComponent_SuccessOrFailure {
public:
    enum Type : int { Info = 1, CheckIn = 2, LateCheckIn = 3, UseStamp = 4 };

    void SetType(int type, int day);  // Sunday is 0
    void SetStamp(int count);

private:
    void OnComponent() override;
    void RecvInfo(Packet& packet);
    void RecvCheckIn(Outcome& outcome);
    void RecvLateCheckIn();

    int m_Type = 0;
    int m_Day = 0;
    int m_UseStamp = 0;
};
