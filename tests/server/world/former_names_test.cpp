/*
 * Renames accounts with a ticket and checks that a name once given up stays with the account that
 * had it. Others can't take it, letters to it still arrive, and its owner may return to it.
 */
#include "server/world/former_names.h"

#include "server/items/item_use.h"
#include "server/rooms/rooms_fixture.h"
#include "server/social/post_office.h"

using Local::Belongings;
using Local::FormerNames;
using Local::ItemUse;
using Local::Letter;
using Local::Mailbox;

namespace {

class FormerNamesTest : public ServerRooms {
protected:
    // Adds the ticket it uses, so callers need none. The result is read from the account's name,
    // which makes a refusal come back as false.
    bool Rename(GameAccount& who, const std::string& name) {
        constexpr uint32_t TICKET = 8;
        BodyWriter body = BodyWriter().Text(name, 60);
        Local::Request request{BodyReader(body), world, *world.SessionOf(*account), who, 385};
        world.Get<ItemUse>().Uses.at(TICKET)(request,
                                             &world.Of<Belongings>(who).Add(Local::ThingKind::GENERAL, TICKET));
        return who.name == name;
    }
};

TEST_F(FormerNamesTest, StayWithWhoHadThem) {
    constexpr uint8_t SEND = 3;
    GameAccount& ann = world.AddAccount("a@b/1", "Theo", GameAccount::MALE);
    GameAccount& bob = world.AddAccount("a@b/2", "Bob", GameAccount::MALE);
    ASSERT_TRUE(Rename(ann, "Ann"));
    // Case makes no difference: "theo" is as taken as "Theo".
    EXPECT_FALSE(Rename(bob, "theo"));
    EXPECT_NE(Computers().Regular(GameAccount::MALE, 0).name, "Theo");
    BodyWriter letter = BodyWriter().U8(SEND).U8(Letter::PLAIN).Text("Theo", 60).Text("", 100);
    SendAsPlayer(350, letter.CountedText("Hi").U8(0).U32(0).U8(0).U8(0));
    EXPECT_EQ(world.Of<Mailbox>(ann).letters.size(), 1u);
    EXPECT_TRUE(Rename(ann, "Theo")) << "it is still hers";

    // Whoever withdraws may come back by the same sign-in.
    world.Shared<FormerNames>().Note(ann);
    // Note has to come first, since the emptied account no longer tells whose name it was.
    ann = {};
    EXPECT_FALSE(Rename(bob, "Theo"));
    EXPECT_TRUE(Rename(world.AddAccount("a@b/1", "New"), "Theo"));
}

}  // namespace
