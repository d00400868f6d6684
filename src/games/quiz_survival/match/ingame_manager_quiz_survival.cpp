#include "games/quiz_survival/match/ingame_manager_quiz_survival.h"

#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/long_wait.h"
#include "core/waiting/waits.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "games/game_records.h"
#include "games/quiz/question/quiz_images.h"
#include "games/quiz_survival/hud/quiz_survival_ui.h"
#include "games/quiz_survival/net/net_component_quiz_survival.h"
#include "games/quiz_survival/net/net_scenario_quiz_survival.h"
#include "games/quiz_survival/survival_texts.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "requests/net_component_recv_quiz_event_info.h"
#include "requests/quiz_event_info.h"

REFLECT(IngameManager_QuizSurvival, Component, METHODS(EndGame))

// What the server tells at the end of a question, and how the player has done there.
struct IngameManager_QuizSurvival::Turn : QuizTurnResult {
    bool isIn = false, isRight = false;
    uint32_t coupon = 0;
};

void IngameManager_QuizSurvival::OnCreate() {
    m_instance = this;
    EventHub::HideShoutPopup();
    m_images = Object().Add<QuizImages>();
    m_Net = Object().Add<NetScenario_QuizSurvival>();
    m_UI = UIManager::Inst()->UIObj(UITYPE::INGAMEQUIZSURVIVAL_UI)->Get<QuizSurvival_UI>();
    m_NowCoupon = m_firstCoupon = PlayerInfo::Inst()->m_couponGauge;
    Listen();
}

void IngameManager_QuizSurvival::OnStart() {
    if (std::shared_ptr<QuizEventInfo> event = NetComponent_RecvQuizEventInfo::Latest()) EventInfo(event);
}

void IngameManager_QuizSurvival::Listen() {
    using Own = IngameManager_QuizSurvival;
    Quiz().delegateQuizInit.Add(this, &Own::QuizInit);
    Quiz().delegateNowQuizIndex.Add(this, &Own::NowQuizIndex);
    Quiz().delegateDecision.Add(this, &Own::Decision);
    Quiz().delegateTurnResult.Add(this, &Own::TurnResult);
    Quiz().delegateResult.Add(this, &Own::FinalResult);
    Quiz().delegateQuizLuckyNumResult.Add(this, &Own::LuckyNumResult);
    Quiz().delegateResultStatistics.Add(this, &Own::StatisticsResult);
    Quiz().delegateQuizStart.Add(this, &Own::QuizStart);
    EventHub::OnGameStart.Add(this, &Own::GameStart);
    EventHub::OnQuizEventInfo.Add(this, &Own::EventInfo);
}

void IngameManager_QuizSurvival::OnDestroy() {
    if (m_CharInfo) Scene::Destroy(m_CharInfo->Object());
}

NetComponent_QuizSurvival& IngameManager_QuizSurvival::Quiz() const {
    return m_Net->Quiz();
}

std::shared_ptr<QUIZDATA> IngameManager_QuizSurvival::QuestionAt(size_t number) const {
    bool isKnown = number >= 1 && number <= QuizUID.size();
    return isKnown ? TableManager::m_QuizTable.get(int(QuizUID[number - 1])) : nullptr;
}

std::shared_ptr<Texture> IngameManager_QuizSurvival::PictureOf(const QUIZDATA& question) const {
    return m_images->Of(question.ID);
}

// ---- The start

void IngameManager_QuizSurvival::GameStart() {
    if (std::exchange(m_hasBegun, true)) return;
    if (std::shared_ptr<QuizEventInfo> event = NetComponent_RecvQuizEventInfo::Latest())
        QuizRandom = SubtractiveRandom(event->EventTime.DayOfYear() + event->EventTime.Minute());
    GameReady();
    LeaveWhenSilent();
}

// While the scene was loading, nobody heard the notice. Whatever else comes tells that it must have been there.
void IngameManager_QuizSurvival::StartIfMissed() {
    ++m_newsCount;
    GameStart();
}

void IngameManager_QuizSurvival::EventInfo(const std::shared_ptr<QuizEventInfo>& info) {
    if (info->State == EventRoomState::Playing) GameStart();
}

