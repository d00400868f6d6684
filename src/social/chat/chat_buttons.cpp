/*
 * Answers the presses on the chat buttons. Those outside the full window go through the
 * ChatWindows helpers, which open or toggle a window; the exit and channel buttons inside it act
 * on the FullChatWindow instance directly. The in-game buttons each keep a flag of their own and
 * draw their sprite from it.
 */
#include "social/chat/chat_buttons.h"

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/waiting/open_window.h"
#include "events/event_hub.h"
#include "platform/ui/button.h"
#include "platform/ui/sprite.h"
#include "social/chat/chatting.h"
#include "social/chat/full_chat_window.h"
#include "social/macros/macro_popup.h"
#include "social/shouts/shout_window.h"

REFLECT(FullChatWindowButton, Component, METHODS(OnClick))
REFLECT(FullChatWindowButton_InGame, FullChatWindowButton)
REFLECT(FullChatWindowButton_Shop, FullChatWindowButton)
REFLECT(MacroWindowButton, Component, METHODS(OnClick))
REFLECT(MacroWindowButton_InGame, MacroWindowButton)
REFLECT(Ingame_BlockChatButton, Component, METHODS(OnClick))
REFLECT(ChatButton_Exit, Component, METHODS(OnClick))
REFLECT(ChatButton_General, Component, METHODS(OnClick))
REFLECT(ChatButton_Fam, Component, METHODS(OnClick))
REFLECT(ChatButton_Shout, Component, METHODS(OnClick))
REFLECT(ChatwithKeyboard_HyperLinkLabel, HyperLinkLabel)

void ChatWindows::OpenFullChat(Component& host) {
    // A window that already exists is opened at once; otherwise the callback makes the same call
    // on the one that OpenWindow provides.
    if (Ref<FullChatWindow> window = FullChatWindow::Inst()) return window->OpenFullChatWindow();
    OpenWindow<FullChatWindow>(host, {.type = UITYPE::FULLCHAT_WINDOW,
                                      .hold = Busy::NoTouch,
                                      .then = [](FullChatWindow& window) { window.OpenFullChatWindow(); }});
}

void ChatWindows::ToggleMacros(Component& host) {
    MacroPopup::Toggle(host);
}

void ChatWindows::ShowShout(Component& host) {
    ShoutWindow::Open(host);
}

void FullChatWindowButton::OnClick() {
    if (UIManager::Inst()->State() == MenuState::FULLSCREEN_CHAT) return UIManager::Inst()->CloseSlideMenu();
    ChatWindows::OpenFullChat(*this);
}

void FullChatWindowButton_InGame::ToggleButtonImage() {
    // The flag is flipped, not set, so this has to be called exactly once for each opening and
    // each closing, or the picture shows the opposite from then on.
    m_TurnOn = !m_TurnOn;
    Object().Get<Sprite>()->SetSpriteName(m_TurnOn ? "option_chat_on" : "option_chat_off");
}

void FullChatWindowButton_Shop::OnClick() {
    FullChatWindowButton::OnClick();
    // The button has to lie below a Chat_Shop, since the result is used without a test.
    Object().GetInParents<Chat_Shop>(true)->StopChatAni();
}

void MacroWindowButton_InGame::OnCreate() {
    EventHub::OnMacroButtonImage_Off.Add(this, &MacroWindowButton_InGame::ShowImage);
}

void MacroWindowButton_InGame::ToggleButtonImage() {
    m_TurnOn = !m_TurnOn;
    ShowImage();
}

void MacroWindowButton_InGame::ShowImage() {
    Object().Get<Sprite>()->SetSpriteName(m_TurnOn ? "option_macro_on" : "option_macro_off");
}

void Ingame_BlockChatButton::OnCreate() {
    // Read only here; after that the flag changes with the button's own clicks, so a change made
    // elsewhere doesn't show on it.
    m_isOn = PlayerInfo::Inst()->IsIngameChatting();
    ShowImage();
}

void Ingame_BlockChatButton::OnClick() {
    m_isOn = !m_isOn;
    UIManager::Inst()->Popup_Message(m_isOn ? TextEnum::BlockIngameChatting_On : TextEnum::BlockIngameChatting_Off);
    PlayerInfo::Inst()->SetIsIngameChatting(m_isOn);
    ShowImage();
}

void Ingame_BlockChatButton::ShowImage() {
    Ref<Button> button = Object().Get<Button>();
    // The first half of the name follows the flag, the last part whether the button is held:
    // "option_muteon_on" is the pressed picture while m_isOn is true.
    button->SetNormalSprite(m_isOn ? "option_muteon_off" : "option_muteoff_off");
    button->SetPressedSprite(m_isOn ? "option_muteon_on" : "option_muteoff_on");
}

void ChatButton_Exit::OnClick() {
    // The instance is used without a test, here and in the channel buttons, because they belong to
    // the window itself.
    FullChatWindow::Inst()->CloseFullChatWindow();
}

void ChatButton_General::OnClick() {
    FullChatWindow::Inst()->ChangeChatTab(ChatType::General);
}

void ChatButton_Fam::OnClick() {
    FullChatWindow::Inst()->ChangeChatTab(ChatType::Fam);
}

void ChatwithKeyboard_HyperLinkLabel::OnTooltip() {
    FullChatWindow::Inst()->OnHideKeyboard(true);
}
