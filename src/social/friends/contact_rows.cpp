/*
 * Fills the messenger's three scrolling lists and carries out the taps on their rows. A list
 * copies its contacts from MSNManager when it starts, is enabled or hears OnUpdateMSN, then sets
 * its range anew, and InitItem gives a row the contact of its index or blanks it. Rows are reused
 * for other people, so a change of UID goes through BecomeAnothers. Accepting, refusing and
 * removing go to MSNManager, and the rows change only with a later refresh.
 */
#include "social/friends/contact_rows.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/touch_box.h"
#include "requests/rooms/net_scenario_together.h"
#include "social/mail/mail_manager.h"
#include "social/mail/mail_popup.h"

REFLECT(MSGList_Base, Component, FIELDS(m_Gender, m_Name, m_widget))
REFLECT(FriendListItem, MSGList_Base, FIELDS(m_Remove, m_Together, m_Mail), METHODS(Remove, Mail, Together))
REFLECT(RequestListItem, MSGList_Base, METHODS(Accept, Defuse))
REFLECT(BlockListItem, MSGList_Base, METHODS(Remove))
REFLECT(ContactListWrap, CustomWrap, FIELDS(m_ScrollMinCount, m_whenEmpty))
REFLECT(FriendListWrap, ContactListWrap)
REFLECT(RequestListWrap, ContactListWrap)
REFLECT(BlockListWrap, ContactListWrap)

// ---- Rows

void MSGList_Base::SetInfo(MSNManager::Contact info) {
    // Compared before the new contact is stored. The first filling isn't a change, nor is a
    // refresh with the same UID.
    if (m_MSNInfo && m_MSNInfo->UID != info->UID) BecomeAnothers();
    m_MSNInfo = std::move(info);
    // Undoes SetOff, as the row may have been blank.
    m_widget->SetAlpha(1);
    m_Name->SetText(m_MSNInfo->Name);
    ShowGender(m_MSNInfo->IsLogin);
}

// After a slow answer a second tap comes when somebody else has moved up, and isn't meant for them.
void MSGList_Base::BecomeAnothers() {
    TouchBox::ShowAnew(Object());
}

void MSGList_Base::ShowGender(bool isOnline) {
    if (!isOnline)
        m_Gender->SetSpriteName("msg_tag_grey");
    else
        m_Gender->SetSpriteName(m_MSNInfo->Gender == GENDER::MALE ? "msg_tag_male" : "msg_tag_female");
}

void MSGList_Base::SetOff() {
    // Only the alpha changes; m_MSNInfo keeps the last contact, with which the next SetInfo
    // compares.
    m_widget->SetAlpha(0);
}

void FriendListItem::OnEnable() {
    EventHub::OnMSNEditMode.Add(this, &FriendListItem::MSNEditMode);
}

void FriendListItem::OnDisable() {
    EventHub::OnMSNEditMode.Remove(this, &FriendListItem::MSNEditMode);
}

void FriendListItem::SetInfo(MSNManager::Contact info) {
    MSGList_Base::SetInfo(std::move(info));
    // A row that was disabled when the mode changed hasn't heard the event, so the present mode is
    // asked for.
    MSNEditMode(MSNManager::Inst()->IsEditMode);
    m_Together->SetNormalSprite(m_MSNInfo->IsLogin ? "msg_btn_together" : "msg_btn_together_off");
}

// Who logs in moves up, and the player would leave their room for them.
void FriendListItem::BecomeAnothers() {
    MSGList_Base::BecomeAnothers();
    TouchBox::ShowOther(m_Together->Object());
}

void FriendListItem::MSNEditMode(bool isEditMode) {
    m_Remove->SetActive(isEditMode);
    m_Together->Object().SetActive(!isEditMode);
    m_Mail->SetActive(!isEditMode);
}

// The row may show somebody else by the time of the answer, and even when the finger comes down: who logs in moves up.
Routine FriendListItem::AskToRemove() {
    uint32_t uid = m_MSNInfo->UID;
    if (co_await AskYesOrNo(TextManager::GetText(TextEnum::MSN_Msg_Delete, m_MSNInfo->Name)))
        MSNManager::Inst()->RemoveFriend(uid);
}

void FriendListItem::Mail() {
    MailManager::Inst()->MailPopupScript->SendMail(m_MSNInfo->Name);
}

void FriendListItem::Together() {
    if (m_MSNInfo->IsLogin && NetScenario_Together::MayLeaveToFollow())
        Scene::Create("to").Add<NetScenario_Together>().FindUser(m_MSNInfo->Name);
}

// A new request may come in above the others, and no answer is asked about.
void RequestListItem::BecomeAnothers() {
    TouchBox::ShowOther(Object());
}

void RequestListItem::Accept() {
    MSNManager::Inst()->Accept(m_MSNInfo->UID);
}

void RequestListItem::Defuse() {
    MSNManager::Inst()->RemoveFriend(m_MSNInfo->UID);
}

// Nobody is told whether they are online.
void BlockListItem::SetInfo(MSNManager::Contact info) {
    MSGList_Base::SetInfo(std::move(info));
    ShowGender(true);
}

Routine BlockListItem::AskToRemove() {
    // Copied before the question, as the row may be refilled while it is open.
    uint32_t uid = m_MSNInfo->UID;
    if (co_await AskYesOrNo(TextEnum::Popup_MSN_RemoveBlock)) MSNManager::Inst()->RemoveBlock(uid);
}

// ---- Lists

void ContactListWrap::OnStart() {
    CustomWrap::OnStart();
    Refresh();
}

void ContactListWrap::OnEnable() {
    EventHub::OnUpdateMSN.Add(this, &ContactListWrap::Refresh);
    // Changes while disabled weren't heard. Without a panel there is nothing to fill yet, and
    // OnStart does the first refresh.
    if (m_Panel) Refresh();
}

void ContactListWrap::OnDisable() {
    EventHub::OnUpdateMSN.Remove(this, &ContactListWrap::Refresh);
}

void ContactListWrap::Refresh() {
    m_MSNInfo = Contacts();
    int count = int(m_MSNInfo.size());
    m_whenEmpty->SetActive(count == 0);
    // Rows count down from 0. With the default of 8, 20 requests give min(-8, -19) = -19, so 20
    // rows, and 3 give min(-8, -2) = -8, the rest being blank. Scrolling starts with the ninth
    // contact.
    SetRange(std::min(-m_ScrollMinCount, LastRow(count)), 0);
    SetScrollable(count > m_ScrollMinCount);
    Reset();
}

void ContactListWrap::InitItem(SceneObject& row, int, int realIndex) {
    // realIndex is 0 or below: -3 shows contact 3. An index past the end gets a blank row.
    size_t index = size_t(-realIndex);
    row.SetName(std::to_string(index));
    Ref<MSGList_Base> item = row.Get<MSGList_Base>();
    index < m_MSNInfo.size() ? item->SetInfo(m_MSNInfo[index]) : item->SetOff();
}
