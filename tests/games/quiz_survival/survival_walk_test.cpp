/*
 * Plays the quiz event from the lobby to its end, with the servers running in the same process and
 * the clock stepped by hand. A test goes in with EventWorld::Enter, waits for a numbered question,
 * answers it right or wrong and then looks at the screen, the player's server records and the
 * client's copies of them. Game() is null until the quiz has begun, so the tests wait for it, or
 * for something that the quiz shows, before they use it. Waits step frames up to a limit, so a
 * stage that never comes fails the test instead of hanging it.
 */
#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "games/quiz_survival/event_world.h"
#include "platform/render/camera.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"
#include "server/items/belongings.h"
#include "server/link/server_loop.h"
#include "support/wanderer.h"

TEST(SurvivalWalk, TwelveRightAnswersShareThePrize) {
    EventWorld world(20, 50);
    Bench& bench = world.bench;
    // The server's record and the client's copy must start out equal. Twelve right answers make
    // 950 + 12 x 5 = 1010: one coupon, and 10 left on the gauge.
    world.Own<Local::CouponGauge>().value = PlayerInfo::Inst()->m_couponGauge = 950;
    auto coupons = [] { return ItemManager::Inventory()->GetDiscountCoupon().size(); };
    size_t couponsBefore = coupons();
    bench.Look("games/quiz_survival/announced");
    // This touch comes before the quiz is open and has to be turned away with the message below;
    // only then does Enter go in.
    world.Touch("QuizEvent/Enter");
    EXPECT_TRUE(world.Shows("The quiz isn't open right now."));
    world.Enter();
    bench.StepSeconds(2);
    bench.Look("games/quiz_survival/waiting");

    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("LuckyPopup"); }, 60));
    // The second touch replaces the first choice, which is why the label is expected to read 3
    // later on.
    for (const char* number : {"Number7", "Number3"}) bench.Touch(number);
    bench.Look("games/quiz_survival/lucky");
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("Countdown/Sprite"); }, 60));
    bench.StepSeconds(3);
    bench.Look("games/quiz_survival/countdown");
    EXPECT_EQ(bench.Get<Label>("Lucky/Number").Text(), "3");

    std::set<int64_t> seen;
    for (size_t number = 1; number <= 12; ++number) {
        ASSERT_TRUE(world.WaitForQuestion(number));
        // The gauge's sum reaches 1000 with the tenth answer (950 + 10 x 5), yet the client's
        // coupons must be unchanged at questions 11 and 12 too. The new one may show only after
        // the last answer.
        EXPECT_EQ(coupons(), couponsBefore) << "a fetch without an answer would end the quiz";
        int64_t type = world.Game()->Question().Number("quiz_type");
        bool isNew = seen.insert(type).second;
        std::string picture = fmt::format("games/quiz_survival/type{}_", type);
        if (isNew) bench.Look(picture + "question");
        world.Answer(true);
        // Pictures and the checks of the outcome are made once for each type. For a type seen
        // before, the loop goes straight on to wait for the next question.
        if (!isNew) continue;
        ASSERT_TRUE(bench.StepUntil([&] { return !world.IsAsked(); }));
        bench.StepSeconds(5);
        bench.Look(picture + "statistics");
        ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("QuizRightanswer/Bubble"); }, 20));
        EXPECT_EQ(bench.Get<Sprite>("QuizRightanswer/Bubble/Back").SpriteName(), "balloon_success");
        bench.StepSeconds(1);
        bench.Look(picture + "outcome");
    }
    EXPECT_GE(seen.size(), 2u);

    // Beat and gold are added up, so a prize in either counts. The sum has to be read before the
    // winner's screen, as the prize is expected to have arrived by then.
    uint32_t before = world.Own<Local::Belongings>().beat + world.Own<Local::Belongings>().gold;
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("Etc/Won"); }, 60));
    bench.StepSeconds(3);
    bench.Look("games/quiz_survival/won");
    EXPECT_GT(world.Own<Local::Belongings>().beat + world.Own<Local::Belongings>().gold, before);
    EXPECT_EQ(world.Own<Local::CouponGauge>().value, 10u) << "950 and 5 for each answer; 1000 are a coupon";
    EXPECT_EQ(coupons(), couponsBefore + 1);
    // Nobody touches anything from here on: after these 50 seconds the quiz must still be on the
    // screen, and then lead back to the lobby by itself.
    bench.StepSeconds(50);
    EXPECT_EQ(SceneManager::NowScene(), SCENE::QUIZ_SURVIVAL);
    EXPECT_TRUE(world.IsIn(SCENE::LOBBY));
    for (const char* name : {"IngameManager_QuizSurvival", "M_S_Camera_Quiz_survival", "M_S_Dummy_QS"})
        EXPECT_FALSE(Scene::Find(name)) << name;
    // The room on the server has to go as well, not only the client's objects.
    EXPECT_FALSE(world.servers.Get<Local::Rooms>().Find(Local::Rooms::QUIZ_SERVER, Local::QuizEvent::ROOM));
    world.RestartServers();
    EXPECT_EQ(PlayerInfo::Inst()->m_couponGauge, 10u);
}

