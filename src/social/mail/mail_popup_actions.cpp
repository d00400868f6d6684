/*
 * Carries out what the popup's buttons ask for. The senders stop at the first check that fails,
 * then hand the mail to MailManager or the names to NetworkManager. What has to follow an answer
 * is passed along as a callback, since it comes after the method has returned.
 */
#include "avatar/model/player_info.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/busy.h"
#include "net/link/network_manager.h"
#include "platform/device/settings.h"
#include "platform/device/text.h"
#include "platform/ui/input_field.h"
#include "requests/feedback.h"
#include "social/contacts/contact_panel.h"
#include "social/mail/mail_manager.h"
#include "social/mail/mail_popup.h"

// Lets a check show its message and return "no value" in one statement, as nullopt converts to an
// empty optional.
static std::nullopt_t RefuseMail(TextEnum reason) {
    Feedback::Message(reason);
    return std::nullopt;
}

bool MailPopup::IsTooLong(InputField& message) {
    constexpr size_t MOST_LINES = 9;
    // Counts the lines as the label wraps them, so one long line may count as several. Nine pass,
    // ten don't.
    return message.GetLabel()->Wrap(message.Value()).size() > MOST_LINES;
}

// It tells the player what is wrong.
std::optional<std::string> MailPopup::CheckedMessage() {
    std::string message = ContextInput->Value();
    // Only this test trims; the text itself goes on with its blanks.
    if (Text::Trim(message).empty()) return RefuseMail(TextEnum::Shout_Error_NoneMsg);
    if (IsTooLong(*ContextInput)) return RefuseMail(TextEnum::Mail_LimitLine);
    if (TextManager::CheckFiltering(message)) return RefuseMail(TextEnum::Filtering_Error1);
    return TextManager::CheckSpecialCharacter(message);
}

void MailPopup::WriteReply() {
    if (PlayerInfo::Inst()->m_isBlockChatting) return Feedback::Message(TextEnum::BlockChatting);
    // The game's own senders have names that no player may take.
    if (TextManager::CheckCreate(m_Info->Sender)) return Feedback::Message(TextEnum::MailError_ReplyCharacter);
    SendMail(m_Info->Sender);
}

void MailPopup::Accept() {
    constexpr int GIVING_LEVEL = 5;
    if (PlayerInfo::Inst()->m_Level < GIVING_LEVEL) return Feedback::Message(TextEnum::Shop_Msg_PresentLevelLimit);
    SendGift();
}

void MailPopup::Delete() {
    // Thanks coins have to be received before their mail may go.
    if (m_Info->ItemType == eItemType::Item_ThanksCoin && !m_Info->IsGot)
        return Feedback::Message(TextEnum::Mail_NotDelect);
    MailManager::Inst()->ReserveDelete(m_Info);
}

void MailPopup::SendLetter() {
    if (PlayerInfo::Inst()->m_isBlockChatting) return Feedback::Message(TextEnum::BlockChatting);
    // The text is checked only when the receiver has passed, so testing message below covers both.
    std::optional<std::string> receiver = m_contacts->CheckedReceiver(),
                               message = receiver ? CheckedMessage() : std::nullopt;
    if (!message) return;
    OutgoingMail letter{.message = *message};
    if (m_contacts->IsSelected()) {
        // Whoever was refused or not reached stays chosen, so that sending again leaves out those
        // who have the letter.
        auto settle = [this](const std::vector<std::string>& missed) {
            if (missed.empty()) return m_contacts->SaveSelectedTap();
            m_contacts->KeepReceivers(missed);
        };
        return MailManager::Inst()->SendMail(m_contacts->ReceiverList(), letter, {this, settle});
    }
    // 0 stands for a typed name; SendMailToLastReceivers and the shop's form read it to choose
    // between text and list.
    Settings::SetInt(ContactPanel::TAB_KEY, 0);
    MailManager::Inst()->SendMail(*receiver, letter);
}

void MailPopup::SendRequestedGift() {
    if (m_contacts->IsArray()) return Feedback::Message(TextEnum::MailError_SendGiftExceed);
    std::optional<std::string> receiver = m_contacts->CheckedReceiver();
    if (!receiver) return;
    OutgoingMail gift{.type = eMailType::Mail_Gift,
                      .message = ContextInput->Value(),
                      .itemType = m_Info->ItemType,
                      .itemID = m_Info->ItemID,
                      .day = m_Info->DayType,
                      .priceType = m_Info->PriceType};
    // Holds the request itself, because m_Info may be another mail when the answer comes.
    auto settle = [request = m_Info, name = *receiver](bool isSent) {
        if (!isSent) return;
        Feedback::Message(TextManager::GetText(TextEnum::Success_SendItem, name, request->ItemName));
        MailManager::Inst()->SuccessSendPesterItem(request->MailUniqueID);
    };
    MailManager::Inst()->SendMail(*receiver, gift, {this, settle});
}

void MailPopup::SendInvitation() {
    std::optional<std::string> receiver = m_contacts->CheckedReceiver(),
                               message = receiver ? CheckedMessage() : std::nullopt;
    if (!message) return;
    IWaitForInvite(m_contacts->Receivers(), *message);
}

// Takes its arguments by value, as it goes on after SendInvitation has returned. busy lives until
// the end and so covers every pause: three names take at least 0.3 seconds.
Routine MailPopup::IWaitForInvite(std::vector<std::string> names, std::string message) {
    constexpr float PAUSE = 0.1f;
    Busy busy = Busy::SpinnerAndNoTouch();
    for (const std::string& name : names) {
        NetworkManager::Inst()->OnIntive(name, message);
        co_await Seconds(PAUSE);
    }
    Close();
}

void MailPopup::FollowInvitation() {
    // A reference of its own keeps the mail and its running callback alive, even if the callback
    // makes the popup show another mail.
    MailRef invitation = m_Info;
    invitation->callback();
    Close();
}
