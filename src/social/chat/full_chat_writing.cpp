/*
 * Takes what the player types from the field to its destination. m_MessageInput points at the
 * field in use: the plain one, or the name or message field of a whisper. InputAreaChange and
 * OpenKeyboardInWhisper close the keyboard on the old field, move that pointer, and reopen through
 * Reselect and ChatOpen. InputChat then sends a finished line to a borrowing field, to RunCommand
 * or to ChattingManager. Lines handed to GiveBack wait in m_lostLines until OfferLostLine can put
 * one into the plain field.
 */
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/helper.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "core/widgets/custom_ui_input.h"
#include "lobby/menu/menu_bar_base.h"
#include "platform/device/device.h"
#include "platform/device/soft_keyboard.h"
#include "platform/device/text.h"
#include "platform/scene/scene.h"
#include "platform/ui/touch_box.h"
#include "requests/feedback.h"
#include "requests/net_component_player_lookup.h"
#include "room/menu/menu_bar_waitingroom.h"
#include "shop/market/market_records.h"
#include "shop/trading/trade_sell_window.h"
#include "social/chat/chat_keyboard.h"
#include "social/chat/chatting_manager.h"
#include "social/chat/full_chat_window.h"
#include "social/contacts/connection_popup.h"

// ---- The fields

std::string FullChatWindow::GetTargetUserName() const {
    // Trimmed, so a name made only of spaces counts as missing when InputChat tests it.
    return std::string(Text::Trim(m_WhisperNameInput->Value()));
}

// Empties both message fields but leaves the recipient's name, so a return to whispering finds it
// again.
void FullChatWindow::InputAreaChange(bool isWhisper) {
    if (!m_isOpen) return;
    OnHideKeyboard(true);
    for (Ref<CustomUIInput> input : {m_NormalInput, m_WhisperMessageInput}) input->SetValue("");
    ShowInputArea(isWhisper);
    Reselect();
}

void FullChatWindow::ShowInputArea(bool isWhisper) {
    for (Layout* layout : Layouts()) {
        layout->inputBase->SetAlpha(!isWhisper);
        layout->whisperNameBase->SetAlpha(isWhisper);
        layout->whisperBase->SetAlpha(isWhisper);
    }
    for (Ref<CustomUIInput> input : {m_NormalInput, m_WhisperNameInput, m_WhisperMessageInput}) input->Cleanup();
    // This also points m_MessageInput at a whisper field, so the plain field has to be set after
    // it, not before.
    FocusWhisperField(isWhisper);
    if (!isWhisper) m_MessageInput = m_NormalInput;
}

// Each whisper field and its cover take touches in turn: the field in use takes its own, while the
// other lies under a live cover whose touch moves the keyboard there.
void FullChatWindow::FocusWhisperField(bool isMessage) {
    auto takeTouches = [](Component& field, bool takes) { field.Object().Get<TouchBox>()->SetEnabled(takes); };
    m_focusingWhisperMessageInput = isMessage;
    takeTouches(*m_WhisperMessageInput, isMessage);
    takeTouches(*WhisperMessageCover, !isMessage);
    takeTouches(*m_WhisperNameInput, !isMessage);
    takeTouches(*WhisperNameCover, isMessage);
    m_MessageInput = isMessage ? m_WhisperMessageInput : m_WhisperNameInput;
}

void FullChatWindow::OpenKeyboardInWhisper(WhisperType type) {
    bool isMessage = type == WhisperType::MESSAGE;
    if (isMessage == m_focusingWhisperMessageInput) return;
    // Must come before FocusWhisperField, because it closes the keyboard of whatever
    // m_MessageInput points at, which is still the old field here.
    OnHideKeyboard(false);
    FocusWhisperField(isMessage);
    Reselect();
}

// A phone opens the next keyboard only when the last one has gone. Real keys go on being typed meanwhile.
Routine FullChatWindow::Reselect() {
    if (Device::Keyboard().Exists()) {
        co_await Within(LONGEST_WAIT, [] { return !ChatKeyboardPlacement::KeyboardOpen(); });
        co_await Seconds(0.5f);
    }
    // Tested again because the window may have been closed during the wait.
    if (m_isOpen) ChatOpen();
}

