/*
 * Offers the answer buttons for a quiz question and passes the player's answer to
 * delegateRightAnswer. OnCreate builds the choice and letter grids once; each question then shows
 * one of three groups and refills its labels. Choices and O or X are delivered on the click, while
 * letters gather in the text field until they are accepted or the time is over. listObjectives and
 * listSubjectives are indexed by the intData of the buttons, and stackSubjectiveClicks holds the
 * used keys in the order of typing.
 */
#include "games/quiz/answer/quiz_right_answer_panel.h"

#include "core/rules/custom_function_math.h"
#include "games/game_records.h"
#include "platform/device/culture.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/grid.h"
#include "platform/ui/label.h"
#include "platform/ui/tween.h"

REFLECT(QuizButtonData, Component, FIELDS(intData))
REFLECT(QuizRightAnswerPanel, Component,
        FIELDS(goOX, goObjective, goSubjective, goObjectiveList, goSubjectiveList, tweenRightAnswer,
               lbSubjectiveTextField),
        METHODS(OnClick_OX, OnClick_Subjective_BackSpece, OnClick_Subjective_Accept))

static constexpr int CHOICES = 4, KEYS = 12;

// Text that reads as a number gets an underscore in front, so "12" is delivered as "_12" and "cat"
// as it is.
static std::string Marked(const std::string& answer) {
    return Culture::ParseInt(answer) ? "_" + answer : answer;
}

// ---- The groups

void QuizRightAnswerPanel::OnCreate() {
    listObjectives = BuildGrid(goObjectiveList, CHOICES, "Content", &QuizRightAnswerPanel::OnClick_Objective);
    for (Ref<Label> choice : listObjectives) {
        const SceneObject& button = *choice->Object().Parent();
        // The index counts from 0, the number on the button from 1.
        button.FindChild("Number")->Get<Label>()->SetText(std::to_string(button.Get<QuizButtonData>()->intData + 1));
    }
    listSubjectives = BuildGrid(goSubjectiveList, KEYS, "Label", &QuizRightAnswerPanel::OnClick_Subjective);
}

std::vector<Ref<Label>> QuizRightAnswerPanel::BuildGrid(Ref<SceneObject> grid, int count, const char* label,
                                                        Click onClick) {
    std::vector<Ref<Label>> labels;
    // A panel may lack a grid; its list then stays empty.
    if (!grid) return labels;
    Ref<SceneObject> first = grid->FindChild("Button");
    for (int i = 0; i < count; ++i) {
        // The existing button becomes the first and the model for the rest. It is looked up before
        // the loop, which renames it to "Button1". A copy brings the model's QuizButtonData along,
        // hence GetOrAdd and a fresh index for each.
        SceneObject& button = i == 0 ? *first : Scene::Copy(*first, grid);
        button.SetName("Button" + std::to_string(i + 1));
        Ref<QuizButtonData> data = button.GetOrAdd<QuizButtonData>();
        data->intData = i;
        button.Get<Button>()->ClickHandlers().Set(this, [this, data, onClick] { (this->*onClick)(data); });
        labels.push_back(button.FindChild(label)->Get<Label>());
    }
    grid->Get<UiLayout>()->Reposition();
    return labels;
}

bool QuizRightAnswerPanel::ShowGroup(Ref<SceneObject> group) {
    // When the group is missing, the one on display is left as it is and the caller gives up.
    if (!group) {
        Log::Error("The answer panel has no buttons for this kind of question");
        return false;
    }
    for (Ref<SceneObject> other : {goOX, goObjective, goSubjective})
        if (other) other->SetActive(other == group);
    return true;
}

// ---- A question

// Every client draws the same numbers in the same order, however many answers its table has.
void QuizRightAnswerPanel::SettingRightAnswer(const QUIZDATA& question, SubtractiveRandom& random) {
    // currentQuizType changes only after the group could be shown, because TimeOverRightAnswer
    // relies on it to choose what to deliver.
    switch (question.Type) {
        case EQuizType::OX:
            if (ShowGroup(goOX)) currentQuizType = question.Type;
            break;
        case EQuizType::OBJECTIVE: {
            if (!ShowGroup(goObjective)) return;
            currentQuizType = question.Type;
            std::vector<std::string> choices = question.Wrongs;
            // Filled up with blanks before the shuffle, the list has the same length on every
            // client and the shuffle does not depend on the number of answers. With three answers,
            // one blank lands somewhere among the four and its button is hidden.
            choices.resize(listObjectives.size());
            CustomFunction::ShuffleArray(choices, &random);
            for (size_t i = 0; i < choices.size(); ++i) {
                listObjectives[i]->SetText(choices[i]);
                listObjectives[i]->Object().Parent()->SetActive(!choices[i].empty());
            }
            break;
        }
        case EQuizType::SUBJECTIVE: {
            constexpr int FIRST_SYLLABLE = 0xAC00, LAST_SYLLABLE = 0xC67A;
            if (!ShowGroup(goSubjective)) return;
            currentQuizType = question.Type;
            std::u32string letters = question.Wrongs.empty() ? U"" : Text::ToUtf32(question.Wrongs[0]);
            // More letters than keys are cut off; fewer are filled up, so an answer of 3 letters
            // gets 9 others. Filler syllables come from the cosmetic generator and leave the
            // sequence of `random` alone, digits are drawn from it.
            letters.resize(std::min<size_t>(letters.size(), KEYS));
            while (letters.size() < KEYS)
                letters += question.category == EQuizCategory::Mathematics
                               ? char32_t('0' + random.Next(0, 10))
                               : char32_t(Chance::Cosmetic().Int(FIRST_SYLLABLE, LAST_SYLLABLE));
            ShowKeys(letters, random);
            break;
        }
        default:
            Log::Error("Not Quiz Data : ID - {0}, Type - {1}", question.ID, EnumName(question.Type));
    }
}

