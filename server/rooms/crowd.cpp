#include "server/rooms/crowd.h"

#include "server/items/belongings.h"
#include "server/rooms/punching.h"

namespace Local {

FAMILY(Crowd)

namespace {

// Seconds. Rooms that change all the time would move under the finger that is about to touch one.
constexpr double ROUND_OF_HAUNTS = 15, ROUND_OF_VISITORS = 3;

// Nobody can see or hear them behind another screen.
Manners MannersFor(const ModeRules& rules) {
    return {.isLively = !rules.isUnseen};
}

struct HauntPlan {
    uint32_t server, mode;
    const char* name;
    int players;
    const char* password = "";
    uint32_t premium = 0;
};
constexpr HauntPlan HAUNT_PLANS[] = {
    {1, Mode::BUBBLE, "Beginners welcome", 2},
    {1, Mode::CLASSIC, "Arrows all night", 3},
    {1, Mode::BUBBLE, "Rooftop party", 4, "", 501},
    {1, Mode::CLASSIC, "Password is 1234", 2, "1234"},
    {1, Mode::TEAM_BUBBLE, "Red against blue", 4},
    {1, Mode::TITLE_CLASSIC, "Win a title!", 3},
    {1, Mode::BUBBLE, "Full house", 6},
    {1, Mode::TALK, "Just chatting", 3},
    {1, Mode::PUNCHING, "Crack my code", 1},
    {2, Mode::BUBBLE, "One more song", 3},
    {2, Mode::CLASSIC, "Slow and easy", 2},
    {2, Mode::BOMB_CLASSIC, "Hot potato", 4},
    {Rooms::QUIZ_SERVER, Mode::QUIZ, "Know-it-alls", 3},
    {Rooms::QUIZ_SERVER, Mode::YUT, "Yut at teatime", 2},
    {Rooms::QUIZ_SERVER, Mode::LIAR, "Who is lying?", 4},
    {Rooms::QUIZ_SERVER, Mode::WHALE, "Whale ahoy!", 2},
};

}  // namespace

// People who stay with computer players hear something else each time.
void Crowd::OnStart() {
    world.Get<Rooms>().OnReturn.push_back([this](Room& room, const Member&) {
        bool isHaunt = false;
        for (size_t plan = 0; plan < m_haunts.size(); ++plan)
            isHaunt |= room.server == HAUNT_PLANS[plan].server && room.number == m_haunts[plan].number;
        bool areAllBack = std::ranges::none_of(room.members, &Member::comesFromGame);
        if (isHaunt && areAllBack && room.Find(room.masterUid)->IsComputer()) ChooseSong(room);
    });
}

uint32_t Crowd::DrawSong() {
    return 1 + world.Dice() % 4;  // the easy ones
}

void Crowd::ChooseSong(Room& room) {
    RoomOptions options = room.options;
    options.song = DrawSong();
    room.SetOptions(std::move(options));
}

void Crowd::KeepRoomsAlive() {
    m_haunts.resize(std::size(HAUNT_PLANS));
    for (size_t plan = 0; plan < m_haunts.size(); ++plan) Live(plan);
    After(ROUND_OF_HAUNTS, [this] { KeepRoomsAlive(); });
}

void Crowd::OpenHaunt(size_t plan) {
    constexpr Prize NAME_CHANGE{ThingKind::GENERAL, 8};
    const HauntPlan& wanted = HAUNT_PLANS[plan];
    bool isPunching = wanted.mode == Mode::PUNCHING;
    // A visitor would wait for ever for a game that this server doesn't know.
    const ModeRules& rules = world.Get<Rooms>().RulesOf(wanted.mode);
    bool isKnown = rules.makeGame || rules.fewestPlayers == ModeRules::NEVER;
    if (!isKnown && wanted.server == Rooms::QUIZ_SERVER) return;  // nobody dances there
    RoomOptions options{.name = wanted.name, .premium = wanted.premium, .mode = isKnown ? wanted.mode : Mode::BUBBLE};
    options.password = isPunching ? fmt::format("{:04}", world.Dice() % 10'000) : wanted.password;
    options.isSecret = !options.password.empty();
    options.song = DrawSong();
    Room& room = world.Get<ComputerPlayers>().OpenRoom(wanted.server, options, wanted.players, MannersFor(rules));
    if (isPunching) room.prize = NAME_CHANGE;
    m_haunts[plan] = {room.number, options.mode};
}

// A room with people in it is left to them. The others play, change their company, and close now and then.
void Crowd::Live(size_t plan) {
    constexpr int ROUNDS_OF_A_SONG = 10;
    Rooms& rooms = world.Get<Rooms>();
    Haunt& haunt = m_haunts[plan];
    Room* room = rooms.Find(HAUNT_PLANS[plan].server, haunt.number);
    if (!room || !room->isComputersOwn) return OpenHaunt(plan);
    if (room->HasPeople() || !room->awaited.empty()) return;  // it waits for a person
    if (room->state != Room::State::Waiting) {
        if (--haunt.playsFor <= 0) room->EndGame();
    } else if (Happens(world, 4) && room->MayStart()) {
        haunt.playsFor = ROUNDS_OF_A_SONG;
        ChooseSong(*room);
        room->Start();
    } else if (!room->prize && Happens(world, room->options.mode == haunt.mode ? 1 : 10)) {
        rooms.Close(*room);
        haunt = {};
    } else if (!room->prize && Happens(world, 15)) {
        ChangeCompany(*room);
    }
}

void Crowd::ChangeCompany(Room& room) {
    bool grows = Happens(world, 100 - 16 * room.Count(Role::Player));
    if (grows && room.FreeSlot(Role::Player))
        world.Get<ComputerPlayers>().Add(room, MannersFor(room.Rules()));
    else if (room.members.size() > 1)
        world.Get<Rooms>().Leave(room.members.back().account);
}

void Crowd::FillPeoplesRooms() {
    for (Room* room : world.Get<Rooms>().All()) {
        if (WantsVisitor(*room)) world.Get<ComputerPlayers>().Add(*room, MannersFor(room->Rules()));
        if (const auto& bring = room->Rules().bringCompany) bring(*room);
        if (room->prize && room->HasPeople() && Happens(world, 35)) world.Get<Punching>().LetComputerGuess(*room);
    }
    After(ROUND_OF_VISITORS, [this] { FillPeoplesRooms(); });
}

// They leave room for friends, unless the mode needs more players. For one who is sent out no other one comes.
bool Crowd::WantsVisitor(Room& room) const {
    constexpr int GOOD_COMPANY = 4;
    const ModeRules& rules = room.Rules();
    bool isWelcome = rules.visitors == Visitors::Always ||
                     (rules.visitors == Visitors::WithoutPassword && (!room.options.isSecret || room.isComputersOwn));
    bool hasHost =
        std::ranges::any_of(room.members, [](const Member& one) { return !one.IsComputer() && one.hasArrived; });
    // Whoever looks for a duel soon after finds a person. Whoever watches can take a place that has just become free,
    // and a master who sends players out can choose a mode for fewer: no computer player is in it yet.
    constexpr int64_t FOR_PEOPLE = 12 * int64_t(1e7);
    bool isWatched = std::ranges::any_of(
        room.members, [](const Member& one) { return !one.IsComputer() && one.role == Role::Spectator; });
    if (rules.isUnseen && world.Now() - room.openedAt < FOR_PEOPLE) return false;
    bool isPlaceWanted = isWatched || !room.kicked.empty();
    if (isPlaceWanted && world.Now() - room.placeFreeSince < FOR_PEOPLE) return false;
    int players = room.Count(Role::Player) + int(room.awaited.size());
    if (!isWelcome || !hasHost || room.prize || room.state != Room::State::Waiting) return false;
    int closed = int(std::ranges::count(room.closedSlots, Role::Player, &std::pair<Role, int>::first));
    if (players >= std::min(rules.mostPlayers, Room::PLAYER_SLOTS - closed)) return false;
    int company = GOOD_COMPANY - int(room.kicked.size());
    if (rules.fewestPlayers == ModeRules::NEVER) return players < company;
    bool isUneven = rules.teams != Teams::None && rules.teams != Teams::One && players % 2 == 1;
    int wanted = rules.visitors == Visitors::Always ? rules.mostPlayers : std::max(rules.fewestPlayers, company);
    return players < wanted || isUneven;
}

}  // namespace Local
