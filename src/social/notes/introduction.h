#pragma once
#include "platform/scene/component.h"

class InputField;
class Sprite;

// What players, couples and fams say of themselves on their pages. Whoever may write it touches the text or the pencil,
// which is a tick while something isn't saved. The page saves what its field submits.
class Introduction : public Component {
    COMPONENT(Introduction)
public:
    void Show(const std::string& text, bool mayWrite);  // what is being written stays
    void Edit();                                        // begins to write, or is done with it
    void OnTyped();

private:
    Ref<InputField> m_Text;
    Ref<SceneObject> m_Edit;
    Ref<Sprite> m_EditIcon;
    std::string m_saved, m_hint;
};
