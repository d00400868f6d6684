/*
 * Asks the player about a proposal, about parting, and about the partner's letters on parting. The
 * answer to a proposal goes through EventHub to CoupleManager, while the other two popups call the
 * manager's Net directly. The first two close as screens by their UITYPE; the letter popup is only
 * switched off, so Open can show it again with another letter.
 */
#include "social/couple/couple_popups.h"

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "social/couple/couple_data.h"
#include "social/couple/couple_manager.h"
#include "social/couple/net_component_req_couple.h"
#include "social/mail/mail_manager.h"

REFLECT(CouplePopup, Popup_Base, FIELDS(m_Substance), METHODS(Yes, No))
REFLECT(BreakupPopup, Popup_Base, FIELDS(MessageLabel, SuggestButton), METHODS(BreakupNotify, BreakupSuggest, Close))
REFLECT(CoupleMailPopup, Popup_Base, FIELDS(TextLabel, DeleteButton, YesButton, NoButton, CloseButton),
        METHODS(Accept, Refuse, Delete, Close))

// ---- A proposal

void CouplePopup::SetText(const std::string& text) {
    m_Substance->SetText(text);
    ListenToClosing();
}

void CouplePopup::Yes() {
    Answer(true);
}

void CouplePopup::Answer(bool isYes) {
    // The first answer counts: CoupleManager stops listening as it takes it, so a No that closing
    // may bring on after a Yes no longer reaches it.
    EventHub::CoupleAccept(isYes);
    CloseAs(UITYPE::POPUP_COUPLE);
}

// ---- Parting

void BreakupPopup::OnCreate() {
    ListenToClosing();
    MessageLabel->SetText(TextManager::GetText(TextEnum::Couple_BreakUp));
    ShowWhenKnown();
}

// What the partner has asked for meanwhile decides what there is to choose.
Routine BreakupPopup::ShowWhenKnown() {
    Panel& panel = *Object().GetInChildren<Panel>(true);
    // Invisible until the answer tells which choices apply; the early exits below close it unseen.
    panel.SetAlpha(0);
    CoupleManager& couples = *CoupleManager::Inst();
    // The callback sets this only once the answer is stored, so false after the wait means
    // failure. It is shared so that the callback doesn't depend on this routine's locals.
    auto hasCome = std::make_shared<bool>(false);
    co_await couples.ReqCoupleData(PlayerInfo::Inst()->m_UID, {this, [hasCome] { *hasCome = true; }});
    if (!*hasCome) co_return Close();
    const CoupleManager::Couple& couple = couples.GetOwnCoupleData();
    if (!couple) {
        UIManager::Inst()->Popup_OK(TextEnum::Couple_NotCouple);
        co_return Close();
    }
    // With a suggestion pending, whichever of the two made it, another can't be made; parting at
    // once stays possible.
    bool isPending = couple->BreakupSuggesterUID != 0;
    SuggestButton->SetNormalSprite(isPending ? "farewell_btn_farewell_closed" : "farewell_btn_farewell");
    SuggestButton->SetInteractive(!isPending);
    panel.SetAlpha(1);
}

Routine BreakupPopup::BreakupNotify() {
    if (!co_await AskYesOrNo(TextEnum::Couple_BreakUp_Notice_Popup)) co_return;
    CoupleManager::Inst()->Net->ReqBreakupNow();
    Close();
}

Routine BreakupPopup::BreakupSuggest() {
    if (!co_await AskYesOrNo(TextEnum::Couple_BreakUp_Suggestion_Popup)) co_return;
    CoupleManager::Inst()->Net->ReqBreakup();
    Close();
}

void BreakupPopup::Close() {
    CloseAs(UITYPE::BREAKUP_POPUP);
}

// ---- Letters

void CoupleMailPopup::Open(MailRef info) {
    m_info = std::move(info);
    // Only a suggestion gets Yes and No. A letter of another type is shown as news of a parting,
    // with Delete and Close.
    bool isQuestion = m_info->MailType == eMailType::Mail_SuggestBreakup;
    TextEnum text = isQuestion ? TextEnum::Couple_BreakUp_Suggestion_Mail : TextEnum::Couple_BreakUp_Mail;
    TextLabel->SetText(TextManager::GetText(text, m_info->Sender));
    for (const Ref<SceneObject>& button : {YesButton, NoButton}) button->SetActive(isQuestion);
    for (const Ref<SceneObject>& button : {DeleteButton, CloseButton}) button->SetActive(!isQuestion);
    Object().SetActive(true);
    ListenToClosing();
    SoftKey::instance()->AddBackEvent(*this);
}

bool CoupleMailPopup::BackClose() {
    if (!Object().IsActive()) return false;
    Close();
    return true;
}

void CoupleMailPopup::Accept() {
    CoupleManager::Inst()->Net->AnsBreakup(true);
    // An accepted letter has done its work, so it is deleted, which closes the popup too.
    Delete();
}

void CoupleMailPopup::Refuse() {
    CoupleManager::Inst()->Net->AnsBreakup(false);
    Close();
}

void CoupleMailPopup::Delete() {
    MailManager::Inst()->Delete(m_info);
    Close();
}
