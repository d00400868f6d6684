/*
 * Keeps the members, options and state of one room and tells the members what changes. A match
 * runs from Start, which sets Starting and waits for stragglers, through Begin, which sends the
 * start notice and makes the game, to EndGame, which goes back to Waiting; Dismiss can call it off
 * before Begin. Admit and Dismiss keep masterUid on somebody in the room as long as there is
 * anybody. The rules follow options.mode, so a change of options can deal out the teams anew.
 */
#include "server/rooms/room.h"

#include <numeric>

#include "platform/device/date_time.h"
#include "server/items/belongings.h"
#include "server/link/server_loop.h"
#include "server/rooms/room_messages.h"
#include "server/rooms/rooms.h"

namespace Local {

int Room::SlotCount(Role role) {
    switch (role) {
        case Role::Player:
            return PLAYER_SLOTS;
        case Role::Spectator:
            return SPECTATOR_SLOTS;
        case Role::Hidden:
            return HIDDEN_SLOTS;
    }
    return 0;
}

Room::Room(GameWorld& world, uint32_t server, uint32_t number, RoomOptions options)
    : world(world), server(server), number(number), openedAt(world.Now()), options(std::move(options)) {}

// ---- Questions

const ModeRules& Room::Rules() const {
    return world.Get<Rooms>().RulesOf(options.mode);
}

Member* Room::Find(uint32_t uid) {
    auto member = std::ranges::find(members, uid, &Member::Uid);
    return member == members.end() ? nullptr : &*member;
}

Member* Room::InSlot(Role role, int slot) {
    for (Member& member : members)
        if (member.role == role && member.slot == slot) return &member;
    return nullptr;
}

std::vector<Member*> Room::Players() {
    std::vector<Member*> players;
    for (int slot = 0; slot < PLAYER_SLOTS; ++slot)
        if (Member* player = InSlot(Role::Player, slot)) players.push_back(player);
    return players;
}

int Room::Count(Role role) const {
    return int(std::ranges::count(members, role, &Member::role));
}

std::array<int, 3> Room::TeamSizes(const Member* without) const {
    // Index 0 holds team 1. Team 0 means none and isn't counted, and at() throws for a team above
    // 3.
    std::array<int, 3> sizes{};
    for (const Member& member : members)
        if (member.team != 0 && &member != without) ++sizes.at(member.team - 1);
    return sizes;
}

std::optional<int> Room::FreeSlot(Role role) {
    for (int slot = 0; slot < SlotCount(role); ++slot)
        if (!InSlot(role, slot) && !closedSlots.contains({role, slot})) return slot;
    return std::nullopt;
}

bool Room::HasPlaceFor(GameAccount& newcomer, Role role) {
    return FreeSlot(role) && (role != Role::Player || Rules().Takes(*this, newcomer));
}

bool Room::HasPeople() const {
    return !std::ranges::all_of(members, &Member::IsComputer);
}

// The master needn't be ready, nor need spectators, but anybody's download holds the start up. A
// mode without makeGame can still be started when only computer players are there.
bool Room::MayStart() const {
    auto holdsUp = [this](const Member& member) {
        return member.isDownloading || (member.role == Role::Player && !member.isReady && !IsMaster(member));
    };
    bool isPlayed = !HasPeople() || Rules().makeGame;
    return state == State::Waiting && isPlayed && Rules().Allows(*this) && CanAllPay() &&
           std::ranges::none_of(members, holdsUp);
}

bool Room::CanAllPay() const {
    // Spectators pay at the start too, so they are asked as well. Coin 0 means a free start and is
    // tested before it could serve as a key of coins.
    uint32_t coin = Rules().coin;
    return std::ranges::all_of(members, [&](const Member& member) {
        return coin == 0 || member.IsComputer() || world.Of<Belongings>(member.account).coins[coin] > 0;
    });
}

// ---- Telling

void Room::Tell(const Member& member, uint16_t type, const BodyWriter& body) const {
    if (member.ear) return member.ear(type, BodyReader(body));
    world.Tell(member.account, type, body);
}

void Room::TellAll(uint16_t type, const BodyWriter& body, const Member* except) const {
    for (const Member& member : members)
        if (&member != except) Tell(member, type, body);
}

void Room::Announce() {
    world.Get<Rooms>().Announce(*this);
}

void Room::TellOptions() {
    TellAll(338, DescribeOptions(*this));
}

void Room::TellAbout(Member& member) {
    BodyWriter record = DescribeMember(*this, member);
    member.lastRecord = record.Bytes();
    TellAll(314, record);
}

// Who asks may be back from the shop, in clothes that the others don't know yet.
void Room::TellMembers(Member& asker) {
    for (Member& member : members) Tell(asker, 314, DescribeMember(*this, member));
    BodyWriter own = DescribeMember(*this, asker);
    // lastRecord is what the others were told last. It is replaced in any case, but they hear of
    // it only if the new bytes differ.
    if (std::exchange(asker.lastRecord, own.Bytes()) != own.Bytes()) TellAll(314, own, &asker);
}

// Message 437 also carries the news that Punching sends to all accounts; the first byte tells them
// apart, 1 there and 2 here.
static BodyWriter DescribePot(uint32_t pot, bool isOver = false) {
    constexpr uint8_t NEWS_FOR_THE_ROOM = 2, IS_OVER = 1, HAS_CHANGED = 2;
    return BodyWriter().U8(NEWS_FOR_THE_ROOM).U32(pot).U8(isOver ? IS_OVER : HAS_CHANGED).U32(0).Text("", 60);
}

void Room::TellPot(const Member& member) const {
    if (pot > 0) Tell(member, 437, DescribePot(pot));
}

void Room::TellLevels() const {
    constexpr uint8_t HIGHEST = 15, AVERAGE = 16, LOWEST = 17;
    std::vector<uint32_t> levels;
    for (const Member& member : members)
        if (member.role == Role::Player) levels.push_back(std::min(member.account.level, 255u));
    if (levels.empty()) return;
    TellAll(445, BodyWriter().U8(LOWEST).U8(std::ranges::min(levels)));
    // Whole division rounds down: levels 10, 20 and 25 make 55 / 3 = 18. The cap of 255 above
    // keeps the results within a byte.
    TellAll(445, BodyWriter().U8(AVERAGE).U8(std::accumulate(levels.begin(), levels.end(), 0u) / levels.size()));
    TellAll(445, BodyWriter().U8(HIGHEST).U8(std::ranges::max(levels)));
}

// ---- Members

Member& Room::Admit(Member newcomer) {
    // Throws when the role has no free slot, so HasPlaceFor should be asked first. Nothing has
    // changed by then.
    newcomer.slot = FreeSlot(newcomer.role).value();
    awaited.erase(newcomer.Uid());
    Member& member = members.emplace_back(std::move(newcomer));
    // Clients of an unseen mode build no room, so the wait before Begin mustn't be for them.
    member.hasArrived |= Rules().isUnseen;
    member.team = Rules().TeamFor(*this, member);
    if (masterUid == 0) masterUid = member.Uid();
    Tell(member, 338, DescribeOptions(*this));
    for (Member& other : members)
        if (&other != &member) Tell(member, 314, DescribeMember(*this, other));
    TellAbout(member);
    TellLevels();
    Announce();
    return member;
}

void Room::Dismiss(Member& member) {
    // The copy keeps the game alive through OnLeave, even if that ends the match and empties the
    // room's own pointer.
    if (std::shared_ptr<RoomGame> running = game) running->OnLeave(member);
    uint32_t uid = member.Uid();
    bool wasMaster = uid == masterUid;
    if (member.role == Role::Player) placeFreeSince = world.Now();
    // The host must be paid while masterUid still names them, for ChooseNewMaster clears it.
    if (wasMaster) EndEvent();
    members.remove_if([&](const Member& other) { return &other == &member; });
    TellAll(311, BodyWriter().U32(uid));
    // Those who are left after START may make no game any more. A new master is no longer ready then.
    bool isStartOver = state == State::Starting && !members.empty() && !Rules().Allows(*this);
    // Set before ChooseNewMaster, which takes back the heir's readiness only in a waiting room.
    if (isStartOver) state = State::Waiting;
    if (wasMaster) ChooseNewMaster();
    TellLevels();
    Announce();
    if (isStartOver && !wasMaster) Tell(*Find(masterUid), 321, BodyWriter().U8(REFUSED));
}

// People before computer players, and players before spectators. A punching room's event ends with its host.
void Room::ChooseNewMaster() {
    masterUid = 0;
    if (members.empty()) return;
    // False sorts before true, so a person beats any computer player; among equals the one who
    // came first wins.
    auto rank = [](const Member& member) { return std::pair(member.IsComputer(), member.role); };
    Member& heir = *std::ranges::min_element(members, {}, rank);
    // Everything but the name falls back to the usual options, the password included. masterUid is
    // 0 here, but Dismiss has already emptied the pot, so EndEvent returns before it looks for the
    // host.
    if (options.mode == Mode::PUNCHING) SetOptions({.name = options.name});
    masterUid = heir.Uid();
    if (heir.isReady && state == State::Waiting) SetReady(heir, false);
    TellAbout(heir);
}

void Room::SetRole(Member& member, Role role) {
    // Sought before anything changes: without a free slot this throws and leaves the member as
    // they were.
    member.slot = FreeSlot(role).value();
    if (member.role == Role::Player) placeFreeSince = world.Now();
    member.role = role;
    member.isReady = false;
    member.whereabouts.reset();
    member.team = Rules().TeamFor(*this, member);
    member.lastRecord = DescribeMember(*this, member).Bytes();  // everybody asks for it
    TellAll(410, BodyWriter().U32(member.Uid()).U8(uint8_t(role)));
    TellLevels();
    Announce();
}

void Room::SetReady(Member& member, bool isReady) {
    member.isReady = isReady;
    TellAll(319, BodyWriter().U32(member.Uid()).U8(isReady ? 1 : 2));
}

void Room::SetTeam(Member& member, uint8_t team) {
    member.team = team;
    TellAll(364, BodyWriter().U32(member.Uid()).U8(team));
}

void Room::SetDownloading(Member& member, bool isDownloading) {
    member.isDownloading = isDownloading;
    TellAll(399, BodyWriter().U8(isDownloading ? 1 : 2).U32(member.Uid()));
}

// ---- What the master does

void Room::SetOptions(RoomOptions wanted) {
    Teams before = Rules().teams;
    options = std::move(wanted);
    if (options.mode != Mode::PUNCHING) EndEvent();
    TellOptions();
    if (Rules().teams != before) {
        // All teams are cleared first, so that TeamFor counts only the players already dealt. Four
        // players under Teams::Two come out as 1, 2, 1, 2 by slot.
        for (Member& member : members) member.team = 0;
        for (Member* player : Players()) SetTeam(*player, Rules().TeamFor(*this, *player));
    }
    Announce();
}

void Room::FillPot(uint32_t beat) {
    pot += beat;
    TellAll(437, DescribePot(pot));
}

// However it ends, the pot is the host's.
void Room::EndEvent() {
    prize.reset();
    // Emptied before the payment, so a second call pays nothing: after three guesses of 100 the
    // host gets 300 once.
    uint32_t won = std::exchange(pot, 0);
    if (won == 0) return;
    world.Of<Belongings>(*world.FindByUid(masterUid)).beat += won;
    TellAll(437, DescribePot(won, true));
}

static BodyWriter SlotNews(SlotCommand command, Role role, int slot) {
    return BodyWriter().U8(uint8_t(command)).U8(DONE).U8(uint8_t(role)).U8(uint8_t(slot));
}

void Room::SetClosed(Role role, int slot, bool isClosed) {
    if (isClosed)
        closedSlots.insert({role, slot});
    else
        closedSlots.erase({role, slot});
    TellAll(340, SlotNews(isClosed ? SlotCommand::Close : SlotCommand::Open, role, slot));
    Announce();
}

void Room::Kick(Member& member) {
    kicked.insert(member.Uid());
    // Sent while the member is still in the room and has a slot to name. Leave comes last, since
    // the member may be gone after it.
    TellAll(340, SlotNews(SlotCommand::Kick, member.role, member.slot));
    Tell(member, 310, BodyWriter().U8(DONE));
    world.Get<Rooms>().Leave(member.account);
}

void Room::HandOver(Member& member) {
    masterUid = member.Uid();
    if (member.isReady) SetReady(member, false);
    TellAll(340, SlotNews(SlotCommand::HandOver, member.role, member.slot));
}

// ---- Games

void Room::Start(double patience) {
    state = State::Starting;
    Announce();
    BeginWhenAllAreThere(patience);
}

void Room::BeginWhenAllAreThere(double patience) {
    constexpr double LOOK_AGAIN = 0.25;
    if (state != State::Starting) return;
    auto isThere = [](const Member& member) { return member.hasArrived && !member.isDownloading; };
    // With a patience of 1 second the looks come at 1, 0.75, 0.5, 0.25 and 0 left, and the last
    // begins without those who are missing.
    if (patience <= 0 || std::ranges::all_of(members, isThere)) return Begin();
    ServerLoop::After(LOOK_AGAIN, m_life, [=, this] { BeginWhenAllAreThere(patience - LOOK_AGAIN); });
}

void Room::Begin() {
    state = State::Playing;
    danceSeed = world.Dice() % 1'000'000;
    const ModeRules& rules = Rules();
    // Coins are taken only now, so a start that is called off costs nobody one.
    for (const Member& member : members)
        if (rules.coin != 0 && !member.IsComputer()) world.Of<Belongings>(member.account).Pay(rules.coin, 1);
    DateTime start = DateTime::FromTicks(world.Now()) + TimeSpan::FromSeconds(rules.startAhead);
    TellAll(322, BodyWriter().Text(start.ToString("yyyy/MM/dd-HH:mm:ss:fff"), 60).U32(rules.luckyCoins).U32(danceSeed));
    // A room with only computer players is Playing without a game object, so game may be null in
    // that state.
    if (HasPeople() && rules.makeGame) game = rules.makeGame(*this);
}

// Moving the pointer into a task for later empties game at once, yet lets the object live until
// its own method has returned.
void Room::EndGame() {
    // The game may be the caller.
    ServerLoop::After(0, m_life, [ended = std::exchange(game, nullptr)] {});
    state = State::Waiting;
    for (Member& member : members) {
        member.listsAsked = 0;
        // People must arrive anew before the next start, while computer players count as there.
        member.hasArrived = member.IsComputer();
        member.comesFromGame = !member.IsComputer();
        member.whereabouts.reset();
        if (member.isReady) SetReady(member, false);
    }
    Announce();
}

}  // namespace Local
