/*
 * Runs the quiz screen as a chain of coroutines, one for each phase. Go() stops the running phase
 * and queues the next, OnFrame() starts it, and Enter() tells the phase whether it begins afresh
 * or goes on after a pause. A round leads from the map to the question, perhaps through a chance,
 * then to the right answer and back to the map. SettingQuizInfo() prepares the question beside the
 * phases, and the map waits for its flag. Question and chance don't reach the answer by
 * themselves: QuizResult() has to be called for that.
 */
#include "games/quiz/king/screen/ingame_quiz_ui.h"

#include "avatar/animation/animation_types.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "core/screens/error_popup.h"
#include "core/tables/table_manager.h"
#include "diag/debug.h"
#include "events/event_hub.h"
#include "games/game_records.h"
#include "games/quiz/answer/quiz_right_answer_panel.h"
#include "games/quiz/king/ingame_manager_quiz.h"
#include "games/quiz/king/screen/quiz_chance_panel.h"
#include "games/quiz/king/screen/quiz_map_panel.h"
#include "games/quiz/king/screen/quiz_question_panel.h"
#include "games/quiz/king/screen/quiz_ranking.h"
#include "games/quiz/king/screen/roulette_controller.h"
#include "games/quiz/king/stage/camera_ctrl_quiz.h"
#include "games/quiz/king/stage/char_manager_quiz.h"
#include "games/quiz/king/stage/quiz_table_ui.h"
#include "games/quiz/question/quiz_images.h"
#include "platform/device/text.h"
#include "platform/scene/time.h"
#include "platform/ui/atlas.h"
#include "platform/ui/button.h"

REFLECT(IngameQuizUI, QuizUIBase,
        FIELDS(uiAtlas, goNonTouch, goEnding, tfEndingPosition_Start, btChance, quizQuestionPanel, quizRightAnswerPanel,
               quizChancePanel, quizMapPanel, quizRanking, tfEndingLable, tfEndingPosition_End),
        METHODS(OnClickChance))

static bool IsWatching() {
    return PlayerInfo::Inst()->IsObserver();
}

void IngameQuizUI::OnCreate() {
    QuizUIBase::OnCreate();
    EventHub::OnRemoveUser.Add(this, &IngameQuizUI::RemoveUser);
    quizRightAnswerPanel->delegateRightAnswer = {this, &IngameQuizUI::RightAnswer};
    quizChancePanel->rouletteController->Released = {this, &IngameQuizUI::OnClickRoulette};
    goNonTouch->SetActive(false);
    btChance->Object().SetActive(false);
    goEnding->SetActive(false);
}

// ---- Phases

void IngameQuizUI::OnFrame() {
    // Added before a phase starts, so that the time Enter() sets for a fresh phase isn't raised in
    // the same frame.
    processTimer += Time::Delta();
    if (!m_next) return;
    // m_next is emptied before the phase starts, so a Go() made during that start is kept for the
    // next frame.
    NextPhase next = *std::exchange(m_next, std::nullopt);
    m_phase = Phase(next.state, next.time);
}

// Only the last call before the next frame counts. Where StopProcess() is needed too it has to
// come first, because it clears m_next and would cancel the phase queued here.
void IngameQuizUI::Go(QuizState state, float time) {
    m_phase.Stop();
    m_next = {state, time};
}

// A time other than 0 in the same state means a return: the set-up still stands and processTimer
// already includes the absence. In another state it is a fresh start with that many seconds
// already gone, such as what a pause left over from the phase before.
bool IngameQuizUI::Enter(QuizState state, float time) {
    if (time != 0 && m_state == state) return false;
    m_state = state;
    processTimer = time;
    return true;
}

Routine IngameQuizUI::Phase(QuizState state, float time) {
    switch (state) {
        case QuizState::MiniMap:
            return QuizMiniMapProcess(time);
        case QuizState::Question:
            return QuizStartProcess(time);
        case QuizState::RightAnswer:
            return QuizResultProcess(time);
        case QuizState::Chance:
            return QuizChanceProcess(time);
        case QuizState::RankingView:
            return RankingViewTime(time);
        case QuizState::Ending:
            return EndingProcess();
        case QuizState::None:
            break;
    }
    return {};
}

