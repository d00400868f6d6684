#pragma once
#include "server/world/game_world.h"

namespace Local {

// The questions that quizzes ask, as the server judges them.
namespace QuizSheet {
enum Kind { OX = 1, CHOICE, WORD };

// Whole numbers come from the clients as "_12".
std::string RightAnswer(const Row& question);
// An answer of a computer player, right or not.
std::string AnswerOf(GameWorld& world, const Row& question, bool isRight);
const Row* Find(const GameWorld& world, uint32_t id);
// So many of a kind, each another one as long as there are enough.
std::vector<uint32_t> Draw(GameWorld& world, int kind, size_t count);
}  // namespace QuizSheet

}  // namespace Local
