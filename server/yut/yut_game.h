#pragma once
#include "server/play/stake_game.h"

namespace Local {

// Teams race three units each around the board, by throws of four sticks. Units may ride together, and send others
// home.
class YutGame : public StakeGame {
public:
    enum Throw : uint8_t { NONE, DO, GE, GEOL, YUT, MO, BACK_DO, OUT };
    static constexpr uint8_t HOME = 0, FINISH = 30;

    struct Unit {
        uint32_t owner = 0;
        uint8_t stone = HOME;
    };
    struct Side {
        uint8_t team = 0;  // 1 to 3
        std::vector<uint32_t> players;
        size_t next = 0;  // of them, whose turn it is when it is the side's
        std::vector<Unit> units;
        std::array<int, 8> held{};  // throws that aren't used yet, by kind

        bool HasMoves() const;
        bool IsOnBoard() const;
        bool HasFinished() const;
    };

    explicit YutGame(Room& room);

    void OnMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void OnSpectatorMessage(const Member& member, uint8_t subType) override;
    void OnSeed(const Member& member, uint32_t seed) override { TellFirstSeed(member, seed); }
    void OnLeave(Member& member) override;

    // For tests
    std::vector<Side> sides;       // in the order of play
    std::deque<Throw> nextThrows;  // in place of chance
    uint32_t OnTurn() const;
    uint32_t Answers() const { return m_answers; }
    static std::set<uint8_t> Targets(uint8_t stone, Throw thrown);

protected:
    void OnStartNamed() override;
    void TellResult() override;
    bool HasRivals() const override { return sides.size() > 1; }

private:
    enum SubType : uint8_t { START = 1, CAST, MOVE_UNIT, DEBUG };
    BodyWriter DescribeStart() const;
    BodyWriter& AddTeams(BodyWriter& body, bool withThrows) const;
    Side& Current() { return sides[m_turn]; }

    void Wait(double showSeconds);  // for the one on turn, behind what clients still show
    void ActFor(uint32_t answers);
    void Cast();
    void Move(uint8_t unitIndex, uint8_t target, Throw thrown);
    bool MayMove(uint8_t unitIndex, uint8_t target, Throw thrown);
    void PassTurn();
    void Forget(uint32_t leaver);
    void GoOnWithout(uint32_t leaver);

    size_t m_turn = 0;  // the side's
    bool m_isCasting = true, m_isOver = false;
    uint32_t m_answers = 0;
};

}  // namespace Local
