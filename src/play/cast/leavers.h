#pragma once
#include "platform/scene/callback.h"

class NetComponent_NotifyUserList;
struct UserInfo;

// Hears who leaves the room during a game. While the game is being built they only wait in line, and the master's
// duties pass on to the first who is still there. In games that need a master it goes on like that to their end.
class Leavers : public Lifetime {
public:
    Leavers(const std::vector<std::shared_ptr<UserInfo>>& users, Callback<void(uint32_t uid)> remove);
    ~Leavers() override;

    void Open();  // removes those who wait, and from now on everybody at once
    void AlwaysNameMaster() { m_alwaysNamesMaster = true; }  // or only until then

private:
    void HandleOnRemoveUser(uint32_t uid);
    void PassOnMasterOf(uint32_t uid);

    const std::vector<std::shared_ptr<UserInfo>>& m_users;  // its owner's
    Callback<void(uint32_t)> m_remove;
    std::shared_ptr<NetComponent_NotifyUserList> m_NotifyUser;
    std::vector<uint32_t> m_waiting;
    bool m_isOpen = false;
    bool m_alwaysNamesMaster = false;
};
