/*
 * Lets players call others in: they can name the friend who brought them, list those free to join,
 * and send an invitation to a room. Each handler reads its fields in the order they lie in the
 * request, then looks up accounts through the world. PassOn hands its result to the free function
 * Invite, which builds the message for the guest.
 */
#include "server/lobby/invitations.h"

#include "server/quests/quests.h"
#include "server/rooms/computer_players.h"
#include "server/social/friends.h"
#include "server/social/pen_pals.h"
#include "server/social/post_office.h"
#include "server/world/family.h"

namespace Local {

// Who has named the friend that brought them to the game. Everybody may do so once.
struct BroughtFriends {
    static constexpr const char* NAME = "broughtFriends";
    std::vector<uint32_t> uids;
    KEPT(uids)
};

void Invite(GameWorld& world, const GameAccount& guest, const Invitation& invitation) {
    constexpr uint8_t OF_A_PLAYER = 1;
    BodyWriter body;
    // Text takes bytes, not letters: 60 bytes hold 30 UTF-16 units, and a longer name is cut.
    body.U8(OF_A_PLAYER).Text(guest.name, 60).U32(invitation.server).U32(invitation.room);
    body.Text(invitation.password, 20).CountedText(invitation.message).Text(invitation.host, 60);
    world.Tell(guest, 453, body);
}

class Invitations : public Family {
public:
    explicit Invitations(GameWorld& world) : Family(world) {
        On(374, Call(&Invitations::NoteFriend));
        On(452, 4, Call(&Invitations::ListPlayers));
        OnOtherKinds(452, Call(&Invitations::PassOn));
    }

private:
    void NoteFriend(Request& request) {
        constexpr uint8_t UNKNOWN = 3, COUNTED_BEFORE = 4, ONESELF = 5;
        GameAccount* named = world.FindByName(request.Text(60));
        std::vector<uint32_t>& counted = world.Shared<BroughtFriends>().uids;
        // All refusals come before the first change, so a refused request can be repeated with
        // another name.
        if (!named) return request.Refuse(UNKNOWN);
        if (named == &request.account) return request.Refuse(ONESELF);
        if (std::ranges::count(counted, request.account.uid)) return request.Refuse(COUNTED_BEFORE);
        // The list holds the one who names, not the one named, so a player can be named by many
        // but names only once.
        counted.push_back(request.account.uid);
        CountForQuests(world, request.account, "invitation");
        world.Get<PostOffice>().Deliver(*named, {Letter::EVENT_INVITATION, request.account.name});
        request.Done();
    }

    // Those who are free to come, and people first: a message doesn't hold everybody.
    void ListPlayers(Request& request) {
        constexpr size_t MOST = 200;
        std::vector<const GameAccount*> players;
        for (const auto& other : world.Accounts) {
            bool isFree = world.Get<Friends>().IsOnline(*other) && !world.Get<Rooms>().RoomOf(*other);
            if (isFree && !other->name.empty() && other.get() != &request.account) players.push_back(other.get());
        }
        // The partition is stable and comes before the cut: of 150 people and 100 computer
        // players, all the people and the first 50 computer players remain.
        std::ranges::stable_partition(players, [](const GameAccount* one) { return !IsComputer(*one); });
        players.resize(std::min(players.size(), MOST));
        BodyWriter list;
        list.U32(uint32_t(players.size()));
        for (const GameAccount* one : players) list.U32(one->uid).Text(one->name, 60).U8(0);
        request.Answer(list);
    }

    void PassOn(Request& request) {
        std::string invited = request.Text(60);
        // Braces guarantee that the reads run from left to right, as the fields lie in the body;
        // arguments in parentheses would not.
        Invitation invitation{request.account.name, request.U32(), request.U32(), request.Text(20),
                              request.CountedText()};
        GameAccount* guest = world.FindByName(invited);
        // An unknown name ends the matter without any answer to the host.
        if (!guest) return;
        // Inviting somebody lifts their earlier kick from the host's present room.
        if (Room* room = world.Get<Rooms>().RoomOf(request.account)) room->kicked.erase(guest->uid);
        world.Get<ComputerPlayers>().Invite(*guest, request.account);
        Invite(world, *guest, invitation);
    }
};
FAMILY(Invitations)

}  // namespace Local
