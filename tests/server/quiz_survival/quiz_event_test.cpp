/*
 * Tests a quiz event that opens a room, plays in it and closes it again. The fixture looks up the
 * event's room and its game afresh on each call, since the room is gone once the event is over.
 * The tests follow the states Open, Playing and Over in that order: members enter while it is
 * open, and report as loaded before they answer.
 */
#include <gmock/gmock.h>

#include "server/items/belongings.h"
#include "server/quiz/quiz_sheet.h"
#include "server/quiz_survival/quiz_event.h"
#include "server/quiz_survival/quiz_survival.h"
#include "server/rooms/rooms_fixture.h"

namespace {

using namespace Local;
using State = QuizEvent::State;

class TheBigQuiz : public ServerRooms {
protected:
    QuizEvent& Event() { return world.Get<QuizEvent>(); }
    Room* EventRoom() { return Rooms().Find(1, QuizEvent::ROOM); }
    bool Becomes(State state, double limit = 600) {
        return PumpUntil([&] { return Event().Now() == state; }, limit);
    }
    Member& Enter(const char* name) {
        return Rooms().Enter(*EventRoom(), {.account = world.AddAccount(name, name, GameAccount::MALE)});
    }
    // Needs the event's room to exist, and gives null unless the game in it is a QuizSurvival, so
    // call it only while the event is being played.
    std::shared_ptr<QuizSurvival> Game() { return std::dynamic_pointer_cast<QuizSurvival>(EventRoom()->game); }
    void Say(const Member& member, uint8_t kind, const BodyWriter& body) {
        BodyReader reader(body);
        Game()->OnMessage(member, kind, reader);
    }
};

TEST_F(TheBigQuiz, ComesAgainThoughNobodyTakesPart) {
    Event().KeepComing();
    for (int time = 0; time < 2; ++time) {
        ASSERT_TRUE(Becomes(State::Open));
        ASSERT_TRUE(EventRoom());
        GameAccount& guest = Enter(fmt::format("Guest{}", time).c_str()).account;
        Rooms().Leave(guest);
        EXPECT_TRUE(EventRoom()) << "others may still come";
        ASSERT_TRUE(Becomes(State::Over));
        EXPECT_FALSE(EventRoom());
    }
}

TEST_F(TheBigQuiz, SharesThePotAmongThoseWhoKnowEverything) {
    constexpr uint8_t NEXT = 2, ANSWER = 3;
    Event().Plan(1, 3);
    ASSERT_TRUE(Becomes(State::Open));
    Member& clever = Enter("Clever");
    Member& rash = Enter("Rash");
    // Counts both currencies, so the check holds whichever of the two the prize is paid in.
    auto riches = [&](Member& member) {
        const Belongings& own = world.Of<Belongings>(member.account);
        return own.gold + own.beat;
    };
    uint32_t before = riches(clever);
    ASSERT_TRUE(Becomes(State::Playing));
    Game()->OnLoaded(clever), Game()->OnLoaded(rash);
    for (size_t number = 1; number <= QuizSurvival::QUESTIONS; ++number) {
        ASSERT_TRUE(PumpUntil([&] { return Game()->Number() == number && Game()->IsOpen(); }, 100));
        std::string right = QuizSheet::RightAnswer(Game()->Question());
        if (number == 1) Pump(12 * 60);  // in the last of ten seconds, by a slow link
        Say(clever, ANSWER, BodyWriter().U8(uint8_t(number)).Text(right, 200));
        // Only the first answer to a question may count: if this one replaced it, the clever one
        // would lose the prize.
        Say(clever, ANSWER, BodyWriter().U8(uint8_t(number)).Text("a second one", 200));
        Say(rash, ANSWER, BodyWriter().U8(uint8_t(number)).Text(number == 5 ? "no idea" : right, 200));
        Say(rash, NEXT, BodyWriter().U8(99));
    }
    ASSERT_TRUE(Becomes(State::Over, 60));
    EXPECT_GT(riches(clever), before);
    // Only an upper bound, as the pot may be shared with others who got everything right.
    EXPECT_LE(riches(clever), before + Event().Prize().amount);
    EXPECT_EQ(riches(rash), before);
    // One step for each right answer: the wrong fifth one leaves 11 of 12, and costs the prize but
    // not the other steps.
    EXPECT_EQ(world.Of<CouponGauge>(clever.account).value, 12 * CouponGauge::STEP);
    EXPECT_EQ(world.Of<CouponGauge>(rash.account).value, 11 * CouponGauge::STEP);
}

TEST_F(TheBigQuiz, PaysNobodyWhoStopsItEarly) {
    Event().Plan(1, 3);
    ASSERT_TRUE(Becomes(State::Open));
    Member& player = Enter("Hasty");
    // A copy, because a reference would show the new balance on both sides of the comparison
    // below.
    Belongings before = world.Of<Belongings>(player.account);
    ASSERT_TRUE(Becomes(State::Playing));
    Game()->OnLoaded(player);
    ASSERT_TRUE(PumpUntil([&] { return Game()->IsOpen(); }, 100));
    Game()->OnStop(player);
    ASSERT_TRUE(Becomes(State::Over, 10));
    EXPECT_EQ(world.Of<Belongings>(player.account).beat, before.beat);
    EXPECT_EQ(world.Of<Belongings>(player.account).gold, before.gold);
}

}  // namespace
