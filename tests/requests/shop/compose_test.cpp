/*
 * Sends dyeing and fusing requests to the server and checks three things: the bytes that went out,
 * the answer, and what the account owns afterwards. The tests first put things straight into the
 * server's holdings through Own, with slots they choose, since requests name things to be used up
 * or changed by slot. WaitFor turns a reply that comes later into an outcome the test can look at
 * directly.
 */
#include <gmock/gmock-matchers.h>

#include "requests/request_fixture.h"
#include "requests/shop/net_component_compose.h"
#include "server/shop/goods.h"

namespace {

using namespace Local::ThingKind;
using testing::ElementsAre;

// TO_YELLOW is a recipe: it takes one pullover and two pots of paint.
constexpr uint32_t PULLOVER = 1303, YELLOW_PULLOVER = 1311, YELLOW_PAINT = 171, TO_YELLOW = 1;
constexpr uint32_t BROOCH = 9000001, BEAT_JEWEL = 101, FAM_JEWEL = 103;

class ComposeTest : public RequestTest {
protected:
    Outcome WaitFor(Reply reply) {
        std::optional<Outcome> result;
        reply.Then(&owner, [&](Outcome& outcome) { result = outcome; });
        EXPECT_TRUE(PumpUntil([&] { return result.has_value(); }));
        // Without an answer the expectation above has already failed; the empty outcome merely
        // lets the test go on without reading an empty optional.
        return result.value_or(Outcome());
    }
    Outcome Dye(int recipe, const std::vector<DyeingReqData>& materials) {
        return WaitFor(unit->ReqDyeing(recipe, materials));
    }
    // What follows the session's key.
    std::vector<uint8_t> Sent() const {
        // At least one request must have arrived, as back needs an element.
        std::vector<uint8_t> request = world.Game.Received(440).back();
        return {request.begin() + 8, request.end()};
    }

