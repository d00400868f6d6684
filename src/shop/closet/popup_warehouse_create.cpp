/*
 * Checks a typed warehouse name and hands it to the callback given to Open. A name that fails a
 * check brings a message and leaves the popup open for another try.
 */
#include "shop/closet/popup_warehouse_create.h"

#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "platform/device/text.h"
#include "platform/ui/input_field.h"
#include "requests/feedback.h"

REFLECT(Popup_WareHouseCreate, Popup_Base, FIELDS(m_Input), METHODS(Create, Cancel))

void Popup_WareHouseCreate::Cancel() {
    CloseAs(UITYPE::POPUP_WAREHOUSE_CREATE);
}

void Popup_WareHouseCreate::Open(const std::string& name, Told told) {
    m_Input->SetValue(name);
    m_told = std::move(told);
}

// Spaces are dropped. Only what consists of nothing else is no name.
void Popup_WareHouseCreate::Create() {
    std::string typed = m_Input->Value(), name = typed;
    std::erase(name, ' ');
    if (typed.empty()) return Feedback::Message(TextEnum::Fam_Error_CreatePopup_NameNull);
    if (name.empty()) return Feedback::Message(TextEnum::String_Error_Space);
    // Counted after the spaces are gone, so "a b" passes with two characters and "a " doesn't.
    if (Text::Length(name) == 1) return Feedback::Message(TextEnum::Fam_Error_CreatePopup_FamName);
    if (TextManager::CheckCreate(name)) return Feedback::Message(TextEnum::String_Error_Unserviceability);
    // Taken out of the field first, so the callback of one Open runs at most once.
    std::exchange(m_told, {})(name);
    Cancel();
}
