/*
 * Shows a list of any length through rows that are refilled as it scrolls, so ticks are stored by
 * name and the rows only draw them. A click goes from the row to Toggle, which changes the
 * selection, redraws the ticks and calls the owner.
 */
#include "social/contacts/connections_wrap.h"

#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(ConnectionsWrap, CustomWrap, FIELDS(m_selectLimit))
REFLECT(ConnectionsUser, Component, FIELDS(UserName, Checker), METHODS(OnClick))

void ConnectionsWrap::SetUserList(Names names, Names selected) {
    m_userList = std::move(names);
    m_selectedUserList = std::move(selected);
    int count = int(m_userList.size());
    // Row indices run downwards from 0: 12 names give -11 to 0, while 3 names give -5 to 0, and
    // InitItem switches off the rows past the end.
    SetRange(std::min(1 - count, -m_ItemCount), 0);
    SetScrollable(count > m_ItemCount);
    Reset();
}

void ConnectionsWrap::InitItem(SceneObject& row, int, int realIndex) {
    size_t index = size_t(-realIndex);
    Ref<ConnectionsUser> user = row.Get<ConnectionsUser>();
    index < m_userList.size() ? user->SetUser(m_userList[index], IsSelected(m_userList[index])) : user->SetOff();
}

bool ConnectionsWrap::IsSelected(const std::string& name) const {
    return std::ranges::find(m_selectedUserList, name) != m_selectedUserList.end();
}

void ConnectionsWrap::Toggle(const std::string& name) {
    if (IsSelected(name)) {
        std::erase(m_selectedUserList, name);
    } else {
        if (!TakesSeveral()) m_selectedUserList.clear();
        // At the limit a further tick is dropped without a call to the owner.
        if (m_selectedUserList.size() >= Limit()) return;
        m_selectedUserList.push_back(name);
    }
    ShowTicks();
    CallBack(m_selectedUserList);
}

// Doesn't call the owner: ContactPanel would answer an empty selection by wiping the text being
// typed.
void ConnectionsWrap::UnselectAll() {
    m_selectedUserList.clear();
    ShowTicks();
}

void ConnectionsWrap::ShowTicks() {
    for (Ref<ConnectionsUser> row : Object().GetAllInChildren<ConnectionsUser>(true))
        row->SetChecked(IsSelected(row->GetUser()));
}

void ConnectionsUser::SetUser(const std::string& name, bool isSelected) {
    Object().SetActive(true);
    m_name = name;
    UserName->SetText(name);
    SetChecked(isSelected);
}

void ConnectionsUser::SetChecked(bool isChecked) {
    Checker->SetAlpha(isChecked);
}

void ConnectionsUser::SetOff() {
    Object().SetActive(false);
}

void ConnectionsUser::OnClick() {
    Object().GetInParents<ConnectionsWrap>(true)->Toggle(m_name);
}
