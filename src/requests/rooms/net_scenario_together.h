#pragma once
#include "requests/rooms/room_journey.h"

class NetComponent_Together;

// Follows a player or an invitation from wherever the player is. It is added to a new object that belongs to no scene,
// and destroys that object at its end:
//   Scene::Create("Together").Add<NetScenario_Together>().FindUser(name);
class NetScenario_Together : public RoomJourney {
    COMPONENT(NetScenario_Together)
public:
    using Arrival = Callback<void(bool isInRoom)>;

    void OnCreate() override;
    static bool MayLeaveToFollow();  // not from rooms whose players are matched
    void FindUser(const std::string& nickname) { Follow(nickname); }
    void GotoMine(uint32_t serverUID, int roomNumber, const std::string& password, Arrival callback = {});
    void End();

    bool GotoLobby = false;  // the move is under way

private:
    Routine Follow(std::string nickname);
    bool MayGoTo(uint32_t serverUID) const;
    Routine Goto();
    Routine Arrive();
    static void GoToLobbyAndSay(std::optional<TextEnum> message);
    Routine InputPassword();

    Request<NetComponent_Together> m_Together;
    uint32_t ServerUID = 0;
    int RoomNum = 0;
    bool m_isFromGame = false;
    std::string Password;
    Arrival callbackResult;
};
