#include "social/notes/introduction.h"

#include "avatar/model/player_info.h"
#include "platform/scene/scene.h"
#include "platform/ui/input_field.h"
#include "platform/ui/sprite.h"

REFLECT(Introduction, Component, FIELDS(m_Text, m_Edit, m_EditIcon), METHODS(Edit, OnTyped))

// What the player has begun to say on each page, and what it is to replace. The page itself may be made anew, or show
// somebody else's next.
class UnsavedWords : public Component {
    COMPONENT(UnsavedWords)
public:
    struct Draft {
        std::string before, text;
    };
    static Draft& On(const SceneObject& page) {
        return PlayerInfo::Inst()->Object().GetOrAdd<UnsavedWords>().m_drafts[page.Path()];
    }

private:
    std::map<std::string, Draft> m_drafts;
};
REFLECT(UnsavedWords, Component)

void Introduction::Show(const std::string& text, bool mayWrite) {
    if (m_hint.empty()) m_hint = m_Text->DefaultText();
    m_Text->SetDefaultText(mayWrite ? m_hint : "");
    m_Text->SetEnabled(mayWrite);
    m_Edit->SetActive(mayWrite);
    bool isWriting = mayWrite && m_Text->IsSelected() && m_Text->Value() != m_saved;
    m_saved = text;
    // What was begun in place of other words would undo the present ones.
    auto draft = mayWrite ? UnsavedWords::On(Object()) : UnsavedWords::Draft();
    if (!isWriting) m_Text->SetValue(draft.before == text ? draft.text : text);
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
    if (m_Text->IsEnabled()) UnsavedWords::On(Object()) = {m_saved, m_Text->Value()};
}
