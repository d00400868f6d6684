/*
 * Plays through a shop that opens on the first of a month, from its door in the lobby to a
 * purchase. GoToTheFirst runs as the world's prepare step and shifts the servers' clock, so the
 * door is already open when the test touches it; the second test adds one more day and finds it
 * shut. Between the touches, Vera and Said read the state and the words of the shop's character.
 */
#include <gmock/gmock.h>

#include "core/time/time_manager.h"
#include "platform/ui/label.h"
#include "server/items/belongings.h"
#include "shop/characters/char_ctrl_shop_npc.h"
#include "shop/doors/slot_shop_package.h"
#include "shop/monthly/monthly_ui.h"
#include "support/lobby_world.h"
#include "support/wanderer.h"

using Local::Belongings;

namespace {

// Noon on the first of the next month.
void GoToTheFirst(LobbyWorld& world) {
    // The 15th of March becomes the 15th of April, goes back 14 days to the 1st, and twelve hours
    // more make it noon.
    DateTime now = DateTime::Now(),
             noon = now.Date().AddMonths(1).AddDays(1 - now.Day()) + TimeSpan::FromSeconds(12 * 3600);
    if (noon.Day() != 1) noon = noon.AddDays(1 - noon.Day());
    world.servers.Rules.clockAhead = (noon - now).TotalSeconds();
    world.Own<Belongings>().coins[11] = 100;
}

// What the character says now.
std::string Said(LobbyWorld& world) {
    return world.bench.Find("Balloon/Tag/SpeechBalloon").GetInChildren<Label>(true)->Text();
}

// Looked up anew at each call. The character has to be in the scene, so the shop must be open by
// then.
CharCtrl_ShopNpcMonthly& Vera() {
    return *Scene::FindFirst<CharCtrl_ShopNpcMonthly>();
}

}  // namespace

TEST(MonthlyShop, SellsThanksAndGetsBored) {
    using enum eSHOPNPC_STATE;
    LobbyWorld world({.prepare = GoToTheFirst});
    world.Touch("PackageShop/Monthly");
    ASSERT_TRUE(world.Shows("MONTHSHOP_UI"));
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.bench.Get<MonthlyUI>("MONTHSHOP_UI").IsInit(); }, 40));
    EXPECT_EQ(Vera().State(), IN);
    EXPECT_THAT(Said(world), testing::AnyOf("Backstage Diary is here!", "Welcome to my shop, Luna!"));
    // The world starts at noon and its clock runs on, so twelve hours or just under are left until
    // midnight.
    EXPECT_TRUE(world.bench.Shows("12 h left") || world.bench.Shows("11 h left"));
    world.bench.Look("shop/monthly");

    world.Touch("Clothes");
    EXPECT_TRUE(world.Shows("Club Pullover"));
    world.Touch("Tabs/View/Accessory");
    EXPECT_TRUE(world.Shows("Club Headphones"));
    world.bench.Look("shop/monthly_accessories");

    world.Touch("Club Headphones");
    world.Touch("BUYINGOPTION_COMMON/Window/Close");
    EXPECT_TRUE(world.bench.StepUntil([&] { return Vera().State() == NotBuy; }));
    world.Touch("Club Headphones");
    world.Touch("BUYINGOPTION_COMMON/Window/Buy");
    EXPECT_TRUE(world.bench.StepUntil([&] { return Vera().State() == BUY_SELL; }));
    EXPECT_TRUE(world.Own<Belongings>().Find(Local::ThingKind::ACCESSORY, 2101));
    // What is left of the 100 coins from GoToTheFirst.
    EXPECT_TRUE(world.Shows("70"));
    world.bench.Look("shop/monthly_bought");
    world.bench.StepSeconds(1);

    world.Touch("MONTHSHOP_UI/Window/Stage");
    const char* lines[] = {"Hee hee, that tickles!", "Oh! You startled me.", "Hands off, please!"};
    EXPECT_EQ(Vera().State(), TOUCH);
    // The animation's name ends in the number of its line: a final 2 gives index 1, the startled
    // one. It has to be 1 to 3 to stay within the array.
    EXPECT_EQ(Said(world), lines[Vera().CurrentAni().back() - '1']);
    EXPECT_TRUE(world.bench.StepUntil([&] { return Vera().State() == IDLE; }));
    EXPECT_TRUE(world.bench.StepUntil([&] { return Vera().State() == NoInt; }, 20));
    EXPECT_THAT(Said(world), testing::AnyOf("Only here today, you know.", "Take your time..."));
}

TEST(MonthlyShop, ItsDoorIsShutOnOtherDays) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        GoToTheFirst(world);
        world.servers.Rules.clockAhead += 86400;
    }});
    world.bench.StepSeconds(2);
    world.bench.Look("shop/doors_shut");
    world.bench.Touch(world.bench.PlaceOf("PackageShop/Monthly"));
    world.bench.StepSeconds(1);
    EXPECT_FALSE(world.bench.Shows("MONTHSHOP_UI"));
}

WANDER(MonthlyShop, LobbyWorld, world.Touch("PackageShop/Monthly"))