void QuizRightAnswerPanel::SettingRightAnswer_RudevaBridge(const std::string& answer, int limitLenght,
                                                           SubtractiveRandom& random) {
    if (!ShowGroup(goSubjective)) return;
    currentQuizType = EQuizType::SUBJECTIVE;
    // A limit of 0 or less leaves the earlier one in force.
    if (limitLenght > 0) subjectiveLimitLeangth = limitLenght;
    // Answers here are delivered as typed, without the underscore for numbers.
    isQuizNumCheck = false;
    std::u32string letters = Text::ToUtf32(answer);
    letters.resize(std::min<size_t>(letters.size(), KEYS));
    while (letters.size() < KEYS) letters += char32_t('0' + random.Next(0, 10));
    ShowKeys(letters, random);
}

void QuizRightAnswerPanel::ShowKeys(std::u32string letters, SubtractiveRandom& random) {
    ClearTyped();
    CustomFunction::ShuffleArray(letters, &random);
    // The loop reads one letter for each key, so the callers must bring at least as many as there
    // are keys.
    for (size_t i = 0; i < listSubjectives.size(); ++i) {
        std::string letter;
        Text::Append(letter, letters[i]);
        listSubjectives[i]->SetText(letter);
    }
}

void QuizRightAnswerPanel::ClearTyped() {
    lbSubjectiveTextField->SetText("");
    // The stack is emptied as its keys are released, so a later backspace finds nothing from the
    // old question.
    for (Ref<Button> key : std::exchange(stackSubjectiveClicks, {})) key->SetInteractive(true);
}

// Gives the number of a choice, from 1, or -1 for a text of the player's that no button shows.
// Without an answer from the player it picks the choice after the right one, and so a wrong one: 2
// gives 3, and 4 wraps round to 1.
int QuizRightAnswerPanel::GetObjectiveIndex(const std::string& strAnswer, const std::string& strMyAnswer) const {
    auto numberOf = [this](const std::string& text) {
        for (size_t i = listObjectives.size(); i > 0; --i)
            if (listObjectives[i - 1]->Text() == text) return int(i);
        return -1;
    };
    if (!strMyAnswer.empty()) return numberOf(strMyAnswer);
    int next = numberOf(strAnswer) + 1;
    return next > int(listObjectives.size()) ? 1 : next;
}

// ---- The player

void QuizRightAnswerPanel::OnClick_OX(Ref<QuizButtonData> button) {
    Deliver(button->intData == 0 ? "O" : "X");
}

void QuizRightAnswerPanel::OnClick_Objective(Ref<QuizButtonData> button) {
    Deliver(Marked(listObjectives.at(size_t(button->intData))->Text()));
}

void QuizRightAnswerPanel::OnClick_Subjective(Ref<QuizButtonData> button) {
    int typed = int(Text::Length(lbSubjectiveTextField->Text()));
    // With a limit of 3, the third letter still enters because 2 are typed, and the fourth click
    // does nothing. A limit of 0 means no limit.
    if (subjectiveLimitLeangth > 0 && typed >= subjectiveLimitLeangth) return;
    Ref<Button> key = button->Object().Get<Button>();
    // Each key serves once. It stays locked until a backspace or the next set of keys frees it.
    key->SetInteractive(false);
    stackSubjectiveClicks.push_back(key);
    const std::string& letter = listSubjectives.at(size_t(button->intData))->Text();
    lbSubjectiveTextField->SetText(lbSubjectiveTextField->Text() + letter);
}

void QuizRightAnswerPanel::OnClick_Subjective_BackSpece() {
    if (stackSubjectiveClicks.empty()) return;
    // The last key pressed belongs to the last letter, so both go together.
    stackSubjectiveClicks.back()->SetInteractive(true);
    stackSubjectiveClicks.pop_back();
    const std::string& typed = lbSubjectiveTextField->Text();
    // Lengths are unsigned: raising an empty text to 1 before the subtraction gives 0 instead of a
    // huge number.
    lbSubjectiveTextField->SetText(Text::Part(typed, 0, std::max<size_t>(Text::Length(typed), 1) - 1));
}

void QuizRightAnswerPanel::OnClick_Subjective_Accept() {
    if (!delegateRightAnswer) return;
    // Copied, because the field is emptied before the answer goes out.
    std::string typed = lbSubjectiveTextField->Text();
    lbSubjectiveTextField->SetText("");
    Deliver(isQuizNumCheck ? Marked(typed) : typed);
}

void QuizRightAnswerPanel::TimeOverRightAnswer() {
    // Letters typed so far still count as the answer when time runs out; the other kinds deliver
    // an empty one.
    if (currentQuizType == EQuizType::SUBJECTIVE)
        OnClick_Subjective_Accept();
    else
        Deliver("");
}

void QuizRightAnswerPanel::Deliver(const std::string& answer) {
    delegateRightAnswer(answer);
}

// ---- In and out

void QuizRightAnswerPanel::Show(bool isImmediately) {
    m_isShow = true;
    tweenRightAnswer->PlayForward();
    // Finish comes after PlayForward, as it completes the movement that this has started.
    if (isImmediately) tweenRightAnswer->Finish();
}

void QuizRightAnswerPanel::Hide() {
    tweenRightAnswer->PlayReverse();
    // The flag falls while the panel is still on its way out.
    m_isShow = false;
}

void QuizRightAnswerPanel::ImmediatelyHide() {
    tweenRightAnswer->PlayReverse();
    tweenRightAnswer->Finish();
}