void FullChatWindow::ChatOpen() {
    // Read before the selection below, which would make it true. A field that was already selected
    // gets its keyboard by an explicit call.
    bool wasSelected = m_MessageInput->IsSelected();
    m_MessageInput->SetSelected(true);
    if (wasSelected && !ChatKeyboardPlacement::KeyboardOpen()) m_MessageInput->OnPopKeyboard();
    CurrentLayout().placement->InitKeyboard();
}

void FullChatWindow::OnHideKeyboard(bool clearPreInput) {
    // The flag stops the placement's own report of hiding from running this a second time inside
    // itself.
    if (!m_isOpen || !ChatKeyboardPlacement::KeyboardOpen() || m_isHidingKeyboard) return;
    m_isHidingKeyboard = true;
    m_MessageInput->Cleanup();
    clearPreInput ? m_MessageInput->CloseCode() : m_MessageInput->CloseKeyboard();
    CurrentLayout().placement->OnHide();
    m_isHidingKeyboard = false;
}

void FullChatWindow::CloseKeyBoard() {
    // Both layouts are told, so it holds whichever way the screen is turned.
    for (Layout* layout : Layouts()) layout->placement->OnHide();
}

void FullChatWindow::SelectUIInput(Ref<InputField> input) {
    selectedInput = input;
    if (!m_MessageInput->IsSelected()) ChatOpen();
}

void FullChatWindow::UnselectInput() {
    m_MessageInput->RemoveFocus();
}

// ---- Sending

void FullChatWindow::InputChat() {
    // The borrower is forgotten as it is taken, so it gets one line only. That line skips the
    // chat's checks and commands.
    if (Ref<InputField> borrower = std::exchange(selectedInput, nullptr)) {
        borrower->SetValue(m_MessageInput->Value());
        borrower->Submit();
        m_MessageInput->ClearText();
        return CloseKeyBoard();
    }
    // The recipient's name is never the line.
    if (m_MessageInput == m_WhisperNameInput) {
        // This moves m_MessageInput to the message field, so the next test reads the message and
        // no longer the name. With no message yet, Enter after the name just moves on.
        OpenKeyboardInWhisper(WhisperType::MESSAGE);
        if (m_MessageInput->Value().empty()) return;
    }
    const PlayerInfo& player = *PlayerInfo::Inst();
    auto refuse = [this](TextEnum reason) {
        Feedback::Message(reason);
        m_MessageInput->ClearText();
    };
    if (m_CurrentChatType == ChatType::Fam && !player.m_IsFam) return refuse(TextEnum::Chat_Error_FamMessage1);
    std::string text = Helper::GetLimitedChatMessage(m_MessageInput->Value());
    if (Text::Trim(text).empty()) return Feedback::Message(TextEnum::Shout_Error_NoneMsg);
    // Commands are taken before the word filter and the whisper checks, so they work without a
    // recipient.
    if (RunCommand(text)) return;
    if (TextManager::CheckFiltering(text)) return refuse(TextEnum::Filtering_Error1);
    std::string target = m_CurrentChatType == ChatType::Whisper ? GetTargetUserName() : "";
    if (m_CurrentChatType == ChatType::Whisper && target.empty()) {
        // The message isn't cleared here, unlike in refuse: only the name is lacking, and the
        // keyboard moves to its field.
        OpenKeyboardInWhisper(WhisperType::NAME);
        return Feedback::Message(TextEnum::Friend_ADD_Error_NameEmpty);
    }
    if (m_CurrentChatType == ChatType::Whisper && target == player.m_Nickname) return refuse(TextEnum::WhisperCantOwn);
    ChattingManager::Inst()->InputChatting(TextManager::CheckSpecialCharacter(text), m_CurrentChatType, target);
    m_MessageInput->ClearText();
    // Comes after the clearing, since a lost line is only offered to an empty field.
    OfferLostLine();
}

// Kept even while the window is closed, and offered at once if it is open.
void FullChatWindow::GiveBack(const std::string& line, ChatType channel) {
    m_lostLines.push_back({line, channel});
    if (m_isOpen) OfferLostLine();
}

