/*
 * Checks and sends the player's lines by channel, and keeps the last lines of each channel for
 * surfaces to load. A line to the room or the fam is also remembered until the server's echo comes
 * back through HearOwn. If none comes, AwaitOwn gives the text back to the full window. Shouts
 * from the server are passed on to EventHub.
 */
#include "social/chat/chatting_manager.h"

#include "app/app_records.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/touch_ctrl.h"
#include "core/texts/text_enum.h"
#include "core/time/time_manager.h"
#include "core/waiting/waits.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "net/link/network_manager.h"
#include "platform/device/text.h"
#include "requests/feedback.h"
#include "requests/rooms/net_component_chatting.h"
#include "requests/social/net_component_chat_channels.h"
#include "room/emotes/emotion_manager.h"
#include "social/chat/full_chat_window.h"
#include "social/couple/couple_manager.h"
#include "social/couple/net_component_req_couple.h"

REFLECT(ChattingManager, Component)

void ChattingManager::OnCreate() {
    m_Inst = this;
    m_NetChat = MakeRequest<NetComponent_Chatting>();
    m_NetChat_Fam = MakeRequest<NetComponent_Chatting_Fam>();
    m_NetShout = MakeRequest<NetComponent_BroadcastShout>();
    m_NetWhisper = MakeRequest<NetComponent_Whisper>();
    // Listeners of EventHub::OnShoutChat thus need no request of their own.
    m_NetShout->OnChat = {this, &ChattingManager::Chat};
    EventHub::OnChat.Add(this, &ChattingManager::HearOwn);
}

void ChattingManager::OnDestroy() {
    m_NetChat.reset();
    m_NetChat_Fam.reset();
    m_NetShout.reset();
    m_NetWhisper.reset();
}

void ChattingManager::Chat(const std::string& name, const std::string& chat, eHeadlineType headline,
                           eTextColorType color) {
    EventHub::ShoutChat(name, chat, headline, color);
}

// ---- Sending

// During an event, certain words change the look of who says them in a waiting room.
static void TransformByWords(const std::string& line) {
    const PlayerInfo& player = *PlayerInfo::Inst();
    bool mayTransform = SceneManager::NowScene() == SCENE::WAITINGROOM && player.m_EnterType == ENTER_TYPE::PLAYER &&
                        TouchCtrl::EnableUI();
    const auto& byFigure = BinaryDataReader::dicEventEquipData;
    if (!mayTransform || !byFigure.contains(player.m_Figure)) return;
    // A word counts inside a longer one too: "cat" is found in "concatenate". Case matters.
    auto isSaid = [&line](const std::string& word) { return line.find(word) != line.npos; };
    for (const auto& [uid, event] : byFigure.at(player.m_Figure)) {
        if (!std::ranges::any_of(event->trigger, isSaid)) continue;
        if (!TimeManager::OnTime(event->startTime, event->endTime)) continue;
        EmotionManager::Inst()->SendDualRide_Unload(0);
        // The first event with a matching word and a fitting time wins, so one line asks for one
        // change at most.
        return NetworkManager::Inst()->ReqPolymorph(event->uid);
    }
}

void ChattingManager::InputChatting(const std::string& str) {
    // Needs the full window to be registered, since channel and target are read from it.
    InputChatting(str, m_fullChatWindow->GetCurrentChatType(), m_fullChatWindow->GetTargetUserName());
}

