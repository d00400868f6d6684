#pragma once
#include "avatar/model/look_types.h"
#include "platform/device/date_time.h"
#include "social/fam_grade.h"

struct FamMemberInfo {
    uint32_t UID = 0;
    GENDER Gender{};
    std::string NickName;
    bool IsOnline = false;
    FamGrade Grade = FamGrade::NORMAL;
    int Point = 0;
    DateTime ConnectTime;
    uint32_t eventContribution = 0;
};

struct WaitingUserInfo {
    uint32_t UID = 0;
    GENDER Gender{};
    std::string NickName;
};

// A fam, which is the game's word for a guild.
struct FamInfo {
    static constexpr int DEFAULT_BACKGROUND = 1, DEFAULT_SKIN = 2;
    // The settings' keys are the player's UID followed by these.
    static constexpr const char* AttendanceDayKey = "AttendanceFamDay";
    static constexpr const char* AttendanceOnKey = "AttendanceFamOn";

    uint32_t FamUID = 0;
    std::string FamName;
    int Level = 0;
    int NowFamPoint = 0;
    std::string FamMasterName;
    GENDER FamMasterGender{};
    uint32_t MasterUID = 0;
    DateTime OrganizationDay;  // the earliest date when it can't be read
    std::string Introduction, Notice;
    int NowMemberCount = 0, MaxMemberCount = 0;
    std::vector<FamMemberInfo> MemberList;
    DateTime BoosterDay;  // the golden bell rings until then
    int FamCash = 0, FamBeat = 0;
    int BackgroundID = 0, SkinID = 0;
    bool m_isAttendance = false;               // a period of attendance runs
    int PrevDay = 0;                           // the last of its days that the player has seen stamped
    bool m_isStemp = false;                    // a new stamp waits to be shown
    std::vector<WaitingUserInfo> WaitingUser;  // only administrators are told

    void AddMember(FamMemberInfo info) { MemberList.push_back(std::move(info)); }
    void AddWaitingUser(WaitingUserInfo info) { WaitingUser.push_back(std::move(info)); }
    void RemoveMember(uint32_t uid);
    void RemoveWaitingUser(uint32_t uid);
    void SetOrganizationDay(const std::string& text);
    void SetBoosterDay(const std::string& text);  // one that can't be read is now
};

// The board of a fam's period of attendance.
struct AttendanceFamInfo {
    struct Data {
        int manItemType, manItemID, manItemTerm;
        int womenItemType, womanItemID, womanItemTerm;
    };
    int nowDay = 0;
    std::string startDay, endDay;
    int dayCount = 0;
    std::vector<Data> listData;
};
