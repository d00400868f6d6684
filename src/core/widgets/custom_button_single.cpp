/*
 * Turns touches into sprites and callbacks, while UIManager's ClickButton serves as a lock shared
 * by these buttons. A press takes the lock if it is free; a click, a drag off the button,
 * ExecuteEvent or disabling gives it back. The release has to come before the click: it keeps the
 * lock, which OnClick still checks, and after LetGo it would be ignored.
 */
#include "core/widgets/custom_button_single.h"

#include "core/screens/ui_manager.h"
#include "platform/ui/sprite.h"

REFLECT(CustomButtonSingle, Component,
        FIELDS(m_CustomEvent, m_PressEvent, m_DepressEvent, m_CancelEvent, m_NormalSpriteName, m_PressedSpriteName,
               m_ClickedSpriteName, m_Touchable),
        METHODS(OnPress, OnClick, OnDragOver, OnDragOut, ExecuteEvent, DeleteEvent, SetTouchable))

// Without an interface manager nobody else can hold anything.
bool CustomButtonSingle::IsHeld() const {
    return !UIManager::Inst() || UIManager::Inst()->ClickButton() == &Object();
}

void CustomButtonSingle::LetGo() const {
    // IsHeld keeps this from freeing another button's hold. It is also true without a manager,
    // hence the first check.
    if (UIManager::Inst() && IsHeld()) UIManager::Inst()->SetClickButton(nullptr);
}

void CustomButtonSingle::Show(const std::string& sprite) const {
    auto picture = Object().Get<Sprite>();
    if (picture && !sprite.empty()) picture->SetSpriteName(sprite);
}

void CustomButtonSingle::OnPress(bool isPress) {
    if (isPress) {
        if (UIManager::Inst()) {
            if (UIManager::Inst()->ClickButton()) return;
            UIManager::Inst()->SetClickButton(&Object());
        }
        m_IsPress = true;
        Show(m_PressedSpriteName);
        if (m_Touchable) m_PressEvent.Run();
        return;
    }
    if (!IsHeld()) return;
    // The clicked sprite needs a press that is still on and a name; otherwise the normal one
    // returns.
    Show(std::exchange(m_IsPress, false) && !m_ClickedSpriteName.empty() ? m_ClickedSpriteName : m_NormalSpriteName);
    if (m_Touchable) m_DepressEvent.Run();
}

void CustomButtonSingle::OnClick() {
    if (!IsHeld()) return;
    if (m_Touchable) m_CustomEvent.Run();
    LetGo();
}

void CustomButtonSingle::OnDragOver(Ref<SceneObject>) {
    if (m_IsPress && IsHeld()) Show(m_PressedSpriteName);
}

void CustomButtonSingle::OnDragOut(Ref<SceneObject>) {
    // Clears the press, so a second drag out does nothing until the next press.
    if (!std::exchange(m_IsPress, false)) return;
    Show(m_NormalSpriteName);
    if (!IsHeld()) return;
    // Before the event, so that its handler finds the lock free.
    LetGo();
    m_CancelEvent.Run();
}

void CustomButtonSingle::OnDisable() {
    // A button disabled while held would otherwise keep the lock, and OnPress of the others would
    // turn back.
    m_IsPress = false;
    LetGo();
}

void CustomButtonSingle::SetSprite(const std::string& normal, const std::string& press, const std::string& click) {
    m_NormalSpriteName = normal;
    m_PressedSpriteName = press;
    m_ClickedSpriteName = click;
    Show(normal);
}

void CustomButtonSingle::ExecuteEvent() {
    m_CustomEvent.Run();
    LetGo();
}
