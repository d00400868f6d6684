#pragma once
#include "core/screens/ui_manager.h"

// The steps of back_order.inc. Each gives whether the press has found its use, and is defined beside its window:
//
//     bool BackKey::CloseMacros() {
//         return DoInWindow(UITYPE::MACRO_WINDOW, &MacroPopup::CloseMacroPopup);
//     }
namespace BackKey {

#define BACK_STEP(name) bool name();
#include "core/screens/back_order.inc"
#undef BACK_STEP

// Whether the window is there.
template <class Window>
bool DoInWindow(UITYPE type, void (Window::*operation)()) {
    Ref<SceneObject> window = UIManager::Inst()->UIObj(type);
    if (window) (*window->Get<Window>().*operation)();
    return bool(window);
}

}  // namespace BackKey
