/*
 * Runs the full chat window, which has a landscape and a portrait layout but a single set of input
 * fields that moves between them. Lines from EventHub are worded by ChatLines, saved in
 * ChattingManager's histories and, while the window is open, added to the lists of the current
 * layout. Opening or turning the window reloads those lists from the histories. The tab being read
 * and the channel being written to are separate: a tap on another tab sets both, the selector only
 * the channel.
 */
#include "social/chat/full_chat_window.h"

#include "core/rules/custom_function_ui.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/widgets/custom_ui_input.h"
#include "core/widgets/slide_window.h"
#include "events/event_hub.h"
#include "platform/render/window.h"
#include "platform/ui/panel.h"
#include "platform/ui/popup_list.h"
#include "platform/ui/ui_input.h"
#include "requests/net_component_player_lookup.h"
#include "requests/rooms/net_component_chatting.h"
#include "requests/social/net_component_chat_channels.h"
#include "room/menu/waiting_room_short_cut.h"
#include "social/chat/chat_buttons.h"
#include "social/chat/chat_keyboard.h"
#include "social/chat/chat_lines.h"
#include "social/chat/chat_text_list.h"
#include "social/chat/chatting_manager.h"
#include "social/macros/macro_popup.h"

REFLECT(FullChatWindow, Component,
        FIELDS(m_NormalInput, m_WhisperNameInput, m_WhisperMessageInput, WhisperNameCover, WhisperMessageCover),
        METHODS(CloseFullChatWindow, GeneralTap, FamTap, CoupleTap, WhisperTap, OnChatTypeChange, InputChat,
                ShoutButton, MacroButton, OnRotateButton, CloseKeyBoard))

namespace {

// The sprite is the middle of a name: upright, the chosen fam caption is "vertical_" +
// "chat_tab_02fam" + "_on".
struct ChatTab {
    const char *object, *sprite;
    TextEnum text;
};
// Kept in the order of ChatType, because an index here is cast to a channel and also picks the
// list, the tab and the selector's item.
constexpr ChatTab CHAT_TABS[] = {
    {"GeneralTab", "chat_tab_01general", TextEnum::Chatting_TypeList00_General},
    {"FamTab", "chat_tab_02fam", TextEnum::Chatting_TypeList01_Fam},
    {"CoupleTab", "chat_tab_03couple", TextEnum::Chatting_TypeList02_Couple},
    {"WhisperTab", "chat_tab_04whisper", TextEnum::Chatting_TypeList03_Whisper},
};

}  // namespace

FullChatWindow::Layout FullChatWindow::FindLayout(const char* rootName, const char* spritePrefix) {
    Layout layout{.root = Object().FindChild(rootName), .spritePrefix = spritePrefix};
    // Parts are found by name below the layout's own root, so both roots must hold objects of the
    // same names.
    auto find = [&layout](const char* name) { return layout.root->FindDeep(name); };
    layout.inputBase = find("InputBase")->Get<Widget>();
    layout.whisperNameBase = find("WhisperNameBase")->Get<Widget>();
    layout.whisperBase = find("WhisperBase")->Get<Widget>();
    layout.selector = find("Channel")->Get<PopupList>();
    layout.placement = find("Lists")->Get<ChatKeyboardPlacement>();
    for (size_t channel = 0; channel < std::size(CHAT_TABS); ++channel) {
        layout.lists[channel] = find(ChatKeyboardPlacement::LIST_NAMES[channel])->Get<ChatTextList>();
        Ref<SceneObject> tab = find(CHAT_TABS[channel].object);
        layout.tabs[channel] = tab->Get<Sprite>();
        layout.captions[channel] = tab->FindChild("Caption")->Get<Sprite>();
        // Added in channel order, so that an item's position is its channel.
        layout.selector->AddItem(TextManager::GetText(CHAT_TABS[channel].text));
    }
    layout.selector->Set(layout.selector->Items().front(), false);
    return layout;
}

void FullChatWindow::OnCreate() {
    s_instance = this;
    // Both layouts must be known before the calls below, since ShowTab goes through the two of
    // them.
    m_landscape = FindLayout("Landscape", "");
    m_portrait = FindLayout("Portrait", "vertical_");
    m_screenSize = ScreenSize();
    m_MessageInput = m_NormalInput;
    m_NetComponentReqUID = MakeRequest<NetComponent_ReqUID>();
    Listen();
    ShowTab();
    ShowInputArea(false);
    LimitLine();
    MoveFieldsTo(m_landscape, 9, 9, 30);
    // Neither layout is seen until Show activates the current one.
    for (Layout* layout : Layouts()) layout->root->SetActive(false);
    // The manager needs the window to learn the chosen channel and target, and to give back lost
    // lines.
    if (ChattingManager::Inst()) ChattingManager::Inst()->SetFullChatWindow(this);
}

