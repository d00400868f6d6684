/*
 * Checks that the shop doors in the lobby follow what the servers say: open while a shop has
 * something running, shut when it has not or when no answer comes. The server's schedule is set
 * before the lobby starts or changed while it runs, and the doors are read by their sprites and
 * labels. The countdown inside the shop is fed directly with times.
 */
#include <gtest/gtest.h>

#include "core/time/time_manager.h"
#include "lobby/rooms/room_list_ui.h"
#include "platform/ui/sprite.h"
#include "server/shop/dealer.h"
#include "server/shop/secret_shop.h"
#include "shop/doors/shop_door_timer.h"
#include "shop/doors/slot_shop_package.h"
#include "support/lobby_world.h"

TEST(ShopDoors, OpenWithTheirShops) {
    constexpr int64_t HOUR = 3600 * TimeSpan::TicksPerSecond;
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        int64_t now = world.servers.Now();
        // Takes hours from now, negative for the past. The product is made in double and cut to
        // ticks afterwards, so 2.5 hours keep their half.
        auto offer = [&](double from, double to) {
            return Local::SecretOffer{now + int64_t(from * HOUR), now + int64_t(to * HOUR), Local::SecretOffer::VARUVA,
                                      7, 2010};
        };
        // One offer is over, one is running and one is still to come; only the middle one may open
        // the door.
        world.servers.Shared<Local::SecretSchedule>().offers = {offer(-5, -4), offer(-1, 2.5), offer(20, 21)};
    }});
    world.bench.StepSeconds(1.5);
    // A little under 2.5 hours remain, and the label gives whole hours, rounded down.
    EXPECT_TRUE(world.bench.Shows("2 h left"));
    world.bench.Look("shop/doors");
    world.servers.Shared<Local::Dealership>().isOpen = false;
    world.bench.StepSeconds(2);
    EXPECT_EQ(world.bench.Get<Sprite>("PackageShop/Dealer").SpriteName(), "dealer_closed");
    world.Touch("PackageShop/Secret");
    EXPECT_TRUE(world.Shows("SHOP_TAG/Closing"));
    EXPECT_TRUE(world.Shows("Paper Wings"));
}

TEST(ShopDoors, ASilentServerLeavesThemShut) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        // Both requests arrive but are never answered, which is not the same as an answer that
        // says closed.
        for (uint16_t type : {426, 460}) world.servers.Game.On(type, [](ServerSession&, BodyReader) {});
    }});
    world.bench.StepSeconds(16);
    EXPECT_EQ(world.bench.Get<Sprite>("PackageShop/Dealer").SpriteName(), "dealer_closed");
    EXPECT_EQ(world.bench.Get<Sprite>("PackageShop/Secret").SpriteName(), "secret_closed");
}

TEST(ShopDoors, TheCountdownWarnsInItsLastMinutes) {
    LobbyWorld world;
    Scene::FindFirst<RoomListUI>()->OpenVaruvasShop();
    world.bench.Step(3);
    Ref<SceneObject> timer = Scene::FindFirst<ShopDoorTimer>()->Object();
    // Reads the timer back as eight digits, two for each unit with the tens first, taking the last
    // character of each sprite's name. A "!" follows when the first digit has lost its blue, the
    // sign of the warning colour.
    auto shown = [&] {
        std::string digits;
        for (const char* unit : {"Days", "Hours", "Minutes", "Seconds"})
            for (char place : {'0', '1'})
                digits += timer->FindChild(std::string(unit) + place)->Get<Sprite>()->SpriteName().back();
        return digits + (timer->FindChild("Days0")->Get<Sprite>()->GetColor().b < 0.5f ? "!" : "");
    };
    struct Case {
        int days, hours, minutes, seconds;
        const char* shown;
    };
    // Days stop at 99, as two digits hold no more: 120 is shown as 99. Five minutes sharp do not
    // warn yet, 4:59 does.
    for (const Case& c : std::initializer_list<Case>{{120, 23, 59, 7, "99235907"},
                                                     {0, 0, 5, 0, "00000500"},
                                                     {0, 0, 4, 59, "00000459!"},
                                                     {0, 0, 3, 59, "00000359!"},
                                                     {0, 2, 3, 10, "00020310!"},
                                                     {1, 0, 0, 0, "01000000"}}) {
        timer->Get<ShopDoorTimer>()->SetTime(c.days, c.hours, c.minutes, c.seconds);
        EXPECT_EQ(shown(), c.shown);
    }
}