// It waits for an empty field, and what was for the fam until the player speaks to the fam again.
void FullChatWindow::OfferLostLine() {
    // Takes the oldest line of the current channel, one a call. With a Fam line "a" and then a
    // General line "b" waiting, a player on General gets "b" and "a" stays.
    auto lost = std::ranges::find(m_lostLines, m_CurrentChatType, &LostLine::channel);
    if (lost == m_lostLines.end() || !m_NormalInput->Value().empty()) return;
    m_NormalInput->SetValue(lost->text);
    m_NormalInput->SetSelection(0, lost->text.size());  // who goes on typing has something else to say
    m_lostLines.erase(lost);
}

// False for a text that goes on as chat.
bool FullChatWindow::RunCommand(const std::string& text) {
    if (text.size() < 2 || (text[0] != '#' && text[0] != '/')) return false;
    std::string rest = text.substr(1), trade = TextManager::GetText(TextEnum::Command_Trade);
    std::vector<std::string> words = Text::Split(rest, ' ');
    bool isInRoom = SceneManager::NowScene() == SCENE::WAITINGROOM;
    if (isInRoom && rest == trade) {
        m_CurrentChatType == ChatType::Whisper ? TradeWith(GetTargetUserName()) : void(PickTradePartner());
    } else if (isInRoom && words.size() > 1 && words[0] == trade) {
        TradeWith(words[1]);
    } else if (rest == TextManager::GetText(TextEnum::Command_Coupon)) {
        UIManager::Inst()->PopupUI(UITYPE::POPUP_COUPON);
        m_MessageInput->ClearText();
        CloseFullChatWindow();
    } else {
        // RunMarketCommand runs only if the word matches, and its false also lets the text go on
        // as chat.
        return rest == TextManager::GetText(TextEnum::Command_Matket) && RunMarketCommand();
    }
    return true;
}

bool FullChatWindow::RunMarketCommand() {
    if (SceneManager::IsIngame() || MarketUI_INI::MARKET_HIDE) return false;
    bool isHidden = MenuBar_Waitingroom::IsUIHidden();
    Ref<MenuBar_Base> bar = Scene::FindFirst<MenuBar_Base>();
    // Without a menu bar there is nothing to press, so the text is left in the field and treated
    // as chat.
    if (!isHidden && !bar) return false;
    m_MessageInput->ClearText();
    if (isHidden) return true;
    CloseFullChatWindow();
    bar->MarketButton();
    return true;
}

void FullChatWindow::TradeWith(const std::string& name) {
    if (name != PlayerInfo::Inst()->m_Nickname) return OpenTradeWindow(name);
    Feedback::Message(TextEnum::TradeCantOwn);
    m_MessageInput->ClearText();
}

void FullChatWindow::OpenTradeWindow(const std::string& name) {
    Trade(name);
}

// The name is taken by value because the routine outlives its caller: RunCommand's list of words
// is gone before the answer arrives.
Routine FullChatWindow::Trade(std::string name) {
    Busy busy = Busy::Spinner();
    m_MessageInput->ClearText();
    m_NetComponentReqUID->ReqUID(name);
    co_await m_NetComponentReqUID->WaitComplete();
    // Without an answer it ends quietly and the chat stays open. An answer with UID 0 means that
    // no such player was found.
    if (!m_NetComponentReqUID->IsAnswered) co_return;
    if (m_NetComponentReqUID->UID == 0) co_return Feedback::Message(TextEnum::User_Error_NotFind);
    TradeSellWindow::OpenFor(name, m_NetComponentReqUID->UID);
    CloseFullChatWindow();
}

Routine FullChatWindow::PickTradePartner() {
    Busy busy = Busy::Spinner();
    Ref<ConnectionPopup> popup = co_await LoadScreen<ConnectionPopup>(UITYPE::CONNECTION_POPUP);
    if (!popup) co_return;
    // Set once the popup has loaded; its Submit then calls OpenTradeWindow with the name.
    popup->Callback = {this, &FullChatWindow::OpenTradeWindow};
    m_MessageInput->ClearText();
    OnHideKeyboard(true);
}
