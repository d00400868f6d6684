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

void Chatting::OnCreate() {
    using String = const std::string&;
    m_Text = Object().GetInChildren<ChatTextList>(true);
    m_NetShout = MakeRequest<NetComponent_BroadcastShout>();
    m_NetShout->OnChat = {this, [this](String name, String chat, eHeadlineType headline, eTextColorType color) {
                              Chat(name, chat, headline, color);
                          }};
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
    if (m_Text && ChattingManager::Inst()) m_Text->SetLines(*ChattingManager::Inst()->GetHistory(ChatType::General));
}

void Chatting::OnDestroy() {
    m_NetShout.reset();
}

void Chatting::AddToList(const std::string& line) {
    if (m_Text && !line.empty()) m_Text->Add(line);
}

void Chatting::LoginFriend(const std::string& name, bool isLogin) {
    AddToList(ChatLines::FriendLogin(Surface(), name, isLogin));
}

void Chatting::LoginFam(const std::string& name, bool isLogin) {
    AddToList(ChatLines::FamLogin(Surface(), name, isLogin));
}

void Chatting::Chat(const std::string& name, const std::string& chat, eHeadlineType headline, eTextColorType color) {
    Show(ChatLines::Shouted(Surface(), name, chat, headline, color));
}

void Chatting::Chat(const std::string& name, const std::string& chat) {
    Show(ChatLines::Plain(Surface(), name, chat));
}

void Chatting::Chat(const std::string& name, const std::string& chat, ChatType type) {
    Show(ChatLines::Said(Surface(), name, chat, type));
}

void Chatting::Whisper(const std::string& receiver, const std::string& sender, const std::string& chat, ChatType) {
    Show(ChatLines::Whispered(Surface(), receiver, sender, chat));
}

void Chatting::SystemMessage(const std::string& text) {
    AddToList(ChatLines::System(Surface(), text));
}

void Chatting::ItemNotice(const std::string& text) {
    AddToList(text);
}

void Chatting::Open_Macro() {
    ChatWindows::ToggleMacros(*this);
}

void Chatting::Open_Shout() {
    ChatWindows::ShowShout(*this);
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
    Show(ChatLines::Notice(text));
}

void ShortChat::Show(const std::string& line) {
    if (line.empty() || UIManager::Inst()->State() == MenuState::FULLSCREEN_CHAT) return;
    m_MainLabel->SetText(ChatLines::TRUE_COLORS + line);
    m_darkGround->SetAlpha(ChatLines::NeedsDarkGround(line));
    m_MainPanel->SetAlpha(1);
    m_ElapseTime = 0;
    m_IsChatting = true;
}

void ShortChat::OnFrame() {
    constexpr float SHOWN_SECONDS = 3;
    if (!m_IsChatting) return;
    m_ElapseTime += Time::Delta();
    if (m_ElapseTime >= SHOWN_SECONDS) OnClick();
}

void ShortChat::OnClick() {
    m_MainPanel->SetAlpha(0);
    m_IsChatting = false;
}
