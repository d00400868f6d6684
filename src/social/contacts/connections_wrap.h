#pragma once
#include "core/widgets/custom_wrap.h"

class Label;
class Sprite;

// Names with a tick each. It keeps which names are ticked, not which rows, and tells its owner of every change.
class ConnectionsWrap : public CustomWrap {
    COMPONENT(ConnectionsWrap)
public:
    using Names = std::vector<std::string>;

    void SetUserList(Names names, Names selected = {});
    void UnselectAll();
    bool TakesSeveral() const { return m_selectLimit > 1; }
    size_t Limit() const { return size_t(m_selectLimit); }
    void Toggle(const std::string& name);
    void InitItem(SceneObject& row, int wrapIndex, int realIndex) override;

    Callback<void(const Names& selected)> CallBack;

private:
    static constexpr int m_ItemCount = 5;  // so many fit without scrolling
    bool IsSelected(const std::string& name) const;
    void ShowTicks();

    int m_selectLimit = 5;  // where it is one, another tick moves the choice
    Names m_userList;
    Names m_selectedUserList;  // in the order of their ticking
};

class ConnectionsUser : public Component {
    COMPONENT(ConnectionsUser)
public:
    void SetUser(const std::string& name, bool isSelected);
    void SetChecked(bool isChecked);
    void SetOff();
    const std::string& GetUser() const { return m_name; }
    void OnClick();

private:
    Ref<Label> UserName;
    Ref<Sprite> Checker;
    std::string m_name;
};