void FullChatWindow::OnDestroy() {
    m_NetComponentReqUID.reset();
    // The window may have been turned upright, so the display is set back when it goes.
    CustomFunction::SetLandscape();
}

void FullChatWindow::OnFrame() {
    if (UiInput::WasPressed(Key::Escape)) OnHideKeyboard(true);
    // The exchange stores the new size and yields the old one, so the layout is redone only in a
    // frame where the size has changed.
    if (std::exchange(m_screenSize, ScreenSize()) != ScreenSize()) LayOut();
}

// ---- What is said

void FullChatWindow::Listen() {
    EventHub::OnChat.Add(this, &FullChatWindow::ChannelChat);
    EventHub::OnWhisper.Add(this, &FullChatWindow::Whisper);
    // These shouts are the ones that ChattingManager passes on from its request.
    EventHub::OnShoutChat.Add(this, &FullChatWindow::ShoutChat);
    EventHub::OnLoginFriend.Add(this, &FullChatWindow::LoginFriend);
    EventHub::OnLoginFam.Add(this, &FullChatWindow::LoginFam);
    EventHub::OnSystemMessage.Add(this, &FullChatWindow::SystemMessage);
    EventHub::OnNoticeMessage.Add(this, &FullChatWindow::NoticeMessage);
    EventHub::OnItemNotice.Add(this, &FullChatWindow::ItemNotice);
}

void FullChatWindow::ChannelChat(String name, String chat, ChatType type) {
    // DJ lines have no list of their own and are filed under General.
    AddLine(ChatLines::Said(ChatSurface::Window, name, chat, type), type == ChatType::DJ ? ChatType::General : type);
}

void FullChatWindow::Whisper(String receiver, String sender, String chat, ChatType) {
    AddLine(ChatLines::Whispered(ChatSurface::Window, receiver, sender, chat), ChatType::Whisper);
}

void FullChatWindow::ShoutChat(String name, String chat, eHeadlineType headline, eTextColorType color) {
    AddLine(ChatLines::Shouted(ChatSurface::Window, name, chat, headline, color));
}

void FullChatWindow::LoginFriend(String name, bool isLogin) {
    AddLine(ChatLines::FriendLogin(ChatSurface::Window, name, isLogin));
}

void FullChatWindow::LoginFam(String name, bool isLogin) {
    AddLine(ChatLines::FamLogin(ChatSurface::Window, name, isLogin));
}

void FullChatWindow::SystemMessage(String text) {
    AddLine(ChatLines::System(ChatSurface::Window, text));
}

void FullChatWindow::NoticeMessage(String text) {
    AddLine(ChatLines::Notice(text));
}

void FullChatWindow::Chat(const std::string& name, const std::string& chat) {
    AddLine(ChatLines::Plain(ChatSurface::Window, name, chat));
}

// General shows every channel's lines. Lists that nobody sees are filled when they are shown.
void FullChatWindow::AddLine(const std::string& line, ChatType channel) {
    if (line.empty() || !ChattingManager::Inst()) return;
    auto add = [&](ChatType type) {
        // Every line is saved, open or not. A whisper that arrives while the window is open goes
        // into two histories and two lists, General and Whisper.
        ChattingManager::Inst()->SaveStr(line, type);
        if (m_isOpen) CurrentLayout().lists[size_t(type)]->Add(line);
    };
    add(ChatType::General);
    if (channel != ChatType::General) add(channel);
}

void FullChatWindow::ReloadLists() {
    // Only the current layout is filled. The other one catches up when LayOut makes it current.
    for (size_t channel = 0; channel < ChattingManager::CHANNELS; ++channel)
        CurrentLayout().lists[channel]->SetLines(*ChattingManager::Inst()->GetHistory(ChatType(channel)));
}

// ---- Opening and closing

void FullChatWindow::Show() {
    CurrentLayout().root->SetActive(true);
    ReloadLists();
    Object().Get<Panel>()->SetAlpha(1);
    Ref<UIManager> ui = UIManager::Inst();
    // If the chat is already open, as when a whisper is started from within it, the menus are left
    // alone and only the lists are renewed.
    if (ui->State() != MenuState::FULLSCREEN_CHAT) {
        SlideWindow::AskFor(UITYPE::FULLCHAT_WINDOW);
        ui->CloseSlideMenu();
        ui->SetState(MenuState::FULLSCREEN_CHAT);
    }
    // From here on AddLine writes straight into the lists, which ReloadLists has just filled.
    m_isOpen = true;
}

void FullChatWindow::OpenFullChatWindow() {
    if (UIManager::Inst()->State() == MenuState::MARKET_UI) EventHub::OpenHalfPopup(true);
    Show();
    ChatOpen();
    OfferLostLine();  // not on the way to a whisper, which empties the field
}

