/*
 * Stands in for the clients of computer players: it makes and dresses their accounts, seats them
 * in rooms, and lets them act and answer there. Seat stores a Mind for the uid in m_minds, hooks
 * Hear to the Member as its ear, and starts the one timer behind Tick. Tick lets those in waiting
 * rooms think, while Hear reacts to messages, mostly through Soon, which delays a deed and drops
 * it if the player has changed rooms. Both look the mind up with at(), so a computer player has to
 * come in through Seat. Entries stay in m_minds, and IsPerson knows people by their absence from
 * it.
 */
#include "server/rooms/computer_players.h"

#include "platform/device/date_time.h"
#include "server/items/belongings.h"
#include "server/rooms/room_messages.h"
#include "server/social/kennel.h"
#include "server/world/former_names.h"

namespace Local {

FAMILY(ComputerPlayers)

static constexpr double TICK = 0.5;  // seconds
static constexpr uint32_t HELLO_EMOTE = 1;
// Where clients put the players of the slots.
static constexpr Spot PLACES[] = {{0, -0.3f},    {1.05f, 0.5f},   {-1.05f, 0.5f},
                                  {2.1f, -0.3f}, {-2.05f, -0.3f}, {3.25f, 0.5f}};

// The dice give 0 to 99, so 0 percent never happens and 100 always does.
bool Happens(GameWorld& world, int percent) {
    return int(world.Dice() % 100) < percent;
}

// ---- Who they are

static constexpr size_t NAMES = 16;  // of each gender, before they get flourishes

// The same index always gives the same name. For men 1 is Jun, 17 is JunStar, and from round 5 on
// the number itself follows: 81 is Jun5.
static std::string ComputerName(uint8_t gender, size_t index) {
    static constexpr const char* men[NAMES] = {"Theo", "Jun",  "Milo",  "Ravi", "Oskar", "Kai",   "Nico", "Emre",
                                               "Leon", "Taro", "Pablo", "Finn", "Idris", "Marek", "Yuri", "Amos"};
    static constexpr const char* women[NAMES] = {"Mina", "Ada",  "Sofia", "Yuna",  "Lotte", "Zoe",  "Noor", "Ines",
                                                 "Hana", "Tess", "Freya", "Alina", "Suki",  "Maya", "Elif", "Ruby"};
    static constexpr const char* flourishes[] = {"", "Star", "Beat", "Pop", "Jive"};
    size_t round = index / NAMES;
    std::string name = (gender == GameAccount::MALE ? men : women)[index % NAMES];
    return name + (round < std::size(flourishes) ? flourishes[round] : std::to_string(round));
}

// The identity tells a computer player from a person with the same name. A name that a person has
// or had is left alone, and the search goes on one round later with the next flourish, so
// different indexes can return the same account. A new account is made only when the name is free.
GameAccount& ComputerPlayers::Regular(uint8_t gender, size_t index) {
    std::string name = ComputerName(gender, index), identity = std::string(COMPUTER_IDENTITY) + name;
    GameAccount* known = world.FindByName(name);
    if (known && known->identity == identity) return *known;
    bool isPersons = known || world.Shared<FormerNames>().OwnerOf(name) != 0;
    if (isPersons) return Regular(gender, index + NAMES);
    GameAccount& account = world.AddAccount(identity, name, gender);
    account.level = 1 + world.Dice() % 10;
    Dress(account);
    return account;
}

// The search starts at 0 each time, so people keep meeting the same few. It always ends, because
// Regular makes a new account once the known ones are busy or were kicked from this room.
GameAccount& ComputerPlayers::IdleAccount(uint8_t gender, const Room* room) {
    for (size_t index = 0;; ++index) {
        GameAccount& account = Regular(gender, index);
        bool isUnwanted = room && room->kicked.contains(account.uid);
        if (!isUnwanted && !world.Get<Rooms>().RoomOf(account)) return account;
    }
}

// It owns nothing but what it wears.
void ComputerPlayers::Dress(GameAccount& account) {
    Belongings& own = world.Of<Belongings>(account);
    // Old parts go first, so that dressing again replaces the clothes. Used things of other kinds
    // stay.
    std::erase_if(own.things, [](const OwnedThing& thing) { return thing.kind == ThingKind::PART || !thing.isUsed; });
    for (const char* sheet : {"parts/face", "parts/hair", "parts/tunic", "parts/pants", "parts/shoes"}) {
        std::vector<uint32_t> fitting;
        for (const Row& part : world.Tables.Rows(sheet)) {
            bool isPlain = part.Text("AniFilename").empty() && part.Text("strAniClipNameList").empty();
            if (isPlain && part.Text("byClass") == (account.gender == GameAccount::MALE ? "M1" : "F2"))
                fitting.push_back(uint32_t(part.Number("iItemSN")));
        }
        // Each sheet must have a plain part for this gender, as AnyOf can't draw from an empty
        // list.
        own.Add(ThingKind::PART, AnyOf(world, fitting)).isUsed = true;
    }
}

// ---- Coming in

static uint8_t MissedGender(Room& room) {
    int surplusOfMen = 0;
    for (const Member* player : room.Players()) {
        bool isMan = player->meetingGender ? player->meetingGender == 1 : player->account.gender == GameAccount::MALE;
        surplusOfMen += isMan ? 1 : -1;
    }
    // On a tie the room number decides, so that rooms don't all begin alike: room 7 fills up with
    // man, woman, man, and room 8 with woman, man, woman.
    bool wantsMan = surplusOfMen == 0 ? room.number % 2 : surplusOfMen < 0;
    return wantsMan ? GameAccount::MALE : GameAccount::FEMALE;
}

Member& ComputerPlayers::Add(Room& room, Manners manners, Role role, uint8_t gender) {
    return Seat(room, IdleAccount(gender ? gender : MissedGender(room), &room), manners, role);
}

Member& ComputerPlayers::Seat(Room& room, GameAccount& account, Manners manners, Role role) {
    if (!std::exchange(m_isTicking, true)) After(TICK, [this] { Tick(); });
    // This must precede Enter, since Hear needs the mind as soon as the ear gets a message. A new
    // stay starts afresh, with age 0 and nobody greeted.
    m_minds[account.uid] = {manners};
    if (manners.isLively) world.Get<Kennel>().KeepCompany(account);
    Member self{.account = account, .role = role, .hasArrived = true};
    if (room.Rules().teams == Teams::ByGender) self.meetingGender = account.gender == GameAccount::MALE ? 1 : 2;
    self.ear = std::bind_front(&ComputerPlayers::Hear, this, account.uid);
    Member& member = world.Get<Rooms>().Enter(room, std::move(self));
    if (role == Role::Player) StepAside(room, member);
    return member;
}

// Somebody may have walked to its slot's place.
void ComputerPlayers::StepAside(Room& room, Member& self) {
    constexpr float ELBOW_ROOM = 0.6f;
    auto isFree = [&](Spot spot) {
        return std::ranges::none_of(room.members, [&](const Member& other) {
            if (&other == &self || other.role != Role::Player) return false;
            Spot at = other.whereabouts ? other.whereabouts->at : PLACES[other.slot];
            return std::hypot(at.x - spot.x, at.z - spot.z) < ELBOW_ROOM;
        });
    };
    Spot home = PLACES[self.slot];
    if (isFree(home)) return;
    // The first free spot wins, and if none is free it stays at home. With somebody at (0.2,
    // -0.3), slot 0 moves from (0, -0.3) to (0, 0.5), which is about 0.82 away.
    for (Spot step : {Spot{0, 0.8f}, {0, -0.8f}, {0.5f, 0.8f}, {-0.5f, 0.8f}, {0.5f, -0.8f}, {-0.5f, -0.8f}})
        if (Spot spot{home.x + step.x, home.z + step.z}; isFree(spot)) {
            // Set at once, so that the next one to step aside already reckons with it. The message
            // follows a second later, unless a walk has begun by then.
            self.whereabouts = {spot, {0, -1}};
            // Clients have no avatar of a newcomer yet.
            return Soon(self.Uid(), 1, [](Room& room, Member& self) {
                if (self.whereabouts && self.whereabouts->since == 0)
                    room.Move(self, *self.whereabouts, Room::IS_PLACED);
            });
        }
}

Room& ComputerPlayers::OpenRoom(uint32_t server, RoomOptions options, int players, Manners manners) {
    // People's clients name it for their rooms.
    if (uint32_t own = world.Get<Rooms>().RulesOf(options.mode).stage) options.stage = own;
    Room& room = world.Get<Rooms>().Open(server, std::move(options));
    room.isComputersOwn = true;
    while (room.Count(Role::Player) < players) Add(room, manners);
    return room;
}

// It leaves its like for a person, unless their room expects one too.
bool ComputerPlayers::MayCome(const GameAccount& account) const {
    if (!account.identity.starts_with(COMPUTER_IDENTITY)) return false;
    const Room* room = world.Get<Rooms>().RoomOf(account);
    return !room || (!room->HasPeople() && !room->prize && room->awaited.empty());
}

void ComputerPlayers::Invite(GameAccount& guest, const GameAccount& host) {
    // Everything is checked after the delay, because host and guest may have moved or the game may
    // have begun.
    After(2, [this, &guest, &host] {
        Room* room = world.Get<Rooms>().RoomOf(host);
        if (!room || !MayCome(guest) || room->state != Room::State::Waiting) return;
        if (room->HasPlaceFor(guest, Role::Player)) Seat(*room, guest, {.isLively = true}, Role::Player);
    });
}

// ---- Of their own accord

void ComputerPlayers::Tick() {
    After(TICK, [this] { Tick(); });
    // The state is checked anew for each member, since a master who thinks may start the game; the
    // rest then stop.
    for (Room* room : world.Get<Rooms>().All())
        for (Member& member : room->members)
            if (member.IsComputer() && room->state == Room::State::Waiting)
                Think(*room, member, m_minds.at(member.Uid()));
}

void ComputerPlayers::Think(Room& room, Member& self, Mind& mind) {
    const Manners& manners = mind.manners;
    ++mind.age;
    if (manners.isLively && room.HasPeople()) {
        Greet(room, self, mind);
        Stroll(room, self, mind);
    }
    // Lively ones act on a quarter of the ticks, about every two seconds, which looks less
    // mechanical. The others act on each tick, and each does one thing at a time: team first, then
    // start or ready.
    bool feelsLikeIt = !manners.isLively || Happens(world, 25);
    if (!feelsLikeIt) return;
    uint8_t team = room.Rules().TeamFor(room, self);
    if (manners.getsReady && team != self.team) return room.SetTeam(self, team);
    if (room.IsMaster(self)) {
        bool hasPersonToPlay = !std::ranges::all_of(room.Players(), &Member::IsComputer);
        // Together with the 25 percent above this is one tick in forty, so spectators wait about
        // 20 seconds on average for a game without people.
        bool playsForSpectators = manners.isLively && room.HasPeople() && Happens(world, 10);
        if (manners.starts && (hasPersonToPlay || playsForSpectators) && room.MayStart()) room.Start();
    } else if (manners.getsReady && self.role == Role::Player && !self.isReady) {
        room.SetReady(self, true);
    }
}

void ComputerPlayers::Greet(Room& room, Member& self, Mind& mind) {
    static constexpr const char* greetings[] = {"Hi!", "Hello everyone", "Hey, let's dance!", "Good to see you", "Yo!"};
    for (const Member& other : room.members) {
        if (other.IsComputer() || !other.hasArrived || mind.greeted.contains(other.Uid()) || !Happens(world, 30))
            continue;
        // Marked before the choice, so each person is greeted once per stay. Words end the round,
        // and others get their turn on a later tick.
        mind.greeted.insert(other.Uid());
        if (Happens(world, 50)) return room.Say(self, AnyOf(world, greetings));
        Stand(room, self);
        mind.standsUntil = mind.age + 8;
        if (mind.riderUid == 0) room.Emote(self, HELLO_EMOTE);
    }
}

// Clients count the time of a walk from this day on.
static int64_t WalkersClock(const GameWorld& world) {
    return (DateTime::FromTicks(world.Now()) - DateTime(2015, 1, 1)).Ticks;
}

// A few steps to a spot near its slot's place, so that the room doesn't crowd into a corner.
void ComputerPlayers::Stroll(Room& room, Member& self, Mind& mind) {
    bool isFree = self.role == Role::Player && mind.riderUid == 0 && mind.age >= mind.standsUntil;
    if (!isFree || !Happens(world, 6)) return;
    Spot home = PLACES[self.slot], from = self.whereabouts ? self.whereabouts->at : home;
    auto aside = [&] { return float(world.Dice() % 101) / 100 - 0.5f; };
    Spot way{home.x + aside() - from.x, home.z + aside() - from.z};
    float length = std::hypot(way.x, way.z);
    if (length < 0.3f) return;
    // The direction is the way reversed, at length 1. From (0, -0.3) to (0.3, 0.1) the way is
    // (0.3, 0.4), its length 0.5 and the direction (-0.6, -0.8).
    room.Move(self, {from, {-way.x / length, -way.z / length}, WalkersClock(world)});
    mind.standsUntil = mind.age + 8;
    // At one unit a second the length is also the time of the walk in seconds.
    Soon(self.Uid(), length, [this](Room& room, Member& self) { Stand(room, self); });
}

// Avatars walk one unit a second, against their direction. One that stands looks along it.
void ComputerPlayers::Stand(Room& room, Member& self) {
    // A since of 0 means that it stands already, so calling this twice does no harm.
    if (!self.whereabouts || self.whereabouts->since == 0) return;
    auto [from, direction, since] = *self.whereabouts;
    // The place comes from the time walked, so an answer can stop it halfway. After 0.5 seconds
    // from (0, -0.3) along (-0.6, -0.8) it is at (0.3, 0.1). The direction is turned round so that
    // it keeps looking the way it went.
    float seconds = float(TimeSpan{WalkersClock(world) - since}.TotalSeconds());
    room.Move(self, {{from.x - direction.x * seconds, from.z - direction.z * seconds}, {-direction.x, -direction.z}});
}

// ---- In answer to others

void ComputerPlayers::Soon(uint32_t uid, double seconds, Deed deed) {
    GameAccount& account = *world.FindByUid(uid);
    // The old room is only compared, never used, as it may be closed by then. The member is looked
    // up again for the same reason.
    After(seconds, [this, &account, deed, then = world.Get<Rooms>().RoomOf(account)] {
        Room* room = world.Get<Rooms>().RoomOf(account);
        if (room && room == then) deed(*room, *room->Find(account.uid));
    });
}

void ComputerPlayers::Hear(uint32_t uid, uint16_t type, BodyReader body) {
    static constexpr const char* remarks[] = {"Haha", "Sure!", "I love this song", "Ready when you are",
                                              "Nice outfit!"};
    constexpr uint8_t STRENGTH = 1, ASK_STRENGTH = 2, STRONG = 3;
    Mind& mind = m_minds.at(uid);
    if (type == 368) return HearGesture(uid, body);
    // An entry in Ears takes over its type completely: the answers below are skipped. Gestures
    // never get this far.
    if (auto ear = Ears.find(type); ear != Ears.end()) return ear->second(uid, body);
    if (type == 311 && body.U32() == mind.riderUid) mind.riderUid = 0;
    if (type == 322) mind.riderUid = 0;
    // Only people get a remark; otherwise computer players would go on answering each other.
    if (type == 334 && mind.manners.isLively && IsPerson(body.U32()) && Happens(world, 30))
        Soon(uid, 2, [this](Room& room, Member& self) { room.Say(self, AnyOf(world, remarks)); });
    if (type == 418 && (body.U32(), body.U8()) == ASK_STRENGTH)
        Soon(uid, 0, [](Room& room, Member& self) {
            if (self.role == Role::Player)
                room.TellAll(418, BodyWriter().U32(self.Uid()).U8(STRENGTH).U8(self.slot).U8(STRONG));
        });
}

void ComputerPlayers::HearGesture(uint32_t uid, BodyReader body) {
    using namespace Gesture;
    constexpr int LONGEST_EMOTE = 30;  // ticks
    Mind& mind = m_minds.at(uid);
    bool isYes = mind.manners.accepts;
    auto answer = [&](Deed deed) {
        // Set at once, so that no stroll begins between the gesture and the answer a second later.
        mind.standsUntil = mind.age + LONGEST_EMOTE;
        Soon(uid, 1, [this, deed](Room& room, Member& self) { Stand(room, self), deed(room, self); });
    };
    uint8_t kind = body.U8();
    uint32_t first = body.U32(), second = body.Left() >= 4 ? body.U32() : 0;
    switch (kind) {
        case EMOTE:
            // The conditions are in reading order: the third number is read only after the second
            // has proved to be a person's.
            if (mind.manners.isLively && IsPerson(second) && body.U32() == uid && mind.riderUid == 0)
                answer([=](Room& room, Member& self) { room.Emote(self, HELLO_EMOTE, second); });
            return;
        case PROPOSAL:
            return answer([=](Room& room, Member& self) { room.AnswerProposal(self, first, second, isYes); });
        case RIDE_OFFER:
            // Whether it is free is settled when the offer comes, not when it answers.
            return answer([=, isFree = mind.riderUid == 0](Room& room, Member& self) {
                room.AnswerRide(self, first, isYes && isFree);
            });
        case MOUNT:
            if (second == uid) mind.riderUid = first;
            return;
        case DISMOUNT:
        case DROP_OFF:
            // The ride ends when either of the two gets off. With rider 7 and itself 9, the pairs
            // 7, 9 and 7, 7 free it, while 7, 5 changes nothing.
            if (first == mind.riderUid && (second == uid || second == first)) mind.riderUid = 0;
            return;
    }
}

}  // namespace Local
