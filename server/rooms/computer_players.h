#pragma once
#include "server/rooms/rooms.h"

namespace Local {

constexpr std::string_view COMPUTER_IDENTITY = "computer/";  // with which those of their accounts begin

// What a computer player does by itself. A test can also make it do anything through its Room.
struct Manners {
    bool getsReady = true;  // after it has joined the team that misses it most
    bool starts = true;     // as a master, when a person plays and all are ready
    bool accepts = true;    // emotes for several and rides; else it says no
    bool isLively = false;  // greets, strolls, answers emotes and talk, plays for spectators
};

// Members of rooms that have no client. They are accounts like any other, made when they are first needed.
class ComputerPlayers : public Family {
public:
    using Family::Family;

    // The room has a free slot for it. Gender 0 is whichever the room needs.
    Member& Add(Room& room, Manners manners = {}, Role role = Role::Player, uint8_t gender = 0);
    Room& OpenRoom(uint32_t server, RoomOptions options, int players, Manners manners = {});
    Manners& MannersOf(const Member& member) { return m_minds.at(member.Uid()).manners; }
    // Number so and so of those that everybody meets again and again.
    GameAccount& Regular(uint8_t gender, size_t index);
    GameAccount& IdleAccount(uint8_t gender, const Room* room = nullptr);  // of one who is nowhere, and may go there
    void Dress(GameAccount& account);
    // By the type of a message: what other families do in a client's place when a computer player hears it.
    std::map<uint16_t, std::function<void(uint32_t uid, BodyReader body)>> Ears;
    // One who may come follows a person's invitation after a moment.
    void Invite(GameAccount& guest, const GameAccount& host);
    bool MayCome(const GameAccount& account) const;

private:
    struct Mind {
        Manners manners;
        int age = 0;            // ticks in this room
        int standsUntil = 0;    // an age
        uint32_t riderUid = 0;  // on whose ride it sits
        std::set<uint32_t> greeted;
    };
    using Deed = std::function<void(Room&, Member&)>;

    Member& Seat(Room& room, GameAccount& account, Manners manners, Role role);
    void StepAside(Room& room, Member& self);

    void Tick();
    void Think(Room& room, Member& self, Mind& mind);
    void Greet(Room& room, Member& self, Mind& mind);
    void Stroll(Room& room, Member& self, Mind& mind);
    void Stand(Room& room, Member& self);

    void Hear(uint32_t uid, uint16_t type, BodyReader body);
    void HearGesture(uint32_t uid, BodyReader body);
    void Soon(uint32_t uid, double seconds, Deed deed);  // if it is still in that room then
    bool IsPerson(uint32_t uid) const { return !m_minds.contains(uid); }

    std::map<uint32_t, Mind> m_minds;
    bool m_isTicking = false;
};

// With this chance in a hundred.
bool Happens(GameWorld& world, int percent);

template <class List>
const auto& AnyOf(GameWorld& world, const List& list) {
    return list[world.Dice() % std::size(list)];
}

}  // namespace Local
