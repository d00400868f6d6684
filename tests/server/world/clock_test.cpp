/*
 * Moves the servers' clock 31 days ahead and back, restarting the client each time, with a timed
 * accessory, a letter and a timed book prepared beforehand. All three are gone or expired while
 * the clock is ahead and are back afterwards, so running out must be judged by the present clock
 * and must not destroy anything.
 */
#include "server/items/belongings.h"
#include "server/quests/quest_books.h"
#include "server/social/post_office.h"
#include "social/mail/mail_manager.h"
#include "support/lobby_world.h"

using Local::Belongings;
using Local::DateText;
using Local::EndOfPeriod;
using Local::Letter;
using Local::OwnedBook;
using Local::PostOffice;
using Local::QuestBooks;

namespace {

TEST(ServersClock, AMonthAheadForAMomentTakesNothingForGood) {
    constexpr uint32_t WINGS = 2010, TIMED_BOOK = 3;
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        GameWorld& servers = world.servers;
        servers.Get<PostOffice>().Deliver(world.Account(),
                                          {Letter::GIFT, "Jasper", "For you", Local::Currency::CASH, 900});
        world.Own<Belongings>().StowUntil(EndOfPeriod(servers, 2), Local::ThingKind::ACCESSORY, WINGS);
        world.Own<QuestBooks>().Add(servers, TIMED_BOOK, 1).until = DateText(servers.Now(), 1);
    }});
    // The days add up in clockAhead, in seconds, so 31 and then -31 end exactly where the test
    // began.
    auto move = [&](int days) {
        world.servers.Rules.clockAhead += days * 24 * 3600;
        world.RestartClient();
    };
    move(31);
    EXPECT_FALSE(world.Own<Belongings>().Find(Local::ThingKind::ACCESSORY, WINGS));
    EXPECT_EQ(MailManager::Inst()->Count(), 0);
    EXPECT_EQ(world.Own<QuestBooks>().books.back().state, OwnedBook::EXPIRED);
    move(-31);
    EXPECT_TRUE(world.Own<Belongings>().Find(Local::ThingKind::ACCESSORY, WINGS));
    EXPECT_EQ(MailManager::Inst()->Count(), 1);
    EXPECT_EQ(world.Own<QuestBooks>().books.back().state, OwnedBook::OPEN);
}

}  // namespace
