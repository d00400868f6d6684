#include "quiz_world.h"

TEST(QuizWalk, TwelveQuestionsWithThreeOthers) {
    QuizWorld world;
    Bench& bench = world.bench;
    bench.StepSeconds(3);
    bench.SavePicture("q_loading");
    world.WaitForSong();
    for (double at : {1, 3, 4, 3}) {
        bench.StepSeconds(at);
        bench.SavePicture(fmt::format("q_opening{}", at));
    }
    world.WaitFor(QuizWorld::State::MiniMap);
    bench.StepSeconds(0.2);
    world.Look("map");
    for (int question = 1; question <= 12; ++question) {
        world.WaitForQuestion(question);
        if (question < 5) world.Look(fmt::format("question{}", question));
        world.Answer();
        bench.StepSeconds(1.5);
        if (question < 5) world.Look(fmt::format("answered{}", question));
        world.WaitFor(QuizWorld::State::RightAnswer);
        bench.StepSeconds(1);
        if (question < 5) world.Look(fmt::format("result{}", question));
        if (question == 6) {
            world.WaitFor(QuizWorld::State::RankingView);
            bench.StepSeconds(1);
            world.Look("standings");
        }
    }
    world.WaitFor(QuizWorld::State::Ending, 60);
    bench.StepSeconds(6);
    world.Look("ending");
    world.WaitForResult();
    bench.StepSeconds(2);
    world.Look("final");
    world.CloseResult();
}
