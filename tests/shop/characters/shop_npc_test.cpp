/*
 * Checks how two shopkeepers fill the marks in their lines, and what is said when there is no line
 * to choose from.
 */
#include <gtest/gtest.h>

#include "shop/characters/char_ctrl_shop_npc.h"
#include "shop/shop_records.h"
#include "support/bench.h"

// The first kind of mark that is found is filled wherever it occurs, and the other kinds stay as
// they are. With a name in the line, "(item)" is therefore left alone.
TEST(ShopNpc, FillsTheFirstKindOfMarkOnly) {
    Bench bench;
    Scene::Create("dealer").Add<CharCtrl_ShopNpcDealer>();
    Scene::Create("monthly").Add<CharCtrl_ShopNpcMonthly>();
    struct Case {
        const char *line, *dealer, *monthly;
    };
    for (const Case& c :
         std::initializer_list<Case>{{"Hi!", "Hi!", "Hi!"},
                                     {"(name), (name): (item)", "Luna, Luna: (item)", "Luna, Luna: (item)"},
                                     {"(item) and (item)", "Hat and Hat", "Hat and Hat"},
                                     {"(item_buy) or (item_sell)", "Hat or (item_sell)", "Hat or (item_sell)"},
                                     {"(item_sell)!", "Hat!", "Hat!"},
                                     {"New: (item_new)", "New: (item_new)", "New: Hat"}}) {
        EXPECT_EQ(Scene::FindFirst<CharCtrl_ShopNpcDealer>()->ConvertMent(c.line, "Hat", "Luna"), c.dealer);
        EXPECT_EQ(Scene::FindFirst<CharCtrl_ShopNpcMonthly>()->ConvertMent(c.line, "Hat", "Luna"), c.monthly);
    }
    // An empty list gives dots instead of a failure.
    EXPECT_EQ(NPCInfo::AnyOf({}), "...");
    EXPECT_EQ(NPCInfo::AnyOf({"Only this"}), "Only this");
}
