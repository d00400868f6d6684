/*
 * Brings chat, whispers, shouts, logins and notices to three small surfaces. Each handler has
 * ChatLines word the line for the surface that Surface() names, then hands it to the virtual Show
 * with its kind. The base class appends lines to a list, while the strip and the shop replace a
 * single label. Both derived classes rely on Chatting::OnCreate for their subscriptions.
 */
#include "social/chat/chatting.h"

#include "app/scene_manager.h"
#include "app/server.h"
#include "core/screens/ui_manager.h"
#include "events/event_hub.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "requests/social/net_component_chat_channels.h"
#include "social/chat/chat_buttons.h"
#include "social/chat/chat_text_list.h"
#include "social/chat/chatting_manager.h"

REFLECT(Chatting, Component, METHODS(Open_Macro, Open_Shout))
REFLECT(ShortChat, Chatting, FIELDS(m_darkGround), METHODS(OnClick))
REFLECT(Chat_Shop, Chatting, FIELDS(m_line, m_Label, m_darkGround, m_Sprite))

void Chatting::OnCreate() {
    using String = const std::string&;
    // The list may be missing, so Show and OnStart check for it.
    m_Text = Object().GetInChildren<ChatTextList>(true);
    m_NetShout = MakeRequest<NetComponent_BroadcastShout>();
    // Shouts arrive through this component's own request, not through EventHub::OnChat.
    m_NetShout->OnChat = {this, [this](String name, String chat, eHeadlineType headline, eTextColorType color) {
                              Chat(name, chat, headline, color);
                          }};
    // The cast picks the overload with a channel out of the three named Chat.
    EventHub::OnChat.Add(this, static_cast<void (Chatting::*)(String, String, ChatType)>(&Chatting::Chat));
    EventHub::OnWhisper.Add(this, &Chatting::Whisper);
    EventHub::OnLoginFriend.Add(this, &Chatting::LoginFriend);
    EventHub::OnLoginFam.Add(this, &Chatting::LoginFam);
    EventHub::OnSystemMessage.Add(this, &Chatting::SystemMessage);
    EventHub::OnItemNotice.Add(this, &Chatting::ItemNotice);

    if (SceneManager::NowScene() != SCENE::LOBBY || Server::Inst()->currentServer() != ServerType::Quiz) return;
    if (Ref<SceneObject> window = Object().FindChild("Window")) {
        Ref<Sprite> ground = window->Get<Sprite>();
        ground->SetSpriteName(ground->SpriteName() + "_quiz");
    }
}

void Chatting::OnStart() {
    // The bar starts with what was said before it existed. These lines were worded when they were
    // saved, not for this surface.
    if (m_Text && ChattingManager::Inst()) m_Text->SetLines(*ChattingManager::Inst()->GetHistory(ChatType::General));
}

void Chatting::OnDestroy() {
    m_NetShout.reset();
}

void Chatting::Show(const std::string& line, Kind) {
    if (m_Text && !line.empty()) m_Text->Add(line);
}

void Chatting::LoginFriend(const std::string& name, bool isLogin) {
    Show(ChatLines::FriendLogin(Surface(), name, isLogin), Kind::News);
}

void Chatting::LoginFam(const std::string& name, bool isLogin) {
    Show(ChatLines::FamLogin(Surface(), name, isLogin), Kind::News);
}

void Chatting::Chat(const std::string& name, const std::string& chat, eHeadlineType headline, eTextColorType color) {
    Show(ChatLines::Shouted(Surface(), name, chat, headline, color), Kind::Shout);
}

void Chatting::Chat(const std::string& name, const std::string& chat) {
    Show(ChatLines::Plain(Surface(), name, chat), Kind::Talk);
}

void Chatting::Chat(const std::string& name, const std::string& chat, ChatType type) {
    Show(ChatLines::Said(Surface(), name, chat, type), Kind::Talk);
}

