#include "room/menu/waiting_room_short_cut.h"

#include "core/screens/ui_manager.h"
#include "core/waiting/waits.h"
#include "platform/ui/button.h"
#include "room/menu/menu_bar_waitingroom.h"

REFLECT(WaitingRoomShortCut, Component, METHODS(OpenChatWindow, OpenMacroWindow, ExitHideUI))

void WaitingRoomShortCut::OnStart() {
    m_macroButton = Object().FindDeep("Macro Button")->Get<Button>();
}

void WaitingRoomShortCut::OpenChatWindow() {
    // pending: FullChatWindow.CloseFullChatWindow (instead, while the menu state is FULLSCREEN_CHAT)
    LoadChatWindow();
}

Routine WaitingRoomShortCut::LoadChatWindow() {
    Busy busy = Busy::NoTouch();
    co_await LoadScreen(UITYPE::FULLCHAT_WINDOW);
    // pending: FullChatWindow.OpenHideChatWindow (this)
}

void WaitingRoomShortCut::OpenMacroWindow() {
    if (!UIManager::Inst()->Loaded(UITYPE::MACRO_WINDOW)) return void(LoadMacroWindow());
    // pending: MacroPopup.CloseMacroPopup
    ShowMacroButton(false);
}

Routine WaitingRoomShortCut::LoadMacroWindow() {
    Busy busy = Busy::NoTouch();
    if (!co_await LoadScreen(UITYPE::MACRO_WINDOW)) co_return;
    // pending: MacroPopup.OpenMacroPopup
    m_macroWindowOpened = true;
    ShowMacroButton(true);
}

void WaitingRoomShortCut::CloseMacroWindow() {
    if (m_macroWindowOpened) ShowMacroButton(false);
}

void WaitingRoomShortCut::ShowMacroButton(bool isOn) {
    m_macroButton->SetNormalSprite(isOn ? "option_macro_on" : "option_macro_off");
}

void WaitingRoomShortCut::ExitHideUI() {
    MenuBar_Waitingroom::Inst()->RestoreUI();
}
