/*
 * Turns a press on either button into a control event. The button passes it to the Input_Classic
 * above it, which stays silent once the quit event has come.
 */
#include "play/classic/input/input_classic.h"

#include "events/event_hub.h"

REFLECT(Input_Classic, Component, FIELDS(m_Touch), METHODS(OnLeft, OnRight))
REFLECT(InputButton_Classic, Component, FIELDS(m_isLeft), METHODS(OnPress))

void Input_Classic::OnCreate() {
    EventHub::OnRecvIngameQuit.Add(this, &Input_Classic::HandleOnRecvIngameQuit);
    EventHub::OnHideKeynote.Add(this, &Input_Classic::OnHideKeynote);
}

void Input_Classic::Press(INGAMECTRL_CLASSIC ctrl) const {
    if (!m_EndGame) EventHub::InputCtrl(ctrl);
}

void InputButton_Classic::OnPress(bool _isPress) {
    // The release comes here too and would otherwise count as a second press.
    if (!_isPress) return;
    Ref<Input_Classic> screen = Object().GetInParents<Input_Classic>();
    if (m_isLeft)
        screen->OnLeft();
    else
        screen->OnRight();
}
