#include "play/net/net_component_ingame_end.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "events/event_hub.h"

// Those who are out of a survival quiz watch on as spectators, and it goes on without a break for shouts.
static bool IsSurvivalQuiz() {
    return SceneManager::NowScene() == SCENE::QUIZ_SURVIVAL;
}

NetComponent_IngameEnd::NetComponent_IngameEnd() {
    m_PacketListner.AddPacketProc(PacketType::SC_NOTIFY_STOP, this, &NetComponent_IngameEnd::RecvStop);
    m_PacketListner.AddPacketProc(PacketType::SC_NOTIFY_QUIT, this, &NetComponent_IngameEnd::RecvQuit);
}

void NetComponent_IngameEnd::Stop() {
    if (Ref<SceneManager> scenes = SceneManager::Inst()) scenes->IsEndIngame = true;
    if (!PlayerInfo::Inst()->IsObserver() || IsSurvivalQuiz()) Packet(PacketType::CS_REQ_STOP, true).Send();
}

void NetComponent_IngameEnd::RecvStop(Packet& packet) {
    EventHub::RecvStop(packet.ReadAsUInt32());
}

void NetComponent_IngameEnd::RecvQuit(Packet&) {
    UIManager::IngamePlaying = false;
    EventHub::RecvIngameQuit();
    if (!IsSurvivalQuiz()) EventHub::ShowShoutPopup();
    Next();
}
