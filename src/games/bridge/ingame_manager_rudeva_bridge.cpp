/*
 * Runs the bridge quiz between the server's messages, the screen, the traffic and the avatars.
 * Begin loads the stage and the players and then sets isDone; until then a round's start is merely
 * noted. From there each round goes from a shared seed to a start request, the server's start, the
 * players' answers and the server's result, after which the screen calls NextQuiz.
 * isSynchronization marks a client out of step: it shows the waiting sign and joins again at the
 * next fresh start.
 */
#include "games/bridge/ingame_manager_rudeva_bridge.h"

#include "avatar/animation/char_ani.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "games/bridge/char_manager_rudeva_bridge.h"
#include "games/bridge/hud/rudeva_bridge_character_view.h"
#include "games/bridge/hud/rudeva_bridge_ui.h"
#include "games/bridge/traffic/rudeva_bridge_transport_manager.h"
#include "games/common/game_place.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "play/net/net_scenario_ingame.h"
#include "play/result/game_result.h"
#include "play/result/result_keeper.h"

REFLECT(InGameManager_RudevaBridge, GameLoop)

static constexpr int USUAL_ROUNDS = 6;

Ref<InGameManager_RudevaBridge> InGameManager_RudevaBridge::instance() {
    return Scene::FindFirst<InGameManager_RudevaBridge>();
}

void InGameManager_RudevaBridge::OnCreate() {
    GameLoop::OnCreate();
    MyQuizResultData = QuizResultData::OfRounds(m_Mode, USUAL_ROUNDS);
    MyQuizResultData.goodsType = DiceGoodsType::Gold;
}

void InGameManager_RudevaBridge::OnDestroy() {
    Scene::Destroy(goStage);
}

const NetScenario_RudevaBridge& InGameManager_RudevaBridge::Channel() const {
    return m_Net->Channel<NetScenario_RudevaBridge>();
}

// ---- The start

void InGameManager_RudevaBridge::SetNetScenario(Ref<NetScenario_Ingame> net) {
    GameLoop::SetNetScenario(net);
    // The handlers are set before Begin sends its first request, so the answer finds its receiver.
    auto& channel = net->Channel<NetScenario_RudevaBridge>();
    channel.delegateHallofFame = {this, &InGameManager_RudevaBridge::RecvHallofFame};
    channel.delegateQuizStart = {this, &InGameManager_RudevaBridge::RecvQuizStart};
    channel.delegateQuizResult = {this, &InGameManager_RudevaBridge::RecvQuizResult};
    channel.delegateQuizOrder = {this, &InGameManager_RudevaBridge::RecvQuizOrder};
    Begin();
}

Routine InGameManager_RudevaBridge::Begin() {
    constexpr double BEFORE_INTRO = 0.2;
    // Found before the request below, because RecvHallofFame writes to this screen while loading
    // goes on.
    ingameUI = UIManager::Inst()->UIObj(UITYPE::RUDEVABRIDGE_UI)->GetInChildren<RudevaBridgeUI>(true);
    Channel().HallofFame();
    co_await LoadStage();
    ingameUI->Initialize(transportManager);
    // SetRandomSeed passes the seed to the screen and the traffic, so seeds are accepted once both
    // are there.
    m_Net->TakeSeeds({this, &InGameManager_RudevaBridge::SetRandomSeed});
    charManager = GameCast::Find().As<CharManager_RudevaBridge>();
    charManager->Init(ingameUI->CharacterView());
    co_await Until([this] { return !charManager->Loading; });
    // The record is a decoration for the loading time, so a missing answer delays the start by a
    // limited wait.
    co_await Within(LONGEST_WAIT, [this] { return isNetHallofFame; });
    co_await AgreeOnStart();
    charManager->ImplementRemoveUser();
    // From here on messages act on the screen, the traffic and the avatars, which have to exist by
    // now.
    isDone = true;
    m_NowLoading = false;
    // Set before ExpectNews, which measures the silence from m_lastNews.
    nextNetworkCheckTime = m_lastNews = Time::RealSinceStart();
    ExpectNews();
    ingameUI->HallofFame()->Hide();
    // A round began while this client was loading, so it waits for the next one.
    if (isSynchronization) co_return ingameUI->ShowWaiting();
    co_await Seconds(BEFORE_INTRO);
    // A round may have started during the short wait. The intro would then cover it and ask for a
    // quiz again at its end.
    if (QuizCount == 0 && !isSynchronization && !m_EndGame) ingameUI->Intro();
}