TEST(SurvivalWalk, OneWrongAnswerEndsTheChance) {
    EventWorld world;
    Bench& bench = world.bench;
    world.Enter();
    Camera& camera = bench.Get<Camera>("M_S_Camera_Quiz_survival");
    SceneObject& avatar = bench.Find("Luna");
    float yaw = avatar.Euler().y;
    bench.Drag({640, 300}, {740, 300});
    // A drag of 100 pixels turns the avatar by about 100 degrees, one for each pixel. Either
    // direction will do.
    EXPECT_NEAR(std::abs(avatar.Euler().y - yaw), 100, 5);
    bench.Press({600, 300}, 0);
    bench.Press({680, 300}, 1);
    bench.Step();
    // The second finger goes from 680 to 980 in steps of 10 while the first rests at 600, so their
    // distance grows from 80 to 380 and the camera zooms in.
    for (int step = 1; step <= 30; ++step) bench.Move({680 + 10 * step, 300}, 1);
    bench.Release({980, 300}, 1);
    bench.Release({600, 300}, 0);
    EXPECT_EQ(camera.FieldOfView(), 13);
    bench.Look("games/quiz_survival/zoomed");

    ASSERT_TRUE(bench.StepUntil([&] { return world.Game() != nullptr; }, 60));
    ASSERT_TRUE(world.WaitForQuestion(1));
    world.Answer(false);
    ASSERT_TRUE(world.Shows("That's it: you are out. Stay and see who wins!"));
    bench.Look("games/quiz_survival/out");
    // Being out also undoes the zoom: the angle goes from 13 back to 25.
    EXPECT_EQ(camera.FieldOfView(), 25);
    bench.Touch("Popup_Ok/Close");
    // Spares the wait for questions 2 to 11, which this player may only watch.
    world.Game()->SkipTo(12);
    ASSERT_TRUE(world.WaitForQuestion(12));
    ASSERT_TRUE(bench.StepUntil([&] { return bench.Shows("Etc/Marks"); }, 60));
    EXPECT_FALSE(bench.Shows("Etc/Won"));
    bench.StepSeconds(4);  // the last question's prize is for others
    // All seven digits of the prize must be zeros.
    for (int digit = 0; digit < 7; ++digit)
        EXPECT_EQ(bench.Get<Sprite>(fmt::format("Standing/Prize{}", digit)).SpriteName(), "score_prize_0");
    bench.Look("games/quiz_survival/lost");
    bench.Touch("Leave");
    world.Touch("Yes");
    EXPECT_TRUE(world.IsIn(SCENE::LOBBY));
}

// The notice of the start comes while the client loads, and the questions go on without it.
TEST(SurvivalWalk, WhoStillLoadsAtTheStartComesIn) {
    EventWorld world(1, 4);
    // The answer to this request is held up for 8 seconds, so that the client is still loading
    // when the quiz starts.
    world.content->Misbehave("/ingamequizsurvival_ui", {.seconds = 8});
    world.Enter();
    // Game() is tested first because it is null while the client loads.
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.Game() && world.IsAsked(); }, 90));
    world.Answer(true);
    EXPECT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("QuizRightanswer/Bubble"); }, 30));
}

// The servers don't wait for a device that has been put away.
static void PutAway(double seconds) {
    constexpr double STEP = 0.1;
    Engine::SetPaused(true);
    // Only the clock and the servers go on here. The bench isn't stepped, so the client gets no
    // frame and finds everything that happened meanwhile waiting when it comes back. 65 seconds
    // are about 650 turns.
    for (double time = 0; time < seconds; time += STEP) {
        Time::Advance(STEP);
        ServerLoop::Turn();
    }
    Engine::SetPaused(false);
}

TEST(SurvivalWalk, WhoIsAwayForTwoQuestionsPlaysTheNext) {
    EventWorld world;
    Bench& bench = world.bench;
    world.Enter();
    ASSERT_TRUE(bench.StepUntil([&] { return world.Game() != nullptr; }, 60));
    ASSERT_TRUE(world.WaitForQuestion(1));
    PutAway(65);
    bench.StepSeconds(1);
    bench.Look("games/quiz_survival/back");
    // The question that the quiz has reached by now. It counts as missed, and the player joins in
    // again with the one after it.
    size_t missed = world.Game()->Number();
    EXPECT_GE(missed, 2u);
    // The message may or may not come, so its absence is no failure; if it does come, it is closed
    // before play goes on.
    if (world.Shows("Popup_Ok/Close", 30)) bench.Touch("Popup_Ok/Close");
    ASSERT_TRUE(world.WaitForQuestion(missed + 1));
    world.Answer(true);
    EXPECT_TRUE(bench.StepUntil([&] { return bench.Shows("QuizRightanswer/Bubble"); }, 30));
}

// One that has only been announced by then is asked all the same.
TEST(SurvivalWalk, AShortPauseCostsNoQuestion) {
    EventWorld world;
    world.Enter();
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.Game() != nullptr; }, 60));
    for (size_t number : {1, 2}) {
        // The pause has to begin during the preview, before the question can be answered. It is
        // tried on the first question and again on a later one.
        ASSERT_TRUE(world.bench.StepUntil([&] { return world.bench.Shows("Question/Preview"); }, 60));
        PutAway(4);
        ASSERT_TRUE(world.WaitForQuestion(number)) << number;
        world.Answer(true);
    }
}

WANDER(QuizEvent, EventWorld, world.Enter())
