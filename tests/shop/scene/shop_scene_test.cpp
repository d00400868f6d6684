#include <gtest/gtest.h>

#include "shop/shop_world.h"

TEST(ShopScene, IsEnteredFromTheLobbyAndLeftForIt) {
    ShopWorld world;
    world.bench.Look("shop/catalogue");
    world.Touch("ExitButton");
    world.GoToLobby();
    EXPECT_FALSE(Scene::Find("Shop_Char"));
}
