#include "games/quiz/king/screen/quiz_chance_panel.h"
#include "games/quiz/king/screen/roulette_controller.h"
#include "platform/scene/scene.h"
#include "quiz_world.h"
#include "server/rooms/computer_players.h"

namespace {

Ref<RouletteController> Wheel() {
    return QuizWorld::Client()->ingameUI->quizChancePanel->rouletteController;
}

}  // namespace

TEST(QuizWalk, TakesAChanceAndSpins) {
    QuizWorld world;
    Bench& bench = world.bench;
    world.AnswerTo(1);
    world.WaitFor(QuizWorld::State::MiniMap);
    bench.StepSeconds(0.3);
    bench.Touch("INGAMEQUIZ_UI/Chance");
    bench.StepSeconds(0.3);
    EXPECT_FALSE(bench.Shows("INGAMEQUIZ_UI/Chance"));
    world.WaitFor(QuizWorld::State::Chance);
    bench.StepSeconds(1);
    world.Look("wheel");
    bench.Drag({780, 360}, {640, 500});
    ASSERT_TRUE(bench.StepUntil([] { return Wheel()->isRun(); }, 2)) << "letting it go asks for the spin";
    ASSERT_TRUE(bench.StepUntil([] { return !Wheel()->isRun(); }, 10));
    bench.StepSeconds(0.5);
    world.Look("wheel_card");
    if (!bench.StepUntil([] { return QuizWorld::Phase() == QuizWorld::State::Question; }, 8)) return;
    bench.StepSeconds(2);
    world.Look("chance_question");
    world.Answer();
    world.WaitFor(QuizWorld::State::RightAnswer);
    bench.StepSeconds(1);
    world.Look("chance_result");
    world.WaitForQuestion(2);
}
