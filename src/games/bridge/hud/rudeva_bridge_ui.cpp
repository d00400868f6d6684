/*
 * Leads the player through a round: question, traffic, keypad, right answer. RoundStart shows the
 * question and then lets the vehicles go; their completion callback opens the time for answering,
 * and a chosen answer goes to the game loop. The server's result later comes in through
 * RoundResultInit and RoundResult, whose routine asks for the next quiz. These steps share
 * m_sequence, so starting one stops the one before. Initialize must have supplied the traffic
 * before the first round.
 */
#include "games/bridge/hud/rudeva_bridge_ui.h"

#include "avatar/animation/char_ani.h"
#include "avatar/model/player_info.h"
#include "games/bridge/char_manager_rudeva_bridge.h"
#include "games/bridge/hud/rudeva_bridge_character_view.h"
#include "games/bridge/hud/rudeva_bridge_question.h"
#include "games/bridge/ingame_manager_rudeva_bridge.h"
#include "games/bridge/traffic/rudeva_bridge_transport_manager.h"
#include "games/quiz/answer/quiz_right_answer_panel.h"
#include "platform/scene/time.h"
#include "platform/ui/widget.h"

REFLECT(RudevaBridgeUI, QuizUIBase,
        FIELDS(characterView, question, rightAnswer, halloffame, intro, goWaiting, goNonTouch), METHODS(OnClickAnswer))

static Ref<InGameManager_RudevaBridge> Game() {
    return InGameManager_RudevaBridge::instance();
}

void RudevaBridgeUI::OnCreate() {
    QuizUIBase::OnCreate();
    goNonTouch->SetActive(false);
    intro->Object().SetActive(false);
    goWaiting->SetActive(false);
    rightAnswer->delegateRightAnswer = {this, &RudevaBridgeUI::RightAnswer};
}

void RudevaBridgeUI::Initialize(Ref<RudevaBridge_TransportManager> traffic) {
    m_traffic = traffic;
    m_traffic->callbackComplete = {this, &RudevaBridgeUI::RoundEnd};
}

// ---- The intro, which also lies behind the sign that tells to wait

void RudevaBridgeUI::Intro() {
    m_sequence.Stop();
    m_sequence = ShowIntro();
}

Routine RudevaBridgeUI::ShowIntro() {
    constexpr float FADES_IN = 2, FADES_OUT = 1;
    PlaySound("DH_Intro", false, false, true);
    intro->SetAlpha(0);
    intro->Object().SetActive(true);
    goWaiting->SetActive(false);
    for (float t = 0; t < FADES_IN; t += Time::Delta()) {
        intro->SetAlpha(t / FADES_IN);
        co_await NextFrame();
    }
    // The loop ends on whatever frame passes two seconds, so the last alpha it set is a little
    // below 1.
    intro->SetAlpha(1);
    co_await Seconds(2);
    for (float t = 0; t < FADES_OUT; t += Time::Delta()) {
        intro->SetAlpha(1 - t / FADES_OUT);
        co_await NextFrame();
    }
    intro->SetAlpha(0);
    intro->Object().SetActive(false);
    // The first question is asked for here, once the intro has gone.
    Game()->NextQuiz();
}

void RudevaBridgeUI::ShowWaiting() {
    Game()->charManager->SetStandAnimation(CharManager_RudevaBridge::EVERYBODY, EStandType::Default);
    intro->Object().SetActive(true);
    intro->SetAlpha(1);
    goWaiting->SetActive(true);
    goNonTouch->SetActive(false);
    // A step still pending would otherwise start the traffic or ask for the next quiz behind the
    // sign. The sign itself stays until the next RoundStart.
    m_sequence.Stop();
    question->ImmediatelyHide();
    rightAnswer->ImmediatelyHide();
}

void RudevaBridgeUI::HideWaiting() {
    intro->SetAlpha(0);
    intro->Object().SetActive(false);
    goWaiting->SetActive(false);
}

// ---- A round

