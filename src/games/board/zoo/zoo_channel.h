#pragma once
#include "data/tables/ordered_map.h"
#include "games/common/stake_channel.h"
#include "platform/scene/callback.h"

// What the server says of a picked card, or of a pair.
struct RecvData_Zoo {
    bool isPair = false;
    uint32_t prevUid = 0, nowUid = 0;  // only with a pair: whose turn it was, and is
    int cardPos_1 = -1, cardIdx_1 = -1;
    int cardPos_2 = -1, cardIdx_2 = -1;
    std::vector<int> infoCards;  // by place: the animal of an open card, 0 for a closed one

    bool IsSkippedTurn() const { return isPair && cardPos_1 == cardPos_2; }
    bool IsBoardOpen() const { return std::ranges::count(infoCards, 0) == 0; }
};

// The animals' game on the wire. Answers wait here until the game takes them, one a frame.
class ZooChannel : public StakeChannel {
public:
    void AskForStart() { Send(FIRST_INIT); }
    void PickOne(int card) { Send(SELECT_ONECARD, m_processNum, uint8_t(card)); }
    void PickPair(int first, int second) { Send(SELECT_CARDS, m_processNum, uint8_t(first), uint8_t(second)); }
    void SayShowIsOver() { PickPair(0, 0); }  // of those who aren't on turn

    void RecvScore(uint8_t subType, Packet& packet) override;

    std::vector<uint32_t> userOrder;       // by uid, the first player first; empty until the server has told it
    int money = 0;                         // what the winner gets
    OrderedMap<uint32_t, int> dic_pScore;  // by uid, as of the newest pair
    std::deque<RecvData_Zoo> answers;
    Callback<void(const RecvData_Zoo&)> onPair;  // as soon as it has come
    bool HasBegun() const { return m_processNum > 0; }

private:
    enum SubType : uint8_t { FIRST_INIT = 1, SELECT_CARDS = 2, SELECT_ONECARD = 3 };
    void RecvStart(Packet& packet);
    void RecvOneCard(Packet& packet);
    void RecvPair(Packet& packet);

    uint32_t m_processNum = 0;  // the server's count of the turns, which it expects with every pick
};
