#pragma once
#include "games/board/yut/yut_channel.h"
#include "games/quiz/quiz_result_data.h"
#include "platform/device/chance.h"
#include "play/loop/game_loop.h"

class CharManager_Yut;
class InGameUI_Yut;
class YUT_MapController;

// Runs a yut game. The server throws and moves; here its answers are played one after the other, and whoever is on turn
// is asked in between.
class InGameManager_Yut : public GameLoop {
    COMPONENT(InGameManager_Yut)
public:
    static Ref<InGameManager_Yut> Inst();
    void OnCreate() override;
    void OnDestroy() override;
    void OnPause(bool isPaused) override;
    void SetNetScenario(Ref<NetScenario_Ingame> net) override;

    YutChannel& Channel() const;
    Ref<InGameUI_Yut> UI() const { return m_pUI; }
    Ref<YUT_MapController> Map() const { return m_pMapCtrl; }
    Ref<CharManager_Yut> Cast() const { return m_pCharMgr; }
    uint32_t NowPlayUser() const { return m_nowPlayUser; }

    SubtractiveRandom QuizRandom;

protected:
    Routine Ceremony() override;
    void FillResult(GameResult& screen) override;

private:
    Routine Play();
    Routine LoadBoard();
    void SetTurn(uint32_t uid);
    Routine PlayTurns();
    bool IsMyTurn() const;

    Routine AskForThrow(bool isMore);
    Routine AskForMove();
    Routine PlayAnswer(YutAnswer answer);
    void TakeState(const YutAnswer& answer);
    void CatchUp();
    bool IsOver() const;  // a team has finished, or is alone
    Routine ShowWinners();

    Ref<InGameUI_Yut> m_pUI;
    Ref<YUT_MapController> m_pMapCtrl;
    Ref<CharManager_Yut> m_pCharMgr;
    uint32_t m_nowPlayUser = 0;
    std::vector<eYUT_TYPE> m_pListYutMoved;  // of the team on turn
    bool m_isCasting = true;                 // or a unit is to be moved
    bool m_isMore = false;                   // the same player throws again
    bool m_wasAway = false;
    int m_iMoney = 0;
    TEAM m_eVictoryTeam = TEAM::NONE;
    Routine m_decision;
    QuizResultData m_myQuizResultData;
};
