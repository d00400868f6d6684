/*
 * Keeps each player's friends, open requests and blocks, and tells connected players who asks,
 * parts, comes or goes. Requests by name or UID lead to Ask, Accept and Part, which change the
 * lists and send the news themselves; computer players ask and accept through the same methods as
 * people. Whoever has somebody as a friend stands in that one's friends or requests, so a player's
 * own two lists name everybody who must hear of a parting.
 */
#include "server/social/friends.h"

#include "server/items/belongings.h"
#include "server/items/item_use.h"
#include "server/rooms/computer_players.h"
#include "server/social/pen_pals.h"

namespace Local {

namespace Messenger {
constexpr uint16_t ASKED = 348, TOLD = 349;
constexpr uint8_t FRIENDS = 5, BLOCKS = 6, BLOCK = 9, UNBLOCK = 10, ASK = 11, WAS_ASKED = 12, ACCEPT = 13, PART = 15,
                  IS_ONLINE = 17, CAME = 18, WENT = 19;
constexpr uint32_t FRIEND_GROUP = 1, REQUEST_GROUP = 2;
constexpr size_t MOST = 120;  // of each list: friends and requests share a count of one byte
}  // namespace Messenger

static constexpr uint32_t ERASER = 112;  // the item that ends all friendships
static constexpr uint8_t OTHERS_USE = 3;

static bool Lists(const std::vector<uint32_t>& uids, const GameAccount& account) {
    return std::ranges::find(uids, account.uid) != uids.end();
}

static BodyWriter DescribeContact(const GameAccount& account) {
    return BodyWriter().U32(account.uid).Text(account.name, 60).U8(account.gender);
}

Friends::Friends(GameWorld& world) : Family(world) {
    using namespace Messenger;
    On(ASKED, FRIENDS, Call(&Friends::ListFriends));
    On(ASKED, BLOCKS, Call(&Friends::ListBlocks));
    On(ASKED, BLOCK, Call(&Friends::Block));
    On(ASKED, UNBLOCK, Call(&Friends::Unblock));
    On(ASKED, ASK, Call(&Friends::AskByName));
    On(ASKED, ACCEPT, Call(&Friends::AcceptByUid));
    On(ASKED, PART, Call(&Friends::PartByUid));
}

void Friends::OnStart() {
    world.Get<ItemUse>().Uses[ERASER] = [this](Request& request, OwnedThing* thing) { PartFromAll(request, thing); };
}

void Friends::OnEnter(GameAccount& account) {
    TellPresence(account, true);
}

void Friends::OnLeave(GameAccount& account) {
    TellPresence(account, false);
}

// Goes through all accounts and not through the player's own friends, because the listeners are
// those who list the player. One who has asked and still waits for an answer hears of it too.
void Friends::TellPresence(GameAccount& account, bool isOnline) {
    using namespace Messenger;
    for (const auto& other : world.Accounts)
        if (world.SessionOf(*other) && Lists(world.Of<Relations>(*other).friends, account))
            world.Tell(*other, TOLD, BodyWriter().U8(isOnline ? CAME : WENT).U32(account.uid));
}

// Computer players are judged by the set alone and people by their session, so a computer player
// needs no session to be online.
bool Friends::IsOnline(const GameAccount& account) const {
    return IsComputer(account) ? !m_offlineComputers.contains(account.uid) : world.SessionOf(account) != nullptr;
}

void Friends::SetOnline(GameAccount& computer, bool isOnline) {
    // Erasing and inserting return different types; the casts to void let both stand in one
    // conditional.
    isOnline ? void(m_offlineComputers.erase(computer.uid)) : void(m_offlineComputers.insert(computer.uid));
    TellPresence(computer, isOnline);
}

// Each round sets the timer for the next, so one call is enough. A second call would start a
// second chain beside the first.
void Friends::KeepMeeting() {
    constexpr double ROUND = 20;  // seconds
    After(ROUND, [this] {
        for (const auto& account : world.Accounts)
            if (world.SessionOf(*account) && !account->name.empty()) Surprise(*account);
        KeepMeeting();
    });
}

void Friends::Surprise(GameAccount& person) {
    constexpr size_t PATIENCE = 3;  // requests that wait for an answer
    const Relations& relations = world.Of<Relations>(person);
    // The account may be null when a UID no longer leads to anybody. Computer players in a room
    // are left alone, so none goes offline in the middle of a dance.
    auto isFree = [this](GameAccount* one) { return one && IsComputer(*one) && !world.Get<Rooms>().RoomOf(*one); };
    // At most one surprise per round: the stranger gets a turn only when the first condition
    // fails. The test for an empty list comes first, as there must be a friend to pick.
    if (!relations.friends.empty() && Happens(world, 20)) {
        GameAccount* known = world.FindByUid(AnyOf(world, relations.friends));
        if (isFree(known)) SetOnline(*known, !IsOnline(*known));
    } else if (relations.requests.size() < PATIENCE && Happens(world, 10)) {
        GameAccount* stranger = AnyOf(world, world.Accounts).get();
        // Ask may still say no, for a block or a full list. Then this round simply brings nothing.
        if (isFree(stranger) && IsOnline(*stranger) && !Lists(relations.friends, *stranger)) Ask(*stranger, person);
    }
}

void Friends::TellIfOnline(GameAccount& listener, const GameAccount& other) {
    if (IsOnline(other)) world.Tell(listener, Messenger::TOLD, BodyWriter().U8(Messenger::IS_ONLINE).U32(other.uid));
}

void Friends::ListFriends(Request& request) {
    const Relations& relations = request.Own<Relations>();
    BodyWriter records;
    // Counted while the records are written, since the count goes out before them and UIDs without
    // an account are left out. Two full lists make 240, which still fits into the byte.
    uint8_t count = 0;
    for (auto [uids, group] : {std::pair(&relations.friends, Messenger::FRIEND_GROUP),
                               std::pair(&relations.requests, Messenger::REQUEST_GROUP)})
        for (uint32_t uid : *uids)
            if (GameAccount* other = world.FindByUid(uid)) records.Raw(DescribeContact(*other).U32(group)), ++count;
    request.Answer(BodyWriter().U8(count).Raw(records));
    // Friends only, and after the list: this news names a contact by nothing but the UID.
    for (uint32_t uid : relations.friends)
        if (GameAccount* other = world.FindByUid(uid)) TellIfOnline(request.account, *other);
}

void Friends::ListBlocks(Request& request) {
    BodyWriter records;
    uint8_t count = 0;
    for (uint32_t uid : request.Own<Relations>().blocks)
        if (GameAccount* other = world.FindByUid(uid)) records.Raw(DescribeContact(*other)), ++count;
    request.Answer(BodyWriter().U8(count).Raw(records));
}

void Friends::Block(Request& request) {
    GameAccount* other = world.FindByName(request.Text(60));
    std::vector<uint32_t>& blocks = request.Own<Relations>().blocks;
    // Oneself, a second entry for the same player and a full list are refused. A block only stops
    // later requests in Ask; it doesn't end a friendship.
    if (!other || other == &request.account || Lists(blocks, *other) || blocks.size() >= Messenger::MOST)
        return request.Answer(BodyWriter().U8(REFUSED).U32(0));
    blocks.push_back(other->uid);
    request.Done(BodyWriter().U32(other->uid));
}

void Friends::Unblock(Request& request) {
    uint32_t uid = request.U32();
    // The number of erased entries decides: unblocking somebody who wasn't blocked is refused.
    request.Answer(BodyWriter().U8(std::erase(request.Own<Relations>().blocks, uid) ? DONE : REFUSED).U32(uid));
}

// False means that neither side's lists have changed. What counts as full are the two lists that a
// new request makes longer: the asker's friends and the other's requests.
bool Friends::Ask(GameAccount& asker, GameAccount& asked) {
    using namespace Messenger;
    Relations &mine = world.Of<Relations>(asker), &theirs = world.Of<Relations>(asked);
    bool isFull = mine.friends.size() >= MOST || theirs.requests.size() >= MOST;
    if (&asker == &asked || isFull || Lists(mine.friends, asked) || Lists(theirs.blocks, asker)) return false;
    // When B has asked A and A now asks B, A's requests hold B already. So this is an acceptance,
    // and it must come before the lists grow, or B would get a request from a friend.
    if (Lists(mine.requests, asked)) return Accept(asker, asked);
    mine.friends.push_back(asked.uid);
    theirs.requests.push_back(asker.uid);
    world.Tell(asked, TOLD, BodyWriter().U8(WAS_ASKED).U8(DONE).Raw(DescribeContact(asker)).U32(REQUEST_GROUP));
    // Only after the request is in their list, because Accept looks for it there.
    if (IsComputer(asked)) Accept(asked, asker);
    return true;
}

bool Friends::Accept(GameAccount& asked, GameAccount& asker) {
    using namespace Messenger;
    Relations& mine = world.Of<Relations>(asked);
    // The size is tested first, so a full list leaves the request standing for later. Erasing also
    // proves that there was a request at all.
    if (mine.friends.size() >= MOST || !std::erase(mine.requests, asker.uid)) return false;
    mine.friends.push_back(asker.uid);
    // Only the one who accepts is told; the asker has had the friend since asking.
    world.Tell(asked, TOLD, BodyWriter().U8(ACCEPT).U8(DONE).Raw(DescribeContact(asker)).U32(FRIEND_GROUP));
    TellIfOnline(asked, asker);
    return true;
}

// Clears both lists on both sides, so it also takes back or turns down a request that was never
// accepted.
void Friends::Part(GameAccount& one, GameAccount& other) {
    for (auto [who, whom] : {std::pair(&one, &other), std::pair(&other, &one)}) {
        Relations& relations = world.Of<Relations>(*who);
        std::erase(relations.friends, whom->uid);
        std::erase(relations.requests, whom->uid);
        world.Tell(*who, Messenger::TOLD, BodyWriter().U8(Messenger::PART).U8(DONE).U32(whom->uid));
    }
}

void Friends::AskByName(Request& request) {
    GameAccount* other = world.FindByName(request.Text(60));
    if (!other || !Ask(request.account, *other)) return request.Refuse();
    request.Done(DescribeContact(*other).U32(Messenger::FRIEND_GROUP));
    TellIfOnline(request.account, *other);
}

void Friends::AcceptByUid(Request& request) {
    GameAccount* other = world.FindByUid(request.U32());
    // No answer on success: Accept has already told the player, with DONE in the news. Part does
    // the same for PartByUid.
    if (!other || !Accept(request.account, *other)) request.Refuse();
}

void Friends::PartByUid(Request& request) {
    GameAccount* other = world.FindByUid(request.U32());
    const Relations& mine = request.Own<Relations>();
    if (!other || !(Lists(mine.friends, *other) || Lists(mine.requests, *other))) return request.Refuse();
    Part(request.account, *other);
}

// The player's own blocks go too. Those of others stay theirs.
void Friends::PartFromAll(Request& request, OwnedThing* eraser) {
    if (!eraser) return ItemUse::RefuseUse(request, ERASER);
    request.SkipRest();
    request.Own<Belongings>().UseUp(*eraser);
    // Takes the lists out and leaves empty ones behind, so the loop runs over a copy of its own.
    const Relations mine = std::exchange(request.Own<Relations>(), {});
    for (const std::vector<uint32_t>* uids : {&mine.friends, &mine.requests})
        for (uint32_t uid : *uids) {
            GameAccount* other = world.FindByUid(uid);
            if (!other) continue;
            // Changed here and not through Part, so that the others hear of the item and the
            // player gets one answer instead of news for each contact.
            Relations& theirs = world.Of<Relations>(*other);
            std::erase(theirs.friends, request.account.uid);
            std::erase(theirs.requests, request.account.uid);
            world.Tell(*other, 386, BodyWriter().U8(OTHERS_USE).U32(ERASER).U32(request.account.uid));
        }
    request.Done(BodyWriter().U32(ERASER));
}

FAMILY(Friends)

}  // namespace Local
