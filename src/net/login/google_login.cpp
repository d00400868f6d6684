/*
 * Signs in through the platform, or goes straight to success if the player is already
 * authenticated. Success copies the platform's player id into PlayerInfo and raises the event;
 * failure starts ReTryLogin, which signs out and makes new attempts with short waits between them.
 */
#include "net/login/google_login.h"

#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "platform/device/device.h"

REFLECT(GoogleLogin, Component)

void GoogleLogin::Initialize() {
    m_bLogin = false;
    Device::SignIn().Initialize(false);
}

void GoogleLogin::Login() {
    if (Device::SignIn().IsAuthenticated()) return LoginCallBack(true);
    Device::SignIn().Authenticate({this, &GoogleLogin::LoginCallBack});
}

void GoogleLogin::LoginCallBack(bool result) {
    m_bLogin = result;
    if (result)
        coLogin();
    else
        ReTryLogin();
}

void GoogleLogin::coLogin() {
    if (Ref<PlayerInfo> player = PlayerInfo::Inst()) {
        player->m_Email = "Google";
        player->m_UniqueStr = Device::SignIn().PlayerId();
    }
    EventHub::LoginPlatform(m_bLogin);
}

void GoogleLogin::Logout() {
    if (!Device::SignIn().IsAuthenticated()) return;
    Device::SignIn().SignOut();
    m_bLogin = false;
}

Routine GoogleLogin::ReTryLogin() {
    Logout();
    co_await Seconds(0.1);
    for (int left = 3; left > 0; --left) {
        Device::SignIn().Initialize(true);
        co_await Seconds(0.1);
        // Only an outcome that is known when the call returns counts.
        auto isSuccess = std::make_shared<bool>(false);
        // The flag is shared because the callback may still run after this round has ended; a late
        // outcome then changes nothing.
        Device::SignIn().Authenticate({this, [isSuccess](bool result) { *isSuccess = result; }});
        if (*isSuccess) {
            m_bLogin = true;
            coLogin();
            co_return;
        }
        // Only the last round reports failure, so listeners hear one outcome and not one for each
        // attempt.
        if (left == 1) {
            m_bLogin = false;
            EventHub::LoginPlatform(false);
        }
        co_await Seconds(0.1);
    }
}
