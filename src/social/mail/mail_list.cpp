/*
 * Shows the mails of the current tab and passes taps and bulk actions on to MailManager.
 * RefreshList copies the manager's shelves into m_lists, and the marks, the sorting and the rows
 * all work from that copy. The mails themselves are shared, so a changed flag needs just
 * RefreshItem, while a mail that came or went needs RefreshList. The two bulk actions filter a
 * copy of the shown tab and hand it over.
 */
#include "social/mail/mail_list.h"

#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "core/waiting/waits.h"
#include "core/widgets/list_wraps.h"
#include "events/event_hub.h"
#include "platform/device/text.h"
#include "platform/scene/log.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/touch_box.h"
#include "social/mail/mail_attachments.h"
#include "social/mail/mail_manager.h"
#include "social/mail/mail_popup.h"

REFLECT(MailItem, Component, FIELDS(ItemWidget, UserNameLabel, ContextLabel, LimitTimeLabel, ButtonSprite),
        METHODS(OnClick))
REFLECT(MailList, Component, FIELDS(MailListWarpScript, m_tabs, m_newMarks, m_emptyHint))

// ---- A row

std::string MailItem::Preview(const MailItemInfo& mail) {
    constexpr size_t LONGEST = 20;
    std::string text = mail.Context;
    if (mail.MailType == eMailType::Mail_NoticeBreakup)
        text = TextManager::GetText(TextEnum::Couple_BreakUp_Mail, mail.Sender);
    if (mail.MailType == eMailType::Mail_SuggestBreakup)
        text = TextManager::GetText(TextEnum::Couple_BreakUp_Suggestion_Mail, mail.Sender);
    std::string start = Text::Part(text, 0, LONGEST);
    start = start.substr(0, start.find('\n'));
    // Equal sizes mean that nothing was cut. "Hi" stays as it is, while "Hi" followed by a second
    // line becomes "Hi...".
    return start.size() == text.size() ? text : start + "...";
}

std::string MailItem::TimeLeft(const std::string& deleteDay) {
    std::optional<DateTime> end = DateTime::TryParseServerText(deleteDay);
    // A day that can't be parsed leaves the label empty.
    return end ? TimeManager::Expiration_Str(TimeManager::LeftTime(*end)) : "";
}

void MailItem::Init(MailRef info) {
    MailInfo = std::move(info);
    ItemWidget->SetAlpha(1);
    UserNameLabel->SetText(MailInfo->Sender);
    ContextLabel->SetText(Preview(*MailInfo));
    LimitTimeLabel->SetText(TimeLeft(MailInfo->DeleteDay));
    ButtonSprite->SetSpriteName(GetButtonString());
    // A mail whose time has run out keeps its row but takes no taps.
    Object().Get<TouchBox>()->SetEnabled(TimeManager::Expiration(MailInfo->DeleteDay).Ticks > 0);
}

// Reading or taking a mail changes just its on or off look, so the rest of the row stays. The flag
// is already set in the shared mail when this is called.
bool MailItem::GetItem(int64_t uniqueID) {
    if (!MailInfo || MailInfo->MailUniqueID != uniqueID) return false;
    ButtonSprite->SetSpriteName(GetButtonString());
    return true;
}

void MailItem::DisableItem() {
    // The row object remains, merely transparent. Without a mail, OnClick and GetItem pass over
    // it.
    MailInfo = nullptr;
    ItemWidget->SetAlpha(0);
}

std::string MailItem::GetButtonString() const {
    const char* slot = MailAttachment::SlotOf(MailInfo->ButtonType);
    if (slot) return fmt::format("mail_slot_btn_{}_{}", slot, MailInfo->IsNew() ? "on" : "off");
    Log::Error("A mail has no button for {}", EnumName(MailInfo->ButtonType));
    return "";
}

void MailItem::OnClick() {
    if (MailInfo) MailManager::Inst()->OpenMail(MailInfo);
}

// ---- The list

MailShelf MailList::ShelfOfTab(eMailMenuButtons tab) {
    // Market mails lie on the gift shelf, as in ShelfOf. None is no index into m_lists, so SetList
    // turns such buttons away, and Shown can rely on m_CurrentTab.
    if (tab == eMailMenuButtons::Tab_Gift || tab == eMailMenuButtons::Tab_Market) return MailShelf::Gifts;
    if (tab == eMailMenuButtons::Tab_Letter) return MailShelf::Letters;
    return tab == eMailMenuButtons::Tab_Pester ? MailShelf::Pesters : MailShelf::None;
}

void MailList::OnDisable() {
    // Closing the list ends a running "Delete all" or "Receive all" after the request in hand.
    if (MailManager::Inst()) MailManager::Inst()->StopSequence();
}

