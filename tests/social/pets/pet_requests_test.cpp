/*
 * Drives the pet requests of the player's NetComponent_Pet against a simulated server and checks
 * both ends: what the client reports through EventHub and PlayerInfo, and what the server's Kennel
 * and belongings hold afterwards. Requests go out as message 462 and answers come back as 463, so
 * a test replaces the handler of 462, or tells a 463 by hand, to bring about damage, silence or
 * news of others. Send() stays true while an answer is awaited, and PumpUntil runs the world until
 * it turns false.
 */
#include "avatar/model/player_info.h"
#include "requests/request_fixture.h"
#include "server/social/kennel.h"
#include "social/pets/net_component_pet.h"
#include "social/pets/pet_data.h"

// The player's pets, with a server that keeps them and no screen.
class PetRequests : public RequestTest {
protected:
    Local::Kennel& Kennel() { return world.Get<Local::Kennel>(); }
    NetComponent_Pet& Net() { return *NetComponent_Pet::OfPlayer(); }
    static std::vector<std::string> Names() {
        std::vector<std::string> names;
        for (const auto& pet : PlayerInfo::Inst()->m_Pets) names.push_back(pet->PetName);
        return names;
    }
    // False means the answer was still awaited when the pumping gave up, so callers assert on it
    // before they read Names().
    bool List() {
        Net().ReqInfo(0);
        return PumpUntil([this] { return !Net().Send(); });
    }
};

TEST_F(PetRequests, AListingComesWholeAndReplacesTheLast) {
    for (int i = 1; i <= 9; ++i) Kennel().GiveTo(*account, 7001, fmt::format("Pet{}", i));
    Local::Pet& last = Own<Local::Pets>().all.back();
    // Index 10 of the server's lines has to arrive as Massege_Petster_Fail, and the Korean text
    // shows that more than ASCII survives the trip.
    last.level = 12, last.hunger = 70, last.bonusFan = 3, last.lines[10] = "괜찮아";
    Heard listings(EventHub::OnPetInfo);
    Net().ReqInfo(0);
    // Nothing is pumped between the two calls, so the second is made while the first still waits.
    Net().ReqInfo(0);
    ASSERT_TRUE(PumpUntil([this] { return !Net().Send(); }));
    EXPECT_EQ(listings.Count(), 1) << "two equal ones at once are one";
    EXPECT_EQ(world.Game.Received(462).size(), 1u);
    ASSERT_EQ(Names().size(), 9u);
    const PetData& pet = *PlayerInfo::Inst()->m_Pets.back();
    EXPECT_EQ(
        std::tuple(pet.UID, pet.AccItemID, pet.PetName, pet.Level, pet.Hunger, pet.BonusFan, pet.Massege_Petster_Fail),
        std::tuple(last.uid, 7001, "Pet9", 12, 70, 3, "괜찮아"));

    // Eight pets go on the server while the client still holds nine, so a listing that merely
    // added or updated would leave old names behind. The reference `last` is dead from here on.
    Own<Local::Pets>().all.resize(1);
    ASSERT_TRUE(List());
    EXPECT_EQ(Names(), std::vector<std::string>{"Pet1"}) << "a full listing of one is no news of one";
}

TEST_F(PetRequests, ADamagedListingEndsWithItsMessage) {
    // The first reply says 200 where the empty listing after it says 0, yet only eight bytes
    // follow, so reading runs out of data. The damage must stay within that message: the next one
    // is read from its own start and ends the request.
    world.Game.On(462, [](ServerSession& session, BodyReader) {
        session.Send(463, BodyWriter().U8(3).U8(1).U8(200).U64(5));
        session.Send(463, BodyWriter().U8(3).U8(1).U8(0));
    });
    ASSERT_TRUE(List());
    EXPECT_TRUE(Names().empty());
}

