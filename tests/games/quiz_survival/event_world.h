/*
 * Takes a player from the lobby into the quiz event and answers its questions by touch. The
 * constructor changes to the quiz server and plans the event, Enter waits until it opens and goes
 * in, and then WaitForQuestion and Answer take turns. Event and Game read the server's state,
 * while the bench shows what the client makes of it. IsAsked, WaitForQuestion and Answer
 * dereference Game, so they need a player who is in the game's room.
 */
#pragma once
#include <gtest/gtest.h>

#include "app/scene_manager.h"
#include "platform/device/text.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/touch_box.h"
#include "server/quiz_survival/quiz_event.h"
#include "server/quiz_survival/quiz_survival.h"
#include "support/lobby_world.h"
#include "support/screen_places.h"

// A player on the quiz server, where the event is announced.
class EventWorld : public LobbyWorld {
public:
    explicit EventWorld(double opensIn = 1, double startsIn = 30) {
        ChangeServer(Local::Rooms::QUIZ_SERVER);
        Event().Plan(opensIn, startsIn);
        bench.StepSeconds(1);
    }
    Local::QuizEvent& Event() { return servers.Get<Local::QuizEvent>(); }
    Local::QuizSurvival* Game() {
        Local::Room* room = servers.Get<Local::Rooms>().RoomOf(Account());
        // Null without a room, and also when the room holds another kind of game.
        return room ? dynamic_cast<Local::QuizSurvival*>(room->game.get()) : nullptr;
    }
    bool IsIn(SCENE scene) {
        return bench.StepUntil(
            [&] {
                // The scene alone isn't enough: a touch would be too early while something loads
                // or the loading screen still covers it.
                return SceneManager::NowScene() == scene && !SceneManager::Inst()->Loading() &&
                       !bench.Shows("LoadingScene");
            },
            30);
    }
    void Enter() {
        ASSERT_TRUE(bench.StepUntil([&] { return Event().Now() == Local::QuizEvent::State::Open; }, 60));
        bench.Step(2);
        Touch("QuizEvent/Enter");
        ASSERT_TRUE(IsIn(SCENE::QUIZ_SURVIVAL));
    }
    // The server must have reached a question, and the client must show it with its preview gone.
    bool IsAsked() { return bench.Shows("Question/Count") && !bench.Shows("Question/Preview") && Game()->Number() > 0; }
    bool WaitForQuestion(size_t number) {
        return bench.StepUntil([&] { return Game()->Number() == number && IsAsked(); }, 60);
    }

    // By touch, whatever kind of question it is.
    void Answer(bool isRight) {
        bench.StepSeconds(0.5);  // the buttons slide in
        const Local::Row& question = Game()->Question();
        // The right answer comes first in the list. For "56,54,48,63" a right answer touches 56
        // and a wrong one 54.
        std::vector<std::string> answers = Text::Split(question.Text("wrong_answer"), ',');
        switch (question.Number("quiz_type")) {
            case 1:
                return bench.Touch("Answers/OX/" + answers.at(isRight ? 0 : 1));
            case 2:
                return bench.Touch(PlaceOfKey("Answers/Objective/Choices", answers.at(isRight ? 0 : 1)));
            default:
                // A wrong answer is typed without its first letter, so "Piano" becomes "iano".
                for (char letter : answers.at(0).substr(isRight ? 0 : 1))
                    bench.Touch(PlaceOfKey("Answers/Subjective/Keys", std::string(1, letter)));
                bench.Touch("Answers/Subjective/Accept");
        }
    }

private:
    glm::vec2 PlaceOfKey(const std::string& keys, const std::string& text) {
        for (Ref<SceneObject> key : bench.Find(keys).Children()) {
            // Several keys may bear the same letter, and only one that can still be pressed will
            // do.
            bool isFree = key->Get<Button>()->IsInteractive();
            for (Ref<Label> label : key->GetAllInChildren<Label>())
                if (isFree && label->Text() == text) return ScreenPlaces::WhereToTouch(*key->Get<TouchBox>()).value();
        }
        throw Error("there is no key " + text);
    }
};
