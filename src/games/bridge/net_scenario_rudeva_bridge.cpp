/*
 * Translates between the bridge's packets and the delegates. RecvScore picks a reader by sub type;
 * the reader takes the fields in the order in which they lie in the packet, then fires one
 * delegate. Decision goes the other way and sends the player's answer. Nothing is kept between
 * packets, and a start, result or order that is too short is dropped before its first field is
 * read.
 */
#include "games/bridge/net_scenario_rudeva_bridge.h"

#include "core/screens/ui_manager.h"
#include "platform/device/text.h"

namespace {
constexpr int ANSWER_BYTES = 200;  // as the server writes them
}

void NetScenario_RudevaBridge::Decision(int quizIndex, const std::string& rightAnswer) const {
    constexpr int BYTES = 100;
    Packet packet = Frame(RESULT);
    packet.Write(uint8_t(quizIndex));
    if (!packet.Write(rightAnswer, BYTES)) UIManager::Inst()->Popup_OK("RightAnswer Length OverCount");
    packet.Send();
}

void NetScenario_RudevaBridge::RecvScore(uint8_t subType, Packet& packet) {
    constexpr int ORDER_BYTES = 5;
    if (subType == HALL_OF_FAME) RecvHallofFame(packet);
    if (subType == START) RecvRoundStart(packet);
    if (subType == RESULT) RecvRoundResult(packet);
    if (subType == ORDER && packet.Left() >= ORDER_BYTES) {
        int quizIndex = packet.ReadAsByte();
        delegateQuizOrder(quizIndex, packet.ReadAsUInt32());
    }
}

void NetScenario_RudevaBridge::RecvHallofFame(Packet& packet) const {
    constexpr int NAMES_BYTES = 1000;
    int level = packet.ReadAsByte();
    std::string names = packet.ReadAsString(NAMES_BYTES);
    delegateHallofFame(level, names.empty() ? Names() : Text::Split(names, ' '));
}

// A round that would never end is nonsense, and one with more vehicles than anybody can count.
void NetScenario_RudevaBridge::RecvRoundStart(Packet& packet) const {
    // One byte each for index, question, kinds and time, two for either count, four for gold and
    // for speed: 4 + 4 + 8 = 16.
    constexpr int BYTES = 16, MOST_VEHICLES = 1000;
    constexpr float SLOWEST = 0.1f, FASTEST = 10;
    if (packet.Left() < BYTES) return;
    int quizIndex = packet.ReadAsByte();
    TrafficOrder order;
    order.questionType = RudevaBridge_QuestionType(packet.ReadAsByte());
    order.objTypeCount = packet.ReadAsByte();
    order.showCount = std::min<int>(packet.ReadAsUInt16(), MOST_VEHICLES);
    order.answerCount = packet.ReadAsUInt16();
    int gold = int(packet.ReadAsUInt32());
    order.time = packet.ReadAsByte();
    float speed = packet.ReadAsFloat();
    // The planner divides by the speed, so NaN, infinity, zero and negative values become 1. The
    // rest is clamped: 0.05 to 0.1, 50 to 10.
    order.speed = std::isfinite(speed) && speed > 0 ? std::clamp(speed, SLOWEST, FASTEST) : 1;
    delegateQuizStart(quizIndex, order, gold);
}

void NetScenario_RudevaBridge::RecvRoundResult(Packet& packet) const {
    // Two single bytes follow the answer: the next index and the number of records. A record is
    // three 4-byte numbers and an answer, 212 bytes.
    constexpr int HEAD_BYTES = ANSWER_BYTES + 2, RECORD_BYTES = ANSWER_BYTES + 12;
    if (packet.Left() < HEAD_BYTES) return;
    std::string answer = packet.ReadAsString(ANSWER_BYTES);
    int nextIndex = packet.ReadAsByte();
    UserDatas userDatas;
    // Ends at the count or when no whole record is left, so a packet cut short still yields the
    // complete ones.
    for (int left = packet.ReadAsByte(); left > 0 && packet.Left() >= RECORD_BYTES; --left) {
        RudevaBridgeUserData& data = userDatas.emplace_back();
        data.UID = packet.ReadAsUInt32();
        data.amountGold = packet.ReadAsUInt32();
        data.rightAnswer = packet.ReadAsString(ANSWER_BYTES);
        data.increaseGold = packet.ReadAsInt32();
    }
    delegateQuizResult(answer, nextIndex, userDatas);
}