void RudevaBridgeUI::RoundStart(int index, RudevaBridge_QuestionType questionType, const QuestionInfo& info, int answer,
                                int gold) {
    HideWaiting();
    goNonTouch->SetActive(false);
    rightAnswer->Hide();  // it may have been open when the last round was missed
    isRightAnswer = false;
    // An observer is judged by this text, so last round's pick must not carry over to a round
    // without one.
    myRightAnswer = "";
    currentAnswer = std::to_string(answer);
    question->SettingQuestion(index, questionType, info, gold);
    m_sequence.Stop();
    m_sequence = AskThenStart();
}

Routine RudevaBridgeUI::AskThenStart() {
    constexpr float TO_READ = 5;
    question->ShowQuestion(TO_READ);
    // The panel counts its five seconds after sliding in, so the slide is added here.
    co_await Seconds(question->SlideTime() + TO_READ);
    PlaySound("DH_Intro2", false, false, true);
    question->Hide();
    co_await Seconds(0.5);
    m_traffic->RoundStart();
}

// All vehicles have passed.
void RudevaBridgeUI::RoundEnd() {
    constexpr int FIRST_BONUS = 7;
    isRightAnswer = false;
    // Players wonder until they choose; RightAnswer and RecvQuizOrder put them back to the default
    // pose one by one.
    Game()->charManager->SetStandAnimation(CharManager_RudevaBridge::EVERYBODY, EStandType::Wonder);
    // Questions 1 to 6 give 15 seconds, later ones 20. The count must be running before
    // AwaitAnswer begins, which would otherwise find it ended and call time over at once.
    question->ShowInput(Game()->QuizCount < FIRST_BONUS ? 15 : 20);
    m_sequence.Stop();
    m_sequence = AwaitAnswer();
}

Routine RudevaBridgeUI::AwaitAnswer() {
    co_await Until([this] { return question->isEndCount(); });
    if (!isRightAnswer) rightAnswer->TimeOverRightAnswer();
}

void RudevaBridgeUI::OnClickAnswer() {
    constexpr int MOST_DIGITS = 4;
    if (rightAnswer->isShow() || isRightAnswer) return;
    // Stays on while the keypad is open. RightAnswer takes it off, and so do a new round, a result
    // and the waiting sign, which can each come before an answer.
    goNonTouch->SetActive(true);
    rightAnswer->SettingRightAnswer_RudevaBridge(currentAnswer, MOST_DIGITS, Game()->QuizRandom);
    rightAnswer->Show(false);
}

// The keypad can still be touched while it slides out.
void RudevaBridgeUI::RightAnswer(const std::string& strRightAnswer) {
    // Sets the flag and tests its old value in one step, so a second touch sends no second answer.
    if (std::exchange(isRightAnswer, true)) return;
    myRightAnswer = strRightAnswer;
    rightAnswer->Hide();
    question->SetAnswer(strRightAnswer);
    goNonTouch->SetActive(false);
    const PlayerInfo& player = *PlayerInfo::Inst();
    // An observer's pick stays on this screen: it is kept in myRightAnswer for RoundResult and
    // isn't sent.
    if (player.IsObserver()) return;
    PlaySound("QZ_Choose", false, false, true);
    Game()->Decision(strRightAnswer);
    Game()->charManager->SetStandAnimation(player.m_UID, EStandType::Default);
}

void RudevaBridgeUI::RoundResultInit() {
    // The result can arrive while the keypad is open or the dial still runs, so both are ended
    // before the answer is shown.
    rightAnswer->Hide();
    goNonTouch->SetActive(false);
    question->StopCount();
}

void RudevaBridgeUI::RoundResult(const std::string& answer) {
    m_sequence.Stop();
    m_sequence = ShowAnswer(answer);
    if (PlayerInfo::Inst()->IsObserver()) Game()->NoteOwnResult(myRightAnswer == answer);
}

Routine RudevaBridgeUI::ShowAnswer(std::string answer) {
    // The same six seconds as in the view slots' ShowResult, so that panel and balloons go at
    // about the same time.
    constexpr float TO_READ = 6;
    question->ShowResult(TO_READ, answer);
    co_await Seconds(TO_READ);
    question->Hide();
    co_await Seconds(0.5);
    Game()->NextQuiz();
}
