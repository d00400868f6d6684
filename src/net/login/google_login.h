#pragma once
#include "platform/scene/singleton.h"

// Signs the player in to the phone's game service; the outcome is the event LoginPlatform. A failure is tried again
// three times before it is told.
class GoogleLogin : public Singleton<GoogleLogin> {
    COMPONENT(GoogleLogin)
public:
    void Initialize();
    void Login();
    void Logout();
    bool IsLogin() const { return m_bLogin; }

private:
    void LoginCallBack(bool result);
    void coLogin();
    Routine ReTryLogin();

    bool m_bLogin = false;
};
