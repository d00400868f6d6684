/*
 * Runs one quiz game on the client through coroutines and server messages. StartProcess loads the
 * cast, waits for the shared seed and the question list, fetches the images and agrees with the
 * others before the opening plays. From then on QuizStart asks for a question, RecvQuizStart hands
 * it to the screen, RecvQuizResult takes the verdict and ResultProcess reveals it. m_open ties a
 * question to its result, isSynchronization marks a client that sits out until it can join again,
 * and processTimer and nextNetworkCheckTime tell how far it is behind.
 */
#include "games/quiz/king/ingame_manager_quiz.h"

#include "app/scene_manager.h"
#include "avatar/animation/animation_types.h"
#include "avatar/model/player_info.h"
#include "avatar/render/layers.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_manager.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/long_wait.h"
#include "core/waiting/waits.h"
#include "diag/debug.h"
#include "events/event_hub.h"
#include "games/quiz/answer/quiz_right_answer_panel.h"
#include "games/quiz/king/screen/ingame_quiz_ui.h"
#include "games/quiz/king/screen/quiz_chance_panel.h"
#include "games/quiz/king/screen/quiz_question_panel.h"
#include "games/quiz/king/stage/camera_ctrl_quiz.h"
#include "games/quiz/king/stage/char_manager_quiz.h"
#include "games/quiz/king/stage/quiz_table_ui.h"
#include "games/quiz/question/quiz_images.h"
#include "platform/scene/motion.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/template/templates.h"
#include "play/net/net_scenario_ingame.h"
#include "play/result/game_result.h"
#include "play/result/result_keeper.h"
#include "room/info/game_info_bar.h"
#include "room/menu/chatting_window_fold.h"

REFLECT(InGameManager_Quiz, GameLoop)

namespace {

// Counted on processTimer, which starts again from 0 when a result comes.
constexpr float REVEAL_DELAY = 1.5f;
constexpr double STALE = 0.2;  // messages that follow one another this soon have piled up

bool IsWatching() {
    return PlayerInfo::Inst()->IsObserver();
}

}  // namespace

Ref<InGameManager_Quiz> InGameManager_Quiz::instance() {
    return Scene::FindFirst<InGameManager_Quiz>();
}

bool InGameManager_Quiz::IsTeamGame() const {
    return m_Mode == GAMEMODE::QUIZ_TEAM;
}

void InGameManager_Quiz::OnCreate() {
    GameLoop::OnCreate();
    MyQuizResultData = QuizResultData::OfQuiz(GAMEMODE::QUIZ_KING, QuizLangth);
    if (!IsTeamGame()) MyQuizResultData.goodsType = DiceGoodsType::Gold;
    images = Object().Add<QuizImages>();
    charManager = GameCast::Find().As<CharManager_Quiz>();
    ingameUI = UIManager::Inst()->UIObj(UITYPE::INGAMEQUIZ_UI)->GetInChildren<IngameQuizUI>(true);
    ingameUI->SetGame(this);
    EventHub::OnNextMaster_Ingame.Add(this, &InGameManager_Quiz::NextMaster);
}

NetScenario_IngameQuiz& InGameManager_Quiz::Channel() const {
    return m_Net->Channel<NetScenario_IngameQuiz>();
}

void InGameManager_Quiz::SetNetScenario(Ref<NetScenario_Ingame> net) {
    GameLoop::SetNetScenario(net);
    // Without a net there is no channel to listen on. With one, the handlers are in place before
    // StartProcess sends its first request.
    if (!net) return;
    NetScenario_IngameQuiz& channel = Channel();
    channel.delegateQuizStart = {this, &InGameManager_Quiz::RecvQuizStart};
    channel.delegateQuizResult = {this, &InGameManager_Quiz::RecvQuizResult};
    channel.delegateUseChance = {this, &InGameManager_Quiz::RecvChance};
    channel.delegateQuizOrderUser = {this, &InGameManager_Quiz::RecvQuizOrder};
    channel.delegateSpin = {this, &InGameManager_Quiz::RecvSpin};
    StartProcess();
}

// ---- The start

