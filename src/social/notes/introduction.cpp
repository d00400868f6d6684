/*
 * Shows a page's text and lets whoever may write it edit it in place; a field that differs from
 * m_saved is unsaved.
 */
#include "social/notes/introduction.h"

#include "platform/ui/input_field.h"
#include "platform/ui/sprite.h"

REFLECT(Introduction, Component, FIELDS(m_Text, m_Edit, m_EditIcon), METHODS(Edit, OnTyped))

void Introduction::Show(const std::string& text, bool mayWrite) {
    // Taken once, before the next line can blank it.
    if (m_hint.empty()) m_hint = m_Text->DefaultText();
    m_Text->SetDefaultText(mayWrite ? m_hint : "");
    m_Text->SetEnabled(mayWrite);
    m_Edit->SetActive(mayWrite);
    // Has to be compared with the old m_saved, before the new text replaces it.
    bool isWriting = mayWrite && m_Text->IsSelected() && m_Text->Value() != m_saved;
    m_saved = text;
    if (!isWriting) m_Text->SetValue(text);
    OnTyped();
}

void Introduction::Edit() {
    if (m_Text->Value() == m_saved)
        m_Text->SetSelected(true);
    else
        m_Text->Submit();
}

void Introduction::OnTyped() {
    m_EditIcon->SetSpriteName(m_Text->Value() == m_saved ? "edit" : "check");
}
