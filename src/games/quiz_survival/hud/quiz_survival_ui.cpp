/*
 * Shows the survival quiz on screen and passes the player's input back to the quiz manager. The
 * manager's calls lead it from waiting through ready and quiz to the result, and ChangeState swaps
 * the panels on the way. A question is announced by Countdown or Timer, opened by SettingQuizInfo,
 * kept open for an answer by QuizStartProcess, and then gets its statistics and its right answer.
 * currentQuizData ties these steps together, since outcomes with another id are dropped, while
 * isRightAnswer lets one answer through per question. The last part turns touches into avatar and
 * camera moves.
 */
#include "games/quiz_survival/hud/quiz_survival_ui.h"

#include "app/resources_file_define.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_texts.h"
#include "core/screens/error_popup.h"
#include "core/screens/ui_manager.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"
#include "games/game_records.h"
#include "games/quiz/answer/quiz_right_answer_panel.h"
#include "games/quiz/answer/quiz_rightanswer.h"
#include "games/quiz_survival/hud/quiz_survival_countdown.h"
#include "games/quiz_survival/hud/quiz_survival_coupon.h"
#include "games/quiz_survival/hud/quiz_survival_etc_panel.h"
#include "games/quiz_survival/hud/quiz_survival_question_panel.h"
#include "games/quiz_survival/hud/quiz_survival_rank.h"
#include "games/quiz_survival/hud/quiz_survival_reward.h"
#include "games/quiz_survival/hud/quiz_survival_statistics.h"
#include "games/quiz_survival/match/ingame_manager_quiz_survival.h"
#include "games/quiz_survival/net/net_component_quiz_survival.h"
#include "games/quiz_survival/survival_texts.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/ui_tools.h"
#include "requests/net_component_recv_quiz_event_info.h"
#include "requests/quiz_event_info.h"

REFLECT(QuizSurvival_LuckyNumButton, Component, FIELDS(m_UI, m_Num), METHODS(OnClick))
REFLECT(QuizSurvival_UI, QuizUIBase,
        FIELDS(m_Reward, m_Coupon, m_Rank, m_RightAnswer, quizRightAnswerPanel, m_Statistics, EtcPanel,
               quizQuestionPanel, m_Countdown, m_LuckyNum, m_LuckyPopupNotice, m_LuckyPopup),
        METHODS(RewardPanel, QuitButton, OnPress))

static IngameManager_QuizSurvival& Manager() {
    // Inst() has to be set by the time this is called. The scene controller loads this screen
    // before it creates the manager, so OnStart must do without it.
    return *IngameManager_QuizSurvival::Inst();
}

void QuizSurvival_UI::OnStart() {
    ChangeState(PanelState::Waiting);
    m_Coupon->SetCount_Immediately(PlayerInfo::Inst()->m_couponGauge);
    EventHub::OnQuizEventInfo.Add(this, &QuizSurvival_UI::QuizEventInfo);
    quizRightAnswerPanel->delegateRightAnswer = {this, &QuizSurvival_UI::RightAnswer};
    m_RightAnswer->Hide();
    m_LuckyPopup->SetActive(false);
    m_LuckyPopupNotice->SetText(TextManager::GetText(QuizEvent_LuckyNumber));
}

// ---- The panels

static constexpr float WAITING_SECONDS = 1800;

void QuizSurvival_UI::ChangeState(PanelState state) {
    constexpr float LEAVING_SECONDS = 60;
    m_NowState = state;
    // Ready leaves both panels as they were. In the other states exactly one of them is active:
    // the question panel during Quiz, EtcPanel otherwise.
    if (state != PanelState::Ready) {
        EtcPanel->Object().SetActive(state != PanelState::Quiz);
        quizQuestionPanel->Object().SetActive(state == PanelState::Quiz);
    }
    switch (state) {
        case PanelState::Waiting: {
            std::shared_ptr<::QuizEventInfo> known = NetComponent_RecvQuizEventInfo::Latest();
            // Before the first notice has come there is nothing to show but default values.
            // QuizEventInfo fills in the real ones when it arrives.
            const ::QuizEventInfo info = known ? *known : ::QuizEventInfo();
            EtcPanel->SetWaiting(info);
            m_Rank->SetRank({});
            m_Reward->SetInfo_Immediately(info.Prize, info.NowUser);
            return EtcPanel->SetTime(info.EventTime, WAITING_SECONDS, true);
        }
        case PanelState::Ready:
            return EtcPanel->SetReady();
        case PanelState::Result:
            // SetTime gets the moment 60 seconds from now together with the same 60 as the length.
            return EtcPanel->SetTime(TimeManager::GetDateTime().AddSeconds(LEAVING_SECONDS), LEAVING_SECONDS, false);
        default:
            return;
    }
}

