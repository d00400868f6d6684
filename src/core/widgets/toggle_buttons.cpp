/*
 * OnClick flips the state first and then calls Open or Close, which in the double button set that
 * state's sprite and run ToggleEvent, even without a Sprite.
 */
#include "core/widgets/toggle_buttons.h"

#include "platform/ui/sprite.h"

REFLECT(CustomToggleButton, Component, METHODS(OnClick, Open, Close))
REFLECT(ToggleButton_Double, CustomToggleButton, FIELDS(OnSpriteName, OffSpriteName, ToggleEvent))
REFLECT(ToggleButton_Single, CustomToggleButton)

void CustomToggleButton::OnClick() {
    m_IsOpen = !m_IsOpen;
    if (m_IsOpen)
        Open();
    else
        Close();
}

void ToggleButton_Double::Show(const std::string& sprite) {
    if (auto picture = Object().Get<Sprite>()) picture->SetSpriteName(sprite);
    ToggleEvent.Run();
}
