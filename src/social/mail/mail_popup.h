#pragma once
#include "core/popups/popup_base.h"
#include "social/mail/mail_item_info.h"

class ContactPanel;
class InputField;
class Label;
class MailItemView;
class MailMenuButton;
class Sprite;

// Where a mail is read, and where one is written: a letter, the gift that somebody has asked for, an invitation.
class MailPopup : public Popup_Base {
    COMPONENT(MailPopup)
public:
    void OnCreate() override;
    void Close() { Object().SetActive(false); }
    void PutAside();                      // a letter that isn't finished comes back with the next one
    void CloseMail(const MailRef& mail);  // unless the player has gone on to something else
    bool IsOpen() const { return Object().IsSelfActive(); }
    const MailRef& GetMailItemInfo() const { return m_Info; }
    static bool IsTooLong(InputField& message);  // more lines than a letter holds

    // ---- Views
    void Open(MailRef info);
    void SendMail(const std::string& receiver);
    void SendMailToLastReceivers();
    void SendGift();  // that the shown mail asks for
    void Invite(const std::string& receiver);
    void OnConnectionsButton();

    // ---- What its buttons do (mail_popup_actions.cpp)
    void WriteReply();
    void Accept();
    void Delete();
    void SendLetter();
    void SendRequestedGift();
    void SendInvitation();
    void FollowInvitation();

private:
    void Show(const char* header, bool isWriting);
    void ShowWriting(const char* header, const std::string& receiver, eMailMenuButtons action, const char* sprite);
    void PlaceMessage(bool hasItem);
    void ShowLeftButton();
    std::optional<std::string> CheckedMessage();
    Routine IWaitForInvite(std::vector<std::string> names, std::string message);

    Ref<Sprite> PopupTypeSprite;
    Ref<SceneObject> m_reading, m_writing;  // what only the one kind of view shows
    Ref<Label> UserNameLabel, ContextLabel;
    Ref<InputField> UserNameInput, ContextInput;
    Ref<MailItemView> m_itemView;
    Ref<ContactPanel> m_contacts;
    Ref<MailMenuButton> m_leftButton, m_rightButton, m_centerButton;
    MailRef m_Info;
    bool m_isLetter = false;  // what is written, or was last
    struct Letter {
        std::vector<std::string> receivers;
        std::string text;
    } m_unsent;
};
