/*
 * Fills the rows of a fam's member list and handles the touches on them. The wrap sorts the list
 * held by FamManager in place, derives its scroll range from the number of members, and gives a
 * row object the member whose index it stands for. The base row draws a member and keeps a copy in
 * m_Info; the row in the fam's window adds buttons that depend on the tap's edit mode and the
 * player's own rank. Its questions wait for an answer while the row may be filled anew, so they
 * copy what they need first.
 */
#include "social/fam/fam_member_rows.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_texts.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "core/waiting/waits.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/touch_box.h"
#include "requests/rooms/net_scenario_together.h"
#include "social/fam/fam_manager.h"
#include "social/fam/fam_member_tap.h"
#include "social/mail/mail_manager.h"
#include "social/mail/mail_popup.h"

REFLECT(FamMemberRow, Component, FIELDS(m_isExact, m_Widget, m_Gender, m_Grade, m_Name, m_Point, m_Time))
REFLECT(FamMemberListWrap, CustomWrap, FIELDS(m_ScrollMinCount))
REFLECT(FamMemberItem, FamMemberRow, FIELDS(m_Ban, m_Together, m_Mail, m_RatingButton),
        METHODS(Preview, Ban, Rating, Mail, Together))

// ---- A row

static std::string TimeAgo(int count, TextEnum one, TextEnum many) {
    return TextManager::GetText(count == 1 ? one : many, count);
}

// The checks go from coarse to fine and the first that fits gives the text. Someone last there 26
// hours ago has Days() of 1 and gets the singular day text; 90 minutes ago reads as today in an
// inexact row and as one hour in an exact one.
std::string FamMemberRow::LastSeen(const FamMemberInfo& member, bool isExact) {
    constexpr int FIRST_YEAR = 2000;
    if (member.IsOnline) return "[ffff00]Online[-]";
    // Has to come before the subtraction, or a date this early would show as a huge number of
    // days.
    if (member.ConnectTime.Year() < FIRST_YEAR) return "---";
    TimeSpan ago = TimeManager::CalculationTime(member.ConnectTime);
    if (ago.Days() >= 1) return TimeAgo(ago.Days(), TextEnum::AccessTime_Day, TextEnum::AccessTime_Days);
    if (!isExact) return TextManager::GetText(TextEnum::AccessTime_Today, 0);
    if (ago.Hours() >= 1) return TimeAgo(ago.Hours(), TextEnum::AccessTime_Hour, TextEnum::AccessTime_Hours);
    if (ago.Minutes() < 1) return TextManager::GetText(TextEnum::AccessTime_UnderMinute);
    return TimeAgo(ago.Minutes(), TextEnum::AccessTime_Minute, TextEnum::AccessTime_Minutes);
}

void FamMemberRow::SetInfo(const FamMemberInfo& info) {
    static constexpr const char* GRADES[] = {"fam_tag_master", "fam_tag_manager", "fam_tag_member"};
    m_Info = info;
    m_Widget->SetAlpha(1);
    if (!info.IsOnline)
        m_Gender->SetSpriteName("fam_tag_grey");
    else
        m_Gender->SetSpriteName(info.Gender == GENDER::MALE ? "fam_tag_male" : "fam_tag_female");
    // The clamp keeps the index inside GRADES: a grade of 0 becomes 1 and takes the first sprite,
    // a 5 becomes 3 and takes the last.
    m_Grade->SetSpriteName(GRADES[std::clamp(int(info.Grade), 1, 3) - 1]);
    m_Name->SetText(info.NickName);
    m_Point->SetText(CustomFunction::ConvertToStringWithComma(info.Point));
    m_Time->SetText(LastSeen(info, m_isExact));
}

void FamMemberRow::SetOff() {
    // The row stays active and m_Info keeps its last member; SetInfo brings the alpha back.
    m_Widget->SetAlpha(0);
}

// ---- The list

void FamMemberListWrap::OnStart() {
    CustomWrap::OnStart();
    Refresh();
}

void FamMemberListWrap::OnEnable() {
    if (m_Panel) Refresh();
}

// Whoever reads the members later sees them in this order too.
void FamMemberListWrap::Sorting() {
    // False sorts before true, so being online is negated, and so are the points to put the larger
    // sum first. Members equal in all three keep their order, which stops rows from swapping at a
    // refresh.
    std::ranges::stable_sort(FamManager::Inst()->m_FamInfo.MemberList, {}, [](const FamMemberInfo& member) {
        return std::tuple(!member.IsOnline, member.Grade, -member.Point);
    });
}

