#pragma once
#include "net/request/event_component.h"

enum class ENTER_TYPE : int;
struct UserInfo;

// Hears who is in the room, each with a look that this client can show. Who leaves is told by EventHub::RemoveUser.
class NetComponent_NotifyUserList : public EventComponent_OneWay {
public:
    NetComponent_NotifyUserList();

    void Reload();                     // asks for everybody again
    Reply AlterRoom(ENTER_TYPE type);  // the player's own role; it fails at once for what is none
    bool m_AlterLoading() const { return m_alter.IsWaiting(); }

    Event<void(const std::shared_ptr<UserInfo>& user)> OnAddUser;
    Event<void(uint32_t uid, ENTER_TYPE type)> OnAlterRoom;

private:
    void RecvUser(Packet& packet);
    void RecvLeave(Packet& packet);
    void RecvAlter(Packet& packet);
    void NoteMaster(uint32_t uid);

    uint32_t masterUID = 0;
    Reply m_alter;
};
