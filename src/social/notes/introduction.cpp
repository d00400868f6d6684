#include "social/notes/introduction.h"

#include "avatar/model/player_info.h"
#include "core/texts/text_manager.h"
#include "platform/scene/scene.h"
#include "platform/ui/input_field.h"
#include "platform/ui/sprite.h"

REFLECT(Introduction, Component, FIELDS(m_Text, m_Edit, m_EditIcon), METHODS(Edit, OnTyped))

// What players have begun to say on their own pages. It waits outside these: one may be made anew, or show somebody
// else's next.
class UnsavedWords : public Component {
    COMPONENT(UnsavedWords)
public:
    static std::string& Of(const SceneObject& page);

private:
    std::map<std::pair<uint32_t, std::string>, std::string> m_words;  // by the player and the page
};
REFLECT(UnsavedWords, Component)

std::string& UnsavedWords::Of(const SceneObject& page) {
    Ref<UnsavedWords> kept = Scene::FindFirst<UnsavedWords>();
    if (!kept) {
        kept = Scene::Create("UnsavedWords").Add<UnsavedWords>();
        Scene::KeepOnLoad(kept->Object());
    }
    return kept->m_words[{PlayerInfo::Inst()->m_UID, page.Path()}];
}

void Introduction::Show(const std::string& text, bool mayWrite) {
    if (m_hint.empty()) m_hint = m_Text->DefaultText();
    if (!mayWrite) Leave();
    bool comesBack = mayWrite && !std::exchange(m_mayWrite, mayWrite);
    m_Text->SetDefaultText(mayWrite ? m_hint : "");
    m_Text->SetEnabled(mayWrite);
    m_Edit->SetActive(mayWrite);
    // A page is also drawn anew when something else has changed.
    bool isUnsaved = text == m_saved && m_Text->Value() != text;
    bool isUntouched = m_Text->Value() == m_saved;
    m_saved = text;
    if (!mayWrite || comesBack || isUntouched || !(m_Text->IsSelected() || isUnsaved)) m_Text->SetValue(text);
    std::string begun = comesBack ? std::exchange(UnsavedWords::Of(Object()), "") : "";
    // It may have been saved after all, by an answer that came when the page was closed.
    if (!begun.empty() && TextManager::CheckSpecialCharacter(begun) != text) m_Text->SetValue(begun);
    OnTyped();
}

void Introduction::Edit() {
    if (m_Text->Value() == m_saved)
        m_Text->SetSelected(true);
    else
        m_Text->Submit();
}

// Or the next visit would take it for unsaved, and offer it in place of what somebody else has written since.
void Introduction::OnSaved(const std::string& text) {
    if (m_Text->Value() == text) m_saved = text;
}

void Introduction::Leave() {
    if (std::exchange(m_mayWrite, false) && m_Text->Value() != m_saved) UnsavedWords::Of(Object()) = m_Text->Value();
    m_Text->SetEnabled(false);
    m_Edit->SetActive(false);
}

void Introduction::OnTyped() {
    m_EditIcon->SetSpriteName(m_Text->Value() == m_saved ? "edit" : "check");
}
