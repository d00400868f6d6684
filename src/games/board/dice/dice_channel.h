#pragma once
#include "games/common/stake_channel.h"
#include "games/game_records.h"
#include "platform/scene/callback.h"

struct RPSOrderInfo {
    uint32_t UID = 0;
    int order = 0;  // from 1
    int startMoney = 0;
};

// What a roll has made of a player.
struct RPSRoundUserInfo {
    uint32_t UID = 0;
    int tile = 0;
    int increaseMoney = 0;
    int acquireMoney = 0;
};

struct RPSRoll {
    enum State { NextTurn = 2, WithoutPause = 4, GameOver = 5 };

    int diceA = 0, diceB = 0;
    uint32_t mover = 0, nextUser = 0;
    int nextState = 0;  // a State; with any other the server has more to say
    int prizeMoney = 0;
    std::vector<RPSRoundUserInfo> users;
};

// The dice game on the wire.
class DiceChannel : public StakeChannel {
public:
    enum class RollType : uint8_t { Plain = 1, Odd, Even };

    void RequestMapInfo() { Send(BOARD); }
    void SelectSlot(int slot) { Send(ORDER_SLOT, uint8_t(slot)); }
    void DiceRoll(RollType type) { Send(ROLL, m_rollCount + 1, uint8_t(type)); }
    void RecvScore(uint8_t subType, Packet& packet) override;

    Callback<void(int prizeMoney, const std::vector<DICEOFFATE_MAP_DATA>& tiles)> onMap;
    Callback<void(bool isRefused, uint32_t uid, int slot)> onSlot;
    Callback<void(const std::vector<RPSOrderInfo>& order)> onOrder;  // the first player first
    Callback<void(const RPSRoll& roll)> onRoll;
    void TellEarlyNews();  // of those two: what came before anybody listened, as to a phone that slept over the start

private:
    enum SubType : uint8_t { BOARD = 1, ORDER_SLOT, ORDER, ROLL };
    void RecvMap(Packet& packet);
    void RecvOrder(Packet& packet);
    void RecvRoll(Packet& packet);

    uint32_t m_rollCount = 0;
    std::vector<std::pair<uint8_t, Packet>> m_earlyNews;
};