void ChattingManager::InputChatting(const std::string& str, ChatType type, const std::string& target) {
    const PlayerInfo& player = *PlayerInfo::Inst();
    if (!player.IsIngameChatting()) return Feedback::Message(TextEnum::BlockIngameChatting);
    // Counted before the channel is looked at, so the same line sent on another channel is a
    // repeat too. A line refused by the check above isn't counted.
    if (!CountRepeat(str)) return Feedback::Message(TextEnum::Chat_Error_SameStr);
    switch (type) {
        case ChatType::General:
            TransformByWords(str);
            // Only a line that the request has accepted is waited for.
            if (m_NetChat->InputChat(str)) AwaitOwn(str, type);
            return;
        case ChatType::Fam:
            if (!player.m_IsFam) return Feedback::Message(TextEnum::Chat_Error_FamMessage1);
            m_NetChat_Fam->InputChat(str);
            AwaitOwn(str, type);
            return;
        case ChatType::Couple:
            return SayToCouple(str);
        case ChatType::Whisper:
            if (target.empty()) return Feedback::Message(TextEnum::Friend_ADD_Error_NameEmpty);
            return m_NetWhisper->SendWhisper(str, target);
        default:
            return;
    }
}

// Everybody's lines come from the server, the player's own too. One that gets lost needn't be written again.
Routine ChattingManager::AwaitOwn(std::string line, ChatType channel) {
    constexpr double PATIENCE = 15;
    // The numbers grow, so the map keeps the order of sending, and two equal lines have an entry
    // each.
    int number = ++m_said;
    m_unheard[number] = line;
    co_await NextFrame();  // the field is emptied first
    // Ends when the line is heard, when the connection drops, or when the time is up.
    co_await Within(PATIENCE,
                    [=, this] { return !m_unheard.contains(number) || !NetworkManager::Inst()->IsConnected(); });
    // Nothing to erase means that HearOwn was here first. Otherwise the entry goes now and the
    // line counts as lost.
    if (!m_unheard.erase(number)) co_return;
    // Sent again before that, it would only get lost once more.
    co_await Until([] { return NetworkManager::Inst()->m_isConnectGameServer; });
    if (m_fullChatWindow) m_fullChatWindow->GiveBack(line, channel);
}

// They come in order. With one that the server has changed, all count as heard.
void ChattingManager::HearOwn(const std::string& name, const std::string& chat, ChatType) {
    if (name != PlayerInfo::Inst()->m_Nickname) return;
    auto line = std::ranges::find(m_unheard, chat, [](const auto& unheard) { return unheard.second; });
    // With "a", "b" and "c" waiting, hearing "b" removes "a" and "b" and leaves "c". A text that
    // isn't found clears all three.
    m_unheard.erase(m_unheard.begin(), line == m_unheard.end() ? line : std::next(line));
}

// False for a line that has been repeated too often.
bool ChattingManager::CountRepeat(const std::string& str) {
    constexpr int MOST_REPEATS = 2;
    std::string key = Text::Replace(str, " ", "");
    // Spaces don't make a line new: after "hi", "h i" and "hi" the count is 2, and a fourth is
    // refused. It stays refused until a different line resets the count.
    if (key == SendMsg && Count == MOST_REPEATS) return false;
    Count = key == SendMsg ? Count + 1 : 0;
    SendMsg = key;
    return true;
}

void ChattingManager::SayToCouple(const std::string& str) {
    Ref<CoupleManager> couples = CoupleManager::Inst();
    uint32_t coupleUID = couples->GetOwnCoupleUID();
    // A UID of 0 means that the player has no couple.
    if (coupleUID == 0) return Feedback::Message(TextEnum::Chat_Error_CoupleMessage1);
    // The line is both written to the love talk and sent as chat.
    couples->Net->WriteLoveTalk(coupleUID, str);
    couples->Net->SendCoupleChat(str);
}

// ---- Histories

const std::vector<std::string>* ChattingManager::GetHistory(ChatType type) const {
    // The type serves as the index, so the channels must be the first values of ChatType. Others
    // get null, which callers must expect.
    return size_t(type) < CHANNELS ? &m_histories[size_t(type)] : nullptr;
}

void ChattingManager::SaveStr(const std::string& line, ChatType type) {
    if (size_t(type) >= CHANNELS) return;
    std::vector<std::string>& history = m_histories[size_t(type)];
    // At the limit the oldest line makes room for the new one.
    if (history.size() >= HISTORY_LINES) history.erase(history.begin());
    history.push_back(line);
}

void ChattingManager::ResetHistory() {
    m_histories = {};
}
