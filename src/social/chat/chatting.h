#pragma once
#include "platform/scene/component.h"
#include "social/chat/chat_lines.h"

class ChatTextList;
class Label;
class NetComponent_BroadcastShout;
class Panel;
class Widget;

// The chat bar of lobby and waiting room: all that is said, in a few rows.
class Chatting : public Component {
    COMPONENT(Chatting)
public:
    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;

    void LoginFriend(const std::string& name, bool isLogin);
    void LoginFam(const std::string& name, bool isLogin);
    void Chat(const std::string& name, const std::string& chat, eHeadlineType headline, eTextColorType color);
    void Chat(const std::string& name, const std::string& chat);
    void Chat(const std::string& name, const std::string& chat, ChatType type);
    void Whisper(const std::string& receiver, const std::string& sender, const std::string& chat, ChatType type);
    void SystemMessage(const std::string& text);
    void ItemNotice(const std::string& text);

    void Open_Macro();
    void Open_Shout();

protected:
    enum class Kind { Talk, Shout, News };
    virtual ChatSurface Surface() const { return ChatSurface::Bar; }
    virtual void Show(const std::string& line, Kind kind);  // empty for what this surface leaves out

private:
    Ref<ChatTextList> m_Text;
    std::shared_ptr<NetComponent_BroadcastShout> m_NetShout;
};

// In a song: the latest line alone, for a moment.
class ShortChat : public Chatting {
    COMPONENT(ShortChat)
public:
    void OnCreate() override;
    void OnFrame() override;
    void OnClick();

protected:
    ChatSurface Surface() const override { return ChatSurface::Strip; }
    void Show(const std::string& line, Kind kind) override;

private:
    void NoticeMessage(const std::string& text);

    Ref<Panel> m_MainPanel;
    Ref<Label> m_MainLabel;
    Ref<Widget> m_darkGround;
    float m_ElapseTime = 0;
    bool m_IsChatting = false;
};

// In the shop: the latest line alone. It blinks for who has left a room to come here.
class Chat_Shop : public Chatting {
    COMPONENT(Chat_Shop)
public:
    void OnCreate() override;
    void StopChatAni();

protected:
    ChatSurface Surface() const override { return ChatSurface::Shop; }
    void Show(const std::string& line, Kind kind) override;

private:
    Routine Blink();

    Ref<SceneObject> m_line;  // hidden until there is one
    Ref<Label> m_Label;
    Ref<Widget> m_darkGround;
    Ref<Widget> m_Sprite;  // what blinks
    Routine m_blinking;
};
