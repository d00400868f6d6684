#pragma once
#include "games/quiz/quiz_result_data.h"
#include "play/loop/game_loop.h"

class InGameUI_Zoo;
class PartyCast;
class ZooChannel;
struct RecvData_Zoo;

// Runs a game of pairs: balloons hide animals, each of them twice. The server judges every pair and says whose turn is
// next; this class shows it, keeps the clock of the turn, and picks for a player who lets it run out.
class InGameManager_Zoo : public GameLoop {
    COMPONENT(InGameManager_Zoo)
public:
    static Ref<InGameManager_Zoo> Inst();
    void OnCreate() override;
    void OnFrame() override;
    void OnPause(bool isPaused) override;
    void SetNetScenario(Ref<NetScenario_Ingame> net) override;

    ZooChannel& Channel() const;
    bool MayPick() const;  // the player's turn, of a game that goes on
    void OnPairPicked();

protected:
    void OnPlayEnds() override;
    Routine Ceremony() override;
    void FillResult(GameResult& screen) override;

private:
    enum class State { Loading, Intro, Turns, Leaving };

    Routine Play();
    void SeatPlayers();
    void OnPlayerLeaves(int slotNum);
    Routine OpenGame();

    // ---- Turns
    void BeginTurn(bool isNewPlayer);
    Routine SayShowIsOver();
    void ShowTurn() const;
    void RunClock(float delta);
    void DrawCandidates();
    Routine PickForPlayer();
    void WatchForLateJudgement(float delta);

    // ---- The server's answers
    void Handle(const RecvData_Zoo& answer);
    void ShowMatch(const RecvData_Zoo& pair);
    void OnPairArrives(const RecvData_Zoo& pair);
    void ShowScores() const;

    // ---- The end
    void CheckEnd();
    Routine LeaveGame(float delay);

    Ref<InGameUI_Zoo> m_pUI;
    Ref<PartyCast> m_charMgr;
    State m_state = State::Loading;
    uint32_t m_nowPlayUserID = 0;
    int m_displayScore = 0, m_displayCombo = 0;  // of the running turn
    bool m_isCorrect = false;                    // the last pair
    bool m_isGameFinish = false;                 // every card lies open
    bool m_isPauseFlag = false;                  // the board may differ from the server's
    float m_selectTime = 0;                      // 0: no clock runs
    float m_cardResultLatency = 0;
    std::vector<int> m_list_rand;  // the cards that the clock would pick
    Routine m_showIsOver, m_pickForPlayer, m_myTurnBanner;
    QuizResultData m_myQuizResultData = QuizResultData::OfRounds(GAMEMODE::QUIZ_ZOO_GOLD, 0);
};
