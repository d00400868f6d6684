#include <gmock/gmock.h>

#include "app/scene_manager.h"
#include "core/rules/game_mode.h"
#include "games/quiz/king/screen/quiz_chance_panel.h"
#include "games/quiz/king/screen/roulette_controller.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "quiz_world.h"

namespace {

constexpr int SEED = 7;
constexpr uint8_t START = 2, RESULT = 3;

void Tell(QuizWorld& world, uint8_t subType, const BodyWriter& body) {
    uint16_t mode = uint16_t(SceneManager::GameMode());
    world.servers.Tell(world.Account(), 346, BodyWriter().U16(mode).U8(subType).Raw(body));
    world.bench.Step(2);
}

struct Sight {
    float wheel = 0;  // before its spin
    std::vector<std::string> choices;
    bool operator==(const Sight&) const = default;
};

// A chance's question, a card without one, a blank, and a question to all: what a client makes of the last.
Sight SeeQuestions(const RoomWorld::Options& options, double secondsBetween) {
    QuizWorld world(options, SongWorld::Start::Later);
    Bench& bench = world.bench;
    constexpr uint32_t ONE_OF_FOUR = 3, CARD = 5, WITHOUT_QUESTION = 6, BLANK = 0;
    world.Launch();
    world.Quiz().questions.at(0) = ONE_OF_FOUR;
    world.WaitForSong();
    world.WaitFor(QuizWorld::State::MiniMap);
    uint32_t taker = world.Computer(0).Uid();
    world.Room().game = nullptr;  // it would ask its own
    QuizWorld::Client()->QuizRandom = SubtractiveRandom(SEED);
    auto tell = [&](uint8_t subType, const BodyWriter& body) {
        Tell(world, subType, body);
        bench.StepSeconds(secondsBetween);
    };
    for (uint32_t card : {CARD, WITHOUT_QUESTION, BLANK}) {
        tell(START, BodyWriter().U8(0).U8(1).U32(taker).U32(card).U32(ONE_OF_FOUR));
        tell(RESULT, BodyWriter().Text("", 200).U8(1).U32(taker).U8(0));
    }
    Sight sight{QuizWorld::Client()->ingameUI->quizChancePanel->rouletteController->Object().LocalEuler().z, {}};
    tell(START, BodyWriter().U8(1).U8(2).U32(0).U32(0).U32(ONE_OF_FOUR));
    for (Ref<SceneObject> button : bench.Find("Answers/Objective/Choices").Children())
        sight.choices.push_back(button->FindChild("Content")->Get<Label>()->Text());
    return sight;
}

}  // namespace

// On a slow device the others are ahead.
TEST(QuizInStep, TheFirstQuestionMayComeDuringTheOpening) {
    for (double away : {0., 2.}) {
        QuizWorld world(1);
        world.WaitForSong();
        world.bench.StepSeconds(3);
        uint32_t question = world.Quiz().questions.at(0);
        world.Room().game = nullptr;  // it would ask its own
        if (away > 0) SongWorld::Pause(away);
        world.bench.StepSeconds(1);
        Tell(world, START, BodyWriter().U8(1).U8(2).U32(0).U32(0).U32(question));
        EXPECT_TRUE(world.bench.StepUntil([&] { return world.CanAnswer(); }, 15));
    }
}

// The device is put away while an answer is shown, and taken up in the next question.
TEST(QuizInStep, WhoMissesAQuestionSeesItsAnswer) {
    QuizWorld world(1);
    world.AnswerTo(1);
    uint32_t question = world.Quiz().questions.at(1);
    world.Room().game = nullptr;  // it would ask its own
    SongWorld::Pause(12);
    Tell(world, START, BodyWriter().U8(2).U8(2).U32(0).U32(0).U32(question));
    world.bench.StepSeconds(3);
    Tell(world, RESULT, BodyWriter().Text("Venus", 200).U8(2).U32(0).U8(0));
    world.bench.StepSeconds(2);
    EXPECT_EQ(world.bench.Get<Label>("INGAMEQUIZ_UI/Question/Body/Question").Text(), "정답 : Venus");
}

// Whoever watches, or has to make up for an absence, draws from the shared generator as all others do.
TEST(QuizInStep, AllSeeTheSameWheelAndChoices) {
    RoomWorld::Options player{.computers = 2, .mode = GAMEMODE::QUIZ_KING}, spectator = player;
    spectator.isMaster = false;
    spectator.role = Local::Role::Spectator;
    Sight first = SeeQuestions(player, 3);
    EXPECT_NE(first.wheel, 0);
    EXPECT_THAT(first.choices, testing::UnorderedElementsAre("56", "54", "48", "63"));
    for (const auto& [options, seconds] : {std::pair(player, 0.), std::pair(spectator, 3.), std::pair(spectator, 0.)}) {
        Sight other = SeeQuestions(options, seconds);
        EXPECT_EQ(other.wheel, first.wheel);
        EXPECT_EQ(other.choices, first.choices);
    }
}
