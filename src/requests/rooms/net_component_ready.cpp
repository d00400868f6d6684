/*
 * Carries the players' ready flags and the start of a game. Go sends the request and holds m_go;
 * RecvGo then either lengthens the wait or calls the start off, and RecvStart ends the wait and
 * raises GameStart. m_isStart blocks a further Go until NotStarted clears it.
 */
#include "requests/rooms/net_component_ready.h"

#include "app/player_prefs_manager.h"
#include "avatar/model/player_info.h"
#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "requests/feedback.h"

static constexpr Exchange GET_READY{PacketType::CS_REQ_READY, PacketType::SC_NOTIFY_READY, Exchange::NO_KIND,
                                    Exchange::Results::None};
static constexpr Exchange START_GAME{PacketType::CS_REQ_GO, PacketType::SC_ANS_GO};

NetComponent_Ready::NetComponent_Ready() {
    m_PacketListner.AddPacketProc(PacketType::SC_NOTIFY_READY, this, &NetComponent_Ready::RecvReady);
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_GO, this, &NetComponent_Ready::RecvGo);
    m_PacketListner.AddPacketProc(PacketType::SC_NOTIFY_START, this, &NetComponent_Ready::RecvStart);
}

Reply NetComponent_Ready::Ready(bool isReady) {
    // The same notice comes for other players too. Those are passed over, so the reply waits for
    // the player's own uid.
    auto isOthers = [](int, Packet& rest) { return rest.ReadAsUInt32() != PlayerInfo::Inst()->m_UID; };
    return Ask(GET_READY, uint8_t(isReady ? 1 : 2)).Ignoring({this, isOthers});
}

void NetComponent_Ready::Go() {
    if (std::exchange(m_isStart, true)) return;
    START_GAME.Request().Send();
    m_go = Expect().Costs().OnFailure(this, &NetComponent_Ready::NotStarted);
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
    constexpr double LONGEST_WAIT_FOR_OTHERS = 45;  // some may still be coming back from the last game
    if (packet.ReadAsByte() == 1) {
        m_go.Limit(LONGEST_WAIT_FOR_OTHERS);
        return EventHub::Go(true);
    }
    // Settled as a success although the start was refused, so that OnFailure doesn't run
    // NotStarted besides the call below.
    m_go.Settle(true, 1);
    Feedback::Message(TextEnum::StartGame_Error_Condition);
    NotStarted();
}

void NetComponent_Ready::RecvStart(Packet& packet) {
    m_go.Settle(true, 1);
    // The start time, coin count and seed are stored before GameStart, so its listeners can
    // already read them.
    PlayerPrefsManager::SetStartTime(packet.ReadAsString(60));
    PlayerPrefsManager::SetLuckyCoinCount(packet.ReadAsInt32());
    PlayerPrefsManager::SetDanceSeed(packet.ReadAsInt32());
    EventHub::GameStart();
}
