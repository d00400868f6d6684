#pragma once
#include "platform/scene/component.h"

class Label;
class Sprite;
class Texture;
class TextureWidget;
class UiLayout;
struct QUIZDATA;

// What stands on a quiz's question panel: who asks what, how hard it is, and the question with its picture. The panels
// of the games derive from it.
class QuestionSheet : public Component {
    COMPONENT(QuestionSheet)
public:
    void PrintHead(const QUIZDATA& question, const std::string& number);
    void ClearHead();
    void PrintQuestion(const std::string& text, std::shared_ptr<Texture> picture);  // none for none
    void PrintMessage(const std::string& text);                                     // in the middle, without a picture
    void PrintAnswer(const std::string& answer, int choice);  // choice -1: it isn't one of several

protected:
    void Arrange();
    virtual std::string LevelSprite(const QUIZDATA& question) const;

    Ref<UiLayout> quizTable;
    Ref<Label> lbQuestion, lbNo, lbCategory, lbExaminer;
    Ref<TextureWidget> texQuizImage;
    Ref<Sprite> spLevel;
    std::string strQuizLevel = "popup_question_lv";
    glm::vec2 m_largestPicture{200, 124};

private:
    void ShowPicture(std::shared_ptr<Texture> picture);

    std::optional<int> m_textWidth;  // without a picture
};
