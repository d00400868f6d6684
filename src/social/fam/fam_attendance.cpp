/*
 * Keeps the attendance state of the player's fam: the board itself, whether an event runs, and
 * whether a stamp is due. An answer passes from ReqAttendanceInfo to RecvAttendanceInfo, which
 * checks the dates and compares the saved day with the board's. The day last seen and the on flag
 * are also kept in Settings.
 */
#include "avatar/model/player_info.h"
#include "core/time/time_manager.h"
#include "platform/device/settings.h"
#include "social/fam/fam_manager.h"
#include "social/fam/net_component_fam.h"

// The player's UID leads the key, so accounts on one device keep separate values.
static std::string FamSettingKey(const char* suffix) {
    return fmt::format("{}{}", PlayerInfo::Inst()->m_UID, suffix);
}

Reply FamManager::BuyItem(int type, int id, DAY expired, PRICE_TYPE priceType) {
    return m_Net->ReqPurchaseAttence(type, priceType, id, expired);
}

Reply FamManager::ReqAttendanceInfo(bool isFirstLoad) {
    auto board = std::make_shared<AttendanceFamInfo>();
    return Updating(m_Net->ReqFamAttenceInfo(board)).Then(this, [this, board, isFirstLoad](Outcome& outcome) {
        // The old board goes whatever the outcome, so one that has not started yet leaves none
        // behind.
        m_infoData = nullptr;
        if (outcome) return RecvAttendanceInfo(board, isFirstLoad);
        // There is none, or the server refuses it just now. Which stamps the player has seen stays true.
        if (outcome.IsAnswered()) m_FamInfo.m_isAttendance = m_FamInfo.m_isStemp = false;
    });
}

void FamManager::RecvAttendanceInfo(std::shared_ptr<AttendanceFamInfo> board, bool isFirstLoad) {
    DateTime today = TimeManager::GetDateTime().Date();
    // Only dates are compared, so the end day itself still counts.
    if (today > TimeManager::ConvertDateTime(board->endDay).Date()) return ClearAttendanceData();
    if (today < TimeManager::ConvertDateTime(board->startDay).Date()) return;
    Settings::SetInt(FamSettingKey(FamInfo::AttendanceOnKey), 1);
    m_FamInfo.m_isAttendance = true;
    m_infoData = board;
    if (!isFirstLoad) return;
    std::string key = FamSettingKey(FamInfo::AttendanceDayKey);
    // With no saved day, 0 is stored and no stamp is flagged. Otherwise a saved 3 against day 4
    // flags one.
    if (!Settings::Has(key)) return SaveAttendanceDay(0);
    m_FamInfo.PrevDay = Settings::GetInt(key);
    if (m_FamInfo.PrevDay < board->nowDay) m_FamInfo.m_isStemp = true;
}

void FamManager::StartAttendance() {
    // Only the call that turns attendance on resets the day and flags a stamp.
    if (std::exchange(m_FamInfo.m_isAttendance, true)) return;
    m_FamInfo.m_isStemp = true;
    m_FamInfo.PrevDay = 0;
}

void FamManager::SaveAttendanceDay(int day) {
    m_FamInfo.PrevDay = day;
    m_FamInfo.m_isStemp = false;
    Settings::SetInt(FamSettingKey(FamInfo::AttendanceDayKey), day);
}

void FamManager::ClearAttendanceData() {
    SaveAttendanceDay(0);
    Settings::SetInt(FamSettingKey(FamInfo::AttendanceOnKey), 0);
    m_FamInfo.m_isAttendance = false;
    m_infoData = nullptr;
}
