/*
 * Plays the quiz's chance cards: a player gives up the usual course for a spin of the wheel, and
 * the card that comes up asks a question or moves gold. The server's nextCard is set before the
 * chance is taken, so the outcome is known in advance. TakeChance goes through the player's own
 * button, DrawCard goes straight to the server and works for anybody in the room, and TurnWheel
 * spins by finger. Both ways of taking a chance begin at the mini map and end with the wheel on
 * show.
 */
#include "games/quiz/king/screen/quiz_chance_panel.h"
#include "games/quiz/king/screen/roulette_controller.h"
#include "games/quiz/king/stage/char_manager_quiz.h"
#include "platform/scene/scene.h"
#include "quiz_world.h"
#include "server/rooms/computer_players.h"

namespace {

// Looked up anew on each call, and dereferenced on the way without a check, so the client has to
// be in the quiz.
Ref<RouletteController> Wheel() {
    return QuizWorld::Client()->ingameUI->quizChancePanel->rouletteController;
}

void TakeChance(QuizWorld& world, int afterQuestion = 1) {
    constexpr uint32_t WITH_QUESTION = 2;
    world.AnswerTo(afterQuestion);
    world.WaitFor(QuizWorld::State::MiniMap);
    // The card must be fixed before the button is touched, because the touch is what draws it.
    world.Quiz().nextCard = WITH_QUESTION;
    world.bench.StepSeconds(0.3);
    world.bench.Touch("INGAMEQUIZ_UI/Chance");
    world.bench.StepSeconds(0.3);
    EXPECT_FALSE(world.bench.Shows("INGAMEQUIZ_UI/Chance"));
    // The long wait leaves time for the standings that come first at half time.
    world.WaitFor(QuizWorld::State::Chance, 20);
    world.bench.StepSeconds(1);
}

void TurnWheel(Bench& bench) {
    bench.Drag({780, 360}, {640, 500});
    // A failed ASSERT leaves only this helper, and the calling test goes on.
    ASSERT_TRUE(bench.StepUntil([] { return Wheel()->isRun(); }, 2)) << "letting it go asks for the spin";
}

}  // namespace

TEST(QuizWalk, TakesAChanceAndSpins) {
    QuizWorld world;
    Bench& bench = world.bench;
    TakeChance(world);
    world.Look("wheel");
    TurnWheel(bench);
    ASSERT_TRUE(bench.StepUntil([] { return !Wheel()->isRun(); }, 10));
    bench.StepSeconds(0.5);
    world.Look("wheel_card");
    world.WaitFor(QuizWorld::State::Question);
    bench.StepSeconds(2);
    world.Look("chance_question");
    world.Answer();
    world.WaitFor(QuizWorld::State::RightAnswer);
    bench.StepSeconds(1);
    world.Look("chance_result");
    world.WaitForQuestion(2);
    // Two questions were answered by now, the first one and the card's, but just one is counted.
    EXPECT_EQ(world.Client()->MyQuizResultData.typeCount, (std::vector{1, 0, 0})) << "a chance counts for nothing";
}

// The wheel has come to its end meanwhile, and the card's question is still asked.
TEST(QuizWalk, IsAwayWhileTheWheelTurns) {
    QuizWorld world;
    TakeChance(world);
    uint32_t before = world.Quiz().gold[world.Me().Uid()];
    TurnWheel(world.bench);
    // The pause comes while the wheel is turning, and its last moments pass unseen. Afterwards it
    // must neither run on nor wait for a finger.
    SongWorld::Pause(1);
    world.bench.StepSeconds(0.5);
    EXPECT_FALSE(Wheel()->isRun() || Wheel()->isTouchActive());
    world.Look("wheel_back");
    world.WaitFor(QuizWorld::State::Question);
    world.bench.StepSeconds(1);
    world.Answer();
    world.WaitFor(QuizWorld::State::RightAnswer);
    EXPECT_EQ(world.Quiz().gold[world.Me().Uid()], before + 10);
}

// The standings come first, and the wheel doesn't turn meanwhile.
TEST(QuizWalk, TakesAChanceAtHalfTime) {
    QuizWorld world;
    TakeChance(world, 6);
    EXPECT_TRUE(Wheel()->isTouchActive());
    // On a squarer screen too it keeps to the finger.
    Window::Current()->Resize(960, 720);
    world.bench.Step(2);
    float before = Wheel()->Object().LocalEuler().z;
    glm::vec2 middle = world.bench.PlaceOf("INGAMEQUIZ_UI/Wheel/All/Wheel");
    world.bench.Press(middle + glm::vec2(120, 0));
    world.bench.Move(middle + glm::vec2(0, 120));
    // From right of the middle to straight above it is a quarter turn, so the wheel must have
    // turned by 90 degrees. The remainder takes care of the jump at 360: from 350 to 80 the sum is
    // -360, which counts as 0.
    EXPECT_NEAR(std::remainder(Wheel()->Object().LocalEuler().z - before - 90, 360.f), 0, 1);
    world.bench.Release(middle + glm::vec2(0, 120));
    ASSERT_TRUE(world.bench.StepUntil([] { return Wheel()->isRun(); }, 2)) << "letting it go asks for the spin";
}