Routine InGameManager_Quiz::StartProcess() {
    if (Ref<SceneObject> chat = UIManager::Inst()->UIObj(UITYPE::CHATWINDOW_WAITINGROOM)) {
        chat->GetInChildren<GameInfoBar>(true)->Object().SetActive(false);
        chat->GetInChildren<ChattingWindowFold>(true)->OnClick();  // it would hide the desks
        ingameUI->goChatwindow = chat;
    }
    charManager->Init(ingameUI->uiAtlas);
    QuizRewardData = TableManager::FindQuizRewardData(charManager->startUserCount());
    cameraCtrl = Templates::Create("Camera/Quiz_CameraCtrl")->Get<CameraCtrl_Quiz>();
    SceneManager::Inst()->GameObject_AddScene(cameraCtrl->Object());
    co_await Until([this] { return !charManager->Loading; });

    // The seed may have come while the characters were loading. It is fetched here, and one that
    // comes later arrives through SeedComes.
    if (std::optional<int> seed = charManager->Seed()) SetQuizRandomSeed(*seed);
    charManager->SeedComes = {this, &InGameManager_Quiz::SetQuizRandomSeed};
    // The room's master may have left while the scene was built.
    if (GameCast::User self = charManager->UserOf(PlayerInfo::Inst()->m_UID)) m_Net->Master(self->m_isMaster);
    m_Net->SendSeed();
    // The master may load slowly. The scene offers a way out.
    co_await Until([this] { return m_EndGame || QuizRandom; });
    if (m_EndGame) co_return;
    Channel().Info({this, &InGameManager_Quiz::SetQuizList});
    // The wait ends with the list, with the end of the game or after LONGEST_ANSWER; only the last
    // one returns false and gives the game up.
    if (!co_await Within(LONGEST_ANSWER, [this] { return m_EndGame || hasQuizList; })) {
        GiveUp(TextEnum::Network_Slowness);
        co_await Abandon();
    }
    if (m_EndGame) co_return;
    // The images are fetched one after another before this client agrees to start. The loop
    // suspends at each one, so it runs over a copy that SetQuizList can't replace under it.
    for (uint32_t id : IDs(quizIDs)) co_await images->DownLoadImageProcess(id);
    co_await AgreeOnStart();
    charManager->ImplementRemoveUser();
    ingameUI->CheckUserCount();
    m_NowLoading = false;
    co_await Until([] { return !SceneManager::Inst()->Loading(); });
    if (!m_EndGame) StartOpening();
}

void InGameManager_Quiz::NextMaster(uint32_t uid) {
    if (uid != PlayerInfo::Inst()->m_UID || !m_Net) return;
    m_Net->Master(true);
    // While the characters still load, StartProcess has its own SendSeed ahead. After that nobody
    // else would send one for the new master, and everyone without a seed would go on waiting.
    if (!QuizRandom && !charManager->Loading) m_Net->SendSeed();
}

void InGameManager_Quiz::SetQuizList(IDs quizzes, IDs chances) {
    quizIDs = std::move(quizzes);
    hasQuizList = true;
    ingameUI->quizChancePanel->SettingChance(chances);
}

// ---- The opening

// Whoever comes when the first question has been asked waits for the second one.
void InGameManager_Quiz::StartOpening() {
    nextNetworkCheckTime = Time::SinceStart();
    isLoading = false;
    // isOpening is already false if RecvQuizStart came during loading. A lone player starts with
    // that question, since the server waits; with others around, this client sits it out.
    if (!isOpening) return IsWaitedFor() ? BeginAfterOpening(0) : WaitForNext();
    processTimer = 0;
    m_fade = OpeningControll(false);
    ingameUI->PlaySound("QZ_Intro", false, false, true);
    ingameUI->PlaySound("QZ_Clap");
    charManager->PlayerEmotion("QZ_Clap", 0);
    cameraCtrl->Opening({this, &InGameManager_Quiz::EndOpening});
}

void InGameManager_Quiz::EndOpening() {
    m_fade.Stop();
    m_fade = OpeningControll(true);
    BeginAfterOpening(0);
}

// The first question may have come meanwhile.
void InGameManager_Quiz::BeginAfterOpening(float time) {
    isOpening = false;
    bool hasBegun = ingameUI->currentState() != IngameQuizUI::QuizState::None;
    // A client that is waiting to join again is started by RecvQuizStart instead, and a screen
    // that has left None mustn't be started twice.
    if (isSynchronization || hasBegun) return;
    cameraCtrl->SetEmotionActive(true);
    // A question that came during the opening was only stored, because the state was None; it
    // starts now. Otherwise the mini map fills the time until one comes.
    ingameUI->HasQuestion() ? ingameUI->StartQuiz() : ingameUI->StartMiniMap(time);
}