// Clears away what the phases have opened, so it can be called from any of them. m_state keeps its
// value: going to the same phase again with a time would still count as a return.
void IngameQuizUI::StopProcess() {
    m_phase.Stop();
    m_next.reset();
    if (m_areStandingsShown) ShowStandings(false);
    btChance->Object().SetActive(false);
    quizMapPanel->HideMap();
    quizQuestionPanel->ImmediatelyHide();
    goNonTouch->SetActive(false);
    quizRightAnswerPanel->ImmediatelyHide();
    quizChancePanel->Hide();
}

// No phase is queued, so the notice stays until a call from elsewhere starts one.
void IngameQuizUI::ShowSynchronization() {
    StopProcess();
    quizQuestionPanel->PrintSynchronization();
}

// An answer that was shown is gone on with as it stands, and what was about to begin has begun meanwhile.
void IngameQuizUI::ApplicationPause(float durationTime) {
    if (m_next) {
        m_next->time += durationTime;
        return;
    }
    if (m_state == QuizState::None || m_state == QuizState::Ending) return;
    // Two seconds into the answer plus three away make 5: the phase starts again with 5 and has 1
    // of its 6 seconds left.
    processTimer += durationTime;
    Go(m_state, processTimer);
}

// ---- The next question

void IngameQuizUI::SettingQuizInfo(uint32_t quizID, uint32_t chanceID, uint32_t chanceUID) {
    // A picture still loading for the earlier question must not report this one as ready.
    m_loading.Stop();
    isSettingQuizInfo = isStartSpin = isQuizChanceState = false;
    currentChnaceID = chanceID;
    currentChnaceUID = chanceUID;
    currentQuizData = TableManager::m_QuizTable.get(int(quizID));
    observerAnswer.clear();
    if (!currentQuizData) DEBUG::Log(fmt::format("QuizTable Not ID : {}", quizID));
    // With ID 0 isSettingQuizInfo stays false, so a map that waits for the question goes on
    // waiting.
    if (quizID == 0) return;
    if (chanceUID != 0) {
        std::shared_ptr<QUIZ_CHANCE_DATA> card = TableManager::m_QuizChanceTable.get(int(chanceID));
        if (chanceID != 0 && !card)
            return ErrorPopup::Popup(fmt::format("SettingQuizInfo QuizChanceTable Not ID : {}", chanceID));
        // On a chance the card decides: with no card, or one without a question, there is nothing
        // to ask, and QuizChanceProcess() calls the game's QuizResult() right after the wheel.
        if (!card || !card->isQuestion) currentQuizData = nullptr;
        quizChancePanel->rouletteController->SettingTarget(chanceID);
        quizChancePanel->rouletteController->ReadyRotation();
    }
    if (currentQuizData) quizRightAnswerPanel->SettingRightAnswer(*currentQuizData, *m_game->QuizRandom);
    m_loading = LoadPicture();
}

// Kept in m_loading and not in m_phase, so a change of phase doesn't break off the download.
// Without a question there is no picture to wait for.
Routine IngameQuizUI::LoadPicture() {
    if (currentQuizData) co_await m_game->images->DownLoadImageProcess(uint32_t(currentQuizData->ID));
    SettingQuizInfoComplete();
}

void IngameQuizUI::SettingQuizInfoComplete() {
    quizQuestionPanel->SettingQuestion(currentQuizData,
                                       currentChnaceUID != 0 ? QuizQuestionPanel::OF_A_CHANCE : m_game->QuizCount);
    isObserverRightAnswer = isButtonChanceState = false;
    // Set last, because the map's routine waits for this flag and starts the quiz as soon as it is
    // true.
    isSettingQuizInfo = true;
}

void IngameQuizUI::StartQuiz() {
    bool isChance = currentChnaceUID != 0;
    // A chance that is already running isn't started over.
    if (isChance && isQuizChanceState) return;
    StopProcess();
    Go(isChance ? QuizState::Chance : QuizState::Question);
}

bool IngameQuizUI::IsOwnChance() const {
    return currentChnaceUID == PlayerInfo::Inst()->m_UID && !IsWatching();
}

