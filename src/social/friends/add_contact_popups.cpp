/*
 * Passes the typed name from a popup to MSNManager as a new friend or a block, and lets the answer
 * close the popup or empty its field.
 */
#include "social/friends/add_contact_popups.h"

#include "core/screens/ui_type.h"
#include "platform/ui/input_field.h"
#include "social/friends/msn_manager.h"

REFLECT(AddContactPopup, Popup_Base, FIELDS(m_Input), METHODS(Confirm, Cancel))
REFLECT(AddFirendPopup, AddContactPopup)
REFLECT(AddBlockPopup, AddContactPopup)

void AddContactPopup::SuccessSquence_Popup(bool isSuccess) {
    // Not called for names that MSNManager refuses before sending, so those stay in the field.
    isSuccess ? Close() : m_Input->SetValue("");
}

UITYPE AddFirendPopup::Type() const {
    return UITYPE::POPUP_ADDFRIEND;
}

void AddFirendPopup::Confirm() {
    MSNManager::Inst()->AddFriend(m_Input->Value(), {this, &AddFirendPopup::SuccessSquence_Popup});
}

UITYPE AddBlockPopup::Type() const {
    return UITYPE::POPUP_ADDBLOCK;
}

void AddBlockPopup::Confirm() {
    MSNManager::Inst()->AddBlock(m_Input->Value(), {this, &AddBlockPopup::SuccessSquence_Popup});
}