// Moves the music towards QUIET or back to the player's own volume, at 0.9 a second: from 1 down
// to 0.1 takes about one second. The last 0.01 is set in one go.
Routine InGameManager_Quiz::OpeningControll(bool up) {
    constexpr float QUIET = 0.1f, SPEED = 0.9f;
    Ref<SoundManager> sound = SoundManager::Inst();
    float target = up ? sound->OptionBGMVolume() : QUIET;
    while (std::abs(sound->BGMVolume() - target) > 0.01f) {
        float step = SPEED * Time::Delta(), before = sound->BGMVolume();
        sound->BGMVolume(MoveTowards(before, target, step));
        co_await NextFrame();
        // A frame without elapsed time changes nothing either, so only a step above 0 that had no
        // effect ends the fade.
        if (sound->BGMVolume() == before && step > 0) co_return;  // the player has switched it off
    }
    sound->BGMVolume(target);
}

void InGameManager_Quiz::OnFrame() {
    processTimer += Time::Delta();
}

// ---- A question

void InGameManager_Quiz::QuizStart(bool isChance) {
    // One request at a time: the flag stays set until RecvQuizResult clears it.
    if (isQuizStart) return;
    // QuizCount moves only when a question to all arrives. After the third one the fourth is asked
    // for; after the twelfth the game ends, whatever isChance says.
    if (QuizCount >= QuizLangth) return EndPlay(EndRequest::Now);
    if (!IsWatching()) Channel().Start(isChance, QuizCount + 1);
    isQuizStart = true;
}

void InGameManager_Quiz::QuizResult(const std::string& rightAnswer) {
    if (!IsWatching()) Channel().Decision(rightAnswer);
}

void InGameManager_Quiz::RouletteSpin() {
    if (!IsWatching()) Channel().Spin();
}

void InGameManager_Quiz::RecvChance(uint32_t uid) {
    if (isSynchronization) return;
    ingameUI->ChanceState(uid);
    charManager->SettingChance(uid);
}

// Once all others have left, the server does nothing without this player: there is no next question to wait for.
bool InGameManager_Quiz::IsWaitedFor() const {
    return charManager->UserCount() < 2 && !IsWatching();
}

// What has piled up while the device was away comes at once. Of that only what all clients draw and count is taken.
bool InGameManager_Quiz::IsStale() const {
    // With the last question or result at 10.0, a message at 10.15 is stale and one at 10.3 is
    // not. Both handlers set the time anew, so a long pile stays stale from end to end. For a lone
    // player nothing is stale.
    return !IsWaitedFor() && Time::SinceStart() - nextNetworkCheckTime <= STALE;
}

void InGameManager_Quiz::WaitForNext() {
    // A reveal still under way would otherwise play over the waiting screen.
    m_result.Stop();
    isSynchronization = true;
    cameraCtrl->SetDefault();
    charManager->SettingDefaultCharacterAll();
    charManager->SetStandAnimation(0, EStandType::Default, false);
    ingameUI->ShowSynchronization();
}

void InGameManager_Quiz::RecvQuizStart(QuizStartData start) {
    // Without the shared generator the question can't be laid out as the others see it. The
    // comparison with m_open drops a start that is told twice.
    if (!QuizRandom || m_EndGame || m_open == start) return;
    // quizIndex counts from 1 and is used as an index into quizIDs below. With ten quizzes listed,
    // 0 and 11 are both refused.
    bool isKnown = start.quizIndex >= 1 && start.quizIndex <= int(std::min<size_t>(quizIDs.size(), QuizLangth));
    if (!start.isChance && !isKnown) return DEBUG::Log("a question out of the list");
    m_open = start;
    isOpening = false;
    currentChanceID = 0;
    if (start.isChance) {
        currentChanceID = start.chanceID;
        ingameUI->SettingQuizInfo(start.chanceQuizeID, start.chanceID, start.chanceUID);
    } else {
        QuizCount = start.quizIndex;
        ingameUI->SettingQuizInfo(quizIDs[size_t(start.quizIndex - 1)]);
    }
    // The question is already stored and m_open set, so StartOpening can begin with it and its
    // result still finds its match.
    if (isLoading) return;
    charManager->SetStandAnimation(0, EStandType::Default, false);
    if (IsStale()) {
        WaitForNext();
    } else {
        using enum IngameQuizUI::QuizState;
        IngameQuizUI::QuizState state = ingameUI->currentState();
        bool goesOnByItself = state == MiniMap || state == None || state == RankingView;
        // Nothing runs on the screen of who has waited.
        if (state == Chance || isSynchronization) {
            cameraCtrl->SetDefault();
            charManager->SettingDefaultCharacterAll();
        }
        // In the states that go on by themselves the stored question is picked up later. A client
        // that was waiting has nothing running, so it starts at once; the flag is cleared in
        // either case.
        if (std::exchange(isSynchronization, false) || !goesOnByItself) ingameUI->StartQuiz();
    }
    nextNetworkCheckTime = Time::SinceStart();
}