    Lifetime owner;
    Request<NetComponent_Compose> unit = MakeRequest<NetComponent_Compose>();
};

TEST_F(ComposeTest, ADyedPulloverTakesThePlaceOfTheOldOne) {
    Own().Add(PART, PULLOVER).slot = 300;
    Own().Add(MATERIAL, YELLOW_PAINT, 3).slot = 5;
    Outcome outcome = Dye(TO_YELLOW, {{TABLE_TYPE::PARTS, 300, 1}, {TABLE_TYPE::MATERIAL, 5, 2}});
    // A 2 for dyeing, the recipe in four bytes, the number of materials, then table, slot and
    // count for each. Numbers go low byte first, so slot 300 becomes 44, 1, 0, 0, as 44 + 256 =
    // 300.
    EXPECT_THAT(Sent(), ElementsAre(2, 1, 0, 0, 0, 2, 1, 44, 1, 0, 0, 1, 0, 0, 0, 51, 5, 0, 0, 0, 2, 0, 0, 0));
    ASSERT_TRUE(outcome);
    ComposedItem made(outcome.Rest);
    EXPECT_EQ(made.itemType, TABLE_TYPE::PARTS);
    EXPECT_EQ(made.itemID, int(YELLOW_PULLOVER));
    EXPECT_EQ(made.ItemDay, DAY::UNLIMITED);
    EXPECT_FALSE(Own().Find(PART, PULLOVER));
    EXPECT_TRUE(Own().Find(PART, YELLOW_PULLOVER));
    // Three pots less the two the recipe takes.
    EXPECT_EQ(Own().Find(MATERIAL, YELLOW_PAINT)->count, 1u);
}

// An unknown recipe has an answer of its own, 2; everything wrong with the materials is answered
// with 7. The cases share one set of belongings, so a refusal must take nothing, or the later
// cases would fail for the wrong reason.
TEST_F(ComposeTest, TheServerRefusesWhatIsNoMaterial) {
    constexpr int SHORTAGE = 7;
    Own().Add(PART, PULLOVER).slot = 300;
    Own().Add(MATERIAL, YELLOW_PAINT, 2).slot = 5;
    DyeingReqData pullover{TABLE_TYPE::PARTS, 300, 1}, paint{TABLE_TYPE::MATERIAL, 5, 2};
    // Takes the data by value, so the good pullover and paint stay as they are for the next case.
    auto spoilt = [](DyeingReqData data, int slot, int count) {
        data.itemSlot = slot, data.ItemCount = count;
        return data;
    };
    EXPECT_EQ(Dye(999, {pullover, paint}).Result, 2);
    EXPECT_EQ(Dye(TO_YELLOW, {pullover}).Result, SHORTAGE);
    EXPECT_EQ(Dye(TO_YELLOW, {spoilt(pullover, 301, 1), paint}).Result, SHORTAGE);
    EXPECT_EQ(Dye(TO_YELLOW, {pullover, spoilt(paint, 5, 1)}).Result, SHORTAGE) << "too cheap";
    EXPECT_EQ(Dye(TO_YELLOW, {pullover, paint, paint}).Result, SHORTAGE);
    // Tries the good recipe with a changed pullover, then puts the earlier state back. The
    // pullover is looked up again for that, so nothing relies on the reference from before the
    // request.
    auto with = [&](auto change) {
        Local::OwnedThing& thing = *Own().Find(PART, PULLOVER);
        Local::OwnedThing before = thing;
        change(thing);
        int result = Dye(TO_YELLOW, {pullover, paint}).Result;
        *Own().Find(PART, PULLOVER) = before;
        return result;
    };
    EXPECT_EQ(with([](auto& thing) { thing.isUsed = true; }), SHORTAGE);
    EXPECT_EQ(with([](auto& thing) { thing.until = "2099/01/01-00:00:00:000"; }), SHORTAGE);
    // The request still claims two pots. What the server holds decides, not what the client says.
    Own().Find(MATERIAL, YELLOW_PAINT)->count = 1;
    EXPECT_EQ(Dye(TO_YELLOW, {pullover, paint}).Result, SHORTAGE);
    EXPECT_EQ(Own().Find(MATERIAL, YELLOW_PAINT)->count, 1u);
    EXPECT_TRUE(Own().Find(PART, PULLOVER));
}

TEST_F(ComposeTest, AFusedBroochKeepsItsBonusAndTakesNoMoreJewels) {
    Own().Add(ACCESSORY, BROOCH).slot = 7;
    Own().Add(MATERIAL, BEAT_JEWEL, 4);
    Own().Add(MATERIAL, FAM_JEWEL, 5);
    auto fuse = [&](std::vector<int> jewels) { return WaitFor(unit->RequestCompose(7, jewels)); };
    // Two jewels are too few; the fusion that works below has three.
    EXPECT_FALSE(fuse({BEAT_JEWEL, BEAT_JEWEL}));
    EXPECT_FALSE(fuse({FAM_JEWEL, FAM_JEWEL, BEAT_JEWEL})) << "up to 4 points, and 3 is the most";
    EXPECT_EQ(Own().Find(MATERIAL, FAM_JEWEL)->count, 5u);

    Outcome outcome = fuse({BEAT_JEWEL, FAM_JEWEL, BEAT_JEWEL});
    // A 1 for fusing, the brooch's slot, the number of jewels, then each jewel's ID in four bytes,
    // in the order given.
    EXPECT_THAT(Sent(), ElementsAre(1, 7, 0, 0, 0, 3, 101, 0, 0, 0, 103, 0, 0, 0, 101, 0, 0, 0));
    ASSERT_TRUE(outcome);
    BroochBonus bonus(outcome.Rest);
    EXPECT_TRUE(bonus.beat >= 2 && bonus.beat <= 10) << bonus.beat;  // two of 1 to 5
    EXPECT_TRUE(bonus.fam >= 1 && bonus.fam <= 2) << bonus.fam;
    EXPECT_EQ(bonus.exp + bonus.couple + bonus.coin, 0u);
    // Four less the two just used, so the refused attempts above cost nothing.
    EXPECT_EQ(Own().Find(MATERIAL, BEAT_JEWEL)->count, 2u);

    // The client's inventory is fetched anew to show that the server kept the very bonus it
    // announced in its answer.
    ASSERT_TRUE(Fetch({USERINFO_TYPE::ACC_INVEN}));
    auto brooch = Inventory().GetInvenItem(TABLE_TYPE::ACCESSORY, BROOCH);
    EXPECT_NE(brooch->FusionCount, 0u);
    EXPECT_EQ(brooch->BeatBonusRate, bonus.beat);
    EXPECT_EQ(brooch->FamPointBonus, bonus.fam);
    // Two beat jewels and four fam jewels are left, enough for another fusion, so it is the
    // earlier fusion that stands in the way.
    EXPECT_FALSE(fuse({BEAT_JEWEL, FAM_JEWEL, BEAT_JEWEL})) << "once only";
}

}  // namespace
