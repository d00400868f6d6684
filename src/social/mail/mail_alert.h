#pragma once
#include "platform/scene/scene_object.h"
#include "shop/trade_info.h"
#include "social/mail/mail_item_info.h"

class Label;
class Sprite;
enum class MenuState : int;

// One floating button. A tap opens what it announces.
class AlertButton : public Component {
    COMPONENT(AlertButton)
public:
    void SetButtonType(eMailMenuButtons type, int64_t mailIndex, const std::string& sender);
    void SetTradeInfo(const TradeInfo& info);
    void SetClickCallback(Callback<void()> action) { callbackClick = std::move(action); }
    void SetMailInfo(MailRef invitation) { mailInfo = std::move(invitation); }
    void SetDestroyTime(float seconds);
    void OnClick();
    void Close();

    bool IsTradeObject() const { return m_isTrade; }
    eMailMenuButtons GetButtonType() const { return m_ButtonType; }
    int64_t GetMailIndex() const { return m_MailIndex; }
    const std::string& GetUserName() const { return m_info.Name; }
    const std::string& GetDoggebiSender() const { return m_doggebiSender; }
    void ShowCount(size_t count);  // of the stack that it lies on top of; 0 for one below, which is out of sight
    bool isUrgent = false;         // lies above the others

private:
    Ref<Sprite> ButtonSprite;
    Ref<Label> ButtonLabel, m_count;
    eMailMenuButtons m_ButtonType{};
    int64_t m_MailIndex = 0;
    TradeInfo m_info;
    bool m_isTrade = false;
    std::string m_doggebiSender;
    Callback<void()> callbackClick;
    MailRef mailInfo;
};

// The stack of buttons that tell, in any scene, that something has come: mail, an offer, an invitation. All lie in one
// place, so that they never grow over what the player wants to touch: the uppermost is seen, and how many there are.
class MailAlert : public Component {
    COMPONENT(MailAlert)
public:
    static constexpr size_t LIMIT_INDEX = 30;
    struct Invitation {
        std::string userName;
        uint32_t serverUID = 0, roomNumber = 0;
        std::string roomPW, message, inviteUserName;
    };

    static Ref<MailAlert> Inst() { return m_Inst; }
    void OnCreate() override;

    void AlertLetter(int64_t id, const std::string& sender) { AlertMail(eMailMenuButtons::Tab_Letter, id, sender); }
    void AlertGift(int64_t id, const std::string& sender) { AlertMail(eMailMenuButtons::Tab_Gift, id, sender); }
    void AlertPester(int64_t id, const std::string& sender) { AlertMail(eMailMenuButtons::Tab_Pester, id, sender); }
    void AlertMarket(int64_t id, const std::string& sender) { AlertMail(eMailMenuButtons::Tab_Market, id, sender); }
    void AlertBreakup(int64_t id, const std::string& sender) { AlertMail(eMailMenuButtons::Tab_Breakup, id, sender); }
    void AlertDoggebi(const std::string& sender, Callback<void()> action);
    void AlertInvite(int kind, const Invitation& invitation);  // 1 of a player, 2 of the system, 3 forced
    void AddTradeAlert(const TradeInfo& info);

    void CloseAlert(const AlertButton& button);
    void CloseAlert(int64_t mailIndex);
    bool CheckExistMail(int64_t mailIndex) const;
    void InitAlert();
    void OptionDeleteAlert();  // the player wants no more alerts of mail

    void HideAlert();
    void ShowAlert();
    void ActiveMailAlert(bool isShown);
    bool inviteProcess() const { return m_forcedInvitation.IsRunning(); }  // scenes don't change meanwhile

private:
    void AlertMail(eMailMenuButtons type, int64_t id, const std::string& sender);
    AlertButton& AddButton(bool isUrgent);
    void CloseAll(const std::function<bool(const AlertButton&)>& isMeant);
    void Restack();
    void Lift();
    void ChangeLayer(MenuState state);
    Routine EndInvitation(Ref<AlertButton> button);  // of a friend
    Routine IWaitForIntive(Invitation invitation);
    void DropForcedInvitation() { m_forcedInvitation.Stop(); }  // it would keep the player from the lobby
    static void GoInvitedRoom(const Invitation& invitation);

    static inline Ref<MailAlert> m_Inst;
    Ref<SceneObject> m_Origin;
    std::vector<Ref<AlertButton>> m_ButtonList;  // the urgent ones, then the others; the newest first
    int m_Name = 0;
    bool m_isHide = false;
    bool m_dontChangeLayer = false;
    Routine m_forcedInvitation;
};
