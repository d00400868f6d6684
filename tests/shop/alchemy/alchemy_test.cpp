/*
 * Drives the alchemy window from the closet, and in two tests the compose request directly, then
 * compares what the player sees with what the server keeps. OpenFor finds an item in the closet
 * and opens the window for it; Count reads the server's belongings, so a test can tell a message
 * on the screen from a real change. Covered are mixing, random results, taking things apart,
 * refusals, slow answers and hasty taps. Each test builds its own world, so nothing carries over
 * between them.
 */
#include <gmock/gmock-matchers.h>

#include "data/inventory/inventory_table.h"
#include "requests/shop/net_component_compose.h"
#include "server/closet/magic_closet.h"
#include "server/social/kennel.h"
#include "shop/alchemy/alchemy_yield.h"
#include "shop/closet/closet_world.h"
#include "social/pets/net_component_pet.h"
#include "support/wanderer.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using namespace Local::ThingKind;

namespace {

constexpr uint32_t THREAD = 1, CLOTH = 2, BUTTON = 3, RIBBON = 5, PINK_DUST = 54, PURPLE_DUST = 63, WHITE_PAINT = 173;
constexpr uint32_t STRIPE_SHIRT = 4302, PULLOVER = 4303, SUMMER_SKIRT = 4402, STAR_JEANS = 4403, GALA_JACKET = 4324,
                   MOON_HAIR = 4203, KITTEN = 7002, POWER_STONE = 430;

class AlchemyWorld : public ClosetWorld {
public:
    using ClosetWorld::ClosetWorld;
    // The closet has to be ready before the search, which lets a test call this again after a
    // former window has closed. The item must be listed under the given kind, as its Alchemy
    // button is what gets touched.
    void OpenFor(const std::string& item, const std::string& kind = "All") {
        WaitUntilReady();
        Search(kind, item);
        bench.Touch(Part(item, "Alchemy"));
        bench.StepUntil([&] { return bench.Shows("ALCHEMY/Window"); });
        bench.Step(10);
    }
    // A material the player doesn't have counts as 0 and needs no check by the caller.
    uint32_t Count(uint32_t material) {
        const Local::OwnedThing* thing = Things().Find(MATERIAL, material);
        return thing ? thing->count : 0;
    }
};

// With something for every button.
class MixingWorld : public AlchemyWorld {
public:
    MixingWorld()
        : AlchemyWorld([](Local::Belongings& own, int64_t) {
              for (uint32_t material : {THREAD, CLOTH, BUTTON, RIBBON, WHITE_PAINT}) own.Add(MATERIAL, material, 40);
              // The pullover is there twice, so one copy can go and another is left.
              for (uint32_t part : {STRIPE_SHIRT, PULLOVER, PULLOVER, GALA_JACKET, MOON_HAIR}) own.Add(PART, part);
          }) {}
};

}  // namespace