void FamMemberListWrap::Refresh() {
    Sorting();
    int count = int(FamManager::Inst()->m_FamInfo.MemberList.size());
    // Rows count downwards from 0. With the default minimum of 7, three members give a range from
    // -7 and twelve give one from -12, so a short list still has rows to blank.
    SetRange(std::min(-m_ScrollMinCount, -count), 0);
    SetScrollable(count > m_ScrollMinCount);
    // An inactive list skips the reset, and OnEnable refreshes it when it is shown.
    if (Object().IsActive()) Reset();
}

void FamMemberListWrap::InitItem(SceneObject& row, int, int realIndex) {
    // Real index -3 is member 3. A positive one would wrap to a huge number and end up as a blank
    // row below.
    size_t index = size_t(-realIndex);
    row.SetName(std::to_string(index));
    const std::vector<FamMemberInfo>& members = FamManager::Inst()->m_FamInfo.MemberList;
    Ref<FamMemberRow> item = row.Get<FamMemberRow>();
    index < members.size() ? item->SetInfo(members[index]) : item->SetOff();
}

// ---- In the fam's window

void FamMemberItem::SetInfo(const FamMemberInfo& info) {
    // Who logs in moves up, and the player would leave their room for them.
    if (m_Info.UID != 0 && m_Info.UID != info.UID) TouchBox::ShowOther(*m_Together);
    // Stores m_Info, so it must follow the comparison with the previous member above and precede
    // EditMode, which reads the new grade and UID.
    FamMemberRow::SetInfo(info);
    EditMode();
}

void FamMemberItem::EditMode() {
    uint32_t player = PlayerInfo::Inst()->m_UID;
    bool isEditing = Object().GetInParents<FamMemberTap>(true)->IsEditing();
    bool isMaster = player == FamManager::Inst()->m_FamInfo.MasterUID;
    // A larger grade value is a lower rank. The master may act on whoever is below MASTER, another
    // editor on those below SUBMASTER, so two submasters can't expel each other.
    bool isBelow = isEditing && m_Info.Grade > (isMaster ? FamGrade::MASTER : FamGrade::SUBMASTER);
    m_Ban->SetActive(isBelow);
    m_RatingButton->Object().SetActive(isBelow && isMaster);
    std::string rating = m_Info.Grade == FamGrade::SUBMASTER ? "fam_slot_btn_rankdn" : "fam_slot_btn_rankup";
    m_RatingButton->SetNormalSprite(rating);
    m_RatingButton->SetPressedSprite(rating + "_click");
    for (const Ref<SceneObject>& contact : {m_Together, m_Mail}) contact->SetActive(!isEditing && m_Info.UID != player);
}

void FamMemberItem::Preview() {
    FamManager::Inst()->Preview(m_Info.UID);
}

// The row may show somebody else by the time of an answer.
Routine FamMemberItem::AskToBan() {
    uint32_t uid = m_Info.UID;
    if (co_await AskYesOrNo(TextManager::GetText(TextEnum::Fam_Popup_Banishment, m_Info.NickName)))
        FamManager::Inst()->Banishment(uid);
}

Routine FamMemberItem::AskToRate() {
    uint32_t uid = m_Info.UID;
    // The direction is fixed together with the UID, so the request matches the question even if
    // the row has changed by the time of the answer.
    bool isUp = m_Info.Grade == FamGrade::NORMAL;
    TextEnum question = isUp ? TextEnum::Fam_Popup_GradeUp : TextEnum::Fam_Popup_GradeDown;
    if (!co_await AskYesOrNo(TextManager::GetText(question, m_Info.NickName))) co_return;
    isUp ? FamManager::Inst()->GradeUp(uid) : FamManager::Inst()->GradeDown(uid);
}

void FamMemberItem::Mail() {
    MailManager::Inst()->MailPopupScript->SendMail(m_Info.NickName);
}

void FamMemberItem::Together() {
    if (!NetScenario_Together::MayLeaveToFollow()) return;
    SceneObject& journey = Scene::Create("to");
    SceneManager::Inst()->AddObject(journey);
    journey.Add<NetScenario_Together>().FindUser(m_Info.NickName);
    UIManager::Inst()->CloseSlideMenu();
}
