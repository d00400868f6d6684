#pragma once
#include "app/server_info.h"
#include "core/waiting/busy.h"
#include "core/waiting/long_wait.h"
#include "data/tables/ordered_map.h"
#include "lobby/login/login_text.h"
#include "platform/scene/scene_object.h"

class Label;
class NetComponent_DownloadServer;
class NetScenario_ConnectGameServer;
class NetScenario_ConnectLoginServer;
class Panel;

// The log-in screen. It leads from the sign-in over the terms, the log-in server and the content update to the game
// server, which decides whether the lobby or the making of a character comes next. Every step has a way on when its
// server fails: a button, or the way back to the logo.
class LoginUI : public Component {
    COMPONENT(LoginUI)
public:
    static Ref<LoginUI> Inst() { return m_Inst; }  // none outside the log-in scene

    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;

    void Init();  // once the master server has answered

    // What the player reads meanwhile, and the bar of the present step: 0 to 1.
    void SetLabel(const std::string& text);
    void SetLabel(const std::string& text, float fraction);
    void SetLabel(LoginTextEnum text, float fraction) { SetLabel(LoginText::GetText(text), fraction); }
    // The bar of the whole download.
    void SetTotalCount(int count);
    void Down(float totalProgress);
    void DownLoadComplet() { Down(1); }

    void GotoMaket();        // this build is too old
    void ConfirmContract();  // the player agrees to the terms
    void ContractClosed();   // or has put them away
    void RestrictSuccess();
    void ReconnectGameServer();

    // The sign-in buttons.
    void Google();
    void Facebook();
    void Guest();
    void GameCenter() {}
    void SignInAppleLogin() {}
    void Submit();

    static inline bool m_isFaceBookActive = false;  // this build offers it

private:
    using Servers = OrderedMap<uint32_t, std::shared_ptr<ServerInfo>>;
    static constexpr uint32_t NO_SERVER = 0xFFFFFFFF;

    void LoginPopup();
    void ShowSignIn();
    void Contract();
    void LoginPlatform(bool isSuccess);
    void SignInFailed() { LoginPlatform(false); }
    void OfferNewGuest();
    void LoginStart();
    void Success();
    void Failure(int result);
    void UpdateInfoCheckResult();
    void ResetTables();
    void StartDownURL();
    void RecvURL();
    Routine LoadingObj();
    Routine ShowWaiting();
    void LoadedServer(const Servers& servers);
    void SetServerInfo();
    void DownComplete();
    void GameServerFailed();

    void AwaitServer();
    void StopAwaiting();
    void NoAnswer();
    void GiveUp(LoginTextEnum reason);

    static Ref<LoginUI> m_Inst;

    Ref<SceneObject> PopupLogin, GoogleButton, GameCenterButton, FacebookButton, GuestButton, SignInApple;
    std::vector<Ref<SceneObject>> Button3Pos, Button2Pos;  // where the buttons stand when there are so many
    bool m_isFacebook = false;

    Ref<Label> m_Label, m_VerLabel;
    Ref<Panel> m_TotalDownloadBar, m_DownloadBar;
    Ref<SceneObject> m_waiting, m_patience;  // something moves from the log-in on, and a word comes when the bars don't
    Ref<SceneObject> PopupContract;
    Ref<SceneObject> m_LoginPlatform;  // signs in while it exists
    int iContractID = -1;              // version of the terms

    Ref<NetScenario_ConnectLoginServer> m_NetLogin;
    Ref<NetScenario_ConnectGameServer> m_GameServer;
    std::shared_ptr<NetComponent_DownloadServer> m_DownURL;
    uint32_t m_ServerUID = NO_SERVER;
    std::set<uint32_t> m_silentServers;  // haven't answered this log-in
    float m_longestAnswer = float(LONGEST_ANSWER);
    bool m_isLoadedServer = false;
    Servers m_ServerInfo;
    Busy m_noTouch;  // from the terms to the log-in server's answer
};
