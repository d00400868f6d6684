#pragma once
#include "platform/scene/scene_object.h"
#include "social/mail/mail_item_info.h"

class Label;
class MailListWrap;
class Sprite;
class Widget;

// A row of the mailbox. A tap opens its mail.
class MailItem : public Component {
    COMPONENT(MailItem)
public:
    void Init(MailRef info);
    bool GetItem(int64_t uniqueID);  // whether it shows that mail, which it then shows anew
    void DisableItem();
    void OnClick();

    static std::string Preview(const MailItemInfo& mail);
    static std::string TimeLeft(const std::string& deleteDay);

private:
    std::string GetButtonString() const;

    Ref<Widget> ItemWidget;
    Ref<Label> UserNameLabel, ContextLabel, LimitTimeLabel;
    Ref<Sprite> ButtonSprite;
    MailRef MailInfo;
};

// The mailbox's three tabs, with what is new first and the newest on top.
class MailList : public Component {
    COMPONENT(MailList)
public:
    static MailShelf ShelfOfTab(eMailMenuButtons tab);
    void OnDisable() override;

    void RefreshList(bool onSort);
    void RefreshItem(const MailItemInfo& info);
    void SetList(eMailMenuButtons tab);
    eMailMenuButtons GetCurrentTab() const { return m_CurrentTab; }
    const std::vector<MailRef>& Shown() const { return m_lists[size_t(ShelfOfTab(m_CurrentTab))]; }

    void OpenItem(int64_t id);  // of the current tab
    void OpenInvite(MailRef info);
    Routine ShowDeleteAllPopup();
    void ShowRecvAllItemPopup();

private:
    void SortList();
    void ShowNewMarks();
    void ShowRows();

    Ref<MailListWrap> MailListWarpScript;
    std::vector<Ref<Sprite>> m_tabs, m_newMarks;  // by shelf
    Ref<SceneObject> m_emptyHint;
    std::array<std::vector<MailRef>, MAIL_SHELVES> m_lists;
    eMailMenuButtons m_CurrentTab = eMailMenuButtons::Tab_Gift;
};
