#include "social/notes/introduction.h"

#include "platform/ui/input_field.h"
#include "platform/ui/sprite.h"

REFLECT(Introduction, Component, FIELDS(m_Text, m_Edit, m_EditIcon), METHODS(Edit, OnTyped))

void Introduction::Show(const std::string& text, bool mayWrite) {
    if (m_hint.empty()) m_hint = m_Text->DefaultText();
    m_Text->SetDefaultText(mayWrite ? m_hint : "");
    m_Text->SetEnabled(mayWrite);
    m_Edit->SetActive(mayWrite);
    // A page is also drawn anew when something else has changed.
    bool isUnsaved = text == m_saved && m_Text->Value() != text;
    bool isUntouched = m_Text->Value() == m_saved;
    m_saved = text;
    if (!mayWrite || isUntouched || !(m_Text->IsSelected() || isUnsaved)) m_Text->SetValue(text);
    OnTyped();
}

void Introduction::Edit() {
    if (m_Text->Value() == m_saved)
        m_Text->SetSelected(true);
    else
        Save();
}

void Introduction::Save() {
    if (m_Text->IsEnabled() && m_Text->Value() != m_saved) m_Text->Submit();
}

// Or the next visit would take it for unsaved, and save it again over what somebody else has put in its place.
void Introduction::OnSaved(const std::string& text) {
    if (m_Text->Value() == text) m_saved = text;
}

void Introduction::Leave() {
    Save();
    // What is refused is still there for whoever comes back, to be put in other words.
    m_Text->SetEnabled(false);
    m_Edit->SetActive(false);
}

void Introduction::OnTyped() {
    m_EditIcon->SetSpriteName(m_Text->Value() == m_saved ? "edit" : "check");
}
