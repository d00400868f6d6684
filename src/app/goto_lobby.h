#pragma once
#include "platform/scene/callback.h"
#include "platform/scene/component.h"

// The way back after a lost link: the log-in server, which also tells where the content is now, the game server that
// the player was on, then the lobby, which fetches everything again. Whatever fails on it ends at the logo.
// CustomFunction::GotoLobby starts it.
class GotoLobby : public Component {
    COMPONENT(GotoLobby)
public:
    void OnStart() override { LoginServerProcess(); }
    void SetCallBack(Callback<void()> callback) { m_callBack = std::move(callback); }  // when the lobby begins to load
    void OnGoto() { Goto(); }                                                          // without the log-in server
    void CheckUpdateInfo(bool isSuccess);

private:
    Routine LoginServerProcess();
    Routine Goto();
    void LeaveEverything();
    void End();
    void LoginSeverSuccess() { isConnectingLoginServer = true; }
    void Continue() { m_Continue = true; }
    void FailureServerLogin() { FailConnect = true; }

    Callback<void()> m_callBack;
    bool isConnectingLoginServer = false;          // it has accepted the player
    bool m_Continue = false, FailConnect = false;  // what the game server has said
};
