/*
 * Sends coupon codes through the popup and checks the answers, the mailed present and whether the
 * popup stays open.
 */
#include "server/social/post_office.h"
#include "support/lobby_world.h"

TEST(CouponCode, IsTakenOnceAndItsPresentComesByMail) {
    LobbyWorld world;
    Bench& bench = world.bench;
    auto send = [&](const std::string& code, const char* answer) {
        // A refused code leaves the popup open, so it is opened only when needed.
        if (!bench.Shows("POPUP_COUPON")) {
            world.Touch("MoreMenuButton");
            world.Touch("CouponButton");
            ASSERT_TRUE(world.Shows("POPUP_COUPON"));
        }
        bench.Touch("POPUP_COUPON/Window/Input");
        bench.Type(code);
        bench.Touch("Confirm");
        EXPECT_TRUE(world.Shows(answer, 3)) << code;
        bench.StepSeconds(4);
    };
    send("  ", "Enter a code.");
    bench.Look("shop/coupon_code");
    bench.PressKey(Key::Escape);
    bench.StepUntil([&] { return !bench.Shows("POPUP_COUPON"); });

    send("WELCOME ", "Your gift is in the mail.");
    EXPECT_FALSE(bench.Shows("POPUP_COUPON"));
    EXPECT_EQ(world.Own<Local::Mailbox>().letters.back().id, 5000u);
    // The same code as before despite other capitals and no trailing space, so neither makes it a
    // new one.
    send("Welcome", "This code has already been used.");
    EXPECT_TRUE(bench.Shows("POPUP_COUPON")) << "so that the player can put it right";
}