TEST(Alchemy, MakesWhatARecipeSaysAndSurprisesWithARandomOne) {
    AlchemyWorld world([](Local::Belongings& own, int64_t) {
        own.Add(MATERIAL, THREAD, 8);
        own.Add(MATERIAL, RIBBON, 4);
        own.Add(PART, STRIPE_SHIRT);
        own.Add(PART, SUMMER_SKIRT);
    });
    Bench& bench = world.bench;
    world.OpenFor("Thread", "Materials");
    EXPECT_EQ(world.TextOf("Window/Combine/Name"), "Pink Dust");
    // Owned against needed: 8 threads for the 5 that pink dust takes. The same label turns red
    // when there are too few, as with 0 of 2 cloths below.
    EXPECT_EQ(world.TextOf("Materials/View/Row/0/Count"), "[ffff73]8/5[-]");
    bench.Look("shop/alchemy/combine");
    bench.Touch("Materials/View/Row/1");
    EXPECT_EQ(world.TextOf("Materials/Hint/Card/Name"), "Ribbon");
    bench.Look("shop/alchemy/hint");
    bench.Touch("Materials/Hint/Card");
    // Blue dust takes cloth, of which there is none.
    bench.Touch("Combine/List/View/Rows/1");
    EXPECT_EQ(world.TextOf("Materials/View/Row/1/Count"), "[ff0000]0/2[-]");
    bench.Touch("Combine/Start");
    bench.Step(20);
    // The client has to stop this by itself: no message 440 may reach the server.
    EXPECT_TRUE(world.servers.Game.Received(440).empty());
    bench.Look("shop/alchemy/lacking");

    bench.Touch("Combine/List/View/Rows/0");
    bench.Touch("Combine/Start");
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("ALCHEMY/Result"); }));
    bench.StepSeconds(1.5);
    EXPECT_EQ(world.TextOf("ALCHEMY/Result/Light/Name"), "Pink Dust");
    bench.Look("shop/alchemy/made");
    EXPECT_EQ(world.Count(PINK_DUST), 1u);
    // 8 less the 5 of the recipe; the attempt at blue dust has cost nothing.
    EXPECT_EQ(world.Count(THREAD), 3u);
    ASSERT_TRUE(bench.StepUntil([&] { return !bench.Shows("ALCHEMY"); }, 10));

    // The surprise is what the server says, and the old shirt has gone into it.
    world.OpenFor("Striped Shirt");
    EXPECT_EQ(world.TextOf("Window/Combine/Name"), "Surprise Clothes");
    bench.Touch("Combine/Start");
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("ALCHEMY/Result"); }));
    bench.Step(3);
    // The first result was given 1.5 seconds to play out. Here a touch takes the place of the
    // wait, and the name must be there right after it.
    bench.Touch("ALCHEMY/Result/Ground");
    std::string made = world.TextOf("ALCHEMY/Result/Light/Name");
    EXPECT_FALSE(world.Things().Find(PART, STRIPE_SHIRT));
    // New things go to the end of the list, so the last one is what the mixture made. Its name
    // must match what the window showed.
    const Local::OwnedThing& newest = world.Things().things.back();
    EXPECT_EQ(newest.kind, PART);
    EXPECT_EQ(ItemManager::Item()->GetItemInfo(TABLE_TYPE::PARTS, int(newest.id))->ItemName.str(), made);
    ASSERT_TRUE(bench.StepUntil([&] { return !bench.Shows("ALCHEMY"); }, 4));
    world.Search("All", "Striped Shirt");
    EXPECT_THAT(world.Listed(), Not(Contains("Striped Shirt")));
}

TEST(Alchemy, OfAGroupItTakesTheChosenItemOrElseTheSecondOne) {
    AlchemyWorld world([](Local::Belongings& own, int64_t) {
        own.Add(PART, STAR_JEANS);
        own.Add(PART, PULLOVER);
    });
    // Returns the name on the hint card of the first material, which tells which item of the group
    // the window has picked.
    auto asksFor = [&](const std::string& chosen) {
        world.OpenFor(chosen);
        EXPECT_EQ(world.TextOf("Window/Combine/Name"), "Surprise Set");
        world.bench.Touch("Materials/View/Row/0");
        return world.TextOf("Materials/Hint/Card/Name");
    };
    EXPECT_EQ(asksFor("Cosy Pullover"), "Cosy Pullover");
    // The next search needs the closet, so the window must be closed first.
    world.bench.Touch("ALCHEMY/Window/Close");
    world.bench.StepSeconds(1);
    // Opened from the jeans, the window names the yellow pullover, although the plain one is
    // owned. Only the item the player started from replaces the group's usual choice.
    EXPECT_EQ(asksFor("Star Jeans"), "Yellow Cosy Pullover");
}

// Its group also holds what stands for a surprise in a list.
TEST(Alchemy, ASurpriseIsSomethingToWear) {
    constexpr int SURPRISE_CLOTHES = 52;
    AlchemyWorld world([](Local::Belongings&, int64_t) {});
    // The request is made without the window, which keeps forty draws quick.
    auto compose = MakeRequest<NetComponent_Compose>();
    Local::Belongings& own = world.Things();
    // The thing must be owned, as the pointer is followed unchecked; each round adds both before
    // asking.
    auto slot = [&](uint8_t kind, uint32_t id) { return int(own.Find(kind, id)->slot); };
    // The result is random, so a single draw could pass by luck. Each draw uses up the shirt and
    // the skirt, hence a new pair every round.
    for (int draw = 0; draw < 40; ++draw) {
        own.Add(PART, STRIPE_SHIRT);
        own.Add(PART, SUMMER_SKIRT);
        std::vector<DyeingReqData> materials{{TABLE_TYPE::PARTS, slot(PART, STRIPE_SHIRT), 1},
                                             {TABLE_TYPE::PARTS, slot(PART, SUMMER_SKIRT), 1}};
        compose->ReqDyeing(SURPRISE_CLOTHES, materials);
        // The shirt's disappearance is the sign that the server has carried out the mixture.
        ASSERT_TRUE(world.bench.StepUntil([&] { return !own.Find(PART, STRIPE_SHIRT); }));
        world.bench.Step(2);
        std::string made = ItemManager::Item()->GetPartsItem(int(own.things.back().id))->ItemName;
        EXPECT_THAT(made, Not(HasSubstr("Surprise")));
    }
}

