/*
 * Lists the applicants from FamManager's record in rows that are used again while scrolling.
 * Refresh sets the range by their number, and InitItem fills a row or blanks it past the end. A
 * row answers for the UID it was last given.
 */
#include "social/fam/fam_waiting_list.h"

#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/touch_box.h"
#include "social/fam/fam_manager.h"

REFLECT(WaitingListWrap, CustomWrap, FIELDS(m_ScrollMinCount, m_New, m_whenEmpty))
REFLECT(WaitingListItem, Component, FIELDS(m_Widget, m_Gender, m_Name), METHODS(Accept, Defuse))

void WaitingListWrap::OnStart() {
    CustomWrap::OnStart();
    Refresh();
}

void WaitingListWrap::OnEnable() {
    // Before there is a panel nothing can be laid out; OnStart refreshes then.
    if (m_Panel) Refresh();
}

void WaitingListWrap::Refresh() {
    int count = int(FamManager::Inst()->m_FamInfo.WaitingUser.size());
    m_New->SetActive(count > 0);
    m_whenEmpty->SetActive(count == 0);
    // Rows run downwards from 0. With the default of 8, twelve applicants give -11 to 0; three
    // give -8 to 0, where indices 3 to 8 are blank.
    SetRange(std::min(-m_ScrollMinCount, 1 - count), 0);
    SetScrollable(count > m_ScrollMinCount);
    // A hidden list is left alone, since OnEnable refreshes it.
    if (Object().IsActive()) Reset();
}

void WaitingListWrap::InitItem(SceneObject& row, int, int realIndex) {
    size_t index = size_t(-realIndex);
    row.SetName(std::to_string(index));
    const std::vector<WaitingUserInfo>& waiting = FamManager::Inst()->m_FamInfo.WaitingUser;
    Ref<WaitingListItem> item = row.Get<WaitingListItem>();
    index < waiting.size() ? item->SetInfo(waiting[index]) : item->SetOff();
}

void WaitingListItem::SetInfo(const WaitingUserInfo& user) {
    // No answer is asked about, and a tap that comes when the next applicant has just moved up isn't meant for them.
    uint32_t before = std::exchange(m_UID, user.UID);
    if (before != 0 && before != user.UID) TouchBox::ShowOther(Object());
    m_Widget->SetAlpha(1);
    m_Name->SetText(user.NickName);
    m_Gender->SetSpriteName(user.Gender == GENDER::MALE ? "fam_tag_male" : "fam_tag_female");
}

void WaitingListItem::SetOff() {
    m_Widget->SetAlpha(0);
}

void WaitingListItem::Accept() {
    FamManager::Inst()->AcceptJoin(m_UID);
}

void WaitingListItem::Defuse() {
    FamManager::Inst()->DefuseJoin(m_UID);
}
