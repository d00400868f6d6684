/*
 * Fills the day slots of a fam's board, either with a real board and its stamps or with a sample
 * from the reward table. The controller pairs slots with entries by the order in which the slots
 * are found, picks the present by the player's gender and passes it to the slot. The slot draws
 * it, and presses on a new stamp after a short wait.
 */
#include "social/attendance/attendance_fam_day_controller.h"

#include "avatar/model/player_info.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "social/attendance/stamping.h"
#include "social/fam/fam_info.h"
#include "social/quests/reward_icon.h"
#include "social/social_records.h"

REFLECT(AttendanceFamDaySlot, Component, FIELDS(m_icon, m_stamp, m_Label, m_LabelBackground))
REFLECT(AttendanceFamDayController, Component)

// ---- A day

void AttendanceFamDaySlot::Init(const AttendanceFamDayData& dayData, bool isStamp, bool isNow) {
    constexpr int DAYS_A_WEEK = 7;
    // Days 7, 14, 21 and 28 get the other tag.
    m_LabelBackground->SetSpriteName(dayData.Day % DAYS_A_WEEK == 0 ? "atd_popup_fam_tag02" : "atd_popup_fam_tag01");
    m_Label->SetText(std::to_string(dayData.Day));
    m_icon->Object().SetActive(dayData.ItemID != 0);
    if (dayData.ItemID != 0) m_icon->Show({.type = eItemType(dayData.ItemType), .seq = dayData.ItemID});
    m_isStamp = isStamp;
    // Earlier stamps are there at once. A new one is hidden first, so that StampSoon can press it
    // on.
    ShowStamp(isStamp && !isNow);
    if (isStamp && isNow) StampSoon();
}

void AttendanceFamDaySlot::ShowStamp(bool isStamped) {
    m_stamp->SetActive(isStamped);
    m_stamp->SetLocalScale(glm::vec3(1));
}

Routine AttendanceFamDaySlot::StampSoon() {
    co_await Seconds(0.5);
    co_await PressStamp(m_stamp);
}

// A stamp on its way down is there when the board comes back.
void AttendanceFamDaySlot::OnDisable() {
    // Init's flag is kept for this, as the slot may be disabled before StampSoon is through.
    if (m_isStamp) ShowStamp(true);
}

// ---- The board

std::vector<Ref<AttendanceFamDaySlot>> AttendanceFamDayController::Slots() const {
    return Object().GetAllInChildren<AttendanceFamDaySlot>(true);
}

void AttendanceFamDayController::ShowBoard(const AttendanceFamInfo& board, bool isNewStamp) {
    int day = 0;
    for (const auto& slot : Slots()) {
        AttendanceFamDayData data{.Day = ++day};
        // Days count from 1 and the list from 0, so day 1 reads entry 0. Days past the end keep an
        // ItemID of 0 and show no icon.
        if (size_t(day) <= board.listData.size()) {
            const AttendanceFamInfo::Data& present = board.listData[size_t(day) - 1];
            bool isFemale = PlayerInfo::Inst()->m_Gender == GENDER::FEMALE;
            data.ItemType = isFemale ? present.womenItemType : present.manItemType;
            data.ItemID = isFemale ? present.womanItemID : present.manItemID;
        }
        // With nowDay at 5, days 1 to 5 are stamped, and day 5 is pressed on if the stamp is new.
        slot->Init(data, day <= board.nowDay, day == board.nowDay && isNewStamp);
    }
}

void AttendanceFamDayController::ShowSample(int famItem) {
    auto rows = ItemManager::Item()->GetRewardAttendanceListData(famItem);
    size_t index = 0;
    for (const auto& slot : Slots()) {
        AttendanceFamDayData data{.Day = int(index) + 1};
        if (index < rows.size()) {
            const Reward_Attendance& row = *rows[index];
            bool isMale = PlayerInfo::Inst()->m_Gender == GENDER::MALE;
            // The label takes the row's own day; a slot without a row is numbered by its place.
            data = {row.day, isMale ? row.man_itemType : row.woman_itemType,
                    isMale ? row.man_itemSeq : row.woman_itemSeq};
        }
        slot->Init(data, false, false);
        ++index;
    }
}
