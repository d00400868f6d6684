#pragma once
#include "data/tables/ordered_map.h"
#include "net/request/event_component.h"

class MatchingScreen;
enum class TextEnum : int;
struct GameRoomOption;
struct MusicInfo;
struct ServerInfo;
struct UserInfo;

// The queue of the ranking match. The server pairs two players and names a master, who creates a secret room and
// invites the other. The lobby's scene stays all the while. Helper::g_LadderUserInfoList holds the two while a match
// lives.
class NetComponent_Ladder : public EventComponent_SuccessOrFailure {
public:
    enum Type {
        REGISTER = 1,  // plain success, or failure with the result
        MATCHED = 2,   // only the server's
        INVITE = 3,
        CANCEL = 5,  // plain failure, whatever the answer
        HOURS = 8,   // success with the day's styles, or failure with a text
    };
    using Users = OrderedMap<uint32_t, std::shared_ptr<UserInfo>>;

    NetComponent_Ladder();
    void SetLadderInfoType(Type type);  // and sends it
    void SetRankingMatchPopup(Ref<MatchingScreen> popup);

    // ---- What the popup hears of the matching room
    void AddUser(const std::shared_ptr<UserInfo>& info);
    void RemoveUser(uint32_t uid);
    void Ready(uint32_t uid, bool isReady);
    bool AllUserReadied() const;
    const Users& GetUserInfoList() const { return m_userInfoList; }

    // ---- The end of a match that doesn't come about
    void DisconnectMatching();  // out of its room first
    void BreakMatching(TextEnum errorText);

protected:
    void OnComponent() override;
    void OnDispose() override;

private:
    void RecvHours(Packet& packet);
    void SendInvitation();
    void RecvCancel(int result);
    void RecvLadder(Packet& packet);

    void RecvNews(int type, Packet& packet);
    void RecvMatch(Packet& packet);
    bool TakeSong(int id);
    void ReadPlayers(Packet& packet);
    void GiveUpMatch();
    void CreateMatchingRoom();
    void ResultCreateRoom(bool isSuccess);
    void ChangedRoomOption(const std::shared_ptr<GameRoomOption>& option);

    void RecvInvitation(Packet& packet);
    void ChangeServer(std::shared_ptr<ServerInfo> server);
    void SuccessConnect();
    void EnterMatchingRoom(bool isIn);

    Type m_type = HOURS;
    bool m_registed = false;
    Ref<MatchingScreen> m_rankingMatchPopup;
    std::vector<std::pair<int, Packet>> m_earlyNews;  // of a match, from before the popup

    uint32_t m_masterUID = 0;
    int m_musicNumber = 0;
    std::shared_ptr<MusicInfo> m_musicInfo;
    OrderedMap<uint32_t, bool> m_guestsReady;  // all but the master, in the server's order
    Users m_userInfoList;                      // those who have been seen in the room

    int m_roomNumber = 0;  // of the invitation
    std::string m_password;
};