TEST_F(PetRequests, CareUsesItemsUpAndTellsWhoseItWas) {
    Local::Pet& pet = Kennel().GiveTo(*account, 7001, "Mimi");
    pet.hunger = 20;
    Own().Add(Local::ThingKind::GENERAL, 1422, 2);
    Heard results(EventHub::OnPetResult);
    Net().ReqFeedAndBathe(PetPacketType::FEED, pet.uid, account->uid, 1422);
    // An alert sent on top must not end the wait for the feeding.
    Net().ReqAlert(0, ePet_ALRAM_PLUG::PET_ACTION_PLAY, account->uid, 0, 0, "");
    EXPECT_TRUE(Net().Send());
    // Somebody else's care is news, and no answer.
    Tell(463, BodyWriter().U8(5).U8(1).U64(77).U32(8).U32(9).U32(1423));
    ASSERT_TRUE(PumpUntil([this] { return !Net().Send(); }));
    // An own result is told like a stranger's: pet, two people and item joined by underscores. The
    // player is both people here, so the account's uid stands twice.
    std::string own = fmt::format("{}_{}_{}_1422", pet.uid, account->uid, account->uid);
    using Call = decltype(results)::Call;
    // Compared as sets, so the news and the answer may come in either order.
    EXPECT_EQ(std::set<Call>(results.All().begin(), results.All().end()),
              (std::set<Call>{{PetPacketType::FEED, true, "77_8_9_1423"}, {PetPacketType::FEED, true, own}}));
    EXPECT_EQ(std::pair(pet.hunger, pet.love), std::pair(100, 100u));
    EXPECT_EQ(Own().Find(Local::ThingKind::GENERAL, 1422)->count, 1u);

    // Without this, Last() could still give a result of the first feeding.
    results.Forget();
    Net().ReqFeedAndBathe(PetPacketType::FEED, pet.uid, account->uid, 1422);
    ASSERT_TRUE(PumpUntil([this] { return !Net().Send(); }));
    EXPECT_FALSE(std::get<1>(results.Last())) << "it is full";
    EXPECT_EQ(Own().Find(Local::ThingKind::GENERAL, 1422)->count, 1u);
}

TEST_F(PetRequests, SilenceIsAFailure) {
    world.Game.On(462, [](ServerSession&, BodyReader) {});
    Heard results(EventHub::OnPetResult);
    Net().ReqPlay();
    // Pumps a little longer than NET_WAIT, so the component's own time limit ends the request
    // before the pumping gives up.
    ASSERT_TRUE(PumpUntil([this] { return !Net().Send(); }, NetComponent_Pet::NET_WAIT + 1));
    EXPECT_EQ(results.All(), (std::vector<decltype(results)::Call>{{PetPacketType::PLAY, false, ""}}));
}

// What a pet may become, as the server judges it.
TEST_F(PetRequests, GrowingTakesLevelsItemsAndLuck) {
    Local::Pet& pet = Kennel().GiveTo(*account, 7001, "Mimi");
    // Read before the items below are added, as they would then be at the back.
    uint32_t slot = Own().things.back().slot;
    Own().Add(Local::ThingKind::GENERAL, 1429, 5);
    Own().Add(Local::ThingKind::GENERAL, 1428, 5);
    Own().Add(Local::ThingKind::MATERIAL, 430, 50);
    // Growing changes the id of the pet's item and leaves it in its slot, so the slot is looked up
    // anew at each call.
    auto form = [this] { return Own().InSlot(Local::ThingKind::ACCESSORY, 0)->id; };
    auto succeeds = [](const Reply& reply) {
        Awaitable<Outcome> answer = reply.Awaited();
        EXPECT_TRUE(PumpUntil(answer.isOver));
        return answer.outcome().IsSuccess;
    };
    EXPECT_FALSE(succeeds(Net().ReqEvolution(pet.uid, slot))) << "too young";
    // 19000 is where level 20 begins: nineteen steps of 100, 200 and so on up to 1900. That opens
    // the growths of levels 10 and 20 together, so two succeed in a row.
    Kennel().GrowLove(*account, pet, 19000);
    EXPECT_EQ(pet.level, 20u);
    EXPECT_TRUE(succeeds(Net().ReqEvolution(pet.uid, slot)));
    EXPECT_TRUE(succeeds(Net().ReqEvolution(pet.uid, slot)));
    EXPECT_EQ(form(), 7003u);
    EXPECT_FALSE(succeeds(Net().ReqEvolution(pet.uid, slot))) << "the third one is due at level 30";
    EXPECT_TRUE(succeeds(Net().ReqStyling(pet.uid, int(slot), 0)));
    EXPECT_EQ(form(), 7001u);
    EXPECT_FALSE(succeeds(Net().ReqStyling(pet.uid, int(slot), 3))) << "it has never looked like that";
    // Five less the two growths that succeeded; the refused ones cost nothing.
    EXPECT_EQ(Own().Find(Local::ThingKind::GENERAL, 1429)->count, 3u);

    uint32_t before = pet.bonusExp;
    // Starts at 1 because the loop's condition makes a request before the first count. A try costs
    // one stone, won or lost, and 50 stones outlast the limit of 40 tries.
    int tries = 1;
    while (!succeeds(Net().ReqBoost(PetPacketType::BONUS_EXP_BOOST, pet.uid)) && tries < 40) ++tries;
    EXPECT_EQ(pet.bonusExp, before + 1);
    EXPECT_EQ(Own().Find(Local::ThingKind::MATERIAL, 430)->count, uint32_t(50 - tries));
    EXPECT_FALSE(succeeds(Net().ReqLoveReword(pet.uid))) << "it isn't at the top";
    EXPECT_FALSE(succeeds(Net().ReqMessageChange(pet.uid, 5, "Hi"))) << "from level 25";
    EXPECT_TRUE(succeeds(Net().ReqMessageChange(pet.uid, 3, "Hi")));
}
