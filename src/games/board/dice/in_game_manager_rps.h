/*
 * Holds what a dice game knows between two messages: its state, whose turn it is, the last roll
 * and the routine that shows it. The character manager reaches the map, panels and camera through
 * Inst() and the accessors, and calls NextState when a move has been shown. Messages come in
 * through the Recv methods, which Play and LoadBoard attach to the channel.
 */
#pragma once
#include "games/board/dice/dice_channel.h"
#include "games/quiz/quiz_result_data.h"
#include "platform/device/chance.h"
#include "play/loop/game_loop.h"

class CameraCtrl_RPS;
class CharManager_RPS;
class InGameUI_RPS;
class RPS_MapController;

// Runs a dice game: who begins, the turns, and the end. The server rolls; every client shows the same.
class InGameManager_RPS : public GameLoop {
    COMPONENT(InGameManager_RPS)
public:
    // Searches the scene on each call and keeps nothing.
    static Ref<InGameManager_RPS> Inst();
    void OnCreate() override;
    void OnDestroy() override;
    void OnPause(bool isPaused) override;
    void SetNetScenario(Ref<NetScenario_Ingame> net) override;

    DiceChannel& Channel() const;
    Ref<InGameUI_RPS> UI() const { return m_ui; }
    // Null until LoadBoard has the board.
    Ref<RPS_MapController> Map() const { return m_mapController; }
    Ref<CameraCtrl_RPS> Camera() const { return m_camera; }
    DiceGoodsType GoodsType() const { return m_myQuizResultData.goodsType; }
    const std::vector<int>& MoneyTiers() const { return m_moneyTiers; }
    // The map message gives the first value, and each accepted roll replaces it.
    int PrizeMoney() const { return m_roll.prizeMoney; }
    uint32_t NowPlayUser() const { return m_nowPlayUser; }
    bool IsMyTurn() const;

    void SendDiceRoll(DiceChannel::RollType type);
    // Also called when there is nothing to show, as when the mover has left.
    void NextState();  // the last roll has been shown
    void GameEnd(bool isUserAllBankruptcy);

    // This holds only while each client draws equally often and in the same order. One extra draw
    // shifts all later ones until a new seed is set.
    SubtractiveRandom QuizRandom;  // draws alike for everybody

protected:
    Routine Ceremony() override;
    void FillResult(GameResult& screen) override;

private:
    // None lasts through loading. Order runs until the order has been shown or a roll arrives.
    enum class State { None, Order, Play, End };

    Routine Play();
    Routine LoadBoard();
    Routine ShareSeed();
    void SetRandomSeed(int seed);
    void RecvMapInfo(int prizeMoney, const std::vector<DICEOFFATE_MAP_DATA>& tiles);
    void RecvSelctSlot(bool isRefused, uint32_t uid, int slot);
    void RecvOrderResult(const std::vector<RPSOrderInfo>& order);
    void RecvDiceRoll(const RPSRoll& roll);
    Routine ShowOrder(std::vector<RPSOrderInfo> order);
    void ShowPlayers();
    Routine ShowRoll(RPSRoll roll, int startTile);
    void CheckTileState(const RPSRoll& roll);
    Routine CatchUp();

    Ref<InGameUI_RPS> m_ui;
    Ref<RPS_MapController> m_mapController;
    Ref<CameraCtrl_RPS> m_camera;
    Ref<CharManager_RPS> m_charManager;
    std::vector<int> m_moneyTiers;
    State m_state = State::None;
    // m_isSynchronization is true between the return from a pause and the end of the wait for a
    // new seed, while rolls are stored but not shown.
    bool m_isMapInfoComplete = false, m_isSynchronization = false, m_isUserAllBankruptcy = false;
    uint32_t m_nowPlayUser = 0, m_nextPlayUser = 0;
    // Starts as NextTurn, so that the first turn can open after the order, before any roll has
    // come.
    int m_nextState = RPSRoll::NextTurn;
    // The product of all factors met so far.
    float m_nowTexScale = 1;
    RPSRoll m_roll;  // the last one
    // Emptied before a move starts; from then on CharManager_RPS::IsMoving tells whether something
    // is being shown.
    Routine m_show;  // of the order, or of a roll
    QuizResultData m_myQuizResultData;
};
