#pragma once
#include <list>

#include "server/rooms/mode_rules.h"
#include "server/world/game_world.h"

namespace Local {

enum class Role : uint8_t { Player = 1, Spectator, Hidden };

// A point or a direction on a room's floor.
struct Spot {
    float x = 0, z = 0;
};
struct Whereabouts {
    Spot at, direction;  // a standing avatar looks along it, and a walking one goes against it
    int64_t since = 0;   // when it began to walk from there; 0 while it stands
};

struct Member {
    GameAccount& account;
    Role role = Role::Player;
    int slot = 0;      // among those of its role
    uint8_t team = 0;  // 1 to 3, or none
    bool isReady = false;
    bool isDownloading = false;
    bool isSeated = true;       // a spectator, on a premium room's seat
    uint8_t meetingGender = 0;  // 1 male, 2 female
    std::optional<Whereabouts> whereabouts;
    int listsAsked = 0;               // since it has come in, or back from a game
    bool hasArrived = false;          // its client has built the room, and would hear a start
    bool comesFromGame = false;       // until it has arrived again
    std::vector<uint8_t> lastRecord;  // as the others know it
    // A computer player hears here what a client would be sent, in the middle of whatever the room is doing.
    std::function<void(uint16_t type, BodyReader body)> ear;

    uint32_t Uid() const { return account.uid; }
    bool IsComputer() const { return ear != nullptr; }
};

struct RoomOptions {
    std::string name = "Come and dance!";
    bool isSecret = false;
    std::string password;
    uint32_t premium = 0;  // the item that brings the place
    uint32_t mode = Mode::BUBBLE;
    uint32_t stage = 1, song = 1;
    bool isRandomSong = false, isRandomStage = false;
    uint8_t songPool = 1, levelBand = 0, tempoBand = 0;
};

struct Prize {
    uint8_t kind = 0;  // of ThingKind
    uint32_t id = 0;
};

// A waiting room. Each operation tells the members and the lobbies what they must know; whether the one who asks for it
// may do so is the families' business.
class Room {
public:
    enum class State { Waiting, Starting, Playing };
    static constexpr int PLAYER_SLOTS = 6, SPECTATOR_SLOTS = 8, HIDDEN_SLOTS = 1;
    static constexpr uint8_t WALKS = 1, IS_PLACED = 2;  // kinds of moves
    static int SlotCount(Role role);                    // 0 for what is no role

    Room(GameWorld& world, uint32_t server, uint32_t number, RoomOptions options);

    GameWorld& world;
    const uint32_t server, number;
    const int64_t openedAt;  // in the date's ticks
    RoomOptions options;
    State state = State::Waiting;
    std::list<Member> members;  // in the order of their coming
    uint32_t masterUid = 0;
    std::set<std::pair<Role, int>> closedSlots;
    std::set<uint32_t> kicked;
    std::set<uint32_t> awaited;   // people whom its computer players have invited, or whose links have broken
    int64_t placeFreeSince = 0;   // when a player last made way, in the date's ticks
    std::optional<Prize> prize;   // of a punching room
    uint32_t pot = 0;             // in beat, which those have paid who guess its code
    bool isComputersOwn = false;  // it stays when the last person leaves
    bool isKeptOpen = false;      // it stays though nobody is in it

    // The game that is being played.
    uint32_t danceSeed = 0;
    std::shared_ptr<RoomGame> game;

    // ---- Questions
    const ModeRules& Rules() const;
    Member* Find(uint32_t uid);
    Member* InSlot(Role role, int slot);
    std::vector<Member*> Players();  // by slot
    int Count(Role role) const;
    std::array<int, 3> TeamSizes(const Member* without = nullptr) const;
    std::optional<int> FreeSlot(Role role);
    bool HasPlaceFor(GameAccount& newcomer, Role role);
    bool HasPeople() const;  // others than computer players
    bool IsMaster(const Member& member) const { return member.Uid() == masterUid; }
    bool MayStart() const;
    bool CanAllPay() const;  // the coins of a start

    // ---- Telling
    void Tell(const Member& member, uint16_t type, const BodyWriter& body = {}) const;
    void TellAll(uint16_t type, const BodyWriter& body = {}, const Member* except = nullptr) const;
    void TellOptions();
    void TellMembers(Member& asker);
    void TellLevels() const;
    void TellWhereabouts(const Member& asker) const;  // of all who have said where they stand
    void TellAbout(Member& member);                   // after a change of its look or its badges
    void TellPot(const Member& member) const;

    // ---- Members. They come and go by Rooms::Enter and Rooms::Leave.
    void SetRole(Member& member, Role role);  // which has a free slot
    void SetReady(Member& member, bool isReady);
    void SetTeam(Member& member, uint8_t team);
    void SetDownloading(Member& member, bool isDownloading);

    // ---- What members do together (room_talk.cpp)
    void Say(const Member& member, const std::string& text) const;
    void Move(Member& member, Whereabouts whereabouts, uint8_t kind = WALKS);
    void Emote(const Member& member, uint32_t emote, uint32_t targetUid = 0) const;
    void Propose(const Member& member, uint32_t emote, uint32_t toUid);
    void AnswerProposal(const Member& member, uint32_t emote, uint32_t proposerUid, bool isYes);
    void OfferRide(const Member& member, uint32_t toUid);
    void AnswerRide(const Member& member, uint32_t riderUid, bool isYes);

    // ---- What the master does
    void SetOptions(RoomOptions wanted);
    void FillPot(uint32_t beat);
    void SetClosed(Role role, int slot, bool isClosed);
    void Kick(Member& member);
    void HandOver(Member& member);

    // ---- Games. One begins when every client has built the room and has the song.
    void Start(double patience = 30);  // with those who haven't arrived, in seconds
    void EndGame();                    // all wait again, and nobody is ready

private:
    friend class Rooms;
    void TellUid(uint32_t uid, uint16_t type, const BodyWriter& body);
    void EndEvent();
    Member& Admit(Member newcomer);
    void Dismiss(Member& member);
    void ChooseNewMaster();
    void BeginWhenAllAreThere(double patience);
    void Begin();
    void Announce();

    std::shared_ptr<void> m_life = std::make_shared<bool>();
};

}  // namespace Local
