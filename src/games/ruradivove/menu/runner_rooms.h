#pragma once
#include "requests/rooms/room_journey.h"

class NetComponent_CreateRoom;
class NetComponent_GameRoomOptionChange;
class NetComponent_NotifyRoomList;
class NetComponent_NotifyUserList;
class NetComponent_Ready;
class NetComponent_ReqRoomList;
struct GameRoomOption;
struct RoomInfo;
struct UserInfo;

// The rooms that the beat runner is played in. Their players see the menu in their place.
// A step that fails tells the player, and ends the routine that waits for it.
class RunnerRooms : public RoomJourney {
    COMPONENT(RunnerRooms)
public:
    void OnCreate() override;
    void OnDestroy() override;

    // ---- Alone
    Routine UseHiddenRoom(GAMEMODE mode);          // the one of the last game, if there is one
    void GiveUpRoom() { m_isHiddenRoom = false; }  // the next game gets a new one

    // ---- Against another player
    Routine LookForDuels();  // what other players have open, for a moment
    Routine LeaveForDuel();
    bool IsInDuel() const { return m_isForDuel && IsInRoom(); }
    const RoomInfo* WaitingDuel() const;
    Awaitable<bool> JoinDuel();  // the first of them
    Routine OpenDuel();          // a new one
    Routine AskForSong();        // that the room's master has chosen
    int SongOfRoom() const;
    bool IsOpponentReady() const { return !m_readyUserList.empty(); }
    void GetReady();

    // ---- The game
    Routine SetOptions(GAMEMODE mode, int song);
    Routine Start();       // as the room's master
    Routine AwaitStart();  // also of one that the other player starts

    Routine GoBack();  // to the lobby, its talk and its list

    // What the server says of rooms and players.
    void OnAddRoom(const std::shared_ptr<RoomInfo>& room);
    void OnDeleteRoom(int id, uint32_t serverNumber);
    void OnAddUser(const std::shared_ptr<UserInfo>& user);
    void OnRemoveUser(uint32_t uid);
    void OnReady(uint32_t uid, bool isReady);
    void OnGo(bool success);
    void OnStartGame() { m_onStartGame = true; }
    void OnGameRoomOption(const std::shared_ptr<GameRoomOption>& option) { m_option = option; }

private:
    Routine Subscribe(bool isSubscribed);
    Routine CreateRoom(GAMEMODE mode, std::string password);
    bool IsInRoom() const;
    Routine LeavePlace();

    Request<NetComponent_ReqRoomList> m_netReqRoom;
    Request<NetComponent_NotifyRoomList> m_netNotifyRoom;
    Request<NetComponent_CreateRoom> m_netCreateRoom;
    Request<NetComponent_GameRoomOptionChange> m_netRoomOption;
    Request<NetComponent_NotifyUserList> m_netUserList;
    Request<NetComponent_Ready> m_netReady;

    std::vector<std::shared_ptr<RoomInfo>> m_roomInfo;  // the duels that are listed
    std::set<uint32_t> m_readyUserList;                 // of the others in the room
    std::shared_ptr<GameRoomOption> m_option;           // as the server last told it
    bool m_isHiddenRoom = false;                        // the player's room is one for games alone,
    bool m_isForDuel = false;                           // or one for two
    bool m_onStartGame = false, m_isRefused = false;
    bool m_hasOpponentLeft = false;
};
