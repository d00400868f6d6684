/*
 * Reads quiz questions from a table whose wrong_answer column holds the right answer first and any
 * wrong ones after it, separated by commas.
 */
#include "server/quiz/quiz_sheet.h"

#include "platform/device/culture.h"

namespace Local {

static std::string Sent(const std::string& answer) {
    return Culture::ParseInt(answer) ? "_" + answer : answer;
}

std::string QuizSheet::RightAnswer(const Row& question) {
    return Sent(Text::Split(question.Text("wrong_answer"), ',').at(0));
}

std::string QuizSheet::AnswerOf(GameWorld& world, const Row& question, bool isRight) {
    if (isRight) return RightAnswer(question);
    std::vector<std::string> answers = Text::Split(question.Text("wrong_answer"), ',');
    // Entry 0 is the right answer, so the draw among the wrong ones starts at 1.
    return answers.size() < 2 ? "" : Sent(answers[1 + world.Dice() % (answers.size() - 1)]);
}

const Row* QuizSheet::Find(const GameWorld& world, uint32_t id) {
    return world.Tables.Find("quizTable", "quiz_id", id);
}

std::vector<uint32_t> QuizSheet::Draw(GameWorld& world, int kind, size_t count) {
    std::vector<uint32_t> ids;
    for (const Row& row : world.Tables.Rows("quizTable"))
        if (row.Number("quiz_type") == kind) ids.push_back(uint32_t(row.Number("quiz_id")));
    std::ranges::shuffle(ids, world.Dice);
    // Too few rows are repeated from the front: a, b, c with a count of five become a, b, c, a, b.
    // With no row of the kind the list stays empty.
    for (size_t i = 0; ids.size() < count && !ids.empty(); ++i) ids.push_back(ids[i]);
    ids.resize(std::min(ids.size(), count));
    return ids;
}

}  // namespace Local
