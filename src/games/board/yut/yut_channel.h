#pragma once
#include "games/board/yut/yut_routes.h"
#include "games/common/stake_channel.h"
#include "room/room_types.h"

struct YutUnitPlace {
    int unitIndex = 0;
    uint32_t uid = 0;  // whose it is
    int stone = 0;
};

struct YutTeam {
    TEAM team{};
    std::vector<YutUnitPlace> units;
    std::vector<eYUT_TYPE> held;  // the kinds of throws that it hasn't used yet, each once
};

struct YutStart {
    struct Player {
        uint32_t uid = 0;
        TEAM team{};
        int order = 0;  // within the team
    };
    int money = 0;
    uint32_t firstUid = 0;
    std::vector<TEAM> teamOrder;
    std::vector<Player> players;
    std::vector<YutTeam> teams;
};

// A throw or a move, with the whole board after it.
struct YutAnswer {
    bool isMove = false;
    uint32_t nowUid = 0, nextUid = 0;
    int unitIndex = 0, targetStone = 0;  // of a move
    eYUT_TYPE value{};
    int money = 0;
    std::vector<YutTeam> teams;
    bool reCast = false;  // what comes next is a throw, whoever throws
};

// The yut game on the wire. Throws and moves wait here until the game takes them.
class YutChannel : public StakeChannel {
public:
    void AskForStart() { Send(START); }
    void Cast(bool isMyTurn) { Send(CAST, IsTurn(isMyTurn), m_iTurnCount); }
    void MoveUnit(bool isMyTurn, int unitIndex, int targetStone, eYUT_TYPE value) {
        Send(MOVE_UNIT, IsTurn(isMyTurn), m_iTurnCount, uint8_t(unitIndex), uint8_t(targetStone), uint8_t(value));
    }
    void AskForThrow(eYUT_TYPE value) { Send(DEBUG, uint8_t(value)); }  // developers only
    void RecvScore(uint8_t subType, Packet& packet) override;

    std::optional<YutStart> start;
    std::deque<YutAnswer> answers;

private:
    enum SubType : uint8_t { START = 1, CAST, MOVE_UNIT, DEBUG };
    static uint8_t IsTurn(bool isMyTurn) { return isMyTurn ? 1 : 2; }
    void RecvStart(Packet& packet);
    void RecvAnswer(Packet& packet, bool isMove);

    uint32_t m_iTurnCount = 0;  // of the answers so far
};
