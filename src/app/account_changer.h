#pragma once
#include "app/login_type.h"
#include "core/waiting/busy.h"
#include "platform/scene/scene_object.h"

class NetComponent_RegistNetworkKey;
class OptionSelectWindow;

// Binds the account that the player uses, often a guest's, to a sign-in of the phone's platform, so that it can be
// found again on another device. The options open it, or a warning at the log-in.
class AccountChanger : public Component {
    COMPONENT(AccountChanger)
public:
    void OnCreate() override;
    void OnDestroy() override;

    void SetOptionWindow(Ref<OptionSelectWindow> window) { m_window = window; }
    void ChangeGoogle();
    void ChangeFacebook() {}
    void ChangeGameCenter() {}
    void ChangeSignInApple() {}
    void CloseArea();

private:
    void PlatformLogin(bool isSuccess);
    void Confirmed(bool isYes);
    void RecvResult(int result);
    void Close(bool isSuccess);

    Ref<SceneObject> FacebookButton, GoogleButton, GameCenterButton, SignInAppleButton;
    std::vector<Ref<SceneObject>> pos1, pos2;  // the buttons' places without and with Facebook
    Ref<OptionSelectWindow> m_window;
    std::shared_ptr<NetComponent_RegistNetworkKey> m_netResist;
    LOGIN_TYPE m_loginType = LOGIN_TYPE::NONE;
    std::string m_email, m_uniqueStr;
    Busy m_busy;
};
