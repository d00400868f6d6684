#pragma once
#include "core/popups/popup_base.h"

class InputField;

// Asks for a name to add to one of the messenger's lists. A name that is refused at once stays for correction.
class AddContactPopup : public Popup_Base {
    COMPONENT(AddContactPopup)
public:
    void OnStart() override { ListenToClosing(); }
    virtual void Confirm() {}
    void Cancel() { Close(); }

protected:
    void Close() { CloseAs(Type()); }
    void OnClosePopup() override { Close(); }
    virtual UITYPE Type() const { return {}; }
    void SuccessSquence_Popup(bool isSuccess);

    Ref<InputField> m_Input;
};

class AddFirendPopup : public AddContactPopup {
    COMPONENT(AddFirendPopup)
public:
    void Confirm() override;

protected:
    UITYPE Type() const override;
};

class AddBlockPopup : public AddContactPopup {
    COMPONENT(AddBlockPopup)
public:
    void Confirm() override;

protected:
    UITYPE Type() const override;
};
