#pragma once
#include "platform/scene/component.h"

class Button;

// What is left of the room's interface while it is hidden: chat, macros, and the way back.
class WaitingRoomShortCut : public Component {
    COMPONENT(WaitingRoomShortCut)
public:
    void OnStart() override;

    void OpenChatWindow();
    void OpenMacroWindow();
    void CloseMacroWindow();  // the window has closed
    void ExitHideUI();
    void WindowClosed();  // one of those that lie over the chat

    bool m_isWindowOpened = false;  // its windows say so; no stick pops up meanwhile

private:
    void ShowMacroButton(bool isOn);

    Ref<Button> m_macroButton;
    bool m_macroWindowOpened = false;
};