// ---- The map

void IngameQuizUI::StartMiniMap(float time) {
    // Beyond the station of the standings they count as seen, so who arrives later isn't led back
    // to them.
    if (m_game->QuizCount > QuizMapPanel::rankingCount) isRanking = true;
    Go(QuizState::MiniMap, time);
}

Routine IngameQuizUI::QuizMiniMapProcess(float time) {
    constexpr int LAST_WITH_CHANCE = 11;
    quizQuestionPanel->ImmediatelyHide();
    int station = m_game->QuizCount;
    if (Enter(QuizState::MiniMap, time)) {
        m_game->charManager->SettingTableHide();
        ShowChat(true);
    }
    if (isMyChanceActive && !IsWatching()) {
        // This is still the plain QuizCount, before the standings' station is added: the button is
        // offered up to 11 and hidden from 12 on.
        btChance->Object().SetActive(station <= LAST_WITH_CHANCE);
        // After a click, one run of this phase leaves the button as it is and only clears the
        // flag. Otherwise it can be pressed unless the next chance is taken.
        if (!std::exchange(isClickChance, false)) btChance->SetInteractive(!isButtonChanceState);
    }
    // The standings have a station of their own, so all later ones lie one further than QuizCount.
    // If rankingCount were 6, a QuizCount of 6 would lead to station 6 at first, and to station 7
    // once isRanking is set.
    if (station >= QuizMapPanel::rankingCount && isRanking) ++station;
    float left = quizMapPanel->ShowMap(station, time);
    co_await Until([this] { return quizMapPanel->isDone(); });
    btChance->Object().SetActive(false);

    if (station == QuizMapPanel::rankingCount && !isRanking) {
        // Set before leaving, or the map would stop at the standings again when it comes back. A
        // player who is alone skips them and goes straight to that second map.
        isRanking = true;
        StopProcess();
        co_return Go(m_game->charManager->UserCount() > 1 ? QuizState::RankingView : QuizState::MiniMap, left);
    }
    // StartQuiz() refuses a chance while this is set, so it is cleared before the next one.
    isQuizChanceState = false;
    // The question may have come during the walk. Only if not is it asked for, and then waited
    // for.
    if (!isSettingQuizInfo) m_game->QuizStart(false);
    co_await Until([this] { return isSettingQuizInfo; });
    quizMapPanel->HideMap();
    StartQuiz();
}

void IngameQuizUI::ShowChat(bool isShown) {
    if (goChatwindow) goChatwindow->SetActive(isShown);
}

// ---- The standings

Routine IngameQuizUI::RankingViewTime(float time) {
    constexpr float LENGTH = 8;
    if (Enter(QuizState::RankingView, time)) ShowStandings(true);
    // Back at 3 seconds it waits 5 more; at 10 it closes at once and the map begins 2 seconds in.
    if (time < LENGTH) co_await Seconds(LENGTH - time);
    ShowStandings(false);
    StopProcess();
    Go(QuizState::MiniMap, std::max(time - LENGTH, 0.f));
}

// What is switched off for showing is switched on again by the call with false.
// m_areStandingsShown lets StopProcess() make that call when the phase is cut short.
void IngameQuizUI::ShowStandings(bool isShown) {
    m_areStandingsShown = isShown;
    CharManager_Quiz& players = *m_game->charManager;
    CameraCtrl_Quiz& camera = *m_game->cameraCtrl;
    camera.SetEmotionActive(!isShown);
    players.SetEmotionEnable(!isShown, 0);
    ShowChat(!isShown);
    std::shared_ptr<CharData> first = players.GetRank(1), second = players.GetRank(2);
    players.HideNameTags(isShown && !m_game->IsTeamGame());  // a neighbour's would reach into the picture
    if (!isShown) {
        if (m_game->IsTeamGame()) players.ReturnUser();
        quizRanking->Hide();
        return camera.SetDefault();
    }
    PlaySound("QZ_MiddleRanking", false, false, true);
    // With fewer than two ranked players the room is made but nothing is put there; hiding works
    // all the same.
    if (!first || !second) return;
    if (m_game->IsTeamGame()) {
        quizRanking->SettingShow(first->userInfo->m_Team);
        camera.SetTeamRanking();
        return players.FirstUserCenterFocusUser(false);
    }
    camera.SetRanking(*first->tableUI->Frame(), *second->tableUI->Frame(), first->userInfo->m_FigureChar.m_Figure,
                      second->userInfo->m_FigureChar.m_Figure);
    quizRanking->SettingShow(first->userInfo->NickName(), first->amountGold, second->userInfo->NickName(),
                             second->amountGold);
    players.PlayerEmotion("Fun", first->userInfo->m_UID);
    players.PlayerEmotion("Second", second->userInfo->m_UID);
}

