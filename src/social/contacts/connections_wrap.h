#pragma once
#include "core/widgets/custom_wrap.h"

class Label;
class Sprite;

// Names with a tick each. It keeps which names are ticked, not which rows, and tells its owner of every change.
class ConnectionsWrapInterface : public CustomWrap {
    COMPONENT(ConnectionsWrapInterface)
public:
    using Names = std::vector<std::string>;

    void SetUserList(Names names, Names selected = {});
    void UnselectAll();
    bool CheckSelectedUserIsFull() const { return m_selectedUserList.size() >= m_selectLimit; }
    void Toggle(const std::string& name);
    void InitItem(SceneObject& row, int wrapIndex, int realIndex) override;

    Callback<void(const Names& selected)> CallBack;

protected:
    virtual void SelectUser(const std::string& name) {}
    virtual void UnselectUser(const std::string& name) {}

    Names m_selectedUserList;  // in the order of their ticking

private:
    static constexpr int m_ItemCount = 5;  // so many fit without scrolling
    static constexpr size_t m_selectLimit = 5;
    bool IsSelected(const std::string& name) const;
    void ShowTicks();

    Names m_userList;
};

// Up to five.
class ConnectionsWrapMail : public ConnectionsWrapInterface {
    COMPONENT(ConnectionsWrapMail)
protected:
    void SelectUser(const std::string& name) override;
    void UnselectUser(const std::string& name) override;
};

// One: another tick moves it. None is told as one empty name.
class ConnectionsWrapShop : public ConnectionsWrapInterface {
    COMPONENT(ConnectionsWrapShop)
protected:
    void SelectUser(const std::string& name) override;
    void UnselectUser(const std::string& name) override;
};

class ConnectionsWrapBlueprint : public ConnectionsWrapShop {
    COMPONENT(ConnectionsWrapBlueprint)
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
