/*
 * Turns the server's packets into one YutStart and a queue of YutAnswer, which the game takes in
 * its own time. RecvScore checks that a message has its fixed part before passing it on; the lists
 * inside carry their own counts and end early when the bytes run out. The fields are read in wire
 * order, so no two reads may change places.
 */
#include "games/board/yut/yut_channel.h"

static std::vector<YutUnitPlace> ReadUnits(Packet& packet) {
    // One byte for the index, four for the uid, one for the stone.
    constexpr int UNIT_BYTES = 6;
    std::vector<YutUnitPlace> units;
    for (int left = packet.ReadAsByte(); left > 0 && packet.Left() >= UNIT_BYTES; --left) {
        YutUnitPlace unit;
        unit.unitIndex = packet.ReadAsByte();
        unit.uid = packet.ReadAsUInt32();
        // Keeps the stone between 0 and 30, the numbers that the routes know.
        unit.stone = std::clamp<int>(packet.ReadAsByte(), YutRoutes::START, YutRoutes::FINISH);
        units.push_back(unit);
    }
    return units;
}

// What the sticks can't show counts as nothing.
static eYUT_TYPE ReadThrow(Packet& packet) {
    int value = packet.ReadAsByte();
    return value <= int(eYUT_TYPE::OUT) ? eYUT_TYPE(value) : eYUT_TYPE::NONE;
}

static TEAM ReadTeam(Packet& packet) {
    return TEAM(packet.ReadAsByte());
}

void YutChannel::RecvScore(uint8_t subType, Packet& packet) {
    // The sizes with empty lists: a start has 4 bytes of money, 4 of uid, three teams and two
    // counts, 13 in all. A move has two more than a throw, for unit and target.
    constexpr int START_BYTES = 13, CAST_BYTES = 15, MOVE_BYTES = 17;
    if (subType == START && packet.Left() >= START_BYTES) RecvStart(packet);
    if (subType == CAST && packet.Left() >= CAST_BYTES) RecvAnswer(packet, false);
    if (subType == MOVE_UNIT && packet.Left() >= MOVE_BYTES) RecvAnswer(packet, true);
}

void YutChannel::RecvStart(Packet& packet) {
    constexpr int TEAMS = 3, PLAYER_BYTES = 6;
    // The first start counts; a repeated one must not replace it.
    if (start) return;
    start.emplace();
    start->money = packet.ReadAsInt32();
    start->firstUid = packet.ReadAsUInt32();
    for (int i = 0; i < TEAMS; ++i) start->teamOrder.push_back(ReadTeam(packet));
    for (int left = packet.ReadAsByte(); left > 0 && packet.Left() >= PLAYER_BYTES; --left) {
        YutStart::Player player;
        player.uid = packet.ReadAsUInt32();
        player.team = ReadTeam(packet);
        player.order = packet.ReadAsByte();
        start->players.push_back(player);
    }
    for (int left = packet.ReadAsByte(); left > 0 && packet.Left() > 0; --left) {
        YutTeam team{.team = ReadTeam(packet)};
        team.units = ReadUnits(packet);
        start->teams.push_back(team);
    }
}

void YutChannel::RecvAnswer(Packet& packet, bool isMove) {
    YutAnswer answer{.isMove = isMove, .nowUid = packet.ReadAsUInt32()};
    if (isMove) {
        answer.unitIndex = packet.ReadAsByte();
        answer.targetStone = packet.ReadAsByte();
    }
    answer.value = ReadThrow(packet);
    answer.money = packet.ReadAsInt32();
    for (int left = packet.ReadAsByte(); left > 0 && packet.Left() > 0; --left) {
        YutTeam team{.team = ReadTeam(packet)};
        team.units = ReadUnits(packet);
        // One byte for each kind from DO to OUT: 0 1 0 0 1 0 0 means that GE and MO are held.
        for (int kind = int(eYUT_TYPE::DO); kind <= int(eYUT_TYPE::OUT); ++kind)
            if (packet.ReadAsByte() != 0) team.held.push_back(eYUT_TYPE(kind));
        answer.teams.push_back(team);
    }
    answer.reCast = packet.ReadAsByte() == 1;
    answer.nextUid = packet.ReadAsUInt32();
    // Cast and MoveUnit send this count along. It grows when an answer arrives, not when the game
    // takes it from the queue.
    ++m_iTurnCount;
    answers.push_back(std::move(answer));
}
