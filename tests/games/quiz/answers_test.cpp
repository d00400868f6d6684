/*
 * Shows the quiz's answer panel by itself, without a game around it, and collects the answers it
 * reports. AnswersBench creates the quiz screen, waits until it is there and connects the panel's
 * delegate to a list; Ask then sets a question, and the tests touch choices, keys or signs and
 * compare the list. Accepting a word or running out of time reports an answer through the same
 * delegate.
 */
#include <gmock/gmock.h>

#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "games/game_records.h"
#include "games/quiz/answer/quiz_right_answer_panel.h"
#include "games/quiz/question/digit_countdown.h"
#include "platform/device/chance.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "support/game_bench.h"

using testing::ElementsAre;

namespace {

struct AnswersBench : GameBench {
    AnswersBench() {
        UIManager::Inst()->CreateUI(UITYPE::INGAMEQUIZ_UI);
        WaitFor(UITYPE::INGAMEQUIZ_UI);
        panel = UIManager::Inst()->UIObj(UITYPE::INGAMEQUIZ_UI)->GetInChildren<QuizRightAnswerPanel>(true);
        // The delegate keeps a pointer to this bench, so the bench must stay where it was built
        // for as long as the panel can report.
        panel->delegateRightAnswer = {panel, [this](std::string answer) { answers.push_back(answer); }};
        panel->Show(true);
        bench.Step(2);
    }
    void Ask(EQuizType type, std::vector<std::string> wrongs, EQuizCategory category = EQuizCategory::Mathematics) {
        // A new generator with the same seed for each question makes the mixing repeatable,
        // whatever was asked before.
        SubtractiveRandom random(12345);
        panel->SettingRightAnswer({.ID = 7, .Type = type, .category = category, .Wrongs = std::move(wrongs)}, random);
        bench.Step();
    }
    std::string Typed() { return bench.Get<Label>("Answers/Subjective/Field/Text").Text(); }

    Ref<QuizRightAnswerPanel> panel;
    std::vector<std::string> answers;
};

}  // namespace

// Seed 12345 draws 6, 7, 77, ... of 100: the first of four is swapped with the last, of three the first with the third,
// and of two the second stays.
TEST(QuizAnswers, AreMixedAlikeForEverybody) {
    AnswersBench world;
    world.Ask(EQuizType::OBJECTIVE, {"12", "Dog", "-3", "12a"});
    std::vector<std::string> shown;
    for (Ref<SceneObject> button : world.bench.Find("Answers/Objective/Choices").Children())
        shown.push_back(button->FindChild("Content")->Get<Label>()->Text());
    // Traced: swapping first and last gives 12a, Dog, -3, 12; swapping first and third gives -3,
    // Dog, 12a, 12; the last draw changes nothing.
    EXPECT_THAT(shown, ElementsAre("-3", "Dog", "12a", "12"));
    world.bench.Look("games/quiz/choices");
    for (const char* choice : {"12", "Dog", "-3", "12a"}) world.bench.Touch(choice);
    // An answer that is a number as a whole, sign included, is reported with an underscore in
    // front. 12a isn't one and stays as it is.
    EXPECT_THAT(world.answers, ElementsAre("_12", "Dog", "_-3", "12a"));

    EXPECT_EQ(world.panel->GetObjectiveIndex("12", "Dog"), 2);
    EXPECT_EQ(world.panel->GetObjectiveIndex("12", ""), 1) << "the one after the last";
    EXPECT_EQ(world.panel->GetObjectiveIndex("Dog", ""), 3);
    EXPECT_EQ(world.panel->GetObjectiveIndex("nothing", ""), 0);
    EXPECT_EQ(world.panel->GetObjectiveIndex("nothing", "nothing"), -1);
}

TEST(QuizAnswers, AWordIsTypedWithItsKeys) {
    AnswersBench world;
    world.Ask(EQuizType::SUBJECTIVE, {"2024abcdefgh"});
    // Nothing has been typed yet, and going back must do no harm then.
    world.panel->OnClick_Subjective_BackSpece();
    for (const char* key : {"0", "a", "4"}) world.bench.Touch(key);
    EXPECT_EQ(world.Typed(), "0a4");
    world.bench.Look("games/quiz/keys");
    world.bench.Touch("Subjective/Back");
    world.bench.Touch("Subjective/Back");
    EXPECT_EQ(world.Typed(), "0");
    world.bench.Touch("4");
    world.bench.Touch("Subjective/Accept");
    // The leading zero survives, so the digits are passed on as typed and not converted.
    EXPECT_THAT(world.answers, ElementsAre("_04"));
    EXPECT_EQ(world.Typed(), "");
    world.panel->TimeOverRightAnswer();
    EXPECT_EQ(world.answers.back(), "");

    // Only the bridge limits their number, and it takes plain numbers.
    SubtractiveRandom random(1);
    world.panel->SettingRightAnswer_RudevaBridge("123456", 4, random);
    world.bench.Step();
    for (const char* key : {"1", "2", "3", "4", "5"}) world.bench.Touch(key);
    world.panel->TimeOverRightAnswer();
    // Five keys were touched, and the fifth is over the limit. Four characters also show that the
    // underscore is missing, which would have made it five.
    EXPECT_EQ(world.answers.back().size(), 4u);
}

TEST(QuizAnswers, OrOneOfTwoSigns) {
    AnswersBench world;
    world.Ask(EQuizType::OX, {"O", "X"});
    world.bench.Look("games/quiz/signs");
    world.bench.Touch("OX/O");
    world.bench.Touch("OX/X");
    // Running out of time reports an answer of its own, even after both signs were touched.
    world.panel->TimeOverRightAnswer();
    EXPECT_THAT(world.answers, ElementsAre("O", "X", ""));
    // The error has to be announced before the question that causes it. Its ID 7 is the one Ask
    // gives to every question.
    world.bench.ExpectError("Not Quiz Data : ID - 7, Type - IQTOWER_Random");
    world.Ask(EQuizType::IQTOWER_Random, {});
}