TEST(Alchemy, MakesNoTicketForAMagicClosetThatHasGivenAll) {
    constexpr int TICKET_RECIPE = 57;
    constexpr uint32_t ITS_MATERIAL = 8, TICKET = 140;
    AlchemyWorld world([](Local::Belongings& own, int64_t) { own.Add(MATERIAL, ITS_MATERIAL, 18); });
    auto compose = MakeRequest<NetComponent_Compose>();
    // The refused round has to come first: it must leave all 18, from which the second then takes
    // 9. The other way round a ticket would already be there when none is expected.
    for (uint32_t rareThings : {2, 1}) {
        world.Own<Local::MagicCloset>().rareThings = rareThings;
        int slot = int(world.Things().Find(MATERIAL, ITS_MATERIAL)->slot);
        compose->ReqDyeing(TICKET_RECIPE, {{TABLE_TYPE::MATERIAL, slot, 9}});
        world.bench.StepSeconds(1);
        EXPECT_EQ(bool(world.Things().Find(GENERAL, TICKET)), rareThings == 1);
        EXPECT_EQ(world.Count(ITS_MATERIAL), rareThings == 1 ? 9u : 18u);
    }
}

TEST(Alchemy, TakesThingsApartIntoWhatThePlayerChooses) {
    AlchemyWorld world([](Local::Belongings& own, int64_t now) {
        own.Add(PART, GALA_JACKET);
        own.Add(PART, MOON_HAIR);
        own.Add(ACCESSORY, KITTEN);
        // The end date is what makes this shirt rented; the last part of the test depends on it.
        own.StowUntil(Local::DateText(now, 3), PART, STRIPE_SHIRT);
        own.things.back().slot = 70;
    });
    Bench& bench = world.bench;
    world.OpenFor("Gala Jacket");
    EXPECT_TRUE(bench.Shows("Window/Take apart"));  // nothing is made of it
    bench.Touch("ALCHEMY/Window/Combine tab");
    EXPECT_TRUE(world.Shows("Nothing can be made from this item."));
    // These waits let one message pass before the next touch and the next check.
    bench.StepSeconds(4);
    // Nothing is chosen yet, so the button must ask for a choice and not for a confirmation.
    bench.Touch("Take apart/Start");
    EXPECT_TRUE(world.Shows("Choose what to turn it into."));
    bench.StepSeconds(4);
    bench.Touch("Take apart/Yields/1");
    EXPECT_EQ(world.TextOf("Yields/1/Name"), "White Paint");
    EXPECT_EQ(world.TextOf("Yields/1/Count"), "x2");
    bench.Look("shop/alchemy/take_apart");
    bench.Touch("Take apart/Start");
    ASSERT_TRUE(world.Shows("Turn Gala Jacket into this? You won't get it back."));
    world.Touch("Yes");
    ASSERT_TRUE(world.Shows("You got some paint!"));
    // Matches the x2 shown before the confirmation.
    EXPECT_EQ(world.Count(WHITE_PAINT), 2u);
    EXPECT_FALSE(world.Things().Find(PART, GALA_JACKET));
    bench.StepSeconds(4);

    world.OpenFor("Moonlight Hair");
    bench.Touch("Take apart/Yields/0");
    bench.Touch("Take apart/Start");
    world.Touch("Yes");
    ASSERT_TRUE(world.Shows("You got Purple Dust!"));
    EXPECT_EQ(world.Count(PURPLE_DUST), 3u);
    bench.StepSeconds(4);

    // Adopting happens on the server alone. The client hears of it through ReqInfo, and without
    // that the question below couldn't call her Bella.
    Local::Kennel::Adopt(world.servers, world.Account(), *world.Things().Find(ACCESSORY, KITTEN), "Bella");
    NetComponent_Pet::OfPlayer()->ReqInfo(0);
    bench.StepSeconds(1);
    world.OpenFor("Kitten", "Pets");
    bench.Touch("Take apart/Yields/0");
    bench.Look("shop/alchemy/pet");
    bench.Touch("Take apart/Start");
    ASSERT_TRUE(world.Shows("Turn Bella into this? You won't get it back."));
    world.Touch("Yes");
    ASSERT_TRUE(world.Shows("Bella is gone."));
    // Taking the accessory apart must remove the pet's own record as well as the thing.
    EXPECT_THAT(world.Own<Local::Pets>().all, testing::IsEmpty()) << "her name is free again";
    EXPECT_EQ(world.Count(POWER_STONE), 1u);
    bench.StepSeconds(4);

    // What is rented leaves nothing.
    world.OpenFor("Striped Shirt");
    // A shirt can also be mixed, so the tab has to be chosen, unlike with the jacket. With an end
    // date there is nothing to pick, and the same button asks about deleting.
    bench.Touch("ALCHEMY/Window/Take apart tab");
    bench.Look("shop/alchemy/delete");
    bench.Touch("Take apart/Start");
    ASSERT_TRUE(world.Shows("Delete Striped Shirt?"));
    world.Touch("Yes");
    ASSERT_TRUE(world.Shows("Striped Shirt is gone."));
}