void QuizSurvival_UI::EnterQuiz() {
    // A player who joins late may get a Timer without any Countdown before it, so each step of a
    // question calls this and only the first one switches the panels.
    if (m_NowState != PanelState::Quiz) ChangeState(PanelState::Quiz);
}

void QuizSurvival_UI::QuizEventInfo(const std::shared_ptr<::QuizEventInfo>& info) {
    // Once the waiting is over the reward follows the turn results, and a late notice must not
    // overwrite it.
    if (m_NowState != PanelState::Waiting) return;
    m_Reward->SetInfo_Immediately(info->Prize, info->NowUser);
    EtcPanel->UpdateReward(*info);
    EtcPanel->SetTime(info->EventTime, WAITING_SECONDS, true);
}

void QuizSurvival_UI::QuitButton() {
    UIManager::Inst()->Popup_YesOrNo(TextEnum::Scene_GotoLobby, {this, [](bool isYes) {
                                                                     if (isYes) PlayerInfo::Inst()->LeaveWaitingRoom();
                                                                 }});
}

// ---- The lucky number

void QuizSurvival_LuckyNumButton::OnStart() {
    Object().GetInChildren<Label>(true)->SetText(std::to_string(m_Num));
}

void QuizSurvival_LuckyNumButton::OnClick() {
    // This has to come before the sprite is lit. Clicking the button that is already chosen makes
    // ChoiceNum unselect it first, and the next line lights it again.
    m_UI->ChoiceNum(*this);
    Object().Get<Sprite>()->SetSpriteName(ResourcesFileDefine::Quiz_Survival::LuckyButton_on);
}

void QuizSurvival_LuckyNumButton::UnSelect() {
    Object().Get<Sprite>()->SetSpriteName(ResourcesFileDefine::Quiz_Survival::LuckyButton_off);
}

void QuizSurvival_UI::Ready() {
    ChangeState(PanelState::Ready);
    m_LuckyPopup->SetActive(true);
}

void QuizSurvival_UI::ChoiceNum(QuizSurvival_LuckyNumButton& button) {
    if (m_NowSelect) m_NowSelect->UnSelect();
    m_NowSelect = button;
}

void QuizSurvival_UI::ChoiceEnd() {
    // The manager calls this at the start and again with later questions. The pop-up is closed
    // after the first call, so the number goes out once; if none was chosen, nothing is sent.
    if (m_LuckyPopup->IsSelfActive() && m_NowSelect) Manager().SelectLuckyNum(m_NowSelect->Number());
    m_LuckyPopup->SetActive(false);
}

void QuizSurvival_UI::SetLuckyNum(uint32_t number) {
    m_LuckyNum->SetText(std::to_string(number));
}

// ---- A question

void QuizSurvival_UI::Countdown(const QUIZDATA& question, int number) {
    EnterQuiz();
    quizQuestionPanel->SetQuizData(question, number);
    m_Countdown->StartCountdown(this);
}

void QuizSurvival_UI::Timer(int count, const QUIZDATA& question, int number) {
    EnterQuiz();
    m_Statistics->Stop();  // of a question that has run while the player was away
    // An answer would count for the next question now.
    if (!std::exchange(isRightAnswer, true)) quizRightAnswerPanel->Hide();
    quizQuestionPanel->StartTimer(count, question, number);
}

// The choices are set here only to draw from QuizRandom as the other clients did, so the calls
// must follow the order of the questions. If question 4 is due and only the first has been drawn,
// the manager calls this for 2 and 3 before SettingQuizInfo opens 4.
void QuizSurvival_UI::SkipQuestion(uint32_t id) {
    if (auto question = TableManager::m_QuizTable.get(int(id)))
        quizRightAnswerPanel->SettingRightAnswer(*question, Manager().QuizRandom);
}

