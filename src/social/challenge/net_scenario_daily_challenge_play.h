#pragma once
#include "requests/rooms/room_journey.h"

class NetComponent_GameRoomOptionChange;
class NetComponent_NotifyUserList;
class NetComponent_Ready;
struct DailyChallengeInfo;
struct GameRoomOption;
struct UserInfo;

// Plays a stage of the daily challenge: in a secret room of the player's own, against the DJ's record. What fails on
// the way ends in a message and the lobby.
class NetScenario_DailyChallenge_Play : public RoomJourney {
    COMPONENT(NetScenario_DailyChallenge_Play)
public:
    void OnCreate() override;

    Routine PlayChallenge(std::shared_ptr<DailyChallengeInfo> info);
    Routine PlayChallenge_Continue(std::shared_ptr<DailyChallengeInfo> info);  // in the room where the player is

    static void GoToLobby();  // from the challenge's room, and whatever scene is there

private:
    Routine OpenRoom(GAMEMODE mode);
    Routine Play(std::shared_ptr<DailyChallengeInfo> info);
    Routine ChooseSong(std::shared_ptr<DailyChallengeInfo> info);
    Routine Start();
    void Launch(const DailyChallengeInfo& info);
    void GiveUp(TextEnum why);

    void ChangeGameRoomOption(const std::shared_ptr<GameRoomOption>& option) { m_told = option; }
    void AddUser(const std::shared_ptr<UserInfo>& user);
    void Ready(uint32_t uid, bool isReady);
    void Go(bool isSuccess);
    void GameStart() { m_isStarting = true; }

    Request<NetComponent_GameRoomOptionChange> m_Option;
    Request<NetComponent_NotifyUserList> m_User;
    Request<NetComponent_Ready> m_Ready;
    std::shared_ptr<GameRoomOption> m_told;  // the server's last word on the room
    std::shared_ptr<UserInfo> m_player;      // as the room knows them
    int m_refusals = 0;
    bool m_isStarting = false;
};
