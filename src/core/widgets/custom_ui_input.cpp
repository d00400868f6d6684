/*
 * Frees the shared button lock on any press or release of the field, and announces the keyboard
 * through EventHub. OpenKeyboard just passes its whisper type on to the chat window.
 */
#include "core/widgets/custom_ui_input.h"

#include "core/screens/ui_manager.h"
#include "events/event_hub.h"
#include "platform/ui/ui_input.h"
#include "social/chat/full_chat_window.h"

REFLECT(CustomUIInput, InputField)
REFLECT(OpenKeyboard, Component, FIELDS(Type), METHODS(OnClick))

void CustomUIInput::OnPress(bool isPressed) {
    if (UIManager::Inst()) UIManager::Inst()->SetClickButton(nullptr);
    // Asked before the base class handles the press, which may change the selection: only a field
    // that was selected already counts.
    bool opensKeyboard = isPressed && IsSelected() && GetLabel() && UiInput::CurrentScheme() != UiInput::Scheme::Keys;
    InputField::OnPress(isPressed);
    if (opensKeyboard) EventHub::KeyboardOpen();
}

void OpenKeyboard::OnClick() {
    FullChatWindow::Inst()->OpenKeyboardInWhisper(Type);
}
