/*
 * Lets computer players act on a timer: they shout, post, write letters, thank for invitations and
 * invite people into their rooms. KeepTalking throws the dice for each of these every round and
 * then sets the next round. The letters and invitations go to connected players with a name, whom
 * People gathers anew each time, while the speakers are mostly picked by Somebody.
 */
#include "server/social/gossip.h"

#include "server/lobby/invitations.h"
#include "server/play/career.h"
#include "server/rooms/computer_players.h"
#include "server/social/chat_channels.h"
#include "server/social/community_board.h"
#include "server/social/pen_pals.h"
#include "server/social/post_office.h"

namespace Local {

FAMILY(Gossip)

static GameAccount& Somebody(GameWorld& world) {
    // Numbers 0 to 11 for either gender, so the same few computer players turn up again and again.
    constexpr size_t REGULARS = 12;
    uint8_t gender = Happens(world, 50) ? GameAccount::MALE : GameAccount::FEMALE;
    return world.Get<ComputerPlayers>().Regular(gender, world.Dice() % REGULARS);
}

// The throws are independent: a round may bring several things or none. It needs to be called only
// once, as a second call would start a second chain of rounds.
void Gossip::KeepTalking() {
    constexpr double ROUND = 30;  // seconds
    After(ROUND, [this] {
        if (Happens(world, 20)) Shout();
        if (Happens(world, 5)) Post();
        if (Happens(world, 2)) WriteLetters();
        if (Happens(world, 2)) ThankForInvitation();
        if (Happens(world, 8)) Invite();
        KeepTalking();
    });
}

void Gossip::Shout() {
    struct Line {
        uint8_t headline, color;
        const char* text;
    };
    static constexpr Line LINES[] = {
        {0, 5, "Our fam dances every evening. Come and see us!"},   {1, 1, "My room has a free place, follow me!"},
        {2, 1, "A perfect score! I still can't believe it."},       {3, 5, "You can do it, Team Blue!"},
        {5, 2, "Level 10 is closer than you think. Keep dancing!"}, {7, 5, "The shop has new shoes. That is all."},
        {8, 0, "To the stranger in the paper wings: hello."}};
    const Line& line = AnyOf(world, LINES);
    world.Get<ChatChannels>().Broadcast(Somebody(world),
                                        {ChatChannels::TO_ALL_SERVERS, line.headline, line.color, line.text});
}

void Gossip::Post() {
    static constexpr std::pair<const char*, const char*> POSTS[] = {
        {"Today's look", "Not bad for a Tuesday."},
        {"New in my closet", "I had to show it to somebody."},
        {"Rate my outfit", "Honest answers only, please."},
        {"Ready for the stage", "See you on the dance floor!"}};
    auto [title, text] = AnyOf(world, POSTS);
    constexpr size_t MOST = 200;  // or the servers' file would grow for ever
    BoardPosts& board = world.Shared<BoardPosts>();
    board.Add(world, Somebody(world), title, text);
    // The smaller of the two is subtracted so that the unsigned result can't wrap: 150 posts give
    // 0, 203 give 3.
    size_t surplus = board.posts.size() - std::min(board.posts.size(), MOST);
    std::erase_if(board.posts, [&](const BoardPost& post) {
        const GameAccount* writer = world.FindByUid(post.writer);  // none who has withdrawn
        // Counting down comes last, so only a post that really goes uses up the surplus. With a
        // surplus of 3 the first three posts by computer players or withdrawn writers go. Those of
        // people stay, even if the board then remains longer than MOST.
        return surplus > 0 && (!writer || IsComputer(*writer)) && surplus-- > 0;
    });
}

static std::vector<GameAccount*> People(GameWorld& world) {
    std::vector<GameAccount*> people;
    for (const auto& account : world.Accounts)
        if (world.SessionOf(*account) && !account->name.empty()) people.push_back(account.get());
    return people;
}

void Gossip::WriteLetters() {
    for (GameAccount* reader : People(world)) {
        const GameAccount& writer = PenPal(world, world.Dice() % 2);
        world.Get<PostOffice>().Deliver(*reader, {Letter::PLAIN, writer.name, FriendlyWords(world)});
    }
}

// Somebody new names a player as who has brought them here. That is nobody who has only just come.
void Gossip::ThankForInvitation() {
    constexpr size_t SONGS = 3;
    for (GameAccount* host : People(world)) {
        const Career& career = world.Of<Career>(*host);
        // The entries of both records count together: two in one and one in the other are enough.
        if (career.classic.size() + career.bubble.size() >= SONGS)
            world.Get<PostOffice>().Deliver(*host, {Letter::EVENT_INVITATION, Somebody(world).name});
    }
}

// One invitation at a time. The room waits for its guest a while before it dances without them.
void Gossip::Invite() {
    constexpr double PATIENCE = 300;  // seconds; as long as a client shows it
    Rooms& rooms = world.Get<Rooms>();
    for (GameAccount* guest : People(world)) {
        std::vector<Room*> open = rooms.All();
        // A guest whom some room still awaits gets no second invitation.
        bool isAwaited = std::ranges::any_of(open, [&](Room* room) { return room->awaited.contains(guest->uid); });
        if (isAwaited || rooms.RoomOf(*guest)) continue;
        uint32_t server = rooms.ServerOf(*world.SessionOf(*guest));
        // Leaves rooms on the guest's server that computer players own, that wait with a free
        // place and aren't secret, and whose mode can start a dance. Empty ones go too, because
        // the invitation bears the name of the first member.
        std::erase_if(open, [server](Room* room) {
            bool isOpen = room->isComputersOwn && room->state == Room::State::Waiting && room->FreeSlot(Role::Player);
            bool isForDancing = room->Rules().fewestPlayers != ModeRules::NEVER && !room->options.isSecret;
            return !isOpen || !isForDancing || room->server != server || room->members.empty();
        });
        if (open.empty()) continue;
        Room& room = *AnyOf(world, open);
        room.awaited.insert(guest->uid);
        // Keeps the UID and no pointer to guest or room, as either may be gone after five minutes.
        // All the rooms there are by then are searched for it.
        After(PATIENCE, [&rooms, uid = guest->uid] {
            for (Room* host : rooms.All()) host->awaited.erase(uid);
        });
        // Without the qualification the name would find this method and not the free function.
        Local::Invite(world, *guest,
                      {room.members.front().account.name, room.server, room.number, "", "Come and dance with us!"});
    }
}

}  // namespace Local
