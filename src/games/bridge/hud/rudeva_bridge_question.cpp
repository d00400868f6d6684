/*
 * Runs the question panel with one tween, which slides it in and out, and one routine, which turns
 * the dial. SettingQuestion fills in the contents; the Show methods then choose the visible parts
 * and start the routine afresh. Question and input slide in before their time begins, while a
 * result opens at once. The screen polls isEndCount to learn that the time is up.
 */
#include "games/bridge/hud/rudeva_bridge_question.h"

#include "games/bridge/hud/rudeva_bridge_ui.h"
#include "platform/scene/log.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tween.h"

REFLECT(RudevaBridge_Question, Component,
        FIELDS(ingameQuizUI, tweenQuizGroup, lbNo, lbAnswer, lbGold, spBack, spColor, spAnswerBox, spQuestion, spDummy1,
               spDummy2, spAnswerTitle, spCount_Back, spChallengeIcon, goQuestionType_Object, goQuestionType_Color,
               tfCount, goObjs, m_pencil))

void RudevaBridge_Question::OnCreate() {
    spChallengeIcon->SetEnabled(false);
    HideAtOnce();
}

// ---- The question

void RudevaBridge_Question::SettingQuestion(int index, RudevaBridge_QuestionType questionType, const QuestionInfo& info,
                                            int gold) {
    // RudevaBridgeUI::RoundEnd has the same bound for its longer answer time, and the game loop
    // counts 6 usual rounds, so change the three together.
    constexpr int FIRST_BONUS = 7;
    static const std::array COLORS = {"bridge_color_red",   "bridge_color_orenge", "bridge_color_yellow",
                                      "bridge_color_green", "bridge_color_blue",   "bridge_color_navy",
                                      "bridge_color_purple"};
    bool isObject = questionType == RudevaBridge_QuestionType::Object;
    goQuestionType_Object->SetActive(isObject);
    goQuestionType_Color->SetActive(!isObject);
    if (isObject) {
        for (size_t i = 0; i < goObjs.size(); ++i) {
            // Kinds count from 1: type 2 turns on goObjs[1] and turns the others off. A type
            // outside the list leaves none on.
            goObjs[i]->Object().SetActive(int(info.type) == int(i) + 1);
            goObjs[i]->SetSpriteName(info.objSpriteName);
        }
    } else if (info.color < 1 || info.color > int(COLORS.size())) {
        // Colours run from 1 to 7, so 3 picks bridge_color_yellow. For any other value the method
        // ends here, and the number, answer and gold below keep their texts.
        return Log::Warning("Error SettingQuestion Color Value!! : {}", info.color);
    } else {
        spColor->SetSpriteName(COLORS[size_t(info.color - 1)]);
    }
    lbNo->SetText(fmt::format("No. {}", index));
    lbAnswer->SetText("");
    lbGold->SetText(std::to_string(gold));
    if (index >= FIRST_BONUS) LookLikeBonus();
}

// For the rest of the game.
void RudevaBridge_Question::LookLikeBonus() {
    spChallengeIcon->SetEnabled(true);
    spBack->SetSpriteName("bridge_popup_bonus_question_base");
    spAnswerBox->SetSpriteName("bridge_popup_bonus_question_answer");
    spQuestion->SetSpriteName("bridge_popup_bonus_question_mark");
    spDummy1->SetSpriteName("bridge_popup_bonus_question_equal");
    spDummy2->SetSpriteName("bridge_popup_bonus_question_color");
    spAnswerTitle->SetSpriteName("bridge_popup_bonus_question_result");
}

// ---- What it shows when

void RudevaBridge_Question::ShowParts(bool hasTitle, bool hasBox, bool hasMark) {
    spAnswerTitle->Object().SetActive(hasTitle);
    spAnswerBox->Object().SetActive(hasBox);
    spQuestion->Object().SetActive(hasMark);
}

void RudevaBridge_Question::ShowQuestion(float time) {
    ShowParts(false, false, true);
    lbAnswer->Object().SetActive(false);
    // The previous count has to end first, or two of them would turn the same dial.
    m_process.Stop();
    m_process = SlideIn(time, false);
}

void RudevaBridge_Question::ShowInput(float time) {
    ShowParts(false, true, false);
    m_pencil->SetActive(true);
    m_process.Stop();
    m_process = SlideIn(time, true);
}

void RudevaBridge_Question::ShowResult(float time, const std::string& strAnswer) {
    ShowParts(true, false, false);
    SetAnswer(strAnswer);
    m_process.Stop();
    // Finish takes the tween to the end of the direction set last: forward leaves the panel open
    // here, reverse leaves it closed in HideAtOnce.
    tweenQuizGroup->PlayForward();
    tweenQuizGroup->Finish();
    m_process = Count(time);
}

void RudevaBridge_Question::SetAnswer(const std::string& strAnswer) {
    m_pencil->SetActive(false);
    lbAnswer->Object().SetActive(true);
    lbAnswer->SetText(strAnswer);
}

void RudevaBridge_Question::Hide() {
    // Moves the panel away but leaves the count running; ImmediatelyHide ends both.
    tweenQuizGroup->PlayReverse();
}

void RudevaBridge_Question::ImmediatelyHide() {
    StopCount();
    HideAtOnce();
}

void RudevaBridge_Question::HideAtOnce() {
    tweenQuizGroup->PlayReverse();
    tweenQuizGroup->Finish();
}

// ---- The dial

Routine RudevaBridge_Question::SlideIn(float time, bool isForAnswer) {
    // The dial is full and the panel closed before it moves, even if it was still open from the
    // step before.
    SetDial(1);
    HideAtOnce();
    tweenQuizGroup->PlayForward();
    // Time starts to run once the panel is fully in. A caller that waits for the end by the clock
    // must add SlideTime, as AskThenStart does.
    co_await Until([this] { return tweenQuizGroup->Factor() >= 1; });
    if (isForAnswer) ingameQuizUI->PlaySound("DH_Timer", false, true, true);
    co_await Count(time);
}

Routine RudevaBridge_Question::Count(float time) {
    // With 15 seconds, after 5 of them the share is 10 / 15 and the dial stands at 240 degrees. A
    // time of 0 skips the loop, so nothing is divided by it.
    for (float left = time; left > 0; left -= Time::Delta()) {
        SetDial(left / time);
        co_await NextFrame();
    }
    SetDial(0);
    ingameQuizUI->StopSound(true);
}

void RudevaBridge_Question::StopCount() {
    m_process.Stop();
    // A stopped count doesn't reach its own last line, so the timer's sound has to be ended here.
    ingameQuizUI->StopSound(true);
}

void RudevaBridge_Question::SetDial(float share) {
    spCount_Back->SetFillAmount(share);
    tfCount->SetLocalEuler({0, 0, 360 * share});
}

float RudevaBridge_Question::SlideTime() const {
    return tweenQuizGroup->Duration();
}
