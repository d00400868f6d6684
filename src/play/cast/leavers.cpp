/*
 * Takes the news of leaving users from EventHub and either queues them or passes them to the
 * owner's callback. Open empties the queue and switches to direct removal. The master's role moves
 * on within the owner's own user list.
 */
#include "play/cast/leavers.h"

#include "avatar/model/user_info.h"
#include "events/event_hub.h"
#include "requests/rooms/net_component_notify_user_list.h"

Leavers::Leavers(const std::vector<std::shared_ptr<UserInfo>>& users, Callback<void(uint32_t)> remove)
    : m_users(users), m_remove(std::move(remove)), m_NotifyUser(MakeRequest<NetComponent_NotifyUserList>()) {
    EventHub::OnRemoveUser.Add(this, &Leavers::HandleOnRemoveUser);
}

Leavers::~Leavers() {
    EventHub::OnRemoveUser.Remove(this, &Leavers::HandleOnRemoveUser);
}

void Leavers::Open() {
    for (uint32_t uid : std::exchange(m_waiting, {})) m_remove(uid);
    m_isOpen = true;
}

void Leavers::HandleOnRemoveUser(uint32_t uid) {
    // Comes before the removal, so the callback already finds the new master.
    if (!m_isOpen || m_alwaysNamesMaster) PassOnMasterOf(uid);
    if (m_isOpen) return m_remove(uid);
    m_waiting.push_back(uid);
}

void Leavers::PassOnMasterOf(uint32_t uid) {
    auto leaver = std::ranges::find(m_users, uid, &UserInfo::m_UID);
    if (leaver == m_users.end()) return;
    (*leaver)->m_isConnected = false;
    // The leaver was marked as disconnected above even if not the master, so it can't inherit
    // later. If B leaves before the master A, C becomes the heir.
    if (!std::exchange((*leaver)->m_isMaster, false)) return;
    auto heir = std::ranges::find_if(m_users, &UserInfo::m_isConnected);
    if (heir == m_users.end()) return;
    (*heir)->m_isMaster = true;
    EventHub::NextMaster_Ingame((*heir)->m_UID);
}
