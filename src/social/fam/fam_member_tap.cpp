/*
 * Switches the members' tab in and out of edit mode. The rows read the mode through IsEditing
 * while they are filled, so a change shows in them after the list's refresh.
 */
#include "social/fam/fam_member_tap.h"

#include "avatar/model/player_info.h"
#include "social/fam/fam_member_rows.h"

REFLECT(FamMemberTap, Component, FIELDS(m_Wrap, m_EditButton), METHODS(EditButton))

void FamMemberTap::OnEnable() {
    // Whoever comes back to the tab starts outside edit mode.
    SetEditing(false);
}

void FamMemberTap::SetFamInfo() {
    m_Wrap->Refresh();
    m_EditButton->Object().SetActive(PlayerInfo::Inst()->FamAdministrator());
}

void FamMemberTap::EditButton() {
    SetEditing(!m_EditMode);
    m_Wrap->Refresh();
}

void FamMemberTap::SetEditing(bool isEditing) {
    m_EditMode = isEditing;
    m_EditButton->SetNormalSprite(isEditing ? "fam_top_btn_done" : "fam_top_btn_edit");
    m_EditButton->SetPressedSprite(isEditing ? "fam_top_btn_done_click" : "fam_top_btn_edit_click");
}
