#include "requests/rooms/net_component_ready.h"

#include "app/player_prefs_manager.h"
#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "requests/feedback.h"

static constexpr Exchange GET_READY{PacketType::CS_REQ_READY, PacketType::SC_NOTIFY_READY};
static constexpr Exchange START_GAME{PacketType::CS_REQ_GO, PacketType::SC_ANS_GO};

NetComponent_Ready::NetComponent_Ready() {
    m_PacketListner.AddPacketProc(PacketType::SC_NOTIFY_READY, this, &NetComponent_Ready::RecvReady);
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_GO, this, &NetComponent_Ready::RecvGo);
    m_PacketListner.AddPacketProc(PacketType::SC_NOTIFY_START, this, &NetComponent_Ready::RecvStart);
}

void NetComponent_Ready::Ready(bool isReady) {
    GET_READY.Request(uint8_t(isReady ? 1 : 2)).Send();
}

void NetComponent_Ready::Go() {
    if (std::exchange(m_isStart, true)) return;
    START_GAME.Request().Send();
    m_go = Expect().Spinner().OnFailure(this, &NetComponent_Ready::NotStarted);
}

void NetComponent_Ready::NotStarted() {
    m_isStart = false;
    EventHub::Go(false);
}

void NetComponent_Ready::RecvReady(Packet& packet) {
    uint32_t uid = packet.ReadAsUInt32();
    EventHub::Ready(uid, packet.ReadAsByte() == 1);
}

void NetComponent_Ready::RecvGo(Packet& packet) {
    m_go.Settle(true, 1);
    if (packet.ReadAsByte() == 1) return EventHub::Go(true);
    Feedback::Message(TextEnum::StartGame_Error_Condition);
    NotStarted();
}

void NetComponent_Ready::RecvStart(Packet& packet) {
    m_go.Settle(true, 1);
    PlayerPrefsManager::SetStartTime(packet.ReadAsString(60));
    PlayerPrefsManager::SetLuckyCoinCount(packet.ReadAsInt32());
    PlayerPrefsManager::SetDanceSeed(packet.ReadAsInt32());
    EventHub::GameStart();
}
