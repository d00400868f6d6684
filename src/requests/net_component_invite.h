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
    void RecvInvite(Packet& packet);
    std::vector<std::string> ReadLobbyUserList(Packet& packet) const;

    std::unordered_set<uint32_t> skipUserList;  // staff, who are never shown
};

// Invites a player to the event by name.
class NetComponent_EventInvite : public EventComponent_SuccessOrFailure {
public:
    void InviteUser(std::string name) { m_UserName = std::move(name); }

private:
    void OnComponent() override;

    std::string m_UserName;
};