void FullChatWindow::OpenFullChatWindow(const std::string& whisperTargetUserName) {
    Show();
    ChangeChatTab(ChatType::Whisper);
    SelectChannel(ChatType::Whisper);
    // A draft meant for somebody else is dropped, while one for the same name stays. The
    // comparison has to come before the new name is set.
    if (m_WhisperNameInput->Value() != whisperTargetUserName) m_WhisperMessageInput->SetValue("");
    m_WhisperNameInput->SetValue(whisperTargetUserName);
}

void FullChatWindow::OpenHideChatWindow(Ref<WaitingRoomShortCut> shortCut) {
    m_shortCut = shortCut;
    // The shortcut is told that the window is open, and m_isHideLayer has CloseFullChatWindow take
    // back both this and the move to the upper UI root.
    shortCut->m_isWindowOpened = true;
    m_isHideLayer = true;
    OpenFullChatWindow();
    CustomFunction::MoveUpperUIRoot(Object(), true);
}

void FullChatWindow::CloseFullChatWindow() {
    if (Ref<MacroPopup> macros = MacroPopup::Loaded(); macros && macros->IsOpen()) macros->CloseMacroPopup();
    // Another menu may be open by now.
    if (UIManager::Inst()->State() == MenuState::FULLSCREEN_CHAT) UIManager::Inst()->SetState(MenuState::NONE);
    EventHub::OpenHalfPopup(false);
    // The name is read before the fields are cleaned up and put back afterwards, so the recipient
    // outlasts the closing and the whisper's text doesn't.
    std::string recipient = m_WhisperNameInput->Value();
    m_WhisperMessageInput->SetValue("");
    OnHideKeyboard(true);
    UnselectInput();
    m_MessageInput->Cleanup();
    m_WhisperNameInput->SetValue(recipient);
    // Lines that arrive after this are only saved.
    m_isOpen = false;
    for (Layout* layout : Layouts()) layout->root->SetActive(false);
    if (!isLandscape) CustomFunction::SetLandscape();
    // Clears the flag and stops here for a window that was opened the ordinary way.
    if (!std::exchange(m_isHideLayer, false)) return;
    if (m_shortCut) m_shortCut->m_isWindowOpened = false;
    CustomFunction::MoveUpperUIRoot(Object(), false);
}

// ---- Tabs and channels

void FullChatWindow::Tap(ChatType type) {
    // A tap on the open tab changes nothing, so a channel picked in the selector stays: reading
    // General and writing to Fam survives a tap on General.
    if (type == m_CurrentTab) return;
    ChangeChatTab(type);
    SelectChannel(type);
}

void FullChatWindow::ChangeChatTab(ChatType type) {
    if (std::exchange(m_CurrentTab, type) != type) ShowTab();
}

void FullChatWindow::ShowTab() {
    // Both layouts are kept in step, so a turn of the screen finds the right tab already shown.
    for (Layout* layout : Layouts()) {
        for (size_t channel = 0; channel < std::size(CHAT_TABS); ++channel) {
            bool isOn = ChatType(channel) == m_CurrentTab;
            const char* state = isOn ? "_on" : "_off";
            layout->lists[channel]->Object().SetActive(isOn);
            layout->tabs[channel]->SetSpriteName(layout->spritePrefix + "chat_tab_bg" + state);
            layout->captions[channel]->SetSpriteName(layout->spritePrefix + CHAT_TABS[channel].sprite + state);
        }
    }
}

void FullChatWindow::OnChatTypeChange() {
    PopupList& selector = *CurrentLayout().selector;
    auto chosen = std::ranges::find(selector.Items(), selector.Value());
    // The position of the chosen text is the channel, so the third item gives Couple. A value that
    // isn't among the items is ignored, and the tab stays as it is.
    if (chosen != selector.Items().end()) SelectChannel(ChatType(chosen - selector.Items().begin()));
}

// The field takes no more than arrives. What was written for a channel with longer lines is whole again when the player
// comes back to one.
void FullChatWindow::LimitLine() {
    bool isGeneral = m_CurrentChatType == ChatType::General;
    // The new limit must be in force before the value is set below, as the cut is found by reading
    // the field back.
    m_NormalInput->SetCharacterLimit(isGeneral ? NetComponent_Chatting::LONGEST_LINE : LONGEST_CHANNEL_LINE);
    std::string line = m_NormalInput->Value();
    // Were General's limit four, "abcdef" would be cut to "abcd" and both kept. On a longer
    // channel an untouched "abcd" becomes "abcdef" again, but an edited "abce" stays, and the cut
    // is forgotten.
    if (CutLine cut = std::exchange(m_cutLine, {}); !line.empty() && line == cut.rest) line = cut.whole;
    m_NormalInput->SetValue(line);
    if (std::string rest = m_NormalInput->Value(); rest != line) m_cutLine = {line, rest};
}