Routine IngameManager_QuizSurvival::GameReady() {
    constexpr double ASK_AGAIN = 5, LONGEST_LOADING = 60;
    m_UI->Ready();
    do Quiz().Init();
    while (!co_await Within(ASK_AGAIN, [this] { return !QuizUID.empty(); }) && !m_isOver);
    for (uint32_t id : std::vector(QuizUID)) co_await m_images->DownLoadImageProcess(id);

    // The server may begin without this player. Then it says which question runs.
    m_Net->Ping();
    co_await Within(LONGEST_LOADING, [this] {
        const std::string& start = m_Net->StartTime();
        return m_startedQuizSurvival || (!start.empty() && !TimeManager::Compare(start));
    });
    if (!m_startedQuizSurvival) NextQuiz();
}

// Before the quiz starts, the server may give a crowd time to load. While it runs there is no way out, so it must not
// stand still for good.
Routine IngameManager_QuizSurvival::LeaveWhenSilent() {
    constexpr double LONGEST_SILENCE = 75;
    auto hasStarted = [this] { return m_startedQuizSurvival || QuizIndex > 1 || m_isOver; };
    if (!co_await AsLongAsItTakes(hasStarted, QuestionAboutOthers(TextEnum::Scene_GotoLobby)))
        co_return PlayerInfo::Inst()->LeaveWaitingRoom();
    while (co_await Within(LONGEST_SILENCE, [this, before = m_newsCount] { return m_newsCount != before || m_isOver; }))
        if (m_isOver) co_return;
    co_await TellAndWait(QuizEvent_Silence);
    FetchWonCoupon();
    PlayerInfo::Inst()->LeaveWaitingRoom();
}

void IngameManager_QuizSurvival::QuizInit(const std::vector<uint32_t>& ids) {
    ++m_newsCount;
    if (QuizUID.empty()) QuizUID = ids;
}

void IngameManager_QuizSurvival::QuizStart() {
    StartIfMissed();
    m_startedQuizSurvival = true;
    std::shared_ptr<QUIZDATA> question = QuestionAt(1);
    if (!question) return;
    m_UI->ChoiceEnd();
    m_UI->Countdown(*question, 1);
}

// ---- The questions

void IngameManager_QuizSurvival::NextQuiz() {
    constexpr float AFTER_THE_LAST = 2;
    if (QuizIndex > QUESTIONS) return CallLater("EndGame", AFTER_THE_LAST);
    Quiz().NowQuizIndex(uint8_t(QuizIndex));
}

void IngameManager_QuizSurvival::EndGame() {
    m_Net->EndGame();
}

void IngameManager_QuizSurvival::NowQuizIndex(uint8_t nowIndex) {
    constexpr int PREVIEW = 5;
    StartIfMissed();
    if (nowIndex < 1 || nowIndex > QUESTIONS) return;
    QuizIndex = nowIndex;
    if (nowIndex == 1) return;  // which waits for the start
    m_startedQuizSurvival = true;
    std::shared_ptr<QUIZDATA> question = QuestionAt(nowIndex);
    if (!question) return;
    m_UI->ChoiceEnd();
    m_UI->Timer(PREVIEW, *question, nowIndex);
}

void IngameManager_QuizSurvival::EndTimer() {
    size_t number = size_t(QuizIndex);
    if (number > QuizUID.size()) return;
    for (; m_drawn + 1 < number; ++m_drawn) m_UI->SkipQuestion(QuizUID[m_drawn]);
    m_drawn = number;
    m_UI->SettingQuizInfo(QuizUID[number - 1]);
    PlayWorryStand();
}

void IngameManager_QuizSurvival::QuizResult(const std::string& answer) {
    Quiz().Decision(answer);
}

void IngameManager_QuizSurvival::SelectLuckyNum(int number) {
    Quiz().SelectLuckNum(uint8_t(number));
}

void IngameManager_QuizSurvival::LuckyNumResult(bool isSuccess, uint8_t number) {
    if (isSuccess) m_UI->SetLuckyNum(number);
}

