/*
 * Turns a press of Escape into one step back: OnFrame sees the key, and Event tries the BackKey
 * steps until one has a use for it. Two of those steps are defined here, for registered panels and
 * for drop-down lists.
 */
#include "core/screens/soft_key.h"

#include "app/scene_manager.h"
#include "core/screens/back_key.h"
#include "core/screens/touch_ctrl.h"
#include "net/request/net_loading.h"
#include "platform/ui/popup_list.h"
#include "platform/ui/ui_input.h"

REFLECT(SoftKey, Component)

constinit Ref<SoftKey> SoftKey::_instance;

void SoftKey::OnFrame() {
    if (UiInput::WasPressed(Key::Escape)) Event();
}

void SoftKey::Event() {
    bool isBusy = !NetLoading::Inst() || NetLoading::m_isNowLoading || !UIManager::Inst() || !SceneManager::Inst() ||
                  SceneManager::Inst()->Loading() || !TouchCtrl::EnableUI();
    if (isBusy) return;
#define BACK_STEP(name) \
    if (BackKey::name()) return;
#include "core/screens/back_order.inc"
#undef BACK_STEP
    UIManager::Inst()->Popup_Exit();
}

bool SoftKey::CloseLastPanel() {
    while (!statckBackEvent.empty()) {
        BackEvent event = statckBackEvent.back();
        statckBackEvent.pop_back();
        // owner is tested first, because back is a raw pointer into that component. The event is a
        // copy, already popped, so BackClose may register a new one.
        if (event.owner && event.back->BackClose()) return true;
    }
    return false;
}

bool BackKey::CloseLastPanel() {
    return SoftKey::instance()->CloseLastPanel();
}

bool BackKey::CloseDropDown() {
    bool isOpen = PopupList::IsOpen();
    if (isOpen) PopupList::Current()->CloseSelf();
    return isOpen;
}