// ---- The question

Routine IngameQuizUI::QuizStartProcess(float time) {
    constexpr double PAUSE_BEFORE = 0.5;
    if (Enter(QuizState::Question, time)) {
        CharManager_Quiz& players = *m_game->charManager;
        m_game->cameraCtrl->SetEmotionActive(false);
        m_game->TargetFocusView(currentChnaceUID);
        SetPrizeMoney(0);
        players.SetEmotionEnable(false, currentChnaceUID);
        players.SetStandAnimation(currentChnaceUID, EStandType::Wonder, true);
        isRightAnswer = false;
    }
    // During somebody else's chance the player only sees the question and gets no answer panel.
    // The same goes for an observer during any chance.
    bool isOthers = currentChnaceUID != 0 && !IsOwnChance();
    // After a return the panel comes back at once, unless the player has already answered.
    if (!isOthers && !isRightAnswer) {
        if (time == 0) co_await Seconds(PAUSE_BEFORE);
        ShowRightAnswerPanel(time != 0);
        m_game->MyQuizResultData.StartTime();
    }
    quizQuestionPanel->ShowQuiz(currentChnaceID, time);
    co_await Until([this] { return quizQuestionPanel->isEndCount(); });
    // The countdown is waited for even after an answer. If one was given nothing is left to do
    // here, and the screen stays until QuizResult() is called.
    if (isRightAnswer) co_return;
    isOthers ? m_game->QuizResult("") : quizRightAnswerPanel->TimeOverRightAnswer();
}

void IngameQuizUI::ShowRightAnswerPanel(bool isImmediately) {
    goNonTouch->SetActive(true);
    quizRightAnswerPanel->Show(isImmediately);
}

void IngameQuizUI::HideRightAnswerPanel() {
    goNonTouch->SetActive(false);
    quizRightAnswerPanel->Hide();
}

void IngameQuizUI::RightAnswer(std::string rightAnswer) {
    // The first answer counts and later calls are ignored. An observer's isn't passed to the game,
    // only kept for SetQuizResult() to compare.
    if (std::exchange(isRightAnswer, true)) return;
    HideRightAnswerPanel();
    if (!IsWatching()) return m_game->QuizResult(rightAnswer);
    observerAnswer = rightAnswer;
    PlaySound("QZ_Choose", false, false, true);
}

void IngameQuizUI::SetPrizeMoney(int order) {
    if (!currentQuizData) return DEBUG::Log("SetPrizeMoney Not currentQuizData");
    const auto& rows = m_game->QuizRewardData;
    // Difficulty counts from 1, so 1 is row 0. A 0 wraps round to a huge index and, like one that
    // is too high, finds no row: the prize is 0.
    size_t row = size_t(currentQuizData->Difficulty - 1);
    std::vector<int> rewards = row < rows.size() ? rows[row]->Rewards : std::vector<int>();
    auto rewardAt = [&](int place) { return place >= 0 && place < int(rewards.size()) ? rewards[size_t(place)] : 0; };
    constexpr float TEAM_BONUS = 1.2f;
    int prize = rewardAt(order);
    // In a team game the place doesn't matter as long as it is in the table: the reward at
    // TeamOrder is paid with a fifth on top, so 100 becomes 120. Beyond the table it stays 0.
    if (m_game->IsTeamGame() && order < int(rewards.size()))
        prize = int(std::lrint(float(rewardAt(QuizTableUI::TeamOrder)) * TEAM_BONUS));
    quizQuestionPanel->SetPrizeMoney(order, prize);
}

