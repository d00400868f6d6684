/*
 * Stores the chosen language as a number in the settings and maps it to and from names through
 * DicLanguages. OnStart looks for a selection popup only if none is assigned and no language is
 * stored. It leaves the popup hidden until ActiveSelectPopup is called; without a popup, showing
 * and hiding do nothing.
 */
#include "lobby/language/language_manager.h"

#include "core/screens/ui_manager.h"
#include "platform/device/settings.h"
#include "platform/template/templates.h"

REFLECT(LanguageManager, Component, FIELDS(m_popupTemplate, objLanguagePopup))
REFLECT(LanguageInput, Component, FIELDS(isOK))

void LanguageManager::OnStart() {
    if (!objLanguagePopup && !IsSelectedLanguage()) {
        objLanguagePopup = Scene::Find(strLanguagePopupName);
        // Without a template, a newly created popup replaces whatever the search found.
        if (!m_popupTemplate)
            objLanguagePopup = Templates::Create("Prefab/LanguagePopup", &UIManager::Inst()->UIRoot());
    }
    DisableSelectPopup();
}

bool LanguageManager::IsSelectedLanguage() const {
    return Settings::Has(systemLanguage);
}

int LanguageManager::CurrentLanguage() const {
    return Settings::GetInt(systemLanguage);
}

void LanguageManager::CurrentLanguage(int code) {
    Settings::SetInt(systemLanguage, code);
}

void LanguageManager::SetCurrentLanguage(std::string_view strlanguage) {
    // Written first so that it remains when no name matches.
    CurrentLanguage(ENGLISH.code);
    TakeNamedLanguage(strlanguage);
}

void LanguageManager::TakeNamedLanguage(std::string_view text) {
    for (const Entry& language : DicLanguages)
        if (text.find(language.name) != text.npos) CurrentLanguage(language.code);
}

std::string LanguageManager::GetCurrentLanguage() {
    for (const Entry& language : DicLanguages)
        if (language.code == CurrentLanguage()) return language.name;
    // A code outside the table is replaced in the settings too, so IsSelectedLanguage returns true
    // afterwards.
    CurrentLanguage(ENGLISH.code);
    return ENGLISH.name;
}

void LanguageManager::ActiveSelectPopup() {
    if (objLanguagePopup) objLanguagePopup->SetActive(true);
}

void LanguageManager::DisableSelectPopup() {
    if (objLanguagePopup) objLanguagePopup->SetActive(false);
}
