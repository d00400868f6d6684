#pragma once
#include "net/request/last_sent.h"
#include "platform/scene/component.h"
#include "social/fam/fam_info.h"

class NetComponent_CharacterInfo;
class NetComponent_Fam;
class NetComponent_FamBoard;
enum class COUPLE_TYPE : int;
enum class DAY : int;
enum class FAM_EVENT_TYPE : int;
enum class PRICE_TYPE : int;
struct CharacterInfomation;
struct FamEventInfoData;
struct FamEvent_RewardInfo;

// Keeps the fam that is shown, the player's or a visited one, and opens its window. The lobby makes it.
class FamManager : public Component {
    COMPONENT(FamManager)
public:
    static Ref<FamManager> Inst() { return m_Inst; }
    void OnCreate() override;
    void OnDestroy() override;

    FamInfo m_FamInfo;  // the one that was loaded last
    bool IsOwnFamShown() const;
    std::string GetName(uint32_t uid) const;  // of one of its members
    bool IsFamItemPurchaseConditions() const;

    // ---- Loading
    Reply UpdatePlayerFam();         // whether the player is a member, and where
    void TakeMembership();           // that has come
    Reply UpdatePlayerFam_Detail();  // that fam; nothing is sent without one
    Reply LoadFamMember(const std::string& famName);
    Reply ReadOwnFam(std::shared_ptr<FamInfo> fam);  // fills it, whatever fam is shown
    bool m_isNowUpdating() const;                    // membership, own fam or attendance are on their way
    void CheckFoundingDay();                         // of a fam that has just come

    // ---- The window
    void OpenFamWindow(const std::string& famName);
    void OpenFamWindow(const std::string& famName, std::shared_ptr<CharacterInfomation> cinfo);  // as a visitor
    Routine UpdateCurrentFam();
    void ShowFamUI();
    void Preview(uint32_t uid);
    std::shared_ptr<CharacterInfomation> CharInfo;  // whom the window stages first
    std::shared_ptr<FamEventInfoData> m_FamEventInfo;
    std::vector<std::string> PlayerFamMemberNameList;

    // ---- Who belongs to it, and what it says of itself (fam_membership.cpp). Afterwards all that shows it is
    // refreshed.
    Reply CreateFam(const std::string& name);
    Routine JoinFam(uint32_t uid, std::string famName);  // asks before it gives up another application
    Reply CancelJoin();
    Reply AcceptJoin(uint32_t tagetUID);
    Reply DefuseJoin(uint32_t tagetUID);
    Reply LeaveFam();
    void LeaveLocally();  // the servers have seen to it
    Routine BreakFam();
    Reply Banishment(uint32_t tagetUID);
    Reply GradeUp(uint32_t tagetUID);
    Reply GradeDown(uint32_t tagetUID);
    Reply ChangeIntroduction(const std::string& text);
    Reply ChangeNotice(const std::string& text);
    Reply ChangeFamName(const std::string& name);
    Reply ChangeFamMaster(uint32_t newMasterUID);

    // ---- The board
    void FirstReadBoard();
    void ReadOldTalk();
    Reply BoardWrite(const std::string& text);
    Reply BoardWrite_Notice(const std::string& text);  // on the player's own
    Reply BoardDelete(uint64_t messageUID);
    uint64_t LastMessageUID = 0;  // the oldest that is shown

    // ---- What they do together (fam_manager_together.cpp)
    Routine UseGoldenBell();  // asks first
    Routine UseGoldenBell_Direct();
    Reply SendDonation(PRICE_TYPE type, uint32_t amount);  // beat, or else cash
    Reply EventInfo();
    Reply EventOpen(FAM_EVENT_TYPE type, const std::string& title, int days, const FamEvent_RewardInfo& prizes);
    Reply SendFamEventCalculate();  // hands out the prizes of the one that is over
    Reply RefreshFamInventory();
    Routine RefreshInventory();  // something has been bought
    Reply RefreshFamProfile(int skin, int background);
    Routine WearFamItem(COUPLE_TYPE kind, int id);  // a skin or a background

    // ---- Attendance (fam_attendance.cpp)
    Reply BuyItem(int type, int id, DAY expired, PRICE_TYPE priceType);  // from the fam's funds
    Reply ReqAttendanceInfo(bool isFirstLoad);
    void StartAttendance();  // the fam has bought a period
    void SaveAttendanceDay(int day);
    void ClearAttendanceData();
    std::shared_ptr<AttendanceFamInfo> m_infoData;  // of the period that runs

private:
    template <class Ask>
    Reply AskOnce(uint32_t uid, Ask ask);
    Reply Updating(Reply reply);
    Routine Visit(std::string famName, std::shared_ptr<CharacterInfomation> cinfo);
    Routine OpenOwn(std::string famName);
    Routine LoadAndShow(std::string famName, bool opensWindow);
    Routine FetchAgainSoon();
    void RecvFamEventInfo(std::shared_ptr<FamEventInfoData> event) { m_FamEventInfo = std::move(event); }
    void RecvAttendanceInfo(std::shared_ptr<AttendanceFamInfo> board, bool isFirstLoad);

    static inline Ref<FamManager> m_Inst;
    std::shared_ptr<NetComponent_Fam> m_Net;
    std::shared_ptr<NetComponent_FamBoard> m_NetBoard;
    std::shared_ptr<NetComponent_CharacterInfo> m_NetPreview;
    std::vector<Reply> m_updates;
    std::map<uint32_t, Reply> m_aboutPeople;   // who wait or are expelled
    LastSent<std::pair<int, int>> m_sentLook;  // skin and background
    Routine m_retry;
    int m_retries = 0;  // for the fam that was asked for last
};
