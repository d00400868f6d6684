#pragma once
#include "core/popups/popup_base.h"
#include "social/fam/fam_member_rows.h"

class InputField;

// What only a fam's master can do, and what takes an item each time.
class FamOption : public Popup_Base {
    COMPONENT(FamOption)
public:
    void Close();
    void HandOver();  // both lead on to their popup
    void Rename();
};

// A popup that uses up a general item.
class FamItemPopup : public Popup_Base {
    COMPONENT(FamItemPopup)
public:
    void OnCreate() override { ListenToClosing(); }
    virtual void Cancel() {}

protected:
    void OnClosePopup() override { Cancel(); }
    Routine PurchasedItem(int itemID);  // it is gone from the inventory, and so from the lists that show it

    Routine m_request;  // the one on its way
};

// Lets the master choose who is the next one.
class FamHandover : public FamItemPopup {
    COMPONENT(FamHandover)
public:
    void Confirm();
    void Cancel() override;
    uint32_t SelectItem() const { return m_SelectItem; }
    void Select(uint32_t uid);

private:
    Routine AskAndHandOver();

    uint32_t m_SelectItem = 0;  // a member's UID
    Ref<FamMemberListWrap> m_List;
};

class FamHandoverItem : public FamMemberRow {
    COMPONENT(FamHandoverItem)
public:
    void SetInfo(const FamMemberInfo& info) override;
    void OnClick();

private:
    Ref<SceneObject> m_Focus;
};

class FamNameChange : public FamItemPopup {
    COMPONENT(FamNameChange)
public:
    void Confirm();
    void Cancel() override;

private:
    Routine AskAndRename();

    Ref<InputField> m_Input;
};

class Popup_FamCreate : public FamItemPopup {
    COMPONENT(Popup_FamCreate)
public:
    void Create();
    void Cancel() override;

private:
    Routine Found();

    Ref<InputField> m_Input;
};
