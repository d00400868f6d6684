/*
 * Dyes clothes in the closet from the first touch to the finished piece. DyeingWorld opens the
 * window for an item and picks a colour; the tests then dye, skip, close or leave, and compare
 * what the avatar wears and the window shows with what the server has stored. A chosen colour
 * leads straight to the result, while the surprise runs through a reel first. Since the avatar has
 * to be dressed before touches count, the helpers wait for it, and the tests rely on that order.
 */
#include <gmock/gmock-matchers.h>

#include "core/screens/ui_manager.h"
#include "data/inventory/inventory_table.h"
#include "platform/render/window.h"
#include "shop/closet/closet_world.h"
#include "shop/dyeing/dyeing_ing_popup.h"
#include "support/wanderer.h"

using testing::ElementsAre;
using namespace Local::ThingKind;

namespace {

// The colours are items of their own. Row 0 of the window's list is 4311, row 1 is pink and row 3
// is black; row 5 is the surprise.
constexpr uint32_t PULLOVER = 4303, PINK_PULLOVER = 4312, BLACK_PULLOVER = 4314, USUAL_SHIRT = 4301, RED_JACKET = 4322;
constexpr uint32_t PINK_PAINT = 172, WHITE_PAINT = 173, BLACK_PAINT = 174, BOAST = 225;

class DyeingWorld : public ClosetWorld {
public:
    using ClosetWorld::ClosetWorld;
    // Finds the item under "All" whatever tab was open before, and touches the Dye button in its
    // cell. The first colour is tried on as soon as the window is there, so the avatar no longer
    // wears what it did.
    void OpenFor(const std::string& item) {
        WaitUntilReady();
        Search("All", item);
        bench.Touch(Part(item, "Dye"));
        bench.StepUntil([&] { return bench.Shows("DYEING/Window"); });
        bench.Step(10);
    }
    // Takes the row in the list, counted from 0. It only tries the colour on; dyeing needs a touch
    // on the Dye button afterwards.
    void Choose(int colour) {
        WaitUntilReady();
        bench.Touch(fmt::format("DYEING/Window/List/View/Rows/{}", colour));
        WaitUntilReady();  // nothing takes a touch before the avatar wears it
    }
};

// With paint for every colour.
class PaintingWorld : public DyeingWorld {
public:
    // Enough for several dyeings in a row, so that a test of a single one does not pass merely
    // because the paint or the pullovers ran out.
    PaintingWorld()
        : DyeingWorld([](Local::Belongings& own, int64_t) {
              for (int i = 0; i < 9; ++i) own.Add(PART, PULLOVER);
              for (uint32_t paint : {171, 172, 173, 174, 175}) own.Add(MATERIAL, paint, 9);
          }) {}
};

}  // namespace