// ---- Its result

void IngameQuizUI::SetQuizResult(const std::string& answer, bool isSuccess, bool isChance) {
    isSettingQuizInfo = false;
    if (!currentQuizData || isChance) return;
    if (IsWatching()) {
        isSuccess = isObserverRightAnswer = observerAnswer == answer;
        m_game->MyQuizResultData.EndTime();
    }
    m_game->MyQuizResultData.SetQuizState(m_game->QuizCount, isSuccess, currentQuizData->Type);
    quizMapPanel->SetQuizState(m_game->QuizCount, isSuccess);
}

void IngameQuizUI::QuizResult(const std::string& answer, bool isChance, float time) {
    if (IsWatching() && !isChance && currentQuizData)
        PlaySound(isObserverRightAnswer ? "QZ_Result_Correct" : "QZ_Result_Wrong", false, false, true);
    StopProcess();
    m_answer = answer;
    m_state = QuizState::None;  // the last answer may have been on the screen before the device was put away
    Go(QuizState::RightAnswer, time);
}

Routine IngameQuizUI::QuizResultProcess(float time) {
    constexpr float SHOWN = 6, SLIDES_OUT = 0.5f;
    bool isFresh = Enter(QuizState::RightAnswer, time);
    if (isFresh) {
        StopSound(true);
        m_game->EndFocusView(currentChnaceUID);
        if (currentQuizData) {
            std::string shown = currentQuizData->Type == EQuizType::OX ? m_answer : Text::Replace(m_answer, "_", "");
            int choice = currentQuizData->Type == EQuizType::OBJECTIVE
                             ? quizRightAnswerPanel->GetObjectiveIndex(shown, shown)
                             : -1;
            quizQuestionPanel->RightanswerQuestion(shown, choice);
        }
        // Only now, as EndFocusView() above still needs the UID.
        currentChnaceID = currentChnaceUID = 0;
        // A new answer gets its full 6 seconds whatever time came with it; only a return is
        // shortened. Back at 4 it waits 2 more and slides out; at 10 the map begins 3.5 seconds
        // in.
        time = 0;
    }
    if (time < SHOWN) {
        co_await Seconds(SHOWN - time);
        quizQuestionPanel->HideQuiz();
        co_await Seconds(SLIDES_OUT);
    } else if (time < SHOWN + SLIDES_OUT) {
        co_await Seconds(SHOWN + SLIDES_OUT - time);
    }
    StartMiniMap(std::max(time - SHOWN - SLIDES_OUT, 0.f));
}

// ---- Chances

void IngameQuizUI::OnClickChance() {
    // Keeps a second touch from asking again; the map's phase resets it.
    if (!std::exchange(isClickChance, true)) m_game->QuizStart(true);
}

// Somebody else's chance blocks the button until a later map finds isButtonChanceState cleared by
// the next question. The player's own is used up, as nothing sets isMyChanceActive to true again.
void IngameQuizUI::ChanceState(uint32_t uid) {
    isButtonChanceState = true;
    if (uid != PlayerInfo::Inst()->m_UID) return btChance->SetInteractive(false);
    btChance->Object().SetActive(false);
    isMyChanceActive = false;
}

void IngameQuizUI::CheckUserCount() {
    // The event is subscribed to in OnCreate(), so it can come before SetGame(). A player left
    // alone loses the chance for good.
    if (!m_game || m_game->charManager->UserCount() > 1) return;
    btChance->Object().SetActive(false);
    isMyChanceActive = false;
}

