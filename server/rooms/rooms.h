#pragma once
#include "server/rooms/room.h"
#include "server/world/family.h"

namespace Local {

// All rooms of all game servers, who is where, and the lists that lobbies show. A server's lobby is its room 0.
class Rooms : public Family {
public:
    static constexpr uint32_t QUIZ_SERVER = 1000;  // where quizzes, board and party games are played, and no songs

    explicit Rooms(GameWorld& world);
    void OnLeave(GameAccount& account) override;

    std::map<uint32_t, ModeRules> Modes = ModeRules::OfAllModes();
    const ModeRules& RulesOf(uint32_t mode) const;  // throws what a mode lacks that no game names
    bool Knows(uint32_t mode) const;                // else the log tells what it lacks
    // What clients must hear before they come into a room; families add theirs in OnStart.
    std::vector<std::function<void(GameAccount&)>> BeforeEntry;
    std::vector<std::function<void(GameAccount&)>> OnListing;  // a lobby has just been told of its rooms
    // A client has built its room again after a game.
    std::vector<std::function<void(Room&, const Member&)>> OnReturn;

    Room& Open(uint32_t server, RoomOptions options);  // under the lowest free number; its first member is its master
    Room& OpenAt(uint32_t server, uint32_t number, RoomOptions options);  // or the one that is still there
    void Close(Room& room);                                               // whoever is in it is nowhere then
    Room* Find(uint32_t server, uint32_t number);
    std::vector<Room*> All();

    // Into a free slot, without asking for a password. Whoever enters leaves the room before.
    Member& Enter(Room& room, Member newcomer);
    void Leave(const GameAccount& account);    // a room that nobody needs any more closes
    Room* RoomOf(const GameAccount& account);  // none in a lobby
    std::vector<GameAccount*> InLobby(uint32_t server) const;
    uint32_t ServerOf(const ServerSession& session) const;

    void Announce(Room& room);  // to the lists, unless it has another way in

private:
    struct Place {
        uint32_t server = 0, room = 0;
        auto operator<=>(const Place&) const = default;
    };

    void KeepPlace(Place place, uint32_t uid);
    void AnswerCreate(Request& request);
    void AnswerEnter(Request& request);
    void AnswerLeave(Request& request);
    void AnswerSubscribe(Request& request);
    void AnswerWhereIs(Request& request);
    uint8_t Admission(Room* room, const Member& newcomer, const std::string& password) const;
    Member Newcomer(GameAccount& account, Role role, uint32_t mode);
    void TellList(uint32_t uid, uint8_t kind, uint32_t server, const BodyWriter& news) const;

    std::map<Place, std::unique_ptr<Room>> m_rooms;
    std::map<uint32_t, Place> m_places;            // by account
    std::map<uint32_t, uint32_t> m_subscribers;    // their servers
    std::map<uint32_t, uint8_t> m_meetingGenders;  // as last reported
};

// For requests about the sender's own room. One from a player who is in none has crossed their leaving, and is dropped.
class RoomFamily : public Family {
public:
    using Family::Family;

protected:
    template <class Self>
    Handler InRoom(void (Self::*method)(Request&, Room&, Member&)) {
        return [this, method](Request& request) {
            Room* room = world.Get<Rooms>().RoomOf(request.account);
            if (!room) return request.SkipRest();
            (static_cast<Self*>(this)->*method)(request, *room, *room->Find(request.account.uid));
        };
    }
};

}  // namespace Local