static void DrawCard(QuizWorld& world, uint32_t uid, uint32_t card) {
    world.WaitFor(QuizWorld::State::MiniMap);
    world.Quiz().nextCard = card;
    world.Quiz().TakeChance(*world.Room().Find(uid));
    world.WaitFor(QuizWorld::State::Chance);
}

// It goes to somebody else, from what the giver has, and those who are level share it.
TEST(QuizWalk, CardsMoveGoldAndMakeNone) {
    constexpr uint32_t KIND_HEART = 3, ROBIN_HOOD = 4;
    QuizWorld world;
    world.AnswerTo(2);
    world.Quiz().skill = 1;
    // Kind heart: with 20, the drawer gives 10 to the poorest, who goes from 30 to 40; with 6 it
    // gives all 6, and two who are level get 3 each. Robin Hood: the two richest pay 8 each, from
    // 50 to 42, and the drawer gets 15. The odd one is lost in rounding, so no gold is made.
    struct {
        uint32_t card;
        std::array<uint32_t, 4> before, after;  // of whoever draws it, the other computer players, and the player
    } cases[] = {{KIND_HEART, {20, 30, 90, 90}, {10, 40, 90, 90}},
                 {KIND_HEART, {6, 30, 30, 90}, {0, 33, 33, 90}},
                 {ROBIN_HOOD, {10, 50, 50, 20}, {25, 42, 42, 20}}};
    for (int taker = 0; auto& [card, before, after] : cases) {
        SCOPED_TRACE(taker);
        std::array<uint32_t, 4> uids{};
        // Another computer player draws in each case, since a chance can be taken once. The other
        // two follow in turn, and the player is last.
        for (int i = 0; i < 3; ++i) uids[size_t(i)] = world.Computer((taker + i) % 3).Uid();
        uids[3] = world.Me().Uid();
        // Gold is set at the mini map, after the previous round has been settled, so that nothing
        // but the card changes it.
        world.WaitFor(QuizWorld::State::MiniMap);
        for (size_t i = 0; i < 4; ++i) world.Quiz().gold[uids[i]] = before[i];
        DrawCard(world, uids[0], card);
        world.WaitFor(QuizWorld::State::RightAnswer, 40);
        for (size_t i = 0; i < 4; ++i) EXPECT_EQ(world.Quiz().gold[uids[i]], after[i]) << i;
        ++taker;
    }
}

// A rival's card without a question costs gold, and another one's blank does nothing. The player's own wheel starts by
// itself when nobody turns it.
TEST(QuizWalk, WatchesRivalsAndForgetsTheWheel) {
    QuizWorld world;
    Bench& bench = world.bench;
    world.AnswerTo(2);
    uint32_t own = world.Me().Uid(), rival = world.Computer(0).Uid(), other = world.Computer(1).Uid();
    auto takeChance = [&](uint32_t uid, uint32_t card) { DrawCard(world, uid, card); };
    auto goldOf = [&](uint32_t uid) { return world.Quiz().gold[uid]; };

    uint32_t before = world.Quiz().gold[rival] = 40;
    takeChance(rival, 6);
    bench.StepSeconds(0.5);
    EXPECT_FALSE(Wheel()->isTouchActive());
    EXPECT_FALSE(bench.Shows("Spin the wheel!"));
    world.WaitFor(QuizWorld::State::RightAnswer);
    bench.StepSeconds(1);
    world.Look("chance_hole");
    EXPECT_EQ(goldOf(rival), before - 10);
    // The client's own figure for the rival has to follow the server's.
    EXPECT_EQ(QuizWorld::Client()->charManager->GetCharacterData(rival)->amountGold, before - 10);

    takeChance(other, 0);
    before = goldOf(other);
    world.WaitFor(QuizWorld::State::RightAnswer);
    EXPECT_EQ(goldOf(other), before);

    takeChance(world.Computer(2).Uid(), 2);
    world.WaitFor(QuizWorld::State::Question);
    bench.StepSeconds(2);
    // The question belongs to the rival who drew the card, so the player just watches.
    EXPECT_FALSE(world.CanAnswer());
    world.Look("chance_of_a_rival");
    world.WaitFor(QuizWorld::State::RightAnswer);
    bench.StepSeconds(1);
    world.Look("chance_party");

    takeChance(own, 5);
    EXPECT_TRUE(Wheel()->isTouchActive());
    // Nobody touches the wheel here; seven seconds are enough for it to start by itself.
    ASSERT_TRUE(bench.StepUntil([] { return Wheel()->isRun(); }, 7));
    before = goldOf(own);
    world.WaitFor(QuizWorld::State::Question);
    bench.StepSeconds(1.5);
    world.Answer();
    world.WaitFor(QuizWorld::State::RightAnswer);
    EXPECT_EQ(goldOf(own), before + 50);
    world.WaitFor(QuizWorld::State::MiniMap);
    EXPECT_FALSE(bench.Shows("INGAMEQUIZ_UI/Chance")) << "everybody has one";
    // Four chances came in between, and the next regular question is still the third.
    world.WaitForQuestion(3);
}
