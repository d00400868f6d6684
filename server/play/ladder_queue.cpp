/*
 * Finds opponents for ranking matches. Register() notes a wish with a ticket, and some seconds
 * later FindOpponent() takes it out and pairs the player with somebody waiting for the same mode,
 * or else with a computer player. A master who is a person needs a room before Invite() can fetch
 * the guest, whom m_guests remembers until then. If the computer is master, its room is opened at
 * once and the invitation follows the pairing.
 */
#include "server/play/ladder_queue.h"

#include "platform/device/date_time.h"
#include "server/play/song_sheet.h"
#include "server/rooms/badges.h"
#include "server/rooms/computer_players.h"

namespace Local {

FAMILY(LadderQueue)

static constexpr uint8_t REGISTER = 1, MATCHED = 2, INVITE = 3, CANCEL = 5, HOURS = 8;
// RankingDuel is set up for the same two numbers, and both places have to agree.
static constexpr uint32_t BUBBLE_DUEL = 5, CLASSIC_DUEL = 13;
static constexpr double SEARCH_SECONDS = 5, WAIT_FOR_GUEST = 30;

LadderQueue::LadderQueue(GameWorld& world) : Family(world) {
    On(402, REGISTER, Call(&LadderQueue::Register));
    On(402, INVITE, Call(&LadderQueue::Invite));
    On(402, CANCEL, Call(&LadderQueue::Cancel));
    On(402, HOURS, Call(&LadderQueue::TellHours));
}

void LadderQueue::OnLeave(GameAccount& account) {
    m_waiting.erase(account.uid);
    m_guests.erase(account.uid);
}

void LadderQueue::TellHours(Request& request) {
    static constexpr Styles WEEK[] = {EITHER, BUBBLE, CLASSIC, BUBBLE, CLASSIC, BUBBLE, EITHER};  // from Sunday on
    constexpr uint32_t HIGHEST_RANK = 10;
    Styles today = styles == BY_WEEKDAY ? WEEK[DateTime::FromTicks(world.Now()).DayOfWeek()] : styles;
    request.Answer(BodyWriter().U8(today).U32(0).U32(24).U32(HIGHEST_RANK));
}

void LadderQueue::Register(Request& request) {
    uint32_t mode = request.U32(), uid = request.account.uid;
    if (mode != BUBBLE_DUEL && mode != CLASSIC_DUEL) return request.Refuse();
    // A second request replaces the first. If ticket 8 follows ticket 7 after three seconds, the
    // timer of 7 finds another ticket and does nothing, and the timer of 8 searches.
    m_waiting[uid] = {mode, ++m_tickets};
    request.Done();
    After(SEARCH_SECONDS, [this, uid, ticket = m_tickets] {
        if (m_waiting.contains(uid) && m_waiting.at(uid).ticket == ticket) FindOpponent(*world.FindByUid(uid));
    });
}

void LadderQueue::Cancel(Request& request) {
    OnLeave(request.account);
    request.Done();
}

void LadderQueue::FindOpponent(GameAccount& player) {
    // With their own wish taken out first, players can't be paired with themselves. Whoever has
    // gone or already sits in a room loses it here.
    auto [mode, ticket] = m_waiting.extract(player.uid).mapped();
    if (!world.SessionOf(player) || world.Get<Rooms>().RoomOf(player)) return;
    auto other = std::ranges::find(m_waiting, mode, [](const auto& entry) { return entry.second.mode; });
    // The other wish goes as well, so its timer finds nothing. Of several, the lowest uid comes
    // first, as the map is sorted by it.
    if (other != m_waiting.end()) return Pair(player, *world.FindByUid(m_waiting.extract(other).key()), mode);
    // With an odd ticket the player is the guest, with an even one the host. All players draw from
    // the same counter.
    if (ticket % 2 == 1) return OpenComputersRoom(player, mode);
    Pair(player, world.Get<ComputerPlayers>().IdleAccount(player.gender), mode);
}

void LadderQueue::Pair(GameAccount& master, GameAccount& guest, uint32_t mode) {
    m_guests[master.uid] = guest.uid;
    TellPair(master, guest, DrawSong(mode));
}

void LadderQueue::OpenComputersRoom(GameAccount& guest, uint32_t mode) {
    uint32_t server = world.Get<Rooms>().ServerOf(*world.SessionOf(guest));
    // Four digits in any case, from 1111 to 1111 + 8888 = 9999.
    RoomOptions options{.isSecret = true, .password = std::to_string(1111 + world.Dice() % 8889), .mode = mode};
    options.song = DrawSong(mode);
    Room& room = world.Get<ComputerPlayers>().OpenRoom(server, options, 1);
    room.isComputersOwn = false;
    GameAccount& master = room.members.front().account;
    TellPair(master, guest, options.song);
    TellInvitation(room, guest);
    // Closes the room if nobody came. It is looked up anew because it may be gone by then, and the
    // mode is compared in case the computer player sits in another.
    After(WAIT_FOR_GUEST, [this, &master, mode] {
        Room* room = world.Get<Rooms>().RoomOf(master);
        if (room && room->options.mode == mode && !room->HasPeople()) world.Get<Rooms>().Close(*room);
    });
}

LadderQueue::Song LadderQueue::DrawSong(uint32_t mode) {
    Style style = mode == CLASSIC_DUEL ? Style::Classic : Style::Bubble;
    // Songs are taken to be numbered from 1 without a gap. If 1 to 3 have judge times and 4 has
    // none, the draw is from 1 to 3.
    Song last = 1;
    while (!SongSheet(world.Tables, style, last + 1).judgeTimes.empty()) ++last;
    return 1 + Song(world.Dice() % last);
}

void LadderQueue::TellPair(GameAccount& master, GameAccount& guest, Song song) {
    BodyWriter notice = BodyWriter().U8(MATCHED).U32(master.uid).U32(0).U32(song).U8(2);
    for (GameAccount* player : {&master, &guest}) {
        notice.U32(player->uid).U32(world.Of<Badges>(*player).ladderGrade);
        notice.U32(world.Of<Career>(*player).ladderPoints).U8(player->gender).Text(player->name, 60);
    }
    for (GameAccount* player : {&master, &guest}) world.Tell(*player, 403, notice);
}

// Whatever the request says, it invites the master's own guest into the master's own room.
void LadderQueue::Invite(Request& request) {
    request.SkipRest();
    // Taken out, so that a second request invites nobody. A request without a room uses the guest
    // up too.
    auto found = m_guests.extract(request.account.uid);
    Room* room = world.Get<Rooms>().RoomOf(request.account);
    GameAccount* guest = found ? world.FindByUid(found.mapped()) : nullptr;
    if (!guest || !room) return;
    TellInvitation(*room, *guest);
    world.Get<ComputerPlayers>().Invite(*guest, request.account);
}

void LadderQueue::TellInvitation(const Room& room, const GameAccount& guest) {
    BodyWriter notice = BodyWriter().U8(INVITE).U32(room.masterUid).U32(guest.uid);
    world.Tell(guest, 403, notice.U32(room.server).U32(room.number).Text(room.options.password, 20));
}

}  // namespace Local