TEST(Dyeing, AChosenColourTakesThePaintAndCanBeBoastedOf) {
    // Just enough for one pink and one black pullover, so whatever is left over or missing at the
    // end shows a wrong price.
    DyeingWorld world([](Local::Belongings& own, int64_t) {
        own.Add(PART, PULLOVER);
        own.Add(PART, PULLOVER);
        own.Add(MATERIAL, PINK_PAINT, 2);
        own.Add(MATERIAL, BLACK_PAINT, 2);
        own.Add(GENERAL, BOAST, 1);
    });
    Bench& bench = world.bench;
    world.OpenFor("Cosy Pullover");
    EXPECT_TRUE(world.Wears(4311)) << "the first colour is tried on at once";
    bench.Look("shop/dyeing/colours");
    bench.Touch("DYEING/Window/Dye");  // yellow, for which there is no paint
    EXPECT_TRUE(world.Shows("You don't have everything you need to dye Cosy Pullover."));
    // Gives the notice time to go before the next steps.
    bench.StepSeconds(4);
    world.Choose(1);
    EXPECT_TRUE(world.Wears(PINK_PULLOVER));
    bench.Touch("DYEING/Window/Dye");
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("DYEING/Result"); }));
    EXPECT_EQ(world.TextOf("DYEING/Result/Name"), "Pink Cosy Pullover");
    // Pink is an ordinary colour. Only the rare black one further down offers the boast, although
    // the item for it is owned from the start.
    EXPECT_FALSE(bench.Shows("DYEING/Result/Buttons/Boast"));
    bench.Look("shop/dyeing/dyed");
    bench.Touch("DYEING/Result/Buttons/Done");
    ASSERT_TRUE(bench.StepUntil([&] { return !bench.Shows("DYEING"); }));
    // What was tried on comes off again: the new pullover lies in the closet but is not put on.
    EXPECT_TRUE(world.Wears(USUAL_SHIRT));
    EXPECT_TRUE(world.Things().Find(PART, PINK_PULLOVER));
    // One dyeing has used up both pink paints.
    EXPECT_FALSE(world.Things().Find(MATERIAL, PINK_PAINT));

    world.OpenFor("Cosy Pullover");
    world.Choose(3);
    bench.Touch("DYEING/Window/Dye");
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("DYEING/Result/Buttons/Boast"); }));
    EXPECT_EQ(world.TextOf("DYEING/Result/Name"), "[ffffff]Black Cosy Pullover[-][ffff73] (Rare)[-]");
    bench.Look("shop/dyeing/rare");
    bench.Touch("DYEING/Result/Buttons/Boast");
    // The boast is paid with its item. The server must have had exactly one such message, and the
    // window closes by itself afterwards.
    ASSERT_TRUE(bench.StepUntil([&] { return !world.Things().Find(GENERAL, BOAST); }));
    EXPECT_EQ(world.servers.Game.Received(385).size(), 1u);
    EXPECT_TRUE(bench.StepUntil([&] { return !bench.Shows("DYEING"); }));
    EXPECT_FALSE(world.Things().Find(PART, PULLOVER));

    world.WaitUntilReady();
    world.Touch("MENUBAR_SHOP/Bar/ExitButton");
    ASSERT_TRUE(bench.StepUntil([&] { return world.IsInLobby(); }, 60));
    // After the restart the client's own inventory is asked, so both colours must have been stored
    // and loaded again.
    world.RestartServers();
    for (uint32_t colour : {PINK_PULLOVER, BLACK_PULLOVER})
        EXPECT_EQ(ItemManager::Inventory()->GetItemCount(TABLE_TYPE::PARTS, int(colour)), 1);
}

TEST(Dyeing, AHastyFingerDyesOnce) {
    PaintingWorld world;
    world.OpenFor("Cosy Pullover");
    world.Choose(1);
    // The place is looked up once, so the later taps land there even when the button is gone or
    // covered.
    glm::vec2 dye = world.bench.PlaceOf("DYEING/Window/Dye");
    for (int tap = 0; tap < 15; ++tap) world.bench.Touch(dye);
    world.bench.StepSeconds(1);
    // Nine paints at two for each dyeing would do for four pink pullovers, so a second request
    // that got through would show up here.
    EXPECT_EQ(std::ranges::count(world.Things().things, PINK_PULLOVER, &Local::OwnedThing::id), 1);
}