// ---- Their outcome

void IngameManager_QuizSurvival::Decision(bool isSurvival, bool isSuccess, uint32_t coupon) {
    m_NowSurvival = isSurvival;
    m_NowSuccess = isSuccess;
    m_NowCoupon = coupon;
}

// A full gauge has brought one. It waits for the end: without an answer the game would have to be started anew.
void IngameManager_QuizSurvival::FetchWonCoupon() const {
    if (m_NowCoupon < m_firstCoupon) ItemManager::UpdateUserInfo(USERINFO_TYPE::DISCOUNT_COUPON, false);
}

void IngameManager_QuizSurvival::StatisticsResult(const QuizStatistics& statistics) {
    bool isKnown = statistics.quizIndex >= 1 && statistics.quizIndex <= QuizUID.size();
    if (isKnown && statistics.quizIndex == QuizIndex)
        m_UI->StatisticsResult(QuizUID[statistics.quizIndex - 1], statistics);
}

// It is marked at once, by its number; so neither a pause nor a late start shifts the marks. Without a decision the
// question is missed.
void IngameManager_QuizSurvival::TurnResult(const QuizTurnResult& result) {
    StartIfMissed();
    bool isKnown = result.quizIndex >= 1 && result.quizIndex <= QUESTIONS;
    if (!isKnown || std::exchange(m_hasEnded[result.quizIndex - 1], true)) return;
    Turn turn{result, m_NowSurvival, std::exchange(m_NowSuccess, false), m_NowCoupon};
    m_Result[result.quizIndex - 1] = turn.isRight;
    ShowAfterStatistics(std::move(turn));
}

Routine IngameManager_QuizSurvival::ShowAfterStatistics(Turn turn) {
    while (m_UI->StatisticsShow()) co_await EndOfFrame();
    if (!m_isOver) Show(turn);
}

// One that has waited for its statistics while the player was away may be behind by then.
void IngameManager_QuizSurvival::Show(const Turn& turn) {
    if (turn.quizIndex + 1 < QuizIndex) return;
    if (std::exchange(m_isSurvival, turn.isIn) && !turn.isIn) DropOut();
    if (turn.quizIndex == QuizIndex) {
        m_UI->PlaySound(turn.isRight ? "QZ_Result_Correct" : "QZ_Result_Wrong", false, false, true);
        ResultEmotion(turn.isRight);
        if (turn.quizIndex <= QuizUID.size())
            m_UI->RightanswerQuestion(QuizUID[turn.quizIndex - 1], turn.answer, turn.isRight);
        m_UI->SetCouponGauge(turn.coupon);
    }
    m_UI->TurnResult(turn);
    QuizIndex = turn.quizIndex + 1;
    NextQuiz();
}

void IngameManager_QuizSurvival::DropOut() {
    TrapEmotion();
    if (!EventHub::Squence_PopupOK_HaveEvent()) UIManager::Inst()->Popup_OK(QuizEvent_Fail);
}

// Who has been away hears of the last question together with this.
void IngameManager_QuizSurvival::FinalResult(const QuizFinalResult& result) {
    if (std::exchange(m_isOver, true)) return;
    m_isSurvival &= m_NowSurvival;
    m_isPrize = m_isSurvival ? result.prize : 0;
    m_UI->SetFinalResult(m_isPrize, result.survivor, m_Result);
    FetchWonCoupon();
    if (m_isSurvival) PlayEmotion("QS_Prize");
}

void IngameManager_QuizSurvival::OnPause(bool isPaused) {
    constexpr double SHORT_PAUSE = 3, TIME_TO_ANSWER = 10;
    if (isPaused) m_PauseTime = Time::RealSinceStart();
    if (isPaused || !m_UI) return;
    // A question that was only announced is still asked, unless it can be over by now.
    double away = Time::RealSinceStart() - m_PauseTime;
    bool isStillToCome = m_drawn < size_t(QuizIndex) && away < TIME_TO_ANSWER;
    if (away > SHORT_PAUSE && !isStillToCome) m_UI->SetPause();
}
