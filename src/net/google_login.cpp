/*
 * Signs the player in through Play Games and announces the outcome by EventHub::LoginPlatform.
 * Login leads to LoginCallBack, at once or when the service answers; success goes through coLogin,
 * which stores the player's identity before raising the event, and failure starts ReTryLogin.
 */
#include "net/google_login.h"

#include "avatar/player_info.h"
#include "events/event_hub.h"
#include "platform/device/play_games.h"

REFLECT(GoogleLogin, Component)

void GoogleLogin::Initialize() {
    m_bLogin = false;
    PlayGames::Inst().Initialize();
}

void GoogleLogin::Login() {
    if (PlayGames::Inst().IsAuthenticated()) return LoginCallBack(true);
    Ref<GoogleLogin> self = this;  // the service may take longer than the log-in screen lives
    PlayGames::Inst().Authenticate([self](bool isSuccess) {
        if (self) self->LoginCallBack(isSuccess);
    });
}

void GoogleLogin::LoginCallBack(bool result) {
    m_bLogin = result;
    if (result)
        coLogin();
    else
        ReTryLogin();
}

void GoogleLogin::coLogin() {
    if (PlayerInfo* player = PlayerInfo::Inst()) {
        player->m_Email = "Google";
        player->m_UniqueStr = PlayGames::Inst().PlayerId();
    }
    EventHub::LoginPlatform(m_bLogin);
}

void GoogleLogin::Logout() {
    if (!PlayGames::Inst().IsAuthenticated()) return;
    PlayGames::Inst().SignOut();
    m_bLogin = false;
}

Routine GoogleLogin::ReTryLogin() {
    Logout();
    co_await Seconds(0.1);
    for (int left = 3; left > 0; --left) {
        PlayGames::Inst().Initialize();
        co_await Seconds(0.1);
        // Only an outcome that is known when the call returns counts.
        auto isSuccess = std::make_shared<bool>(false);
        // The callback shares ownership of the flag, so an answer that comes after this round
        // writes to live memory and is ignored.
        PlayGames::Inst().Authenticate([isSuccess](bool result) { *isSuccess = result; });
        if (*isSuccess) {
            m_bLogin = true;
            coLogin();
            co_return;
        }
        // Only the last of the three rounds reports failure, so a success in a later round is not
        // preceded by a false.
        if (left == 1) {
            m_bLogin = false;
            EventHub::LoginPlatform(false);
        }
        co_await Seconds(0.1);
    }
}
