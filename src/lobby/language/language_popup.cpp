/*
 * Offers the table's languages in a list, shows the pick in a label, and passes it to
 * LanguageManager only when OnOk runs.
 */
#include "lobby/language/language_popup.h"

#include "lobby/language/language_manager.h"
#include "platform/device/device.h"
#include "platform/ui/label.h"
#include "platform/ui/popup_list.h"

REFLECT(LanguagePopup, Component, FIELDS(labelCurrentLanguage, popupLanguage), METHODS(SelectLanguage, OnOk))

void LanguagePopup::OnStart() {
    const char* own = LanguageManager::ENGLISH.name;
    popupLanguage->Clear();
    for (const LanguageManager::Entry& language : LanguageManager::DicLanguages) {
        popupLanguage->AddItem(language.name);
        // English stays the choice unless the device's language equals an entry's; "th" picks
        // "ภาษาไทย".
        if (Device::Language() == language.deviceLanguage) own = language.name;
    }
    popupLanguage->ChangeHandlers().Add(this, &LanguagePopup::SelectLanguage);
    popupLanguage->Set(own, false);
    // Fills the label for the starting choice, whether or not Set has called the handler.
    SelectLanguage();
}

void LanguagePopup::SelectLanguage() {
    labelCurrentLanguage->SetText(popupLanguage->Value());
}

void LanguagePopup::OnOk() {
    LanguageManager::Inst()->TakeNamedLanguage(labelCurrentLanguage->Text());
    Object().SetActive(false);
}