TEST(Dyeing, ASurpriseRunsPastAndCanBeSkipped) {
    DyeingWorld world([](Local::Belongings& own, int64_t) {
        own.Add(PART, PULLOVER);
        own.Add(PART, PULLOVER);
        own.Add(MATERIAL, WHITE_PAINT, 2);
    });
    Bench& bench = world.bench;
    // Two pullovers and two white paints have to serve both rounds: one that runs to its end and
    // one that is cut short.
    for (bool isSkipped : {false, true}) {
        SCOPED_TRACE(isSkipped);
        world.OpenFor("Cosy Pullover");
        world.Choose(5);
        bench.Look("shop/dyeing/surprise");
        bench.Touch("DYEING/Window/Dye");
        ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("DYEING/Reel"); }));
        // The server has settled the colour before the reel stops. Its newest thing is therefore
        // what the result must name, skipped or not.
        uint32_t made = world.Things().things.back().id;
        const std::string name = ItemManager::Item()->GetItemInfo(TABLE_TYPE::PARTS, int(made))->ItemName;
        bench.StepSeconds(2);
        EXPECT_FALSE(bench.Shows("DYEING/Result"));
        bench.Look("shop/dyeing/reel");
        if (isSkipped) {
            bench.Touch("DYEING/Reel/Ground");
            bench.Step();
        } else {
            // Waits for the countdown to reach 0. The result follows a moment later, within the
            // 0.2 + 0.5 s stepped below.
            ASSERT_TRUE(
                bench.StepUntil([&] { return world.TextOf("DYEING/Reel/Seconds") == "[c][ffff73]0[-][/c]"; }, 8));
            bench.StepSeconds(0.2);
            bench.Look("shop/dyeing/reel_stopped");
            bench.StepSeconds(0.5);
        }
        EXPECT_TRUE(bench.Shows("DYEING/Result"));
        EXPECT_THAT(world.TextOf("DYEING/Result/Name"), testing::HasSubstr(name));
        bench.StepSeconds(10);  // no second hand-over
        bench.Touch("DYEING/Result/Buttons/Done");
        ASSERT_TRUE(bench.StepUntil([&] { return !bench.Shows("DYEING"); }));
    }
}

TEST(Dyeing, WornThingsAreNoMaterialAndTheShopOnlyShowsColours) {
    DyeingWorld world([](Local::Belongings& own, int64_t) {
        own.Add(PART, PULLOVER);
        own.Add(MATERIAL, PINK_PAINT, 2);
    });
    Bench& bench = world.bench;
    // Puts on the only pullover and confirms it, so that it counts as worn on the server and not
    // just as tried on.
    world.Search("Tops", "Cosy");
    world.TouchCell("Cosy Pullover");
    world.WaitUntilReady();
    world.Touch("Confirm");
    ASSERT_TRUE(world.Shows("This is your look now."));
    bench.StepSeconds(4);
    world.OpenFor("Cosy Pullover");
    world.Choose(1);
    bench.Touch("DYEING/Window/Dye");
    EXPECT_TRUE(world.Shows("Take the item off first."));
    // The client refuses by itself; no request for dyeing may reach the server.
    EXPECT_TRUE(world.servers.Game.Received(440).empty());
    bench.StepSeconds(4);
    bench.PressKey(Key::Escape);
    ASSERT_TRUE(bench.StepUntil([&] { return !bench.Shows("DYEING"); }));
    EXPECT_TRUE(world.Wears(PULLOVER));

    world.Touch("ShopButton");
    world.WaitUntilReady();
    world.Search("Tops", "Stage");
    world.TouchCell("Stage Jacket");
    world.WaitUntilReady();
    bench.Touch(world.Part("Stage Jacket", "Dye"));
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("DYEING/Window"); }));
    // From the shop the item is not owned, so colours can be tried on but there is nothing to dye.
    EXPECT_FALSE(bench.Shows("DYEING/Window/Dye"));
    world.Choose(1);
    EXPECT_TRUE(world.Wears(RED_JACKET));
    bench.Look("shop/dyeing/from_shop");
    bench.Touch("DYEING/Window/Close");
    ASSERT_TRUE(bench.StepUntil([&] { return !bench.Shows("DYEING"); }));
    EXPECT_FALSE(world.Wears(RED_JACKET));
    EXPECT_FALSE(bench.Shows(world.Part("Stage Jacket", "Focus"))) << "the colour has taken its place";
}

