#pragma once
#include "server/play/stake_game.h"

namespace Local {

// Forty balloons hide twenty animals, each twice. Whoever opens a pair goes on; the pot goes to the best at the end.
class ZooGame : public StakeGame {
public:
    static constexpr int CARDS = 40;

    explicit ZooGame(Room& room);

    void OnMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void OnSpectatorMessage(const Member& member, uint8_t subType) override;
    void OnLeave(Member& member) override;

    // For tests
    std::vector<int> animals;  // by place
    std::vector<bool> isOpen;
    std::vector<uint32_t> order;  // of those who are still there
    uint32_t OnTurn() const { return order.empty() ? 0 : order[m_turn % order.size()]; }
    uint32_t Turns() const { return m_step; }

protected:
    void OnStartNamed() override;
    void TellResult() override;
    bool HasRivals() const override { return order.size() > 1; }

private:
    enum SubType : uint8_t { FIRST_INIT = 1, SELECT_CARDS = 2, SELECT_ONECARD = 3 };
    BodyWriter DescribeStart() const;
    void BeginTurn(double delay);
    void PickFor(uint32_t uid, uint32_t step);
    int ChooseCard() const;
    void PickOne(int card);
    void Judge(int first, int second);
    void TellPair(uint32_t prevUid, int first, int second);
    bool MayPick(int card) const;
    std::vector<uint32_t> Leaders();

    uint32_t m_step = 0;  // of judged pairs and skipped turns; clients name it with each pick
    size_t m_turn = 0;
    std::vector<int> m_picked;
    std::set<int> m_seen;  // closed cards that everybody has seen
    std::map<uint32_t, uint32_t> m_scores;
};

}  // namespace Local
