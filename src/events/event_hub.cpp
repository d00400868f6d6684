#include "events/event_hub.h"

#include "avatar/model/player_info.h"

REFLECT(EventHub, Component)

constinit Ref<EventHub> EventHub::s_instance;

#define EVENT(Name, ...) EVENT_AS(On##Name, Name)
#define EVENT_AS(OnName, Name, ...) constinit decltype(EventHub::OnName) EventHub::OnName;
#define EVENT_WITH_RULE(Name, ...) EVENT_AS(On##Name, Name)
#include "events/event_list.inc"
#undef EVENT
#undef EVENT_AS
#undef EVENT_WITH_RULE

void EventHub::OnCreate() {
    s_instance = this;
#define EVENT(Name, ...) On##Name.Clear();
#define EVENT_AS(OnName, Name, ...) OnName.Clear();
#define EVENT_WITH_RULE(Name, ...) On##Name.Clear();
#include "events/event_list.inc"
#undef EVENT
#undef EVENT_AS
#undef EVENT_WITH_RULE
}

// In a game the player decides whether chat lines are shown.
static bool IsChatShown() {
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    return !player || player->IsIngameChatting();
}

void EventHub::SystemMessage(String msg) {
    if (IsChatShown()) OnSystemMessage(msg);
}

void EventHub::Chat(String name, String chat, ChatType type) {
    if (IsChatShown()) OnChat(name, chat, type);
}

void EventHub::ChangeCameraWithRenderQueue(SceneObject* camera, int renderQueue) {
    // Whoever only follows the camera hears of this change alone when somebody sorts what it draws.
    if (OnChangeCameraWithRenderQueue.IsEmpty()) return;
    ChangeCamera(camera);
    OnChangeCameraWithRenderQueue(camera, renderQueue);
}
