/*
 * Plays a quiz as a test asks for it, by stepping the bench until the client reaches a phase and
 * then touching what is on the screen. The waits throw when their time is up, so a test stops
 * where the round got stuck. AnswerTo strings the other methods together.
 */
#include "quiz_world.h"

#include "games/game_records.h"
#include "games/quiz/answer/quiz_right_answer_panel.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"

QuizWorld::QuizWorld(int computers, GAMEMODE mode) : SongWorld({.computers = computers, .mode = mode}, Start::Later) {
    Launch();
    // Quiz() dereferences the room's game, so it may only be called when there is one.
    if (Room().game) Quiz().computersTakeChances = false;
}

void QuizWorld::WaitFor(State state, double limit) {
    // Phase() needs a client, hence the order of the two conditions.
    if (!bench.StepUntil([&] { return Client() && Phase() == state; }, limit))
        throw Error(fmt::format("the quiz doesn't get to {}", EnumName(state)));
}

void QuizWorld::WaitForQuestion(int number) {
    if (!bench.StepUntil([&] { return CanAnswer() && Client()->QuizCount == number; }, 60))
        throw Error(fmt::format("question {} isn't asked", number));
    bench.StepSeconds(0.5);
}

bool QuizWorld::CanAnswer() {
    return Client() && Phase() == State::Question && Client()->ingameUI->quizRightAnswerPanel->isShow();
}

void QuizWorld::Answer(bool isRight) {
    const QUIZDATA& question = *Client()->ingameUI->currentQuizData;
    // The first entry of Wrongs is the right answer and the second a wrong one. With a single
    // entry there is no wrong one to choose, and the right one is taken.
    const std::string &right = question.Wrongs.at(0),
                      answer = isRight || question.Wrongs.size() < 2 ? right : question.Wrongs[1];
    if (question.Type == EQuizType::OX) return bench.Touch("Answers/OX/" + answer);
    if (question.Type == EQuizType::OBJECTIVE) {
        for (Ref<SceneObject> button : bench.Find("Answers/Objective/Choices").Children())
            if (button->FindChild("Content")->Get<Label>()->Text() == answer)
                return bench.Touch("Choices/" + button->Name());
        throw Error("no such choice: " + answer);
    }
    // A wrong answer to a typed question is an empty one: no key is touched, only Accept.
    for (char letter : isRight ? answer : "") {
        for (Ref<SceneObject> key : bench.Find("Answers/Subjective/Keys").Children()) {
            // Keys that can't be pressed are passed over, so a letter that occurs twice can go to
            // another key with the same label.
            if (key->FindChild("Label")->Get<Label>()->Text() != std::string(1, letter) ||
                !key->Get<Button>()->IsInteractive())
                continue;
            bench.Touch("Keys/" + key->Name());
            break;
        }
    }
    bench.Touch("Subjective/Accept");
}

void QuizWorld::AnswerTo(int number) {
    if (!Client()) WaitForSong();
    // Starts from the client's own count: after six questions, AnswerTo(12) plays 7 to 12, and a
    // number already reached does nothing.
    while (Client()->QuizCount < number) {
        WaitForQuestion(Client()->QuizCount + 1);
        Answer();
        WaitFor(State::RightAnswer);
    }
}

// The chat is folded away, for it would hide the desks. Names go where their players go, also behind the panels.
void QuizWorld::Look(const std::string& name) {
    bench.Look("games/quiz/" + name, {"Corner/Drawer/Chat", "NameTag"});
}
