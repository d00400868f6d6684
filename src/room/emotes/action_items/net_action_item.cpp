/*
 * Gathers notices from its creation until Clear destroys its whole object.
 */
#include "room/emotes/action_items/net_action_item.h"

#include "events/event_hub.h"
#include "platform/scene/scene.h"

REFLECT(NetActionItem, Component)

void NetActionItem::OnCreate() {
    EventHub::OnActionItem.Add(this, &NetActionItem::Hear);
}

void NetActionItem::Hear(uint32_t uid, int notice) {
    // Three equal notices leave one entry, since the second removed the first.
    if (std::erase(list, DataActionItem{uid, notice}) == 0) list.push_back({uid, notice});
}

void NetActionItem::Clear() {
    Scene::Destroy(Object());
}
