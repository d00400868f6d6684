#pragma once
#include "games/bridge/net_scenario_rudeva_bridge.h"
#include "games/quiz/quiz_result_data.h"
#include "platform/device/chance.h"
#include "play/loop/game_loop.h"

class CharManager_RudevaBridge;
class RudevaBridgeUI;
class RudevaBridge_TransportManager;

// Conducts the game on the bridge. Before each round all players agree on a seed, from which each client makes the same
// traffic; then they count. A client that was put away is out of step until the next round begins.
class InGameManager_RudevaBridge : public GameLoop {
    COMPONENT(InGameManager_RudevaBridge)
public:
    static Ref<InGameManager_RudevaBridge> instance();
    void OnCreate() override;
    void OnDestroy() override;
    void OnPause(bool isPaused) override;
    void SetNetScenario(Ref<NetScenario_Ingame> net) override;

    void Decision(const std::string& strAnswer);
    void NextQuiz();  // the screen has shown all of the last one
    void NoteOwnResult(bool isSuccess);

    SubtractiveRandom QuizRandom;  // that all clients share
    int QuizCount = 0;             // the present round, from 1
    QuizResultData MyQuizResultData;
    Ref<CharManager_RudevaBridge> charManager;
    Ref<RudevaBridgeUI> ingameUI;
    Ref<RudevaBridge_TransportManager> transportManager;
    bool IsLastRoundOver() const { return !isNextQuiz; }

protected:
    void FillResult(GameResult& screen) override;

private:
    const NetScenario_RudevaBridge& Channel() const;

    // ---- The start
    Routine Begin();
    Routine LoadStage();
    Routine ExpectNews();

    // ---- Rounds
    Routine ShareSeed();
    void SetRandomSeed(int seed);
    Routine ShowResult(std::string answer, std::vector<RudevaBridgeUserData> userDatas);
    bool IsFresh();

    // ---- What the server says
    void RecvHallofFame(int level, const std::vector<std::string>& nicnames);
    void RecvQuizStart(int quizIndex, const TrafficOrder& order, int gold);
    void RecvQuizResult(const std::string& answer, int nextIndex, const std::vector<RudevaBridgeUserData>& userDatas);
    void RecvQuizOrder(int quizIndex, uint32_t uid);

    Ref<SceneObject> goStage;
    bool isNetHallofFame = false;
    bool isDone = false;             // the start lies behind
    bool isNextQuiz = true;          // another round follows
    bool isSynchronization = false;  // out of step
    double nextNetworkCheckTime = 0;
    double m_lastNews = 0;  // real time at which the server has said anything
    Routine m_seedExchange, m_resultDisplay;
};
