/*
 * Hands each leaving user to m_remove, but until Open is called only collects them in m_waiting.
 */
#include "play/stage/dancers/leavers.h"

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
    if (m_isOpen) return m_remove(uid);
    m_waiting.push_back(uid);
    for (const std::shared_ptr<UserInfo>& user : m_users) {
        if (user->m_UID != uid) continue;
        // The user stays in the list for now. The mark has to be set before PassOnMaster, or the
        // leaver could be chosen as heir.
        user->m_isConnected = false;
        if (std::exchange(user->m_isMaster, false)) PassOnMaster();
    }
}

void Leavers::PassOnMaster() {
    // The first in the list who is still connected. If there is none, nobody becomes master and no
    // event is sent.
    auto heir = std::ranges::find_if(m_users, &UserInfo::m_isConnected);
    if (heir == m_users.end()) return;
    (*heir)->m_isMaster = true;
    EventHub::NextMaster_Ingame((*heir)->m_UID);
}
