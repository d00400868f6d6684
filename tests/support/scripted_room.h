#pragma once
#include "support/lobby_world.h"

class UserInfo_Room;
class Waitingroom_State;

// The player in a waiting room whose server does only what the test says: it lists `members` and `option` when asked,
// and passes on what the client sends. So a test can send anything, in any order. Walks use the real rooms instead.
//
//     ScriptedRoom room;
//     room.Add({.uid = 2, .name = "Milo", .slot = 1, .isReady = true});
//     room.Enter();
//     room.Send(319, BodyWriter().U32(2).U8(2));
class ScriptedRoom : public LobbyWorld {
public:
    static constexpr uint8_t PLAYER = 1, SPECTATOR = 2;
    struct Member {
        uint32_t uid = 0;
        std::string name;
        uint32_t slot = 0;
        uint8_t role = PLAYER, team = 0;
        bool isMaster = false, isReady = false, isDownloading = false;
        uint32_t level = 1, fam = 0;
        int body = 1;  // as the numbers of clothes count them
        std::optional<int> tunic;
        std::vector<int> accessories;
    };
    struct Option {
        uint32_t mode = 2, stage = 1, song = 1, premium = 0;
        bool isRandomSong = false;
        std::string password;
        std::set<uint32_t> closedSlots;
    };

    ScriptedRoom();  // the player is master, alone, and still in the lobby
    void Enter();    // until the room is built and everybody is dressed
    void StartEntering();
    void Settle();  // until everybody is dressed

    Member& Self() { return members.front(); }
    Member& Add(Member member) { return members.emplace_back(std::move(member)); }
    Member& Find(uint32_t uid) { return *std::ranges::find(members, uid, &Member::uid); }

    // Each gives the client time to hear it.
    void Send(uint16_t type, const BodyWriter& body);
    void SendOption() { Send(338, OptionBody()); }
    void Announce(const Member& member) { Send(314, Record(member)); }
    void Leave(uint32_t uid);

    // The bodies of what the client has sent since servers.Game.Forget(), without the session key.
    std::vector<std::vector<uint8_t>> Heard(uint16_t type) const;
    static Waitingroom_State& State();
    static UserInfo_Room& Users();

    std::deque<Member> members;
    Option option;
    bool answersOption = true, refusesSlotCommands = false;

private:
    using Answer = std::function<void(ServerSession&, BodyReader&)>;
    void On(uint16_t type, Answer answer);
    void TakeOption(BodyReader& request);
    BodyWriter OptionBody() const;
    BodyWriter Record(const Member& member) const;
};
