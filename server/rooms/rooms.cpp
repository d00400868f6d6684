/*
 * Keeps the open rooms and the place of each account, answers those who create, enter, leave or
 * look for somebody, and keeps the lobbies' lists up to date. m_rooms owns the rooms by server and
 * number; m_places holds the same two numbers for an account, with room 0 for the lobby, and
 * m_subscribers the server from which a client follows the list. Enter always leaves the old place
 * first, and Leave may close the room it empties, so a pointer to that room must not be used
 * afterwards.
 */
#include "server/rooms/rooms.h"

#include "platform/scene/log.h"
#include "server/rooms/room_messages.h"
#include "server/social/friends.h"

namespace Local {

FAMILY(Rooms)

static constexpr uint32_t LOBBY_NUMBER = 0, QUIZ_EVENT_NUMBER = 301;
static constexpr uint8_t ROOM_CHANGED = 1, ROOM_CLOSED = 2;

Rooms::Rooms(GameWorld& world) : Family(world) {
    On(307, Call(&Rooms::AnswerCreate));
    On(309, Call(&Rooms::AnswerLeave));
    On(312, Call(&Rooms::AnswerEnter));
    On(315, Call(&Rooms::AnswerSubscribe));
    On(365, Call(&Rooms::AnswerWhereIs));
    // Kept by uid until the account leaves, because the wish comes apart from the entry that needs
    // it. Any number but 1 counts as 2.
    On(396, 2, [this](Request& request) { m_meetingGenders[request.account.uid] = request.I32() == 1 ? 1 : 2; });
    for (uint16_t type : {307, 312, 365}) MayRefuse(type);
}

void Rooms::OnLeave(GameAccount& account) {
    m_subscribers.erase(account.uid);
    m_meetingGenders.erase(account.uid);
    for (Room* room : All()) room->awaited.erase(account.uid);
    Room* left = RoomOf(account);
    // Noted before Leave, which forgets the place and may close the room.
    Place place = left ? Place{left->server, left->number} : Place();
    Leave(account);
    if (place != Place()) KeepPlace(place, account.uid);
}

// A link that breaks may be back soon, and nobody else has come in until then. A game lets nobody in, so the time
// counts from its end.
void Rooms::KeepPlace(Place place, uint32_t uid) {
    constexpr double A_WHILE = 60, LOOK_AGAIN = 1;
    Room* room = Find(place.server, place.room);
    if (!room) return;
    room->awaited.insert(uid);
    bool isOpen = room->state == Room::State::Waiting;
    // Place and uid are captured instead of the room, which may be closed by then and has to be
    // looked up again.
    After(isOpen ? A_WHILE : LOOK_AGAIN, [=, this] {
        Room* room = Find(place.server, place.room);
        bool isStillAway = room && room->awaited.erase(uid) != 0;
        // A game is looked at every second, and the first look that finds the room waiting starts
        // the 60 seconds. If the game ends 90 seconds after the break, the place is kept for about
        // 150.
        if (isStillAway && !isOpen) KeepPlace(place, uid);
    });
}

// ---- Modes

static std::string LackOf(uint32_t mode) {
    constexpr auto LACK =
        "the local server has no game for mode {}: a GameOf line in server/ names it, beside the "
        "game's class (see server/play/README.md)";
    return fmt::format(LACK, mode);
}

const ModeRules& Rooms::RulesOf(uint32_t mode) const {
    auto known = Modes.find(mode);
    // A mode that comes from a client must pass Knows first, which warns and says no instead of
    // throwing.
    if (known == Modes.end()) throw std::out_of_range(LackOf(mode));
    return known->second;
}

bool Rooms::Knows(uint32_t mode) const {
    if (Modes.contains(mode)) return true;
    Log::Warning("{}", LackOf(mode));
    return false;
}

// ---- Rooms

Room& Rooms::Open(uint32_t server, RoomOptions options) {
    // Takes the lowest free number: with 1, 2 and 4 open it is 3. Counting starts at 1 because 0
    // means the lobby.
    uint32_t number = 1;
    while (Find(server, number) || number == QUIZ_EVENT_NUMBER) ++number;
    return OpenAt(server, number, std::move(options));
}

Room& Rooms::OpenAt(uint32_t server, uint32_t number, RoomOptions options) {
    std::unique_ptr<Room>& room = m_rooms[{server, number}];
    // A room that is already open is returned as it is, and the given options are dropped.
    if (room) return *room;
    room = std::make_unique<Room>(world, server, number, std::move(options));
    // With four players at most, slots 4 and 5 are closed.
    if (room->Rules().isUnseen)  // nobody there could close a slot
        for (int slot = room->Rules().mostPlayers; slot < Room::PLAYER_SLOTS; ++slot)
            room->closedSlots.insert({Role::Player, slot});
    return *room;
}

void Rooms::Close(Room& room) {
    // Places hold numbers, so any left behind would put these members into the next room that gets
    // this number.
    for (const Member& member : room.members) m_places.erase(member.Uid());
    for (auto [uid, server] : m_subscribers) TellList(uid, ROOM_CLOSED, room.server, BodyWriter().U32(room.number));
    // This destroys the room, so the reference is dead from here on.
    m_rooms.erase({room.server, room.number});
}

Room* Rooms::Find(uint32_t server, uint32_t number) {
    auto room = m_rooms.find({server, number});
    return room == m_rooms.end() ? nullptr : room->second.get();
}

std::vector<Room*> Rooms::All() {
    std::vector<Room*> rooms;
    for (const auto& [place, room] : m_rooms) rooms.push_back(room.get());
    return rooms;
}

// ---- Who is where

Member& Rooms::Enter(Room& room, Member newcomer) {
    // This may close the room that the newcomer comes from, so `room` must be another one.
    Leave(newcomer.account);
    m_places[newcomer.Uid()] = {room.server, room.number};
    return room.Admit(std::move(newcomer));
}

void Rooms::Leave(const GameAccount& account) {
    Room* room = RoomOf(account);
    m_places.erase(account.uid);
    if (!room) return;
    // Asked before Dismiss, after which the member is gone.
    bool wasPerson = !room->Find(account.uid)->IsComputer();
    room->Dismiss(*room->Find(account.uid));
    if (room->HasPeople() || room->isKeptOpen) return;
    // Without people a room closes when it is empty, or when a person was the last to go and it
    // isn't the computer players' own. Their own room stays, but a game that the person leaves
    // behind is ended.
    if (room->members.empty() || (wasPerson && !room->isComputersOwn)) return Close(*room);
    if (wasPerson && room->state != Room::State::Waiting) room->EndGame();
}

Room* Rooms::RoomOf(const GameAccount& account) {
    auto place = m_places.find(account.uid);
    return place == m_places.end() ? nullptr : Find(place->second.server, place->second.room);
}

std::vector<GameAccount*> Rooms::InLobby(uint32_t server) const {
    std::vector<GameAccount*> accounts;
    for (auto [uid, place] : m_places)
        if (place == Place{server, LOBBY_NUMBER}) accounts.push_back(world.FindByUid(uid));
    return accounts;
}

// A session is matched to a server by its address; 0 means that none fits.
uint32_t Rooms::ServerOf(const ServerSession& session) const {
    auto server = std::ranges::find(world.Servers, session.Address(), &GameServerInfo::address);
    return server == world.Servers.end() ? 0 : server->number;
}

// ---- The lists

static bool IsListed(const Room& room) {
    return !room.members.empty() && room.number != QUIZ_EVENT_NUMBER;
}

void Rooms::Announce(Room& room) {
    if (!IsListed(room)) return;
    for (auto [uid, server] : m_subscribers) TellList(uid, ROOM_CHANGED, room.server, DescribeForList(room));
}

// A lobby also lists the rooms of the servers of its own kind, which their hundreds tell.
void Rooms::TellList(uint32_t uid, uint8_t kind, uint32_t server, const BodyWriter& news) const {
    constexpr uint8_t ELSEWHERE = 2;
    uint32_t own = m_subscribers.at(uid);
    // Servers 201 and 205 share the hundred 2 and hear of each other's rooms; 301 doesn't.
    if (own / 100 != server / 100) return;
    // News from another server has its kind raised by 2 and names the server: a change is 3
    // instead of 1, and a closing 4 instead of 2.
    BodyWriter head = own == server ? BodyWriter().U8(kind) : BodyWriter().U8(kind + ELSEWHERE).U32(server);
    world.Tell(*world.FindByUid(uid), 317, head.Raw(news));
}

void Rooms::AnswerSubscribe(Request& request) {
    uint8_t wish = request.U8();
    uint32_t uid = request.account.uid;
    request.Answer(BodyWriter().U8(wish).U8(DONE));
    // Erased in any case, so that asking again takes over the present server, and a wish other
    // than 1 just ends the subscription.
    bool isKnown = m_subscribers.erase(uid) != 0;
    if (wish != 1) return;
    m_subscribers[uid] = ServerOf(request.session);
    if (isKnown && world.Habits.listsRoomsOnce) return;
    for (Room* room : All())
        if (IsListed(*room)) TellList(uid, ROOM_CHANGED, room->server, DescribeForList(*room));
    for (const auto& tell : OnListing) tell(request.account);
}

// ---- Coming and going

Member Rooms::Newcomer(GameAccount& account, Role role, uint32_t mode) {
    bool isMeeting = RulesOf(mode).teams == Teams::ByGender;
    // 0 outside meetings, and for somebody who has not said; Admission then doesn't count genders.
    return {.account = account, .role = role, .meetingGender = isMeeting ? m_meetingGenders[account.uid] : uint8_t(0)};
}

void Rooms::AnswerCreate(Request& request) {
    RoomOptions options{
        .name = request.Text(60), .isSecret = request.U8() == 1, .password = request.Text(20), .mode = request.U32()};
    // A punching room needs a prize, so it comes about by a change of options that brings a stake.
    if (options.mode == Mode::PUNCHING || !Knows(options.mode)) return request.Refuse();
    options.song = 0;  // the master's client draws one
    options.isRandomSong = options.isRandomStage = true;
    // Leaving before Open lets a room that this closes give its number to the new one.
    Leave(request.account);
    for (const auto& tell : BeforeEntry) tell(request.account);
    Room& room = Open(ServerOf(request.session), options);
    // The client learns the number before it hears anything of the entry.
    request.Done(BodyWriter().U32(room.number));
    Enter(room, Newcomer(request.account, Role::Player, options.mode));
}

// The first check that fails gives the reason, so somebody who was kicked and has a wrong password
// hears of the password.
uint8_t Rooms::Admission(Room* room, const Member& newcomer, const std::string& password) const {
    constexpr uint8_t NOT_NOW = 2, WRONG_PASSWORD = 4, NO_SLOT = 5, KICKED = 7;
    constexpr int HALF_A_MEETING = 3;
    if (room->state != Room::State::Waiting || room->Find(newcomer.Uid())) return NOT_NOW;
    const char* entryPassword = room->Rules().entryPassword;
    bool isKnown = password == room->options.password || (entryPassword && password == entryPassword);
    if (room->options.isSecret && !isKnown) return WRONG_PASSWORD;
    if (room->kicked.contains(newcomer.Uid())) return KICKED;
    // With three members of gender 1, a fourth is turned away even if a slot is free, while one of
    // gender 2 may still come in.
    bool hasNoPartner = newcomer.meetingGender != 0 && std::ranges::count(room->members, newcomer.meetingGender,
                                                                          &Member::meetingGender) >= HALF_A_MEETING;
    return !room->HasPlaceFor(newcomer.account, newcomer.role) || hasNoPartner ? NO_SLOT : DONE;
}

void Rooms::AnswerEnter(Request& request) {
    constexpr uint8_t NO_SUCH_ROOM = 3;
    Place place{ServerOf(request.session), request.U32()};
    std::string password = request.Text(20);
    Role role{request.U8()};
    if (place.room == LOBBY_NUMBER) {
        Leave(request.account);
        m_places[request.account.uid] = place;
        return request.Done();
    }
    Room* room = Find(place.server, place.room);
    if (!room) return request.Refuse(NO_SUCH_ROOM);
    Member newcomer = Newcomer(request.account, role, room->options.mode);
    // Checked before Enter leaves the old room, so somebody who is refused stays where they were.
    if (uint8_t result = Admission(room, newcomer, password); result != DONE) return request.Refuse(result);
    for (const auto& tell : BeforeEntry) tell(request.account);
    request.Done();
    Enter(*room, std::move(newcomer));
}

// Leaves the account with no place at all; the lobby is entered by asking for room 0.
void Rooms::AnswerLeave(Request& request) {
    Leave(request.account);
    request.Done();
}

void Rooms::AnswerWhereIs(Request& request) {
    GameAccount* wanted = world.FindByName(request.Text(60));
    if (!wanted || !world.Get<Friends>().IsOnline(*wanted)) return request.Refuse();
    // A computer player who dances nowhere is in the lobby.
    auto known = m_places.find(wanted->uid);
    Place place = known == m_places.end() ? Place{ServerOf(request.session), LOBBY_NUMBER} : known->second;
    request.Done(BodyWriter().Text(wanted->name, 60).U32(place.server).U32(place.room));
}

}  // namespace Local