void InGameManager_Quiz::RecvQuizOrder(uint32_t uid, int order) {
    // Somebody's turn in answering means nothing on a screen that doesn't show the question.
    if (isSynchronization || isLoading) return;
    charManager->SettingSetOrder(uid, order);
    if (uid == PlayerInfo::Inst()->m_UID && !IsWatching()) MyQuizResultData.EndTime();
    ingameUI->PlaySound("QZ_Choose", false, false, true);
    ChangeDefaultAnimation(uid);
    ingameUI->SetPrizeMoney(order);
}

void InGameManager_Quiz::RecvSpin() {
    if (!isLoading && !IsStale()) ingameUI->StartChanceSpin();
}

// ---- Its result

void InGameManager_Quiz::RecvQuizResult(QuizAnswerData result) {
    // Cleared even for a result that is dropped below, or the next question could never be asked
    // for.
    isQuizStart = false;
    // Taking the open question out makes a second result for it do nothing.
    if (!std::exchange(m_open, std::nullopt)) return;
    if (isLoading || m_EndGame) return ingameUI->DropQuestion();
    if (IsStale()) {
        ingameUI->DropQuestion();
        WaitForNext();
    } else {
        // A chance question is judged by the one who took it, on every client: with chanceUID 7
        // all see whether player 7 was right. In a question to all, each sees the own success.
        uint32_t who = result.chanceUID != 0 ? result.chanceUID : PlayerInfo::Inst()->m_UID;
        auto line = std::ranges::find(result.userDatas, who, &QuizUserData::UID);
        // Rank 0 means wrong or unanswered. A player without a line, or a question that is no
        // longer there, counts as no success.
        bool isSuccess = ingameUI->currentQuizData && line != result.userDatas.end() && line->rank > 0;
        ingameUI->quizQuestionPanel->StopCount();
        ingameUI->SetQuizResult(result.answer, isSuccess, result.chanceUID != 0);
        processTimer = 0;
        m_result.Stop();
        // The move comes last, since the lines above still read result and line points into it.
        // ResultProcess takes it by value because it outlives this call.
        m_result = ResultProcess(std::move(result), isSuccess);
        isSynchronization = false;
    }
    nextNetworkCheckTime = Time::SinceStart();
}

Routine InGameManager_Quiz::ResultProcess(QuizAnswerData result, bool isSuccess) {
    // Read before the wait, during which another question may replace currentQuizData.
    EQuizType type = ingameUI->currentQuizData ? ingameUI->currentQuizData->Type : EQuizType::NONE;
    if (result.chanceUID != 0 && type != EQuizType::NONE) {
        ingameUI->PlaySound("QZ_Choose", false, false, true);
        ChangeDefaultAnimation(result.chanceUID);
    }
    co_await Until([this] { return processTimer >= REVEAL_DELAY; });
    // The screen is told how late the reveal is. If the device was away and processTimer stands at
    // 4.5, it gets 3.
    ingameUI->QuizResult(result.answer, result.chanceUID != 0, processTimer - REVEAL_DELAY);
    charManager->SettingResult(result, type, currentChanceID, isSuccess && type != EQuizType::NONE,
                               *ingameUI->quizRightAnswerPanel);
}

