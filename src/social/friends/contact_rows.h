/*
 * Declares the rows and lists of the messenger. A list class differs from ContactListWrap only in
 * which contacts it takes from MSNManager and how far its rows reach; the base does the
 * refreshing, the blank rows and the scrolling. The row classes add their own buttons to the
 * contact that MSGList_Base holds and shows.
 */
#pragma once
#include "core/widgets/custom_wrap.h"
#include "platform/scene/scene_object.h"
#include "social/friends/msn_manager.h"

class Button;
class Label;
class Sprite;
class Widget;

// A row of the messenger: who it is, and whether they are online.
class MSGList_Base : public Component {
    COMPONENT(MSGList_Base)
public:
    virtual void SetInfo(MSNManager::Contact info);
    void SetOff();  // blank

protected:
    // Called by SetInfo when the UID changes, while m_MSNInfo still holds the former contact.
    virtual void BecomeAnothers();
    void ShowGender(bool isOnline);
    // Null until the first SetInfo. The record is shared with MSNManager, whose changes to name or
    // login show in the row only with the next SetInfo.
    MSNManager::Contact m_MSNInfo;

private:
    Ref<Sprite> m_Gender;
    Ref<Label> m_Name;
    Ref<Widget> m_widget;
};

class FriendListItem : public MSGList_Base {
    COMPONENT(FriendListItem)
public:
    void OnEnable() override;
    void OnDisable() override;
    void SetInfo(MSNManager::Contact info) override;

    void Remove() { AskToRemove(); }
    void Mail();
    void Together();

private:
    void BecomeAnothers() override;
    void MSNEditMode(bool isEditMode);
    Routine AskToRemove();

    Ref<SceneObject> m_Remove, m_Mail;
    Ref<Button> m_Together;
};

class RequestListItem : public MSGList_Base {
    COMPONENT(RequestListItem)
public:
    void Accept();
    void Defuse();

private:
    void BecomeAnothers() override;
};

class BlockListItem : public MSGList_Base {
    COMPONENT(BlockListItem)
public:
    void SetInfo(MSNManager::Contact info) override;
    void Remove() { AskToRemove(); }

private:
    Routine AskToRemove();
};

// One of the messenger's lists. It begins anew with every change.
class ContactListWrap : public CustomWrap {
    COMPONENT(ContactListWrap)
public:
    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
    void InitItem(SceneObject& row, int wrapIndex, int realIndex) override;

protected:
    virtual std::vector<MSNManager::Contact> Contacts() const { return {}; }
    // The lowest row number, as rows count down from 0: 5 contacts end at -4.
    virtual int LastRow(int count) const { return 1 - count; }

private:
    void Refresh();

    int m_ScrollMinCount = 8;  // so many fit without scrolling
    Ref<SceneObject> m_whenEmpty;
    // The copy that InitItem reads, so rows keep to one state of the list until the next Refresh.
    std::vector<MSNManager::Contact> m_MSNInfo;
};

class FriendListWrap : public ContactListWrap {
    COMPONENT(FriendListWrap)
protected:
    std::vector<MSNManager::Contact> Contacts() const override { return MSNManager::Inst()->FriendArray(); }
    int LastRow(int count) const override { return -count; }  // a blank one follows
};

class RequestListWrap : public ContactListWrap {
    COMPONENT(RequestListWrap)
protected:
    std::vector<MSNManager::Contact> Contacts() const override { return MSNManager::Inst()->RequestArray(); }
};

class BlockListWrap : public ContactListWrap {
    COMPONENT(BlockListWrap)
protected:
    std::vector<MSNManager::Contact> Contacts() const override { return MSNManager::Inst()->BlockArray(); }
};
