/*
 * Turns a touch on a mailbox or popup button into a call on the list, the popup, the manager or
 * the window. The popup hands the same few buttons a new type and sprite for each view through
 * Become, so one object may accept a gift now and answer a letter later. OnClick goes by the type
 * that was set last.
 */
#include "social/mail/mail_menu_button.h"

#include "platform/ui/button.h"
#include "social/mail/mail_list.h"
#include "social/mail/mail_manager.h"
#include "social/mail/mail_popup.h"
#include "social/mail/mail_system.h"

REFLECT(MailMenuButton, Component, FIELDS(ButtonType), METHODS(OnClick))

void MailMenuButton::Become(eMailMenuButtons type, const std::string& sprite) {
    ButtonType = type;
    Ref<Button> button = Object().Get<Button>();
    button->SetNormalSprite(sprite);
    button->SetPressedSprite(sprite + "_click");
    // Undoes an earlier Disable, which would otherwise outlast the view that asked for it.
    button->SetInteractive(true, true);
}

void MailMenuButton::Disable(const std::string& sprite) {
    // ButtonType stays as it was, so the check at the top of OnClick is what keeps a disabled
    // button from acting.
    Ref<Button> button = Object().Get<Button>();
    button->SetNormalSprite(sprite);
    button->SetInteractive(false, true);
}

void MailMenuButton::OnClick() {
    if (!Object().Get<Button>()->IsInteractive()) return;
    MailManager& manager = *MailManager::Inst();
    MailList& list = *manager.MailListScript;
    MailPopup& popup = *manager.MailPopupScript;
    using enum eMailMenuButtons;
    switch (ButtonType) {
        case Button_Exit:
            return Object().GetInParents<MailSystem>(true)->Close();
        case Button_Send:
            return popup.SendMailToLastReceivers();
        case Button_Delete:
            return void(list.ShowDeleteAllPopup());
        case Button_Recieve:
            return list.ShowRecvAllItemPopup();
        case Tab_Gift:
        case Tab_Letter:
        case Tab_Pester:
            return list.SetList(ButtonType);
        case Popup_Close:
            return popup.Close();
        case Popup_Receive:
            return manager.ReceiveItem(popup.GetMailItemInfo());
        case Popup_Delete:
            return popup.Delete();
        case Popup_Accept:
            return popup.Accept();
        case Popup_Reply:
            return popup.WriteReply();
        case Popup_Send:
            return popup.SendLetter();
        case Popup_Gift:
            return popup.SendRequestedGift();
        case Invite:
            return popup.SendInvitation();
        case Invited:
            return popup.FollowInvitation();
        default:
            return;
    }
}