void QuizSurvival_UI::SettingQuizInfo(uint32_t id) {
    EnterQuiz();
    m_Rank->SetRank({});
    m_RightAnswer->Hide();
    // If the player doesn't answer, RightanswerQuestion must not show the answer given to the
    // question before.
    m_NowRightAnswer.clear();
    currentQuizData = TableManager::m_QuizTable.get(int(id));
    if (currentQuizData)
        quizRightAnswerPanel->SettingRightAnswer(*currentQuizData, Manager().QuizRandom);
    else if (id != 0)
        ErrorPopup::Popup(fmt::format("QuizTable Not ID : {}", id));
    quizQuestionPanel->SettingQuestion(currentQuizData);
    // The previous routine may still be waiting for the end of a count. Left running, it could
    // take the new question's count for its own and report the time as over.
    m_question.Stop();
    m_question = QuizStartProcess();
}

Routine QuizSurvival_UI::QuizStartProcess() {
    quizQuestionPanel->StartTimer();
    // From here until the first answer, or until Timer announces the next question, RightAnswer
    // lets an answer through.
    isRightAnswer = false;
    quizRightAnswerPanel->Show(false);
    co_await Until([this] { return quizQuestionPanel->isEndCount(); });
    if (!isRightAnswer) quizRightAnswerPanel->TimeOverRightAnswer();
}

void QuizSurvival_UI::RightAnswer(const std::string& answer) {
    // The flag is raised before anything is sent, so a second tap, or one that comes after the
    // next question was announced, ends here.
    if (std::exchange(isRightAnswer, true)) return;
    Manager().Select();
    quizRightAnswerPanel->Hide();
    Manager().QuizResult(answer);
    m_NowRightAnswer = answer;
}

// Who has been away longer goes on with the next question.
void QuizSurvival_UI::SetPause() {
    if (m_NowState != PanelState::Quiz) return;
    m_Countdown->Stop();
    quizRightAnswerPanel->Hide();
    quizQuestionPanel->SetPause();
}

// ---- Its outcome

// Numbers travel behind a sign of their own.
static std::string WithoutMark(std::string answer) {
    // Every '_' is removed, wherever it stands: "_12" becomes "12", and a text without one stays
    // as it is.
    std::erase(answer, '_');
    return answer;
}

void QuizSurvival_UI::RightanswerQuestion(uint32_t id, std::string answer, bool isSuccess) {
    if (!currentQuizData || uint32_t(currentQuizData->ID) != id) return;
    std::string own = m_NowRightAnswer;
    int choice = -1;
    if (currentQuizData->Type != EQuizType::OX) {
        answer = WithoutMark(answer);
        own = WithoutMark(own);
    }
    if (currentQuizData->Type == EQuizType::OBJECTIVE) {
        // The panel finds the place of an answer among the choices as this client drew them. The
        // player's own text is turned into that choice's label, while the other types keep their
        // text and leave choice at -1.
        choice = quizRightAnswerPanel->GetObjectiveIndex(answer, answer);
        own = CustomFunction::GetQuizIndexToString(quizRightAnswerPanel->GetObjectiveIndex(answer, own));
    }
    quizQuestionPanel->RightanswerQuestion(answer, choice);
    m_RightAnswer->Show(currentQuizData->Type, own, isSuccess);
}

void QuizSurvival_UI::SetCouponGauge(uint32_t gauge) {
    m_Coupon->SetCount(gauge);
}

void QuizSurvival_UI::TurnResult(const QuizTurnResult& result) {
    constexpr float AFTER_THE_NAMES = 3;
    m_Rank->SetRank(result.users);
    // The delayed call carries no arguments, so the values wait in these fields. The call goes by
    // name, which is why RewardPanel is listed under METHODS; a rename has to change both.
    m_TempPrize = result.prize;
    m_TempSurvivor = result.survivor;
    CallLater("RewardPanel", AFTER_THE_NAMES);
}

void QuizSurvival_UI::RewardPanel() {
    m_Reward->SetInfo(m_TempPrize, m_TempSurvivor);
}

void QuizSurvival_UI::SetFinalResult(uint32_t prize, uint32_t survivors, std::span<const bool> results) {
    m_Statistics->Stop();
    // A turn result less than 3 seconds old still has its call pending. For a player who is out
    // the manager passes a prize of 0, and the late call would put m_TempPrize in its place.
    CancelCalls("RewardPanel");  // it has the survivors' prize
    ChangeState(PanelState::Result);
    m_Reward->SetInfo(prize, survivors);
    EtcPanel->SetResult(results, prize);
}

// ---- The statistics

bool QuizSurvival_UI::StatisticsShow() const {
    return m_Statistics->m_isShow();
}

