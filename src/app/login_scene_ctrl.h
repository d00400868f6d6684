#pragma once
#include "app/scene_ctrl.h"

class LoginUI;

// The first scene: it makes the managers that everything else relies on, in their order, finds out from the master
// server where to log in, and hands over to the log-in screen.
class LoginSceneCtrl : public SceneCtrl {
    COMPONENT(LoginSceneCtrl)
public:
    void DestroyScene() override;

    // The outcomes of the requests below.
    void SuccessServerconnect() { isConnectingMasterServer = true; }
    void SuccessDisconnectGameServer() { isDiconnectGameserver = true; }

protected:
    Routine SceneProgress() override;

private:
    void MakeManagers();
    // Ends with the master server's answer. While there is none, the player is told after some time, and decides
    // whether to try again.
    Routine MasterServerLoginProcess();
    Routine AskMasterServer();
    Routine LogOutLastSession();
    template <class Scenario>
    Routine Ask(Ref<Scenario> scenario, bool LoginSceneCtrl::*isDone, std::function<bool()> isHeld = nullptr);
    void ConnectFailedPopup();

    Ref<LoginUI> login;
    bool isConnectingMasterServer = false;
    bool isDiconnectGameserver = false;
    float m_timeLeft = 0;  // until the player is told
    bool m_triesAgain = false;
};
