/*
 * Runs the prompt for a name: creation sets the text and registers for the back key, and closing
 * removes the screen.
 */
#include "social/contacts/connection_popup.h"

#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"

REFLECT(ConnectionPopup, Popup_Base, FIELDS(TextLabel, UserNameInput), METHODS(Submit, Close))

void ConnectionPopup::OnCreate() {
    TextLabel->SetText(TextManager::GetText(TextEnum::ConnectionPopupText));
    SoftKey::instance()->AddBackEvent(*this);
}

void ConnectionPopup::Submit() {
    // Handed over as typed, before Close, while the field still exists.
    Callback(UserNameInput->Value());
    Close();
}

void ConnectionPopup::Close() {
    UIManager::Inst()->Remove(UITYPE::CONNECTION_POPUP);
}
