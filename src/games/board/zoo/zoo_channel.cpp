/*
 * Decodes the server's messages of the Zoo game. The start fills the prize and the order of turns;
 * a single card or a pair is queued in answers, and a pair also replaces the scores, moves the
 * turn count on and calls onPair. The reads follow the layout on the wire, so their order and
 * widths can't change alone.
 */
#include "games/board/zoo/zoo_channel.h"

// What has been cut short says nothing: an empty board would end the game.
void ZooChannel::RecvScore(uint8_t subType, Packet& packet) {
    // 5 is the money (4 bytes) and the count of players (1); 9 is 4 + 1 + 4; 24 is 23 bytes of
    // fixed fields and the count of cards.
    constexpr int START = 5, ONE_CARD = 9, PAIR = 24;
    if (subType == FIRST_INIT && packet.Left() >= START) RecvStart(packet);
    if (subType == SELECT_ONECARD && packet.Left() >= ONE_CARD) RecvOneCard(packet);
    if (subType == SELECT_CARDS && packet.Left() >= PAIR) RecvPair(packet);
}

// The first player is sent last.
void ZooChannel::RecvStart(Packet& packet) {
    money = packet.ReadAsInt32();
    userOrder.clear();
    for (int left = packet.ReadAsByte(); left > 0; --left) userOrder.push_back(packet.ReadAsUInt32());
    // B, C, A becomes A, B, C.
    if (!userOrder.empty()) std::ranges::rotate(userOrder, userOrder.end() - 1);
}

void ZooChannel::RecvOneCard(Packet& packet) {
    RecvData_Zoo answer;
    packet.ReadAsUInt32();  // the turn
    answer.cardPos_1 = packet.ReadAsByte();
    answer.cardIdx_1 = packet.ReadAsInt32();
    answers.push_back(std::move(answer));
}

void ZooChannel::RecvPair(Packet& packet) {
    RecvData_Zoo answer{.isPair = true};
    uint32_t processNum = packet.ReadAsUInt32();
    packet.ReadAsByte();  // the server's state
    answer.prevUid = packet.ReadAsUInt32();
    answer.nowUid = packet.ReadAsUInt32();
    answer.cardPos_1 = packet.ReadAsByte();
    answer.cardPos_2 = packet.ReadAsByte();
    answer.cardIdx_1 = packet.ReadAsInt32();
    answer.cardIdx_2 = packet.ReadAsInt32();
    for (int left = packet.ReadAsByte(); left > 0; --left) answer.infoCards.push_back(packet.ReadAsInt32());
    OrderedMap<uint32_t, int> scores;
    for (int left = packet.ReadAsByte(); left > 0; --left) {
        uint32_t uid = packet.ReadAsUInt32();
        scores[uid] = packet.ReadAsInt32();
    }
    dic_pScore = std::move(scores);
    // After turn 7 the picks carry 8. Set before onPair, which therefore finds scores and count up
    // to date.
    m_processNum = processNum + 1;
    answers.push_back(answer);
    if (onPair) onPair(answer);
}