TEST(Dyeing, TheSetComesBackThatAColourHasTakenOff) {
    constexpr uint32_t UNIFORM = 4001;
    DyeingWorld world([](Local::Belongings& own, int64_t) {
        own.Add(PART, PULLOVER);
        own.Add(SET, UNIFORM);
    });
    world.Search("Sets", "");
    world.TouchCell("School Uniform");
    // Waits for the avatar first, as it would otherwise be asked while it is still changing.
    auto showsUniform = [&] {
        world.WaitUntilReady();
        return world.Avatar().IsUsed(*ItemManager::Item()->GetSetItem(UNIFORM));
    };
    ASSERT_TRUE(showsUniform());
    // Opening tries on the first colour of the pullover, and that takes the whole set off. Closing
    // without dyeing has to bring the set back, not just remove the pullover.
    world.OpenFor("Cosy Pullover");
    EXPECT_FALSE(showsUniform());
    world.bench.Touch("DYEING/Window/Close");
    EXPECT_TRUE(world.bench.StepUntil([&] { return !world.bench.Shows("DYEING"); }));
    EXPECT_TRUE(showsUniform());
}

TEST(Dyeing, BadDaysLoseNothing) {
    DyeingWorld world([](Local::Belongings& own, int64_t) {
        own.Add(PART, PULLOVER);
        own.Add(PART, PULLOVER);
        own.Add(MATERIAL, WHITE_PAINT, 2);
    });
    Bench& bench = world.bench;
    // First an answer that comes very late, but within the 20 allowed for the reel below, then one
    // without delay.
    for (double delay : {18, 0}) {
        SCOPED_TRACE(delay);
        world.OpenFor("Cosy Pullover");
        world.Choose(5);
        world.servers.Misbehave(Trouble::Delay, delay);
        bench.Touch("DYEING/Window/Dye");
        // Long enough for the request to go out while the trouble lasts; after that the servers
        // behave again.
        bench.StepSeconds(0.2);
        world.servers.Misbehave(Trouble::None);
        ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("DYEING/Reel"); }, 20));
        uint32_t made = world.Things().things.back().id;
        bench.StepSeconds(1);
        bench.PressKey(Key::Escape);  // before the strip has stopped
        ASSERT_TRUE(bench.StepUntil([&] { return !bench.Shows("DYEING"); }));
        // The colour differs from round to round, but the search finds each by the common part of
        // its name. The piece must be listed although its result was never shown.
        world.Search("All", "Pullover");
        EXPECT_THAT(world.Listed(),
                    testing::Contains(ItemManager::Item()->GetItemInfo(TABLE_TYPE::PARTS, int(made))->ItemName.str()));
    }
}

TEST(Dyeing, TheStripShowsAFewColoursAgainAndManyOnce) {
    // Stands for the place on the strip that is no colour; the other numbers are indices of
    // colours.
    constexpr int S = -1;
    // Few colours are repeated in turn until there are five entries: two give 0, 1, 0, 1, 0. Six
    // are enough and appear once each. The special place comes after the third entry in all three.
    EXPECT_THAT(Dyeing_IngPopup::CycleOf(1), ElementsAre(0, 0, 0, S, 0, 0));
    EXPECT_THAT(Dyeing_IngPopup::CycleOf(2), ElementsAre(0, 1, 0, S, 1, 0));
    EXPECT_THAT(Dyeing_IngPopup::CycleOf(6), ElementsAre(0, 1, 2, S, 3, 4, 5));
}

// Two fingers in one frame.
TEST(Dyeing, LeavingTheClosetMeanwhileLeavesNoEmptyWindow) {
    PaintingWorld world;
    Bench& bench = world.bench;
    world.WaitUntilReady();
    world.Search("All", "Cosy Pullover");
    // Both places are taken before anything is pressed, since the closet may change under the
    // fingers.
    glm::vec2 dye = bench.PlaceOf(world.Part("Cosy Pullover", "Dye")), shop = bench.PlaceOf("ShopButton");
    bench.Press(dye, 0);
    bench.Press(shop, 1);
    // Goes straight into the window's queue instead of through the bench, so that this finger and
    // the next are lifted in the same frame: one asks for the dyeing window, the other leaves the
    // closet.
    Window::Current()->Push(InputEvent::Touch(0, TouchPhase::Ended, dye));
    bench.Release(shop, 1);
    bench.StepSeconds(2);
    EXPECT_FALSE(bench.Shows("DYEING/Window"));
}

WANDER(Dyeing, PaintingWorld, world.OpenFor("Cosy Pullover"))
