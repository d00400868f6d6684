/*
 * Puts offers into the server's schedule, or replaces its answer altogether, and checks what
 * NetComponent_ReqShopSecret hands to its callback. The callback gets two lists and a table of
 * opening periods, and it must run exactly once for each refresh, whatever the answer looks like.
 */
#include "requests/net_component_req_shop_secret.h"
#include "requests/request_fixture.h"
#include "server/shop/secret_shop.h"
#include "support/this_test.h"

using ShopSecretTest = RequestTest;

// The third value of an offer picks the shop: 1 goes to the secret list, 2 to the other, and the 3
// turns up in neither. The two offers of shop 2 begin on the same day and share one period, which
// keeps the first one's end, day 4, not day 9.
TEST_F(ShopSecretTest, SplitsTheScheduleBetweenTheTwoShops) {
    auto day = [](int number) { return DateTime(2026, 5, number).Ticks(); };
    world.Shared<Local::SecretSchedule>().offers = {{day(1), day(2), 1, 7, 2001, true},
                                                    {day(3), day(4), 2, 1, 1302, false},
                                                    {day(3), day(9), 2, 9, 1001, true},
                                                    {day(5), day(6), 3, 1, 1303, true}};
    using Secret = NetComponent_ReqShopSecret;
    int calls = 0;
    auto request = MakeRequest<Secret>();
    request->OnRecvData = {
        ThisTest(), [&](const Secret::Entries& secret, const Secret::Entries& varuva, const Secret::Periods& open) {
            ++calls;
            ASSERT_EQ(std::tuple(secret.size(), varuva.size(), open.size()), std::tuple(1, 2, 1));
            EXPECT_EQ(std::tuple(secret[0].startTick, secret[0].type, secret[0].id, secret[0].isSell),
                      std::tuple(day(1), 7, 2001, true));
            EXPECT_FALSE(varuva[0].isSell);
            EXPECT_EQ(open.get(day(3)), day(4));
        }};
    world.Misbehave(Trouble::Repeat);
    request->Refresh();
    // Pumps a fixed number of rounds instead of waiting for the first call, so a second call would
    // be noticed.
    Pump(5);
    EXPECT_EQ(calls, 1);
}

TEST_F(ShopSecretTest, ADateThatDoesNotExistKeepsNobodyWaiting) {
    world.Game.On(426, [](ServerSession& session, BodyReader) {
        BodyWriter schedule;
        // Announces one entry, whose bytes are all zero and so give no valid date.
        schedule.U16(1);
        for (int byte = 0; byte < 39; ++byte) schedule.U8(0);
        session.Send(427, schedule);
    });
    int calls = 0;
    auto request = MakeRequest<NetComponent_ReqShopSecret>();
    request->OnRecvData = {ThisTest(), [&](const auto&, const auto&, const auto&) { ++calls; }};
    request->Refresh();
    Pump(5);
    EXPECT_EQ(calls, 1);
}
