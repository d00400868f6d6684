#pragma once
#include "core/waiting/busy.h"
#include "platform/scene/scene_object.h"

class Button;
class ConnectionsWrap;
class InputField;
class Label;
class Panel;

// Folds out beside a receiver's field, with tabs of names to tick; the field and the ticks stay in step. It takes as
// many receivers as its list lets one tick. The template social/contacts/panel.
class ContactPanel : public Component {
    COMPONENT(ContactPanel)
public:
    using Names = std::vector<std::string>;
    enum Tab { NO_TAB, FRIENDS, FAM, RECENT, ROOM, RECOMMENDED };
    static constexpr const char* TAB_KEY = "ConnectionsTap";

    void OnCreate() override;
    void OnDisable() override { m_busy.End(); }
    void Reset();  // closed, and nothing chosen
    std::optional<std::string> CheckedReceiver()
        const;  // the field's text; or the player is told what is wrong with it
    void OfferForInvitation() { m_isInviting = true; }

    // Whether the receivers were chosen rather than typed, and who they are then.
    bool IsSelected() const { return m_isSelected; }
    bool IsArray() const { return m_isSelected && m_receiverList.size() > 1; }
    const Names& ReceiverList() const { return m_receiverList; }
    Names Receivers() const;  // either way
    void SetReceiverList(Names names);
    void KeepReceivers(Names names);  // for another try, without those whom the first has reached
    void SetReceiverText(const std::string& text);
    void SaveSelectedTap() const;

    void OnConnectionsButton();
    void OnFriendTap();
    void OnFamTap();
    void OnLastTap();
    void OnRoomTap();
    void OnRecommendTap();
    void CheckString();

private:
    bool TakesSeveral() const;
    void ShowOpen(bool isOpen);
    Routine Open();
    void LayOutTabs();
    void ShowFirstTab();
    void SetConnectionUserList(Tab tab, const Names& names);
    void SetSelectedUserInfo(const Names& names);
    void ShowCount(size_t count);

    Ref<Button> ConnectionsButton;
    Ref<Panel> ConnectionsContainer;
    Ref<ConnectionsWrap> ConnectionsContent;
    Ref<Label> SelectedUserLabel;
    Ref<InputField> UserNameInput;
    std::vector<Ref<Button>> m_tabs;  // from FRIENDS on

    Tab m_selectedTap = NO_TAB;
    int m_preSelectedTap = NO_TAB;  // where the choice came from
    Names m_receiverList;
    std::string m_preString;  // what was last written into the field, as against typed
    bool m_isSelected = false;
    bool m_isOpenConnections = false;
    bool m_isInviting = false;
    Routine m_opening;
    Busy m_busy;
};
