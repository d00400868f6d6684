#pragma once
#include "platform/scene/component.h"
#include "social/chat_types.h"

class FullChatWindow;
class NetComponent_BroadcastShout;
class NetComponent_Chatting;
class NetComponent_Chatting_Fam;
class NetComponent_Whisper;

// Every line that the player says goes through here, and what was said is kept here for surfaces that come later.
class ChattingManager : public Component {
    COMPONENT(ChattingManager)
public:
    static constexpr size_t CHANNELS = 4;  // General, Fam, Couple and Whisper
    static constexpr size_t HISTORY_LINES = 100;

    static Ref<ChattingManager> Inst() { return m_Inst; }
    void OnCreate() override;
    void OnDestroy() override;

    void InputChatting(const std::string& str);  // on the channel that the full window has chosen
    void InputChatting(const std::string& str, ChatType type, const std::string& target);

    const std::vector<std::string>* GetHistory(ChatType type) const;  // oldest first; none for what is no channel
    void SaveStr(const std::string& line, ChatType type);
    void ResetHistory();

    void SetFullChatWindow(Ref<FullChatWindow> window) { m_fullChatWindow = window; }
    void Chat(const std::string& name, const std::string& chat, eHeadlineType headline, eTextColorType color);

private:
    bool CountRepeat(const std::string& str);
    void SayToCouple(const std::string& str);
    void HearOwn(const std::string& name, const std::string& chat, ChatType type);
    Routine AwaitOwn(std::string line, ChatType channel);

    static inline Ref<ChattingManager> m_Inst;
    std::shared_ptr<NetComponent_Chatting> m_NetChat;
    std::shared_ptr<NetComponent_Chatting_Fam> m_NetChat_Fam;
    std::shared_ptr<NetComponent_BroadcastShout> m_NetShout;
    std::shared_ptr<NetComponent_Whisper> m_NetWhisper;
    std::string SendMsg;                   // the last line, without its spaces
    int Count = 0;                         // how often it has been repeated
    int m_said = 0;                        // lines to the room and to the fam
    std::map<int, std::string> m_unheard;  // those of them that haven't come back yet
    std::array<std::vector<std::string>, CHANNELS> m_histories;
    Ref<FullChatWindow> m_fullChatWindow;
};
