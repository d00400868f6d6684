/*
 * Fills a question panel with its head, its text and a picture beside it. Each Print method for
 * the text sets the content first and calls Arrange last, so that the layout works with the final
 * sizes.
 */
#include "games/quiz/question/question_sheet.h"

#include "core/rules/custom_function_texts.h"
#include "games/game_records.h"
#include "platform/render/texture.h"
#include "platform/ui/grid.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(QuestionSheet, Component,
        FIELDS(quizTable, lbQuestion, lbNo, lbCategory, lbExaminer, texQuizImage, spLevel, strQuizLevel,
               m_largestPicture))

void QuestionSheet::PrintHead(const QUIZDATA& question, const std::string& number) {
    lbNo->SetText(number);
    lbExaminer->SetText(question.Examiner);
    lbCategory->SetText(CustomFunction::GetQuizCategoryName(question.category));
    spLevel->SetSpriteName(LevelSprite(question));
}

std::string QuestionSheet::LevelSprite(const QUIZDATA& question) const {
    return strQuizLevel + std::to_string(question.Difficulty);
}

void QuestionSheet::ClearHead() {
    for (Ref<Label> label : {lbNo, lbExaminer, lbCategory}) label->SetText("");
    spLevel->SetSpriteName("");
}

void QuestionSheet::PrintQuestion(const std::string& text, std::shared_ptr<Texture> picture) {
    ShowPicture(std::move(picture));
    lbQuestion->SetAlignment(Label::Alignment::Left);
    lbQuestion->SetText(text);
    Arrange();
}

void QuestionSheet::PrintMessage(const std::string& text) {
    ShowPicture(nullptr);
    lbQuestion->SetAlignment(Label::Alignment::Center);
    lbQuestion->SetText(text);
    Arrange();
}

void QuestionSheet::PrintAnswer(const std::string& answer, int choice) {
    // Leaves picture and text width as the question had them; only the text and its alignment
    // change.
    lbQuestion->SetAlignment(Label::Alignment::Center);
    lbQuestion->SetText("정답 : " + (choice == -1 ? "" : CustomFunction::GetQuizIndexToString(choice)) + answer);
    Arrange();
}

// As large as there is room for, and undistorted. The text gives way to it.
void QuestionSheet::ShowPicture(std::shared_ptr<Texture> picture) {
    constexpr int SPACE = 20;
    // Measured once, before the first picture narrows the label; a later reading could give the
    // narrowed width.
    if (!m_textWidth) m_textWidth = lbQuestion->Width();
    if (picture) {
        glm::vec2 size(picture->Width(), picture->Height());
        // The smaller factor wins, so both sides fit. With room for 200 x 124, a picture of 800 x
        // 248 gives 0.25 and 0.5 and becomes 200 x 62. Small ones grow: 50 x 31 becomes 200 x 124.
        size *= std::min(m_largestPicture.x / size.x, m_largestPicture.y / size.y);
        texQuizImage->SetSize(int(size.x), int(size.y));
    }
    // Uses the picture's new width, so it has to follow SetSize.
    lbQuestion->SetWidth(picture ? *m_textWidth - texQuizImage->Width() - SPACE : *m_textWidth);
    texQuizImage->Object().SetActive(picture != nullptr);
    // Moves `picture` away, so the tests of it come before.
    texQuizImage->SetTexture(std::move(picture));
}

void QuestionSheet::Arrange() {
    if (quizTable) quizTable->Reposition();
}
