#pragma once
#include "games/common/stake_channel.h"
#include "platform/device/date_time.h"
#include "platform/scene/callback.h"

// A player as the server's records of a round name them.
struct LiarPlayer {
    uint8_t turn = 0;  // whose turn it is to speak, from 1
    uint32_t uid = 0;
    int32_t money = 0;  // won so far
    bool isBankrupt = false;
};

struct LiarRound {
    uint16_t number = 0;
    uint32_t fund = 0;
    std::string category, keyword;
    bool isLiar = false;  // the local player
    std::vector<LiarPlayer> players;
};

enum class LiarBet : uint8_t { None, Min, Half, Max };

struct LiarRoundResult {
    uint32_t fund = 0;
    uint32_t liarUID = 0;
    bool isLiarWin = false;
    int32_t liarCaptureMoney = 0;
    std::string keyword;
    std::vector<LiarPlayer> players;
    uint16_t nextRound = 0;  // 0: this was the last one
};

struct LiarRoomState {
    bool endGame = false, restartRound = false, talkerChange = false;
    uint32_t talker = 0;  // 0: all have spoken
};

// What the liars' game says to its server and hears of it. Every answer begins with the moment at which the phase that
// it announces began, for all clients alike.
class NetComponent_Liar : public StakeChannel {
public:
    static constexpr int LONGEST_TALK = 100;  // UTF-16 units

    // Whoever only watches sends nothing of the next three.
    void ReqBetting(LiarBet bettingType) const;
    void ReqExplain(bool isDone, const std::string& data) const;
    void ReqVote(uint32_t uid) const;  // 0: for nobody
    void ReqRoundInitialization() const;
    void ReqVoteTime(uint32_t milliseconds) const;

    Callback<void(DateTime time, uint32_t milliseconds)> VoteTime;
    Callback<void(DateTime time, const LiarRound& round)> RoundInitialization;
    Callback<void(DateTime time)> RoundStart;
    Callback<void(DateTime time, LiarBet bettingType, bool isAllin, uint32_t bettingMoney)> Betting;
    Callback<void(DateTime time, bool isDone, const std::string& talk, int order)> Explain;
    Callback<void(DateTime time, uint32_t voter, uint32_t suspect)> Vote;
    Callback<void(DateTime time, const LiarRoundResult& result)> RoundResult;
    Callback<void(DateTime time, const LiarRoomState& state)> RoomState;

    void RecvScore(uint8_t subType, Packet& packet) override;

protected:
    void ReadResultRow(Packet& packet, ResultSlot& row) override;
    void DeliverResult(const ResultRows& rows) override;

private:
    bool IsRepeated(uint8_t subType, Packet packet);
    void ReadRound(DateTime time, Packet& packet) const;
    void ReadBet(DateTime time, Packet& packet) const;
    void ReadTalk(DateTime time, Packet& packet) const;
    void ReadRoundResult(DateTime time, Packet& packet) const;
    void ReadRoomState(DateTime time, Packet& packet) const;

    std::map<uint8_t, std::vector<uint8_t>> m_last;  // by sub-type
};