void InGameManager_Quiz::ChangeDefaultAnimation(uint32_t uid) {
    std::shared_ptr<CharData> player = charManager->GetCharacterData(uid);
    if (!player) return DEBUG::Log(fmt::format("ChangeDefaultAnimation Error Not UID : {}", uid));
    player->tableUI->StartBulb(uid);
    charManager->PlayerEmotion("Select", uid);
    charManager->SetStandAnimation(uid, EStandType::Default, false);
    if (uid == PlayerInfo::Inst()->m_UID) cameraCtrl->SetEmotionActive(true);
    charManager->SetEmotionEnable(true, uid);
}

// ---- The player whose chance it is

void InGameManager_Quiz::TargetFocusView(uint32_t chanceUID) {
    if (chanceUID == 0) return;
    // Without a place to look at, the camera stays where it is.
    if (Ref<SceneObject> place = charManager->SetChanceFocusUser(chanceUID, true)) cameraCtrl->SetChance(*place);
    cameraCtrl->SetEmotionActive(false);
}

void InGameManager_Quiz::EndFocusView(uint32_t chanceUID) {
    if (chanceUID == 0) return;
    charManager->SetChanceFocusUser(chanceUID, false);
    cameraCtrl->SetDefault();
    cameraCtrl->SetEmotionActive(true);
}

// ---- Away

// Alone nobody has gone on meanwhile: the server waits.
void InGameManager_Quiz::OnPause(bool isPaused) {
    if (isLoading || isSynchronization || m_EndGame || charManager->UserCount() < 2) return;
    if (isPaused) {
        appDisableTime = Time::RealSinceStart();
        return;
    }
    // What has piled up arrives right after the return and so falls within STALE.
    nextNetworkCheckTime = Time::SinceStart();
    float away = float(Time::RealSinceStart() - appDisableTime);
    // No frames ran meanwhile, so the time away is added by hand: 0.5 seconds after a result plus
    // 3 away makes 3.5, and the reveal is due at once.
    processTimer += away;
    if (!isOpening) return ingameUI->ApplicationPause(away);
    // The first absence breaks off the music fade, the sounds and the camera ride. Later ones
    // during the same opening only add time and restart the catching up.
    if (!std::exchange(isAppDisableOpening, true)) {
        m_fade.Stop();
        for (bool isSub : {false, true}) ingameUI->StopSound(isSub);
        SoundManager::Inst()->BGMVolume(SoundManager::Inst()->OptionBGMVolume());
        cameraCtrl->SetDefault();
    }
    ingameUI->ShowSynchronization();
    m_opening.Stop();
    m_opening = CatchUpOpening();
}

Routine InGameManager_Quiz::CatchUpOpening() {
    co_await Until([this] { return processTimer >= cameraCtrl->OpeningTime; });
    // What has passed beyond the opening goes on to the mini map. If the opening took 8 seconds
    // and the timer says 11, that is 3.
    BeginAfterOpening(processTimer - cameraCtrl->OpeningTime);
}

// ---- The end

Routine InGameManager_Quiz::Ceremony() {
    constexpr double SECONDS_OF_EFFECT = 2.5;
    if (isLoading) co_return;
    // A late opening or reveal would move the camera and the characters during the ceremony.
    m_opening.Stop();
    m_result.Stop();
    ingameUI->StopProcess();
    cameraCtrl->SetEmotionActive(false);
    co_await Seconds(1);
    // Counted after the pause, so whoever leaves in that second is no longer included. A lone
    // player gets no ceremony.
    if (charManager->UserCount() < 2) co_return;
    charManager->SettingDefaultCharacterAll();
    ingameUI->EndingUI();
    charManager->FirstUserCenterFocusUser(false);
    cameraCtrl->SetEnding();
    Ref<SceneObject> effect = UIManager::Inst()->UIObj(UITYPE::BOMB_ENDING_EFFECT);
    effect->SetLayerDeep(Layers::Index("TargetCamera"));
    for (int time = 0; time < 3; ++time) {
        // Switching it off and on plays the effect from its beginning. Three rounds of 2.5 seconds
        // and the pauses around them make 9 seconds.
        effect->SetActive(false);
        effect->SetActive(true);
        co_await Seconds(SECONDS_OF_EFFECT);
    }
    co_await Seconds(0.5);
}

void InGameManager_Quiz::FillResult(GameResult& screen) {
    screen.Setting(ResultKeeper::Find()->m_Result, MyQuizResultData, IsTeamGame());
}
