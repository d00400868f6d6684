/*
 * Opens the chat and macro windows from their short cuts and keeps the macro button's picture in
 * step with its window. The way back is left to MenuBar_Waitingroom.
 */
#include "room/menu/waiting_room_short_cut.h"

#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/waiting/open_window.h"
#include "platform/ui/button.h"
#include "room/menu/menu_bar_waitingroom.h"
#include "social/chat/full_chat_window.h"
#include "social/macros/macro_popup.h"

REFLECT(WaitingRoomShortCut, Component, METHODS(OpenChatWindow, OpenMacroWindow, ExitHideUI))

void WaitingRoomShortCut::OnStart() {
    m_macroButton = Object().FindDeep("Macro Button")->Get<Button>();
}

void WaitingRoomShortCut::OpenChatWindow() {
    // A second touch closes the chat.
    if (UIManager::Inst()->State() == MenuState::FULLSCREEN_CHAT) return FullChatWindow::Inst()->CloseFullChatWindow();
    auto open = [this](FullChatWindow& chat) { chat.OpenHideChatWindow(this); };
    OpenWindow<FullChatWindow>(*this, {.type = UITYPE::FULLCHAT_WINDOW, .hold = Busy::NoTouch, .then = {this, open}});
}

void WaitingRoomShortCut::OpenMacroWindow() {
    // With the popup already loaded this touch may close it, so the picture goes off first. If the
    // window opens after all, the callback turns it on again.
    if (MacroPopup::Loaded()) ShowMacroButton(false);
    auto opened = [this] {
        m_macroWindowOpened = true;
        ShowMacroButton(true);
    };
    MacroPopup::Toggle(*this, Busy::NoTouch, {this, opened});
}

void WaitingRoomShortCut::CloseMacroWindow() {
    if (m_macroWindowOpened) ShowMacroButton(false);
}

void WaitingRoomShortCut::ShowMacroButton(bool isOn) {
    m_macroButton->SetNormalSprite(isOn ? "option_macro_on" : "option_macro_off");
}

void WaitingRoomShortCut::WindowClosed() {
    Ref<FullChatWindow> chat = FullChatWindow::Inst();
    // Asks the chat again instead of clearing the flag, because the chat may still be open below
    // the window that closed.
    m_isWindowOpened = chat && chat->IsOpen();
}

void WaitingRoomShortCut::ExitHideUI() {
    MenuBar_Waitingroom::Inst()->RestoreUI();
}
