#pragma once
#include "platform/scene/scene_object.h"

class InputField;
class Label;
class NetComponent_PenaltyFamname;
class NetComponent_PenaltyNickname;
class Panel;
class Sprite;

// Tells the player why there is no way on, or which way is left: a notice, a ban, a blocked chat, a name that must be
// changed, a maintenance. It needs no downloaded content.
class LoginWarningWindow : public Component {
    COMPONENT(LoginWarningWindow)
public:
    // A new one under the interface root; it can be seen once it has a text.
    static Ref<LoginWarningWindow> Open();
    void OnCreate() override;
    void OnDestroy() override;

#define WARNING_LAYOUT_LIST(X) X(Notice, 0) X(Exit, 1) X(Rename, 2) X(Continue, 3) X(Construction, 4)
    ENUM_IN_CLASS(Layout, WARNING_LAYOUT_LIST)
#undef WARNING_LAYOUT_LIST
    void Init(int windowType);  // a Layout; other numbers change nothing
    void SetType(int type);     // the kind of restriction, as the servers number them
    void SetText(const std::string& msg);
    void SetTitle(const std::string& title);
    // Adds a button for another try, which closes the window first.
    void OfferRetry(Callback<void()> retry);

    // Its buttons.
    void ConfirmButton();
    void Exit();
    void GoCafe();
    void Construct();
    void Retry();

    // The way on after a warning: the log-in continues.
    void Success();

private:
    // What the confirm button does.
    enum class Type { NONE, NickName, FamName, Notice, Restrict, BlockChatting, Agent };

    void ChangeNickName();
    void ChangeFamName();
    void FailChangeNickName(int result);
    void FailChangeFamName(int result);

    Ref<Sprite> Background;
    Ref<Label> MessageLabel, TitleLabel;
    Ref<InputField> NameLabel;
    Ref<SceneObject> NameBar, CafeButton, CommitButton, ExitButton, ConstructButton, AcountButton, RetryButton;

    std::shared_ptr<NetComponent_PenaltyNickname> m_NickName;  // while the name must be changed
    std::shared_ptr<NetComponent_PenaltyFamname> m_FamName;
    Ref<Panel> m_panel;
    Type m_Type = Type::NONE;
    Callback<void()> m_retry;
};