Routine InGameManager_RudevaBridge::LoadStage() {
    goStage = co_await LoadPlace(GamePlace::Bridge);
    if (goStage) transportManager = goStage->GetInChildren<RudevaBridge_TransportManager>(true);
    // Covers both a stage that failed to load and one without a transport manager.
    if (!transportManager) {
        GiveUp(TextEnum::UnKnown_Error);
        co_await Abandon();
    }
    co_await Until([this] { return transportManager->IsReady(); });
}

// A round takes a minute or so, and at its end the server speaks.
Routine InGameManager_RudevaBridge::ExpectNews() {
    constexpr double LONGEST_SILENCE = 180;
    // News at second 100 allows silence up to second 280. Starts, results and pauses each move
    // m_lastNews on.
    co_await Until([this] { return m_EndGame || Time::RealSinceStart() - m_lastNews > LONGEST_SILENCE; });
    if (!m_EndGame) GiveUp(TextEnum::Network_Slowness);
}

void InGameManager_RudevaBridge::RecvHallofFame(int level, const std::vector<std::string>& nicnames) {
    MyQuizResultData.maxLevel = level;
    isNetHallofFame = true;
    // Once the game is ready the board is hidden, so a late answer just updates the record.
    if (!isDone) ingameUI->HallofFame()->SetData(level, nicnames);
}

// ---- Rounds

void InGameManager_RudevaBridge::NextQuiz() {
    // Observers ask for nothing; they follow the starts that the players bring about.
    if (m_EndGame || PlayerInfo::Inst()->IsObserver()) return;
    if (isNextQuiz)
        m_seedExchange = ShareSeed();
    else
        EndPlay(EndRequest::Now);
}

Routine InGameManager_RudevaBridge::ShareSeed() {
    m_Net->ShareSeed();
    // The start is requested after the seed is in, because the traffic and the keypad of the round
    // draw on it.
    co_await Until([this] { return m_Net->RecvSeed(); });
    Channel().Start(QuizCount + 1);
}

// Everybody may propose one for a round, and only the first is taken.
void InGameManager_RudevaBridge::SetRandomSeed(int seed) {
    if (m_Net->RecvSeed()) return;
    // Keypad, screen and traffic start from one seed, so clients with the same seed draw the same
    // numbers.
    QuizRandom = SubtractiveRandom(seed);
    ingameUI->SetRandomSeed(seed);
    transportManager->SetSeedValue(seed);
}

// What was said while the client slept arrives all at once, and is over.
bool InGameManager_RudevaBridge::IsFresh() {
    constexpr double AT_ONCE = 0.2;
    // Moves both time stamps, so call it once per start. After a resume at 50.0, a start at 50.1
    // is stale, while one at 60 is fresh.
    double now = m_lastNews = Time::RealSinceStart();
    return now - std::exchange(nextNetworkCheckTime, now) > AT_ONCE;
}

void InGameManager_RudevaBridge::RecvQuizStart(int quizIndex, const TrafficOrder& order, int gold) {
    m_Net->AwaitSeed();  // also after a round that was missed: the next one has a seed of its own
    QuizCount = quizIndex;
    // IsFresh stands first because || would skip it, and its time stamps, while the game is still
    // loading.
    isSynchronization = !IsFresh() || !isDone;
    if (!isDone) return;
    // Done before the check below, so that vehicles of a missed round don't drive on behind the
    // sign.
    transportManager->Reset();
    if (isSynchronization) return ingameUI->ShowWaiting();
    QuestionInfo question = transportManager->SettingRoundTransport(order);
    ingameUI->RoundStart(quizIndex, order.questionType, question, order.answerCount, gold);
}