Routine IngameQuizUI::QuizChanceProcess(float time) {
    constexpr float COUNT = 5, WHOLE_SPIN = 15.587f, PATIENCE = 3;
    quizChancePanel->Hide();
    bool isOwn = IsOwnChance();
    // Whether the owner has turned the wheel meanwhile can't be told from here, so the others wait
    // to be brought back into step.
    if (time != 0 && !isOwn) co_return ShowSynchronization();
    // A wheel that was turned before an absence isn't turned again.
    bool isBehind = time >= COUNT || (time != 0 && isStartSpin);
    // The answer of Enter() isn't needed: the panel was hidden above and is set up anew either
    // way.
    Enter(QuizState::Chance, time);
    m_game->cameraCtrl->SetEmotionActive(false);
    isQuizChanceState = true;
    // isBehind had to be read from this flag first. Once set, it makes StartChanceSpin() return at
    // once for a wheel that is behind.
    isStartSpin = isBehind;
    std::shared_ptr<CharData> taker = m_game->charManager->GetCharacterData(currentChnaceUID);
    quizChancePanel->Show(taker ? taker->userInfo->NickName() : "", currentChnaceID, isOwn && !isBehind,
                          std::max(COUNT - time, 0.f));
    // A spin that came before the panel was there is made up for now.
    if (std::exchange(m_isSpinDue, false)) StartChanceSpin();

    if (!isBehind) {
        // StartSpin() ends the count too, so an early turn doesn't wait for the full 5 seconds.
        co_await Until([this] { return quizChancePanel->isEndCount(); });
        // If the owner let the count run out, the spin is asked for in their place. The others
        // allow 3 more seconds for it to arrive and then turn their own wheel, while an observer
        // waits for it without a limit.
        if (isOwn && quizChancePanel->rouletteController->isTouchActive()) m_game->RouletteSpin();
        if (!isOwn && !IsWatching() && !isStartSpin) {
            co_await Seconds(PATIENCE);
            StartChanceSpin();
        }
        co_await Until([this] { return quizChancePanel->isEndEffect(); });
    } else {
        quizChancePanel->ShowEffecEnding();
        // Back at 9 seconds, the card stays for another 6.587; at 17.587 the question begins 2
        // seconds in.
        if (time < WHOLE_SPIN) co_await Seconds(WHOLE_SPIN - time);
    }
    quizChancePanel->Hide();
    if (currentQuizData)
        Go(QuizState::Question, std::max(time - WHOLE_SPIN, 0.f));
    else
        m_game->QuizResult("");
}

// Only passes the touch on; the wheel turns when StartChanceSpin() is called.
void IngameQuizUI::OnClickRoulette() {
    m_game->RouletteSpin();
}

void IngameQuizUI::StartChanceSpin() {
    if (isStartSpin) return;
    if (!isSettingQuizInfo) return DEBUG::Log("OnClickRoulette() Not SettingQuizInfo!!");
    // The spin has come while another phase is still on. The wheel can't be shown before the next
    // frame, so m_isSpinDue carries the spin over to QuizChanceProcess().
    if (!isQuizChanceState) {
        if (currentChnaceUID == 0) return DEBUG::Log("OnClickRoulette() Not ChanceState!!");
        m_isSpinDue = true;
        StopProcess();
        return Go(QuizState::Chance);
    }
    isStartSpin = true;
    quizChancePanel->StartSpin();
}

// ---- The ending

void IngameQuizUI::EndingUI() {
    StopProcess();
    Go(QuizState::Ending);
}

Routine IngameQuizUI::EndingProcess() {
    constexpr float SECONDS_EACH = 0.4f;
    Enter(QuizState::Ending, 0);
    ShowChat(false);
    for (Ref<SceneObject> label : tfEndingLable) label->SetLocalScale(glm::vec3(0));
    PlaySound("QZ_Result_Win", false, false, true);
    goEnding->SetActive(true);
    // The labels come one after another, each growing as it slides: 0.1 seconds in, part is 0.25,
    // a quarter of the way at a quarter of the size. A label without an end position stays at
    // scale 0.
    for (size_t i = 0; i < std::min(tfEndingLable.size(), tfEndingPosition_End.size()); ++i) {
        glm::vec3 from = tfEndingPosition_Start->LocalPosition(), to = tfEndingPosition_End[i]->LocalPosition();
        for (float time = 0; time < SECONDS_EACH;) {
            co_await NextFrame();
            time += Time::Delta();
            float part = std::min(time / SECONDS_EACH, 1.f);
            tfEndingLable[i]->SetLocalPosition(glm::mix(from, to, part));
            tfEndingLable[i]->SetLocalScale(glm::vec3(part));
        }
    }
}
