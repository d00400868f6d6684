#include "net/net_icon.h"

#include "avatar/player_info.h"
#include "events/event_hub.h"
#include "net/network_manager.h"

REFLECT(NetIcon, Component, FIELDS(m_Tex), METHODS(Reconnect, GotoLogo))

void NetIcon::OnCreate() {
    EventHub::OnNetConnect.Add(this, &NetIcon::IconRnd);
    m_Tex->SetActive(false);
    // pending: Label (TextEnum.Network_Slowness)
    // pending: TouchCtrl.setTouchUI (true)
}

void NetIcon::OnFrame() {
    // pending: CustomFunction.ChangeTopLayer (while the link is down, unless the icon is on the layer HIDEMASK)
    bool isConnected = NetworkManager::Inst() && NetworkManager::Inst()->IsConnected();
    if (isConnected != m_Connected) IconRnd(isConnected);
}

void NetIcon::IconRnd(bool isConnected) {
    m_Connected = isConnected;
    if (isConnected) {
        m_Tex->SetActive(false);
        // pending: Label (TextEnum.Network_Slowness), CustomFunction.ChangeLayer (back from HIDEMASK to LowerUI)
    } else if (NetworkManager::Inst() && NetworkManager::Inst()->m_isConnectGameServer) {
        ShowLoss();
    }
}

void NetIcon::ShowLoss() {
    // Whatever was on its way needs the link that is gone.
    // pending: PlayerInfo.CancalGotoLobby, SceneManager.StopScene
    // pending: Label (TextEnum.Popup_Room_Error_EnterRoom while the waiting room is loading)
    // pending: TouchCtrl.setTouchUI (true), UIManager.ClickButton (none)
    // pending: CustomFunction.GetTopLayer (for this object)
    NetworkManager::Inst()->m_isConnectGameServer = false;  // one loss is shown once
    m_Tex->SetActive(true);
    // pending: Camera (when the interface's shows the layer HIDEMASK alone, this object goes there)
    // pending: FullChatWindow.OnHideKeyboard (true, while it is open)
}

void NetIcon::Reconnect() {
    // pending: CustomFunction.GotoLogo (from SELECTGENDER, and nothing else)
    // pending: ChattingManager.ResetHistory
    if (PlayerInfo::Inst()) PlayerInfo::Inst()->IsSendAlivePacket = true;
    GotoLobby();
}

void NetIcon::GotoLobby() {
    // pending: NetLoading.StartLoading (one above the icon's panel, in its order), with the next call only
    // pending: CustomFunction.GotoLobby (then NetLoading.EndLoadingImmediately (true), and the icon hides)
}

void NetIcon::GotoLogo() {
    // pending: CustomFunction.GotoLogo
}
