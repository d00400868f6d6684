#pragma once
#include "core/popups/popup_base.h"

class CustomButtonSingle;
class Label;
class NetComponent_ReqUID;
class PlayerSlot_Side;

// What can be done with the player whose name was touched.
class UserTooltipPopup : public Popup_Base {
    COMPONENT(UserTooltipPopup)
public:
    // From wherever a name stands. Without the UID the server is asked for it.
    static void Open(const std::string& userName, uint32_t uid = 0);
    // For names from the chat or a room. In some rooms they are made up, and the player is told so; false then.
    static bool OpenFromRoom(const std::string& shownName);

    void OnCreate() override;
    void OnDestroy() override;

    void Init(const std::string& userName);
    void Init(const std::string& userName, uint32_t uid);
    void SetButtons();
    void Close();

    // ---- Its buttons
    void OpenCharacterInfo();
    void PlayTogether();
    void AddFriend();
    void OpenSendMailPopup();
    void OnEmotion();
    void TradeWith();
    void BlockUser();
    void Whisper();
    void Pet();

protected:
    void OnClosePopup() override { Close(); }

private:
    enum Action { PROFILE, TOGETHER, FRIEND, LETTER, EMOTION, TRADE, BLOCK, WHISPER, PET };
    void Allow(Action action, bool isOn);
    void ShowName(const std::string& userName);
    Routine FindUID();
    static std::string EquipPet();

    Ref<Label> m_UserInfoLabel;
    std::vector<Ref<CustomButtonSingle>> m_CustomButtons;  // by Action
    std::shared_ptr<NetComponent_ReqUID> m_NetComponentReqUID;
    Routine m_search;
    std::string m_UserName;
    uint32_t m_UID = 0;
};

// On a label that shows a player's name.
class UserTooltipOpenButton : public Component {
    COMPONENT(UserTooltipOpenButton)
public:
    void OnClick();
};

// On a slot of the waiting room, or below it.
class UserTooltipOpenButton_Slot : public Component {
    COMPONENT(UserTooltipOpenButton_Slot)
public:
    void OnClick();
};
