/*
 * Plays the game of guessing a secret room's code for a prize, and checks the comparison behind a
 * similar lock. The popup tests open one prepared room, drag its digit wheels and buy guesses,
 * then follow the money, the hints and the waits until the code is found or no guess is possible.
 * The last two tests take the comparison by itself and a template that is created by hand.
 */
#include "core/texts/text_enum.h"
#include "server/rooms/punching.h"
#include "lobby/rooms/code_wheel.h"
#include "lobby/rooms/event_locking_room.h"
#include "lobby/rooms/room_list_fixture.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"

// One digit on with each pull, as a finger does it.
static void TurnWheel(Bench& bench, const std::string& wheel, int steps) {
    for (int step = 0; step < std::abs(steps); ++step) {
        // The sign of steps gives the direction of the drag, and the wheel's place is looked up
        // again for each digit.
        glm::vec2 middle = bench.PlaceOf(wheel);
        bench.Drag(middle, middle + glm::vec2(0, steps > 0 ? 75 : -75), 0.4);
        bench.StepSeconds(0.5);
    }
}

static Local::Room& OpenPunchingPopup(RoomListWorld& world) {
    Local::Room& room =
        world.Open({.name = "Safe", .isSecret = true, .password = "1029", .mode = Local::Mode::PUNCHING}, 1);
    // The prize has to be in place before the tile is touched: without one the room answers that
    // the event is over.
    room.prize = {Local::ThingKind::GENERAL, 8};
    world.Touch("Talk rooms");
    world.Touch("1. Safe");
    EXPECT_TRUE(world.Shows("Name Change"));
    return room;
}

TEST(Punching, HintsAndGrowingWaitsLeadToThePrize) {
    RoomListWorld world;
    Local::Room& room = OpenPunchingPopup(world);
    uint32_t beat = world.Own<Local::Belongings>().beat;
    auto hints = [&] { return world.bench.Get<Label>("Hints/Text").Text(); };

    world.Touch("Guess");
    world.bench.StepSeconds(0.2);
    world.bench.Touch(world.bench.PlaceOf("Guess"));  // a second tap buys the same hint no second time
    world.bench.StepSeconds(0.5);
    EXPECT_EQ(world.Own<Local::Belongings>().beat, beat - Local::Punching::PRICE_OF_A_GUESS);
    // The code is 1029, so 0000 has one digit of four right, and that zero is in its place.
    EXPECT_THAT(hints(), testing::StartsWith("0000:  25% right, 25% in place"));
    EXPECT_FALSE(world.bench.Shows("Window/Wait"));

    TurnWheel(world.bench, "Thousand", 2);
    TurnWheel(world.bench, "Ten", 1);
    world.Touch("Guess");
    ASSERT_TRUE(world.Shows("Window/Wait"));
    // Against 1029 the digits 2, 0 and 1 are right and only the 0 stands where it should. The
    // newest hint comes first.
    EXPECT_THAT(hints(), testing::StartsWith("2010:  75% right, 25% in place\n0000"));
    world.Touch("Guess");  // a second later
    ASSERT_TRUE(world.Shows("Window/Wait"));
    // The same 2010 was guessed and paid for again, and the wait has grown.
    EXPECT_EQ(world.bench.Get<Label>("Wait/Seconds").Text(), "2");
    world.bench.Look("lobby/rooms/punching");

    TurnWheel(world.bench, "Thousand", -1);
    TurnWheel(world.bench, "Ten", 1);
    // From 2010 the wheels go to 1, 0 and 2, and the last one turns back past 0 to 9.
    TurnWheel(world.bench, "Unit", -1);
    ASSERT_EQ(world.bench.Get<CodeLock>("CodeLock").Code(), "1029");
    world.Touch("Guess");
    ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
    EXPECT_EQ(world.OwnRoom(), &room);
    EXPECT_NE(world.Own<Local::Belongings>().Find(Local::ThingKind::GENERAL, 8), nullptr);
    // Four guesses were paid for: 0000, 2010 twice, and 1029.
    EXPECT_EQ(PlayerInfo::Inst()->GameMoney(), int(beat - 4 * Local::Punching::PRICE_OF_A_GUESS));
    EXPECT_EQ(PlayerInfo::Inst()->GetRoomPunchingCount(1), 0);
}

TEST(Punching, TheWaitOutlastsThePopupWhichClosesWhenNoGuessIsPossible) {
    RoomListWorld world;
    // The delay is stored with the player by room number, so a freshly opened popup starts with
    // the wait still running.
    PlayerInfo::Inst()->SetRoomPunchingDelay(1, 5);
    Local::Room& room = OpenPunchingPopup(world);
    EXPECT_TRUE(world.bench.Shows("Window/Wait"));

    world.Own<Local::Belongings>().beat = 99;
    world.Touch("Guess");
    EXPECT_TRUE(world.Says(TextEnum::Trade_Error_NotEnoughBeat));
    world.bench.StepSeconds(4);
    EXPECT_FALSE(world.bench.Shows("ROOM_PUNCHING_GUEST"));

    room.prize.reset();
    world.Touch("1. Safe");
    EXPECT_TRUE(world.Says(TextEnum::End_Event));
    world.bench.StepSeconds(4);

    // From here on the request stays unanswered, and the popup must not be left open.
    world.servers.Game.On(436, [](ServerSession&, BodyReader) {});
    world.Touch("1. Safe");
    world.Touch("Popup_Ok/Close");
    EXPECT_FALSE(world.bench.Shows("ROOM_PUNCHING_GUEST"));
}

TEST(LockingRoom, EachDigitOfTheCodeAnswersOneOfTheGuess) {
    struct Case {
        const char *guess, *code;
        int present, placed;
    };
    // A digit counts as often as both sides have it. For 1211 against 1122 that is two 1s and one
    // 2, so three are present, and only the first is in place.
    for (Case c :
         {Case{"4321", "1234", 4, 0}, {"1211", "1122", 3, 1}, {"5555", "5555", 4, 4}, {"0000", "1234", 0, 0}}) {
        Event_LockingRoom::Match match = Event_LockingRoom::Compare(c.guess, c.code);
        EXPECT_EQ(std::pair(match.present, match.placed), std::pair(c.present, c.placed)) << c.guess;
    }
}

// No screen's bundle holds it yet.
TEST(LockingRoom, PilesUpItsHints) {
    RoomListWorld world;
    Templates::AddFolder("content/templates");
    ASSERT_TRUE(Templates::Create("lobby/rooms/locking_room", &UIManager::Inst()->UIRoot()));
    world.bench.Step(2);
    // The first try is 0000. With the unit set to 1 the second is 0001, and it lands above the
    // first.
    world.bench.Touch("Try");
    world.bench.Touch("Unit/View/Digits/1");
    world.bench.StepSeconds(1);
    world.bench.Touch("Try");
    EXPECT_THAT(world.bench.Get<Label>("Hints/Text").Text(),
                testing::MatchesRegex("0001: [^\n]*place\n0000: [^\n]*place\n"));
    world.bench.Look("lobby/rooms/locking_room");
}
