#pragma once
#include "net/request/event_component.h"

// Invites players into the room, hears invitations, and asks who is in the lobby. The connection manager has the only
// one.
class NetComponent_Invite : public EventComponent {
public:
    using UserList = Callback<void(const std::vector<std::string>& names)>;

    NetComponent_Invite();
    void ReqInvite(const std::string& userName, uint32_t serverId, int roomNumber, const std::string& roomPassword,
                   const std::string& message);
    void ReqLobbyUserList(UserList callback);

private:
    void OnDispose() override;
    void RecvInvite(Packet& packet);
    void RecvLobbyUserList(Packet& packet);

    std::unordered_set<uint32_t> skipUserList;  // staff, who are never shown
    UserList callback;
};

// Invites a player to the event by name.
class NetComponent_EventInvite : public EventComponent_SuccessOrFailure {
public:
    NetComponent_EventInvite();
    void InviteUser(std::string name) { m_UserName = std::move(name); }

private:
    void OnComponent() override;
    void RecvResult(Packet& packet);

    std::string m_UserName;
};
