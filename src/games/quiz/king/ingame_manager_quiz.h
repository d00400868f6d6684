#pragma once
#include "games/quiz/king/net_scenario_ingame_quiz.h"
#include "games/quiz/quiz_result_data.h"
#include "platform/device/chance.h"
#include "play/loop/game_loop.h"

class CameraCtrl_Quiz;
class CharManager_Quiz;
class IngameQuizUI;
class QuizImages;

// One game of Quiz King or Team Quiz: twelve questions to all, which the server asks and judges. It hands on what the
// server says, and keeps a client that was away in step with the others: what has piled up meanwhile is only counted,
// and the next question is played again.
class InGameManager_Quiz : public GameLoop {
    COMPONENT(InGameManager_Quiz)
public:
    static constexpr int QuizLangth = 12;
    static Ref<InGameManager_Quiz> instance();

    void OnCreate() override;
    void OnFrame() override;
    void OnPause(bool isPaused) override;
    void SetNetScenario(Ref<NetScenario_Ingame> net) override;

    bool IsTeamGame() const;
    std::optional<SubtractiveRandom> QuizRandom;  // that all players share, once its seed has come
    Ref<CharManager_Quiz> charManager;
    Ref<CameraCtrl_Quiz> cameraCtrl;
    Ref<IngameQuizUI> ingameUI;
    Ref<QuizImages> images;
    int QuizCount = 0;                                              // the question to all that was asked last, from 1
    std::vector<std::shared_ptr<QUIZ_REWARD_DATA>> QuizRewardData;  // by difficulty
    QuizResultData MyQuizResultData;

    // ---- What the screen asks for
    void QuizStart(bool isChance);
    void QuizResult(const std::string& rightAnswer);
    void RouletteSpin();
    void TargetFocusView(uint32_t chanceUID);
    void EndFocusView(uint32_t chanceUID);

protected:
    Routine Ceremony() override;
    void FillResult(GameResult& screen) override;

private:
    using IDs = std::vector<uint32_t>;
    NetScenario_IngameQuiz& Channel() const;

    // ---- The start
    Routine StartProcess();
    void NextMaster(uint32_t uid);
    void SetQuizRandomSeed(int seed) { QuizRandom = SubtractiveRandom(seed); }
    void SetQuizList(IDs quizzes, IDs chances);
    void StartOpening();
    void EndOpening();
    void BeginAfterOpening(float time);
    Routine OpeningControll(bool up);
    Routine CatchUpOpening();

    // ---- The server
    void RecvQuizStart(QuizStartData start);
    void RecvQuizResult(QuizAnswerData result);
    void RecvChance(uint32_t uid);
    void RecvQuizOrder(uint32_t uid, int order);
    void RecvSpin();
    bool IsWaitedFor() const;
    bool IsStale() const;
    void WaitForNext();
    Routine ResultProcess(QuizAnswerData result, bool isSuccess);
    void ChangeDefaultAnimation(uint32_t uid);

    IDs quizIDs;
    bool hasQuizList = false;
    std::optional<QuizStartData> m_open;  // the question that waits for its result. What is told twice counts once
    bool isQuizStart = false;             // the next question is asked for
    bool isLoading = true, isOpening = true;
    bool isAppDisableOpening = false;
    bool isSynchronization = false;
    uint32_t currentChanceID = 0;
    float processTimer = 0;  // of the opening, or since the last result
    double appDisableTime = 0;
    double nextNetworkCheckTime = 0;
    Routine m_opening, m_fade, m_result;
};
