#include "social/contacts/connections_wrap.h"

#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(ConnectionsWrapInterface, CustomWrap)
REFLECT(ConnectionsWrapMail, ConnectionsWrapInterface)
REFLECT(ConnectionsWrapShop, ConnectionsWrapInterface)
REFLECT(ConnectionsWrapBlueprint, ConnectionsWrapShop)
REFLECT(ConnectionsUser, Component, FIELDS(UserName, Checker), METHODS(OnClick))

void ConnectionsWrapInterface::SetUserList(Names names, Names selected) {
    m_userList = std::move(names);
    m_selectedUserList = std::move(selected);
    int count = int(m_userList.size());
    SetRange(std::min(1 - count, -m_ItemCount), 0);
    SetScrollable(count > m_ItemCount);
    Reset();
}

void ConnectionsWrapInterface::InitItem(SceneObject& row, int, int realIndex) {
    size_t index = size_t(-realIndex);
    Ref<ConnectionsUser> user = row.Get<ConnectionsUser>();
    index < m_userList.size() ? user->SetUser(m_userList[index], IsSelected(m_userList[index])) : user->SetOff();
}

bool ConnectionsWrapInterface::IsSelected(const std::string& name) const {
    return std::ranges::find(m_selectedUserList, name) != m_selectedUserList.end();
}

void ConnectionsWrapInterface::Toggle(const std::string& name) {
    if (IsSelected(name))
        UnselectUser(name);
    else if (!CheckSelectedUserIsFull())
        SelectUser(name);
    ShowTicks();
}

void ConnectionsWrapInterface::UnselectAll() {
    m_selectedUserList.clear();
    ShowTicks();
}

void ConnectionsWrapInterface::ShowTicks() {
    for (Ref<ConnectionsUser> row : Object().GetAllInChildren<ConnectionsUser>(true))
        row->SetChecked(IsSelected(row->GetUser()));
}

void ConnectionsWrapMail::SelectUser(const std::string& name) {
    m_selectedUserList.push_back(name);
    CallBack(m_selectedUserList);
}

void ConnectionsWrapMail::UnselectUser(const std::string& name) {
    std::erase(m_selectedUserList, name);
    CallBack(m_selectedUserList);
}

void ConnectionsWrapShop::SelectUser(const std::string& name) {
    m_selectedUserList = {name};
    CallBack(m_selectedUserList);
}

void ConnectionsWrapShop::UnselectUser(const std::string&) {
    m_selectedUserList.clear();
    CallBack(Names{""});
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
    Object().GetInParents<ConnectionsWrapInterface>(true)->Toggle(m_name);
}
