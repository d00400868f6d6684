#include "lobby/menu/exit_popup.h"

#include "app/scene_manager.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "lobby/login/login_text.h"
#include "net/link/network_manager.h"
#include "net/session/net_component_disconnect.h"
#include "platform/device/device.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"

REFLECT(ExitPopup, Popup_Base, METHODS(ClickYes, ClickNo, Logout))

void ExitPopup::OnCreate() {
    m_label = Object().GetInChildren<Label>(true);
    Object().Get<Panel>()->SetSortingOrder(4);
    bool isLogin = SceneManager::NowScene() == SCENE::LOGIN;
    m_label->SetText(isLogin ? LoginText::GetText(LoginTextEnum::Exit)
                             : TextManager::GetText(TextEnum::Popup_ExitGame));
}

// The board game hides it and shows it again.
void ExitPopup::OnEnable() {
    Popup_Base::OnEnable();
    ListenToClosing();
}

void ExitPopup::OnStart() {
    TouchCtrl::setPriorityTouchUI(true);
}

void ExitPopup::OnFrame() {
    CustomFunction::ChangeTopLayer(Object());
}

void ExitPopup::OnDestroy() {
    TouchCtrl::setPriorityTouchUI(false);
}

void ExitPopup::ClickYes() {
    if (std::exchange(m_isLeaving, true)) return;
    CallLater("Logout", 1);
    if (!NetworkManager::Inst()) return;
    m_Dis = MakeRequest<NetComponent_Disconnect>();
    m_Dis->OnEvent();
}

void ExitPopup::ClickNo() {
    if (m_isLeaving) return;  // the session is over, and nothing would work in a game that went on
    UIManager::Inst()->Close_Exit();
}

// The server had its second; its answer doesn't matter.
void ExitPopup::Logout() {
    m_Dis.reset();
    Device::Quit();
}
