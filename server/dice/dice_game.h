#pragma once
#include "server/play/stake_game.h"

namespace Local {

// From the first tile to the last by the sum of two dice. Ladders, snakes and money lie on the way, and whoever arrives
// takes the pot.
class DiceGame : public StakeGame {
public:
    struct Tile {
        uint8_t type = 0;  // 2: a ladder, 3: a snake
        uint32_t linked = 0;
        uint8_t goldType = 0;  // 1: brings money, 2: costs some, 3: raises all values
        int value = 0;
    };
    struct Runner {
        uint32_t uid = 0;
        uint8_t order = 0;  // of the turns, from 1
        uint32_t tile = 0;
        int money = 0, change = 0;
        bool hasBet = false;
    };
    static const std::vector<Tile>& Tiles();

    explicit DiceGame(Room& room);

    void OnMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void OnSpectatorMessage(const Member& member, uint8_t subType) override;
    void OnSeed(const Member& member, uint32_t seed) override { TellFirstSeed(member, seed); }
    void OnLeave(Member& member) override;

    // For tests
    std::vector<Runner> runners;                       // in the order of turns, once it is known
    std::deque<std::pair<uint8_t, uint8_t>> nextDice;  // in place of chance
    uint32_t OnTurn() const { return m_onTurn; }
    uint32_t Rolls() const { return m_serial; }

protected:
    void OnStartNamed() override;
    void TellResult() override;
    bool HasRivals() const override { return runners.size() > 1; }

private:
    enum SubType : uint8_t { BOARD = 1, ORDER_SLOT, ORDER, ROLL };
    enum Bet : uint8_t { PLAIN = 1, ODD, EVEN };
    BodyWriter DescribeBoard() const;
    int ValueOf(const Tile& tile) const;
    Runner* Find(uint32_t uid);

    void PickSlot(const Member& member, uint8_t slot);
    void TellOrder();
    std::set<uint32_t> Awaited() const;
    void BeginTurn();
    void RollIfAllHaveAsked();
    void Roll();
    void Land(Runner& runner, uint8_t bet, int sum);
    Runner* NextInOrder();

    std::map<uint8_t, uint32_t> m_slots;  // who has picked which die
    std::set<uint32_t> m_asked;           // for the next roll
    std::set<uint32_t> m_hanging;         // whose clients have missed a whole turn
    std::optional<uint8_t> m_bet;         // of who is on turn, once they have asked
    uint32_t m_serial = 0, m_onTurn = 0;
    uint8_t m_order = 0;  // of who is on turn, also when they have left
    int m_factor = 1;
    bool m_isOrdered = false, m_isOver = false;
};

}  // namespace Local