void Chatting::Whisper(const std::string& receiver, const std::string& sender, const std::string& chat, ChatType) {
    Show(ChatLines::Whispered(Surface(), receiver, sender, chat), Kind::Talk);
}

void Chatting::SystemMessage(const std::string& text) {
    Show(ChatLines::System(Surface(), text), Kind::News);
}

void Chatting::ItemNotice(const std::string& text) {
    // The text is shown as it came, worded alike on every surface.
    Show(text, Kind::News);
}

void Chatting::Open_Macro() {
    ChatWindows::ToggleMacros(*this);
}

void Chatting::Open_Shout() {
    ChatWindows::ShowShout(*this);
}

static void ShowAlone(const std::string& line, Label& label, Widget& darkGround) {
    label.SetText(ChatLines::TRUE_COLORS + line);
    // The bool becomes an alpha of 1 or 0. The bare line is tested, because the label's text
    // begins with TRUE_COLORS and not with the line's own tag.
    darkGround.SetAlpha(ChatLines::NeedsDarkGround(line));
}

// ---- The strip

void ShortChat::OnCreate() {
    Chatting::OnCreate();
    m_MainPanel = Object().GetInChildren<Panel>(true);
    m_MainLabel = Object().GetInChildren<Label>(true);
    m_MainPanel->SetAlpha(0);
    EventHub::OnNoticeMessage.Add(this, &ShortChat::NoticeMessage);
}

void ShortChat::NoticeMessage(const std::string& text) {
    Show(ChatLines::Notice(text), Kind::Talk);
}

void ShortChat::Show(const std::string& line, Kind kind) {
    // News goes to the list, if there is one, and never interrupts the strip.
    if (kind == Kind::News) return Chatting::Show(line, kind);
    // With the full window open the player can read the line there.
    if (line.empty() || UIManager::Inst()->State() == MenuState::FULLSCREEN_CHAT) return;
    ShowAlone(line, *m_MainLabel, *m_darkGround);
    m_MainPanel->SetAlpha(1);
    // A new line starts the time afresh: with one at 0 seconds and another at 2, the strip goes at
    // 5.
    m_ElapseTime = 0;
    m_IsChatting = true;
}

void ShortChat::OnFrame() {
    constexpr float SHOWN_SECONDS = 3;
    if (!m_IsChatting) return;
    m_ElapseTime += Time::Delta();
    if (m_ElapseTime >= SHOWN_SECONDS) OnClick();
}

// Serves both the click and the end of the time, and leaves the label's text in place until the
// next line overwrites it.
void ShortChat::OnClick() {
    m_MainPanel->SetAlpha(0);
    m_IsChatting = false;
}

// ---- The shop's line

void Chat_Shop::OnCreate() {
    Chatting::OnCreate();
    m_Sprite->SetAlpha(0);
}

// Every kind of line replaces the one before, but only talk can start the blinking, and only if
// the scene before was a waiting room and the full window isn't open.
void Chat_Shop::Show(const std::string& line, Kind kind) {
    if (line.empty()) return;
    m_line->SetActive(true);
    ShowAlone(line, *m_Label, *m_darkGround);
    bool hasLeftARoom = SceneManager::PreScene() == SCENE::WAITINGROOM;
    bool isRead = UIManager::Inst()->State() == MenuState::FULLSCREEN_CHAT;
    // A blink that is already running is left alone, so that further lines don't upset its rhythm.
    if (kind == Kind::Talk && hasLeftARoom && !isRead && !m_blinking.IsRunning()) m_blinking = Blink();
}

Routine Chat_Shop::Blink() {
    // Has no end of its own: lit at 0 seconds, dark at 0.3, lit at 0.6, until StopChatAni stops
    // it.
    for (bool isOn = true;; isOn = !isOn) {
        m_Sprite->SetAlpha(isOn);
        co_await Seconds(0.3f);
    }
}

void Chat_Shop::StopChatAni() {
    m_blinking.Stop();
    // The routine may have been stopped while the sprite was lit, so it is put out here.
    m_Sprite->SetAlpha(0);
}
