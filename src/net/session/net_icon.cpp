#include "net/session/net_icon.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_scenes.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"
#include "lobby/login/login_text.h"
#include "net/link/network_manager.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/ui_input.h"
#include "social/chat/chatting_manager.h"
#include "social/chat/full_chat_window.h"

REFLECT(NetIcon, Component, FIELDS(m_Tex), METHODS(Reconnect, GotoLogo))

void NetIcon::OnCreate() {
    EventHub::OnNetConnect.Add(this, &NetIcon::IconRnd);
    m_Tex->SetActive(false);
    Say(TextManager::GetText(TextEnum::Network_Slowness));
    TouchCtrl::setTouchUI(true);
}

void NetIcon::Say(const std::string& text) {
    if (Ref<Label> label = m_Tex->GetInChildren<Label>(true)) label->SetText(text);
}

void NetIcon::OnFrame() {
    if (!m_Connected && !m_isHideMask) CustomFunction::ChangeTopLayer(Object());
    bool isConnected = NetworkManager::Inst() && NetworkManager::Inst()->IsConnected();
    if (isConnected != m_Connected) IconRnd(isConnected);
    // A message or question that is open is answered first: it would cover the way back. Behind a hidden interface
    // nobody sees one.
    bool isAsking = !m_isHideMask && UIManager::Inst() && UIManager::Inst()->IsAsking();
    m_Tex->SetActive(m_isLossTold && !isAsking);
}

void NetIcon::IconRnd(bool isConnected) {
    m_Connected = isConnected;
    if (isConnected) {
        if (!m_reconnecting) Hide();
    } else if (NetworkManager::Inst() && NetworkManager::Inst()->m_isConnectGameServer) {
        ShowLoss();
    }
}

void NetIcon::Hide() {
    m_isLossTold = false;
    Say(TextManager::GetText(TextEnum::Network_Slowness));
    if (std::exchange(m_isHideMask, false)) CustomFunction::ChangeLayer(Object(), "LowerUI");
}

void NetIcon::ShowLoss() {
    // Whatever was on its way needs the link that is gone.
    if (auto player = PlayerInfo::Inst()) player->CancalGotoLobby();
    if (Ref<SceneManager> scenes = SceneManager::Inst()) {
        bool isOnWayToRoom = SceneManager::NowScene() == SCENE::WAITINGROOM && scenes->Loading();
        scenes->StopScene();
        if (isOnWayToRoom) Say(TextManager::GetText(TextEnum::Popup_Room_Error_EnterRoom));
    }
    TouchCtrl::setTouchUI(true);
    if (UIManager::Inst()) UIManager::Inst()->SetClickButton(nullptr);
    CustomFunction::ChangeTopLayer(Object());
    NetworkManager::Inst()->m_isConnectGameServer = false;  // one loss is shown once
    m_isLossTold = true;
    // Where only that layer is shown, such as behind a hidden interface, the icon goes there.
    Camera* camera = UiInput::MainCamera();
    m_isHideMask = camera && camera->LayerMask() == Layers::Mask({"HIDEMASK"});
    if (m_isHideMask) CustomFunction::ChangeLayer(Object(), "HIDEMASK");
    if (Ref<FullChatWindow> chat = FullChatWindow::Inst()) chat->OnHideKeyboard(true);
}

void NetIcon::Reconnect() {
    if (SceneManager::NowScene() == SCENE::SELECTGENDER) return GotoLogo();
    if (ChattingManager::Inst()) ChattingManager::Inst()->ResetHistory();
    if (PlayerInfo::Inst()) PlayerInfo::Inst()->IsSendAlivePacket = true;
    GotoLobby();
}

// The log-in server may keep the player waiting until it has missed the old link too, so the window stays and says so.
void NetIcon::GotoLobby() {
    if (m_reconnecting) return;
    const Panel& panel = *Object().Get<Panel>();
    m_reconnecting = Busy::Spinner(panel.Depth() + 1, panel.SortingOrder());
    Say(LoginText::GetText(LoginTextEnum::Login_Str03));
    CustomFunction::GotoLobby({this, [this] {
                                   m_reconnecting.End();
                                   Hide();
                               }});
}

void NetIcon::GotoLogo() {
    CustomFunction::GotoLogo();
}
