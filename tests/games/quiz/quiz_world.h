#pragma once
#include "core/rules/game_mode.h"
#include "games/quiz/king/ingame_manager_quiz.h"
#include "games/quiz/king/screen/ingame_quiz_ui.h"
#include "server/quiz/quiz_game.h"
#include "support/song_world.h"

// A game of Quiz King, or of Team Quiz, from its room on.
struct QuizWorld : SongWorld {
    using State = IngameQuizUI::QuizState;

    explicit QuizWorld(int computers = 3, GAMEMODE mode = GAMEMODE::QUIZ_KING);  // nobody takes a chance
    QuizWorld(const Options& options, Start start) : SongWorld(options, start) {}

    Local::QuizGame& Quiz() { return *std::dynamic_pointer_cast<Local::QuizGame>(Room().game); }
    static Ref<InGameManager_Quiz> Client() { return InGameManager_Quiz::instance(); }
    static State Phase() { return Client()->ingameUI->currentState(); }
    void WaitFor(State state, double limit = 30);
    void WaitForQuestion(int number);  // until its buttons can be touched
    void Answer(bool isRight = true);  // by touch, whatever its kind
    void Look(const std::string& name);
    void AnswerTo(int number);  // all up to this one, and its result
    bool CanAnswer();
};