void InGameManager_RudevaBridge::RecvQuizResult(const std::string& answer, int nextIndex,
                                                const std::vector<RudevaBridgeUserData>& userDatas) {
    constexpr int NO_ROUND = 101;
    m_lastNews = Time::RealSinceStart();
    isNextQuiz = nextIndex != NO_ROUND;
    // At least 6 when another round follows: after question 4 it is 6, after question 8 it is 8.
    if (isNextQuiz) MyQuizResultData.roundLevel = std::max(QuizCount, USUAL_ROUNDS);
    // A client out of step shows no result. If rounds go on it stays under the sign; if not,
    // NextQuiz ends the play.
    if (!isSynchronization && isDone)
        m_resultDisplay = ShowResult(answer, userDatas);
    else if (!isNextQuiz)
        NextQuiz();  // there is nothing to wait for
}

// Answer and list are copied, since the routine uses them after the handler has returned.
Routine InGameManager_RudevaBridge::ShowResult(std::string answer, std::vector<RudevaBridgeUserData> userDatas) {
    constexpr double SUSPENSE = 1.5;
    transportManager->Reset();  // on a slow device some still drive, and would ask for the answer
    ingameUI->RoundResultInit();
    co_await Seconds(SUSPENSE);
    ingameUI->RoundResult(answer);
    charManager->SettingResult(answer, userDatas);
}

void InGameManager_RudevaBridge::NoteOwnResult(bool isSuccess) {
    ingameUI->PlaySound(isSuccess ? "QZ_Result_Correct" : "QZ_Result_Wrong", false, false, true);
    MyQuizResultData.SetQuizState(QuizCount, isSuccess);
}

void InGameManager_RudevaBridge::Decision(const std::string& strAnswer) {
    // The round's number goes along, so the answer is tied to its question.
    Channel().Decision(QuizCount, strAnswer);
}

void InGameManager_RudevaBridge::RecvQuizOrder(int, uint32_t uid) {
    // Out of step, the choice belongs to a round that isn't on the screen.
    if (isSynchronization || !isDone) return;
    const CharManager_RudevaBridge::CharData* player = charManager->GetCharacterData(uid);
    if (!player) return Log::Warning("ChangeDefaultAnimation Error Not UID : {}", uid);
    ingameUI->PlaySound("QZ_Choose", false, false, true);
    player->Ani()->PlayEmotion("Select");
    player->Ani()->SetStandAnimation(EStandType::Default);
    if (player->viewSlot) player->viewSlot->ShowBulb();
}

// ---- A pause

void InGameManager_RudevaBridge::OnPause(bool isPaused) {
    // Counts as news both when going and when coming back, so time asleep isn't taken for the
    // server's silence.
    m_lastNews = Time::RealSinceStart();
    // A single player has nobody to fall behind, so the round goes on where it stopped. Before
    // Begin has found the cast, nobody counts as alone.
    bool isAlone = !PlayerInfo::Inst()->IsObserver() && charManager && charManager->UserCount() == 1;
    if (m_EndGame || isAlone) return;
    if (isPaused) {
        isSynchronization = true;
        return;
    }
    // Messages that piled up arrive within moments of this, and IsFresh measures from here to tell
    // that they are old.
    nextNetworkCheckTime = Time::RealSinceStart();
    // While loading there may be no traffic or screen to reset. Begin sees isSynchronization later
    // and shows the sign itself.
    if (!isDone) return;
    // Both routines would go on after the pause: one would ask for a start, the other would lay a
    // result over the waiting sign.
    m_seedExchange.Stop();
    m_resultDisplay.Stop();
    transportManager->Reset();
    ingameUI->ShowWaiting();
    // After the last round the stopped display would have led to NextQuiz. Without this call
    // nothing here would end the play.
    if (!isNextQuiz) NextQuiz();
}

// ---- The end

void InGameManager_RudevaBridge::FillResult(GameResult& screen) {
    screen.Setting(ResultKeeper::Find()->m_Result, MyQuizResultData, false);
}
