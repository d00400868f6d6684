/*
 * Keeps the latest news of the quiz event in one shared record and raises an event at each update.
 * OfPlayer makes the component on first use and stores it with the player; until then nothing
 * listens, and Latest has nothing to give.
 */
#include "requests/net_component_recv_quiz_event_info.h"

#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "requests/quiz_event_info.h"

NetComponent_RecvQuizEventInfo::NetComponent_RecvQuizEventInfo() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_EVENT, this, &NetComponent_RecvQuizEventInfo::RecvNews);
}

Ref<NetComponent_RecvQuizEventInfo> NetComponent_RecvQuizEventInfo::OfPlayer() {
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    if (!player) return nullptr;
    if (!player->m_EventInfo) player->m_EventInfo = MakeRequest<NetComponent_RecvQuizEventInfo>();
    return player->m_EventInfo.get();
}

std::shared_ptr<QuizEventInfo> NetComponent_RecvQuizEventInfo::Latest() {
    Ref<NetComponent_RecvQuizEventInfo> own = OfPlayer();
    return own ? own->m_info : nullptr;
}

void NetComponent_RecvQuizEventInfo::RecvNews(Packet& packet) {
    constexpr uint8_t NEWS = 3;
    if (packet.ReadAsByte() != NEWS) return;
    // Made once and then overwritten in place, so whoever holds the pointer sees later news too.
    if (!m_info) m_info = std::make_shared<QuizEventInfo>();
    m_info->State = EventRoomState(packet.ReadAsByte());
    // Read even under maintenance, to reach the fields after it. Its text is then ignored and a
    // fixed date in the past is converted instead.
    std::string time = packet.ReadAsString(60);
    bool isKnown = m_info->State != EventRoomState::Maintenance;
    m_info->EventTime = TimeManager::ConvertDateTime(isKnown ? time : "1985/07/14-11:59:00.000");
    m_info->NowUser = packet.ReadAsUInt32();
    m_info->RewardType = eItemType(packet.ReadAsUInt32());
    m_info->TotalReward = packet.ReadAsUInt32();
    m_info->Prize = packet.ReadAsUInt32();
    EventHub::QuizEventInfo(m_info);
}
