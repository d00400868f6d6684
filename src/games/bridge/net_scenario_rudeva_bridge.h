#pragma once
#include "games/bridge/traffic/traffic_plan.h"
#include "games/common/stake_channel.h"
#include "platform/scene/callback.h"

// What a round has brought one player.
struct RudevaBridgeUserData {
    uint32_t UID = 0;
    uint32_t amountGold = 0;  // all that they have won
    std::string rightAnswer;  // that they gave
    int increaseGold = 0;     // in this round
};

// All that the bridge says to the server and hears of it.
class NetScenario_RudevaBridge : public StakeChannel {
public:
    void HallofFame() const { Send(HALL_OF_FAME); }
    void Start(int quizIndex) const { Send(START, uint8_t(quizIndex)); }
    void Decision(int quizIndex, const std::string& rightAnswer) const;

    using Names = std::vector<std::string>;
    using UserDatas = std::vector<RudevaBridgeUserData>;
    Callback<void(int level, const Names& nicnames)> delegateHallofFame;
    Callback<void(int quizIndex, const TrafficOrder& order, int gold)> delegateQuizStart;
    Callback<void(const std::string& answer, int nextIndex, const UserDatas& userDatas)> delegateQuizResult;
    Callback<void(int quizIndex, uint32_t uid)> delegateQuizOrder;

protected:
    void RecvScore(uint8_t subType, Packet& packet) override;

private:
    enum Message : uint8_t { HALL_OF_FAME = 1, START, RESULT, ORDER };
    void RecvHallofFame(Packet& packet) const;
    void RecvRoundStart(Packet& packet) const;
    void RecvRoundResult(Packet& packet) const;
};
