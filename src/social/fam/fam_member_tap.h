#pragma once
#include "platform/ui/button.h"

class FamMemberListWrap;

// The members' tab of a fam's window. Whoever runs the fam can expel and promote in its edit mode.
class FamMemberTap : public Component {
    COMPONENT(FamMemberTap)
public:
    void OnEnable() override;
    void SetFamInfo();
    void EditButton();
    bool IsEditing() const { return m_EditMode; }

private:
    void SetEditing(bool isEditing);

    Ref<FamMemberListWrap> m_Wrap;
    Ref<Button> m_EditButton;
    bool m_EditMode = false;
};
