/*
 * Puts a popup on top whenever it is enabled and ties its subscription to the closing event to the
 * time it is open. A derived popup asks for the event with ListenToClosing; OnDisable unsubscribes
 * it and then calls Forget.
 */
#include "core/popups/popup_base.h"

#include "core/rules/custom_function_ui.h"
#include "core/screens/ui_manager.h"
#include "events/event_hub.h"
#include "room/menu/menu_bar_waitingroom.h"

REFLECT(Popup_Base, Component)

void Popup_Base::OnEnable() {
    Object().SetLocalPosition({0, 0, 0});
    ToTop();
}

void Popup_Base::ToTop() {
    if (!UIManager::Inst()) return;
    CustomFunction::ChangeTopLayer(Object());
    // While a room hides its interface, nothing else is drawn.
    bool isUpper = CustomFunction::IsActiveUpperUI() || MenuBar_Waitingroom::IsUIHidden();
    CustomFunction::MoveUpperUIRoot(Object(), isUpper, Object().LocalPosition());
}

void Popup_Base::OnDisable() {
    // With the whole interface out of sight it is still open.
    if (Object().IsSelfActive()) return;
    // Only a popup that was itself switched off gets here, not one whose parent was hidden.
    StopListening();
    Forget();
}

void Popup_Base::ListenToClosing() {
    // The flag keeps the handler from being added twice when a text is set again.
    if (std::exchange(m_isListening, true)) return;
    EventHub::OnClosePopup.Add(this, &Popup_Base::OnClosePopup);
}

void Popup_Base::StopListening() {
    if (std::exchange(m_isListening, false)) EventHub::OnClosePopup.Remove(this, &Popup_Base::OnClosePopup);
}

void Popup_Base::CloseAs(UITYPE type) {
    if (UIManager::Inst()) UIManager::Inst()->PopupClose(type);
}