void MailList::RefreshList(bool onSort) {
    for (size_t shelf = 0; shelf < MAIL_SHELVES; ++shelf)
        m_lists[shelf] = MailManager::Inst()->GetList(MailShelf(shelf));
    ShowNewMarks();
    // The fresh copies have lost their earlier order, so an open mailbox sorts them again even if
    // the caller didn't ask.
    if (onSort || UIManager::Inst()->State() == MenuState::MAIL) SortList();
    ShowRows();
}

void MailList::ShowRows() {
    MailListWarpScript->SetItemInfo(Shown());
    m_emptyHint->SetActive(Shown().empty());
}

// A mail just read keeps its place under the player's finger. It moves down among the old ones at
// the next sorting.
void MailList::RefreshItem(const MailItemInfo& info) {
    ShowNewMarks();
    MailListWarpScript->SetItemInfo(info.MailUniqueID);
}

void MailList::ShowNewMarks() {
    bool isAnyNew = false;
    for (size_t shelf = 0; shelf < MAIL_SHELVES; ++shelf) {
        bool hasNew = std::ranges::any_of(m_lists[shelf], &MailItemInfo::IsNew);
        m_newMarks[shelf]->SetAlpha(hasNew);
        isAnyNew |= hasNew;
    }
    // Set before the event goes out, so that whoever it reaches finds the new value.
    UIManager::Inst()->MailNotifyOn = isAnyNew;
    EventHub::RefreshNew();
}

void MailList::SortList() {
    for (std::vector<MailRef>& mails : m_lists)
        std::ranges::stable_sort(mails, [](const MailRef& a, const MailRef& b) {
            // Dates are compared number by number from the left: 7, 4, 30 stands above 7, 4, 5,
            // although as text "5" would come after "30". Mails of equal age keep their order.
            return a->IsNew() != b->IsNew() ? a->IsNew() : a->RegistNumbers > b->RegistNumbers;
        });
}

void MailList::SetList(eMailMenuButtons tab) {
    static constexpr const char* TAB_SPRITES[] = {"mail_tab_01gift", "mail_tab_02letter", "mail_tab_03pester"};
    if (tab == m_CurrentTab || ShelfOfTab(tab) == MailShelf::None) return;
    m_CurrentTab = tab;
    for (size_t shelf = 0; shelf < MAIL_SHELVES; ++shelf)
        m_tabs[shelf]->SetSpriteName(std::string(TAB_SPRITES[shelf]) +
                                     (MailShelf(shelf) == ShelfOfTab(tab) ? "_on" : "_off"));
    SortList();
    ShowRows();
}

void MailList::OpenItem(int64_t id) {
    // The search covers the current tab alone, and an id that isn't there is ignored. A caller
    // must set the right tab first.
    auto mail = std::ranges::find(Shown(), id, &MailItemInfo::MailUniqueID);
    if (mail != Shown().end()) MailManager::Inst()->OpenMail(*mail);
}

void MailList::OpenInvite(MailRef info) {
    MailManager::Inst()->MailPopupScript->Open(std::move(info));
}

// Gifts that are not taken stay, and so does what waits for a partner's answer.
Routine MailList::ShowDeleteAllPopup() {
    std::vector<MailRef> mails = Shown();  // what comes while the question is open is not meant
    if (!co_await AskYesOrNo(TextEnum::Msg_Delete)) co_return;
    // Filtered after the answer, since the shared mails may have changed while the question was
    // open.
    std::erase_if(mails, [](const MailRef& mail) {
        return ShelfOf(mail->MailType) == MailShelf::Gifts ? !mail->IsGot
                                                           : mail->MailType == eMailType::Mail_SuggestBreakup;
    });
    MailManager::Inst()->DeleteAll(std::move(mails));
}

// What is lent for a period is left: its days run from the taking.
void MailList::ShowRecvAllItemPopup() {
    std::vector<MailRef> mails = Shown();
    // On the tabs of letters and pesters nothing remains, so nothing is asked of the server.
    std::erase_if(mails,
                  [](const MailRef& mail) { return ShelfOf(mail->MailType) != MailShelf::Gifts || mail->IsGot; });
    auto startsAPeriod = [](const MailRef& mail) {
        bool hasPeriod = mail->DayType != DAY::NONE && mail->DayType != DAY::UNLIMITED;
        return hasPeriod && MailAttachment::Of(mail->ItemType).startsAPeriod;
    };
    // The notice appears if at least one mail was left out, and the others are taken without
    // waiting for its OK. Of five gifts with two lent for a period, three are taken.
    if (std::erase_if(mails, startsAPeriod) > 0) UIManager::Inst()->Popup_OK(TextEnum::Mail_TakeOneByOne);
    MailManager::Inst()->ReceiveAll(std::move(mails));
}
