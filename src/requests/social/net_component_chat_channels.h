#pragma once
#include "net/request/event_component.h"
#include "social/chat_types.h"

constexpr int LONGEST_CHANNEL_LINE = 101;  // of a fam, a couple, or a shout

// The talk of the player's fam. Every line comes as EventHub::Chat.
class NetComponent_Chatting_Fam : public EventComponent_OneWay {
public:
    NetComponent_Chatting_Fam();
    void InputChat(const std::string& text);

private:
    void RecvChat(Packet& packet);
};

// Lines for one player. They come as EventHub::Whisper, the player's own too.
class NetComponent_Whisper : public EventComponent_OneWay {
public:
    NetComponent_Whisper();
    void SendWhisper(const std::string& message, const std::string& target);

private:
    void RecvWhisper(Packet& packet);
};

struct ShoutInfo {
    eHeadlineType Headline{};
    eTextColorType TextColor{};
    std::string UserName;
    std::string Text;
};

class NetComponent_Shout : public EventComponent {
public:
    static constexpr int SERVER = 1, CHANNEL = 2;
    Reply Shout(int shoutType, eHeadlineType headline, eTextColorType textColor,
                const std::string& chat);  // spends one
};

// Hears everybody's shouts.
class NetComponent_BroadcastShout : public EventComponent {
public:
    NetComponent_BroadcastShout();

    Callback<void(const ShoutInfo&)> OnAddShoutInfo;  // for the banner: those to the whole server, outside games
    Callback<void(const std::string& name, const std::string& chat, eHeadlineType, eTextColorType)> OnChat;

private:
    void RecvShout(Packet& packet);
};
