/*
 * Builds the views of one popup, which shows either a mail to read or a form to write. Each view
 * goes through Show, which swaps the two halves and resets the contacts; then texts are filled in
 * and buttons get their actions. m_Info outlives its view, so a gift form still knows the mail
 * that asked for the gift. A letter that is put aside waits in m_unsent until a fitting letter
 * form takes it out.
 */
#include "social/mail/mail_popup.h"

#include "core/rules/custom_function_texts.h"
#include "core/screens/back_key.h"
#include "events/event_hub.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "platform/ui/input_field.h"
#include "platform/ui/sprite.h"
#include "social/contacts/contact_panel.h"
#include "social/mail/mail_item_view.h"
#include "social/mail/mail_manager.h"
#include "social/mail/mail_menu_button.h"

REFLECT(MailPopup, Popup_Base,
        FIELDS(PopupTypeSprite, m_reading, m_writing, UserNameLabel, ContextLabel, UserNameInput, ContextInput,
               m_itemView, m_contacts, m_leftButton, m_rightButton, m_centerButton),
        METHODS(Close, OnConnectionsButton))

void MailPopup::OnCreate() {
    Close();
    EventHub::OnGotoLobby_Func.Add(this, &MailPopup::PutAside);  // the way back when the link is lost
}

// Whether the letter was on its way or still being written.
void MailPopup::PutAside() {
    // Gifts and invitations aren't kept, nor is an empty form; an earlier letter in m_unsent then
    // stays where it is.
    bool isBegun = IsOpen() && m_writing->IsSelfActive() && m_isLetter && !ContextInput->Value().empty();
    if (isBegun) m_unsent = {m_contacts->Receivers(), ContextInput->Value()};
    Close();
}

bool BackKey::PutLetterAside() {
    Ref<MailPopup> letter = Scene::FindFirst<MailPopup>();
    if (letter) letter->PutAside();
    // Says whether there was a popup, not whether a letter was kept.
    return bool(letter);
}

void MailPopup::CloseMail(const MailRef& mail) {
    // m_Info alone isn't enough: a gift form opened from this very mail still has it, and must
    // stay open.
    if (m_Info == mail && m_reading->IsSelfActive()) Close();
}

void MailPopup::Show(const char* header, bool isWriting) {
    // Drops the call that Invite has delayed, or it would act on the view that comes now.
    CancelCalls();
    Object().SetActive(true);
    Popup_Base::OnEnable();  // to the top, also when it is open already
    PopupTypeSprite->SetSpriteName(header);
    m_reading->SetActive(!isWriting);
    m_writing->SetActive(isWriting);
    m_contacts->Reset();
}

// With an item, m_Info must be set. x is the middle less half the width: 80 - 167.5 = -87.5 with
// an item, 0 - 245 = -245 without one.
void MailPopup::PlaceMessage(bool hasItem) {
    hasItem ? m_itemView->Show(*m_Info) : m_itemView->Hide();
    const int width = hasItem ? 335 : 490;
    const float middle = hasItem ? 80 : 0;
    for (Ref<Label> label : {ContextLabel, ContextInput->GetLabel()}) {
        label->SetWidth(width);
        label->Object().SetLocalPosition({middle - float(width) / 2, 130, 0});
    }
}

// ---- Reading

void MailPopup::Open(MailRef info) {
    // Both values are read before info is moved into m_Info.
    MailShelf shelf = ShelfOf(info->MailType);
    bool isInvitation = info->MailType == eMailType::InviteSystem;
    m_Info = std::move(info);
    Show(isInvitation                  ? "mail_popup_recieve_invite"
         : shelf == MailShelf::Gifts   ? "mail_popup_recieve_gift"
         : shelf == MailShelf::Pesters ? "mail_popup_recieve_pester"
                                       : "mail_popup_recieve_letter",
         false);
    UserNameLabel->SetText(m_Info->Sender);
    ContextLabel->SetText(CustomFunction::ChangeSpecial(m_Info->Context));
    PlaceMessage(shelf == MailShelf::Gifts || shelf == MailShelf::Pesters);
    ShowLeftButton();
    if (isInvitation)
        m_rightButton->Become(eMailMenuButtons::Popup_Close, "mail_popup_btn_inviten");
    else
        m_rightButton->Become(eMailMenuButtons::Popup_Delete, "mail_popup_btn_delete");
}

// The order of the tests decides. A gift that is already received falls through to the reply
// button, like a letter.
void MailPopup::ShowLeftButton() {
    using enum eMailMenuButtons;
    MailShelf shelf = ShelfOf(m_Info->MailType);
    if (m_Info->MailType == eMailType::InviteSystem) return m_leftButton->Become(Invited, "mail_popup_btn_invitey");
    if (shelf == MailShelf::Gifts && !m_Info->IsGot)
        return m_leftButton->Become(Popup_Receive, "mail_popup_btn_receive");
    if (shelf != MailShelf::Pesters) return m_leftButton->Become(Popup_Reply, "mail_popup_btn_reply");
    m_leftButton->Become(Popup_Accept, "mail_popup_btn_accept");
    // Has to follow Become, which makes the button touchable again.
    if (m_Info->IsGot) m_leftButton->Disable("mail_popup_btn_accept_disable");
}

// ---- Writing

void MailPopup::ShowWriting(const char* header, const std::string& receiver, eMailMenuButtons action,
                            const char* sprite) {
    Show(header, true);
    m_contacts->SetReceiverText(receiver);
    m_isLetter = action == eMailMenuButtons::Popup_Send;
    ContextInput->SetValue("");
    PlaceMessage(action == eMailMenuButtons::Popup_Gift);
    m_centerButton->Become(action, sprite);
}

void MailPopup::SendMail(const std::string& receiver) {
    ShowWriting("mail_popup_send_letter", receiver, eMailMenuButtons::Popup_Send, "mail_popup_btn_send");
    // Only a letter to exactly this receiver comes back, and leaves m_unsent with that. One to
    // several people stays there.
    if (m_unsent.receivers == std::vector{receiver}) ContextInput->SetValue(std::exchange(m_unsent, {}).text);
}

void MailPopup::SendMailToLastReceivers() {
    Letter unsent = std::exchange(m_unsent, {});
    std::vector<std::string> names = unsent.text.empty() ? MailManager::LastReceivers() : unsent.receivers;
    SendMail(names.empty() ? "" : names.front());
    // SendMail has emptied the field, so the text can only be set after it.
    ContextInput->SetValue(unsent.text);
    // Several names need the list. A single one goes there too if the saved tab isn't 0.
    bool wereChosen = names.size() > 1 || Settings::GetInt(ContactPanel::TAB_KEY) != 0;
    if (wereChosen && !names.empty()) m_contacts->SetReceiverList(names);
}

void MailPopup::SendGift() {
    ShowWriting("mail_popup_send_gift", m_Info->Sender, eMailMenuButtons::Popup_Gift, "item_popup_btn_sendgift");
}

void MailPopup::Invite(const std::string& receiver) {
    ShowWriting("mail_popup_send_invite", receiver, eMailMenuButtons::Invite, "mail_popup_btn_send");
    m_contacts->OfferForInvitation();
    CallLater("OnConnectionsButton", 0.1f);
}

void MailPopup::OnConnectionsButton() {
    // The popup may have been closed in the 0.1 seconds since Invite.
    if (IsOpen()) m_contacts->OnConnectionsButton();
}
