#include "shop/closet/popup_warehouse_create.h"

#include "core/texts/text_manager.h"
#include "platform/device/text.h"
#include "platform/ui/input_field.h"
#include "requests/feedback.h"

REFLECT(Popup_WareHouseCreate, Popup_Base, FIELDS(m_Input), METHODS(Create, Cancel))

// The usual names have a space, which a name of the player's own may not have.
void Popup_WareHouseCreate::Open(const std::string& name, Told told) {
    std::string allowed = name;
    std::erase(allowed, ' ');
    m_Input->SetValue(allowed);
    m_told = std::move(told);
}

static std::optional<TextEnum> FaultOfWareHouseName(const std::string& name) {
    if (name.find(' ') != name.npos) return TextEnum::String_Error_Space;
    if (name.empty()) return TextEnum::Fam_Error_CreatePopup_NameNull;
    if (Text::Length(name) == 1) return TextEnum::Fam_Error_CreatePopup_FamName;
    if (TextManager::CheckCreate(name)) return TextEnum::String_Error_Unserviceability;
    return std::nullopt;
}

void Popup_WareHouseCreate::Create() {
    std::string name = m_Input->Value();
    if (std::optional<TextEnum> fault = FaultOfWareHouseName(name)) return Feedback::Message(*fault);
    std::exchange(m_told, {})(name);
    Cancel();
}