static int Percent(uint32_t count, uint32_t total) {
    // Rounds to the nearest whole number, so shares needn't add up to 100: three answers with one
    // vote each get 33 apiece. With no answers at all the result is 0 instead of a division by
    // zero.
    return total == 0 ? 0 : int(std::lrint(float(count) / float(total) * 100));
}

void QuizSurvival_UI::StatisticsResult(uint32_t id, const QuizStatistics& statistics) {
    // Without a current question there is no id to compare. The question panel still goes over to
    // the statistics, but no figures are shown.
    if (currentQuizData && uint32_t(currentQuizData->ID) != id) return;
    quizQuestionPanel->StartStatistics();
    if (!currentQuizData) return;
    auto share = [&](const char* answer) {
        // An answer that nobody gave has no entry and counts as 0%.
        auto count = statistics.answerCount.find(answer);
        return count == statistics.answerCount.end() ? 0 : Percent(count->second, statistics.totalAnswer);
    };
    switch (currentQuizData->Type) {
        case EQuizType::OX:
            return m_Statistics->StatisticsResult(share("O"), share("X"));
        case EQuizType::OBJECTIVE:
            return m_Statistics->StatisticsResult(Shares(statistics));
        case EQuizType::SUBJECTIVE:
            return m_Statistics->StatisticsResult(MostFrequent(statistics));
        default:
            return;
    }
}

std::array<std::string, 4> QuizSurvival_UI::Shares(const QuizStatistics& statistics) const {
    std::array<int, 4> shares{};
    for (const auto& [text, count] : statistics.answerCount) {
        std::string answer = WithoutMark(text);
        int choice = quizRightAnswerPanel->GetObjectiveIndex(answer, answer);
        // Choices are counted from 1, the array from 0. If 5 of 20 players gave the text of choice
        // 3, shares[2] becomes 25. Texts that match none of the four are left out, and a choice
        // without votes keeps its 0.
        if (choice >= 1 && choice <= int(shares.size())) shares[choice - 1] = Percent(count, statistics.totalAnswer);
    }
    std::array<std::string, 4> lines;
    for (int i = 0; i < 4; ++i)
        lines[i] = fmt::format("{} {}%", CustomFunction::GetQuizIndexToString(i + 1), shares[i]);
    return lines;
}

std::array<std::string, 4> QuizSurvival_UI::MostFrequent(const QuizStatistics& statistics) const {
    std::array<std::string, 4> lines;
    size_t place = 0;
    for (const auto& [answer, count] : statistics.answerCount) {
        // Places follow the order in which answerCount yields its entries; nothing is sorted here.
        // At most four are taken, and with two answers the last two lines stay empty.
        if (place == lines.size()) break;
        lines[place] = fmt::format("{}위 {}", place + 1, WithoutMark(answer));
        ++place;
    }
    return lines;
}

// ---- Turning the avatar and moving its camera

void QuizSurvival_UI::OnPress(bool isPressed) {
    std::span<const std::shared_ptr<UiTouch>> touches = UiInput::Touches();
    m_isTouch = isPressed && !touches.empty();
    // A new press starts from where the finger is now, so the way from the end of the last drag
    // isn't counted.
    if (m_isTouch) m_Touch = touches[0]->position;
}

void QuizSurvival_UI::OnFrame() {
    std::span<const std::shared_ptr<UiTouch>> touches = UiInput::Touches();
    if (!m_isTouch || touches.empty()) return;
    // The finger that is left of a pinch goes on from where it is.
    bool isOther = std::exchange(m_first, touches[0]) != touches[0];
    if (isOther || touches.size() > 1) m_Touch = touches[0]->position;
    auto place = [this](glm::vec2 pixels) { return UiTools::FromScreen(pixels, Object()); };
    if (touches.size() == 1) {
        // This is the old place minus the new one, both converted from pixels first. It is zero in
        // a frame where m_Touch has just been reset.
        glm::vec2 way = place(m_Touch) - place(touches[0]->position);
        m_Touch = touches[0]->position;
        Manager().MoveChar(way.x, way.y);
    } else if (touches.size() == 2) {
        float distance = glm::distance(place(touches[0]->position), place(touches[1]->position));
        // With a new second finger the old distance means nothing, so the first frame zooms by 0.
        // After that, fingers closing from 300 to 260 pass 40, and spreading ones pass a negative
        // value.
        if (std::exchange(m_second, touches[1]) != touches[1]) m_touchDist = distance;
        Manager().CamZoom(m_touchDist - distance);
        m_touchDist = distance;
    }
}
