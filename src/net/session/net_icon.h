#pragma once
#include "core/waiting/busy.h"
#include "platform/scene/scene_object.h"

// Tells the player that the link to the game server is lost, and offers the way back to the lobby.
class NetIcon : public Component {
    COMPONENT(NetIcon)
public:
    void OnCreate() override;
    void OnFrame() override;

    void Reconnect();  // the icon's button
    void GotoLogo();

private:
    void IconRnd(bool isConnected);
    void ShowLoss();
    void GotoLobby();
    void Hide();
    void Say(const std::string& text);

    Ref<SceneObject> m_Tex;  // the icon with its text and button
    Busy m_reconnecting;
    bool m_Connected = false;
    bool m_isLossTold = false;
    bool m_isHideMask = false;  // it is on the layer that shows alone
};