TEST(Alchemy, ARefusalLeavesEverythingAndTheNextMixtureShowsItsOwnResult) {
    AlchemyWorld world([](Local::Belongings& own, int64_t) {
        own.Add(MATERIAL, THREAD, 10);
        own.Add(MATERIAL, RIBBON, 4);
        own.Add(MATERIAL, CLOTH, 4);
    });
    Bench& bench = world.bench;
    world.OpenFor("Thread", "Materials");
    // Just one request is refused, so the second mixture below goes through without another change
    // to the rules.
    world.servers.Rules.refusals = 1;
    bench.Touch("Combine/Start");
    ASSERT_TRUE(world.Shows("Something went wrong. Please try again."));
    bench.StepSeconds(4);
    EXPECT_TRUE(bench.Shows("Window/Combine"));
    EXPECT_EQ(world.Count(THREAD), 10u);
    bench.Touch("Combine/List/View/Rows/1");
    bench.Touch("Combine/Start");
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("ALCHEMY/Result"); }));
    // A leftover from the refused mixture would show up here as Pink Dust.
    EXPECT_EQ(world.TextOf("ALCHEMY/Result/Light/Name"), "Blue Dust");
}

TEST(Alchemy, ALateAnswerShowsWhatWasMade) {
    AlchemyWorld world([](Local::Belongings& own, int64_t) {
        own.Add(MATERIAL, THREAD, 8);
        own.Add(MATERIAL, RIBBON, 4);
    });
    Bench& bench = world.bench;
    world.OpenFor("Thread", "Materials");
    world.servers.Misbehave(Trouble::Delay, 18);
    bench.Touch("Combine/Start");
    bench.StepSeconds(10);
    // The answer, delayed by 18, is still on its way after 10 seconds. The further 15 leave room
    // for it, as 10 and 15 make 25.
    world.servers.Misbehave(Trouble::None);
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("ALCHEMY/Result"); }, 15));
    EXPECT_EQ(world.TextOf("ALCHEMY/Result/Light/Name"), "Pink Dust");
    EXPECT_EQ(world.Count(PINK_DUST), 1u);
    // This asks the client's inventory, not the server's: the late answer must still take the 5
    // threads from 8 there.
    EXPECT_EQ(ItemManager::Inventory()->GetItemCount(TABLE_TYPE::MATERIAL, int(THREAD)), 3);
}

TEST(Alchemy, AHastyFingerMixesOnce) {
    MixingWorld world;
    world.OpenFor("Thread", "Materials");
    // The place is looked up once, so that later taps land on the same spot whatever covers the
    // button by then.
    glm::vec2 start = world.bench.PlaceOf("Combine/Start");
    for (int tap = 0; tap < 15; ++tap) world.bench.Touch(start);
    world.bench.StepSeconds(1);
    // The 40 threads would do for eight mixtures of 5, so a count of one isn't due to a lack of
    // material.
    EXPECT_EQ(world.Count(PINK_DUST), 1u);
}

WANDER(Alchemy, MixingWorld, world.OpenFor("Thread", "Materials"))
