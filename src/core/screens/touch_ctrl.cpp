#include "core/screens/touch_ctrl.h"

#include "core/screens/ui_manager.h"
#include "platform/ui/ui_input.h"

// From the program's start on.
static const bool s_isGateSet = (UiInput::SetGate(&TouchCtrl::IsOpen), true);

void TouchCtrl::setTouchUI(bool isEnable) {
    if (!isEnable) throw Error("Touches are switched off by a Busy::NoTouch()");
    m_holders = 0;
    ++m_round;
}

bool TouchCtrl::IsOpen() {
    if (m_isSuperEnableGUIView) return false;
    // A holder may be waiting for the very answer that it keeps the player from giving.
    return EnableUI() || m_isPriority || (UIManager::Inst() && UIManager::Inst()->IsAsking());
}

int TouchCtrl::Hold() {
    ++m_holders;
    return m_round;
}

void TouchCtrl::LetGo(int round) {
    if (round == m_round) --m_holders;
}