void FullChatWindow::SelectChannel(ChatType type) {
    // Both selectors follow, so that they agree after a turn.
    for (Layout* layout : Layouts()) layout->selector->Set(layout->selector->Items()[size_t(type)], false);
    bool wasWhisper = std::exchange(m_CurrentChatType, type) == ChatType::Whisper;
    // The input area changes only on the way into or out of Whisper: General to Whisper passes
    // true, Whisper to Fam passes false, and Fam to Couple makes no call.
    if (wasWhisper != (type == ChatType::Whisper)) InputAreaChange(!wasWhisper);
    // Reads m_CurrentChatType, so it has to come after the exchange.
    LimitLine();
    if (m_isOpen) OfferLostLine();
}

// ---- Other buttons

void FullChatWindow::ShoutButton() {
    ChatWindows::ShowShout(*this);
    OnHideKeyboard(true);
}

void FullChatWindow::MacroButton() {
    ChatWindows::ToggleMacros(*this);
    OnHideKeyboard(true);
}

void FullChatWindow::OnRotateButton() {
    if (m_isHideLayer) return UIManager::Inst()->Popup_Message("촬영상태에서는 사용할 수 없습니다.");
    // The keyboard is put away before the display turns. The layout itself follows in OnFrame,
    // once the screen's size has changed.
    OnHideKeyboard(true);
    CustomFunction::ToggleDisplay();
}

// ---- The two layouts

void FullChatWindow::LayOut() {
    // A square screen counts as landscape.
    isLandscape = m_screenSize.x >= m_screenSize.y;
    // Upright the chat lies below the game, which may have opened another menu meanwhile.
    if (isLandscape && UIManager::Inst()->State() != MenuState::FULLSCREEN_CHAT) m_isOpen = false;
    // While the window is open exactly one root is active, and while it is closed neither is.
    m_landscape.root->SetActive(m_isOpen && isLandscape);
    m_portrait.root->SetActive(m_isOpen && !isLandscape);
    EventHub::RotateScreen(!isLandscape);
    // The portrait root's placement has to be of this derived type, which is told of the turn in
    // both directions.
    m_portrait.placement.As<VerticalChatwithKeyboard_Pos>()->OnRotateScreen(!isLandscape);
    if (isLandscape)
        MoveFieldsTo(m_landscape, 9, 9, 30);
    else
        LayOutPortrait();
    // The layout that has just become current got no lines while the other was in use.
    if (m_isOpen) ReloadLists();
}

// Upright the game keeps the top of the screen, and this root's frame begins below it.
void FullChatWindow::LayOutPortrait() {
    // Units for each pixel, from the screen's width. Were WIDTH 1280 on a screen of 720 by 1280,
    // the scale would be about 1.78, the height about 2275.6, the base 2276 after rounding up, and
    // the font size 53.
    float scale = WIDTH / float(m_screenSize.x), height = scale * float(m_screenSize.y);
    SceneObject& root = *m_portrait.root;
    root.FindChild("Base")->Get<Widget>()->SetHeight(int(std::ceil(height)));
    root.GetInChildren<VerticalChatInputBar_Pos>(true)->SetPos(0, HEIGHT - height + HEIGHT / 2 + INPUTCOVER / 2.f, 0);
    MoveFieldsTo(m_portrait, 0, 18, int(scale * 30));
}

void FullChatWindow::MoveFieldsTo(const Layout& layout, int inputMargin, int whisperMargin, int fontSize) {
    constexpr int SIDE_MARGINS = 40;
    auto fit = [](Widget& widget, Widget& base, int margin) {
        // The fields themselves move, so what has been typed stays in them when the screen turns.
        widget.Object().SetParent(&base.Object(), false);
        widget.SetSize(base.Width() - SIDE_MARGINS, base.Height() - margin);
        Rect area = widget.LocalRect();
        // Centres the widget on its base wherever its pivot is. A rect at x 0 and y -20, 200 wide
        // and 40 high, is moved to -100, 0. The size must be set first, because the rect depends
        // on it.
        widget.Object().SetLocalPosition({-area.x - area.width / 2, -area.y - area.height / 2, 0});
    };
    fit(*m_NormalInput->GetLabel(), *layout.inputBase, inputMargin);
    fit(*m_WhisperNameInput->GetLabel(), *layout.whisperNameBase, whisperMargin);
    // The covers get the same base and margin as their fields, so that they lie exactly over them.
    fit(*WhisperNameCover, *layout.whisperNameBase, whisperMargin);
    fit(*m_WhisperMessageInput->GetLabel(), *layout.whisperBase, whisperMargin);
    fit(*WhisperMessageCover, *layout.whisperBase, whisperMargin);
    for (Ref<CustomUIInput> input : {m_NormalInput, m_WhisperNameInput, m_WhisperMessageInput})
        input->GetLabel()->SetFontSize(fontSize);
}
