/*
 * Turns the quiz's calls into packets and the server's packets into events. Requests about the
 * game share a header of mode and kind, while the lucky number travels by the event packets. The
 * constructor ties three packet types to their handlers, which read the fields in the order of the
 * packet and then pass the result to a delegate. m_index links an answer to the question it
 * belongs to.
 */
#include "games/quiz_survival/net/net_component_quiz_survival.h"

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"

namespace {

// These numbers travel as one byte in both directions, so inserting a kind in the middle would
// shift the meaning of those after it.
enum Kind : uint8_t { LIST = 1, QUESTION, ANSWER, TURN_RESULT, GAME_START };
constexpr Exchange LUCKY_NUMBER{PacketType::CS_REQ_EVENT, PacketType::SC_ANS_EVENT, 13};
constexpr uint8_t STATISTICS = 14;
constexpr int ANSWER_BYTES = 200, NAME_BYTES = 60;

Packet GameRequest(Kind kind) {
    Packet packet(PacketType::CS_REQ_GAMEMODE, true);
    packet.Write(uint16_t(GAMEMODE::QUIZ_SURVIVAL));
    packet.Write(uint8_t(kind));
    return packet;
}

// Reading moves the packet on by two bytes, so a handler calls this once, before it reads anything
// else.
bool IsOfThisMode(Packet& packet) {
    return GAMEMODE(packet.ReadAsUInt16()) == GAMEMODE::QUIZ_SURVIVAL;
}

}  // namespace

NetComponent_QuizSurvival::NetComponent_QuizSurvival() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_GAMEMODE, this, &NetComponent_QuizSurvival::RecvGame);
    m_PacketListner.AddPacketProc(PacketType::SC_NOTIFY_GAMERESULT, this, &NetComponent_QuizSurvival::RecvResult);
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_EVENT, this, &NetComponent_QuizSurvival::RecvEvent);
}

// ---- Requests

void NetComponent_QuizSurvival::Init() {
    GameRequest(LIST).Send();
}

void NetComponent_QuizSurvival::NowQuizIndex(uint8_t index) {
    m_index = index;
    Packet packet = GameRequest(QUESTION);
    packet.Write(index);
    packet.Send();
}

void NetComponent_QuizSurvival::Decision(const std::string& answer) {
    Packet packet = GameRequest(ANSWER);
    packet.Write(m_index);
    // The packet goes out even if Write reports that the answer didn't fit into 200 bytes; the
    // player is told afterwards.
    bool isWhole = packet.Write(answer, ANSWER_BYTES);
    packet.Send();
    if (!isWhole) UIManager::Inst()->Popup_OK("RightAnswer Length OverCount");
}

void NetComponent_QuizSurvival::SelectLuckNum(uint8_t number) {
    LUCKY_NUMBER.Request(number).Send();
}

// ---- News

void NetComponent_QuizSurvival::RecvGame(Packet& packet) {
    if (!IsOfThisMode(packet)) return;
    switch (packet.ReadAsByte()) {
        case LIST: {
            std::vector<uint32_t> ids(std::min<int>(packet.ReadAsByte(), packet.Left() / int(sizeof(uint32_t))));
            for (uint32_t& id : ids) id = packet.ReadAsUInt32();
            return delegateQuizInit(ids);
        }
        case QUESTION:
            m_index = packet.ReadAsByte();  // who has come late answers this one too
            return delegateNowQuizIndex(m_index);
        case ANSWER:
            return RecvDecision(packet);
        case TURN_RESULT:
            return RecvTurnResult(packet);
        case GAME_START:
            return delegateQuizStart();
    }
}

void NetComponent_QuizSurvival::RecvDecision(Packet& packet) {
    bool isIn = packet.ReadAsByte() == 1;
    bool isRight = packet.ReadAsByte() == 1;
    uint32_t coupon = packet.ReadAsUInt32();
    // Stored before the event fires, so a listener that looks at PlayerInfo finds the new gauge.
    PlayerInfo::Inst()->m_couponGauge = coupon;
    // Who is out never counts as right: the bytes 0 and 1 arrive as false and false.
    delegateDecision(isIn, isIn && isRight, coupon);
}

void NetComponent_QuizSurvival::RecvTurnResult(Packet& packet) {
    QuizTurnResult result;
    result.answer = packet.ReadAsString(ANSWER_BYTES);
    result.quizIndex = packet.ReadAsByte();
    // The pointers stand in the order of the packet; exchanging two of them would exchange their
    // values without any error.
    for (uint32_t* value : {&result.totalReward, &result.prize, &result.totalUser, &result.survivor})
        *value = packet.ReadAsUInt32();
    for (std::string& name : result.users) name = packet.ReadAsString(NAME_BYTES);
    delegateTurnResult(result);
}

void NetComponent_QuizSurvival::RecvResult(Packet& packet) {
    if (!IsOfThisMode(packet)) return;
    QuizFinalResult result;
    for (uint32_t* value : {&result.totalReward, &result.prize, &result.totalUser, &result.survivor})
        *value = packet.ReadAsUInt32();
    delegateResult(result);
}

void NetComponent_QuizSurvival::RecvEvent(Packet& packet) {
    uint8_t kind = packet.ReadAsByte();
    // Statistics and the lucky number share a packet type, and this first byte tells them apart.
    // Other kinds are ignored.
    if (kind == STATISTICS) return RecvStatistics(packet);
    if (kind != LUCKY_NUMBER.kind) return;
    bool isTaken = packet.ReadAsByte() == 1;
    delegateQuizLuckyNumResult(isTaken, packet.ReadAsByte());
}

// An answer that comes twice has been given as often as both say.
void NetComponent_QuizSurvival::RecvStatistics(Packet& packet) {
    // Initializers in braces are evaluated from left to right, so the byte is read before the
    // number.
    QuizStatistics statistics{.quizIndex = packet.ReadAsByte(), .totalAnswer = packet.ReadAsUInt32()};
    for (int count = packet.ReadAsByte(); count > 0 && packet.Left() > 0; --count) {
        std::string answer = packet.ReadAsString(ANSWER_BYTES);
        // A new answer starts at 0, so entries of 3 and 2 for the same text make 5. The loop also
        // ends when the packet runs out before the count does.
        statistics.answerCount[answer] += packet.ReadAsUInt32();
    }
    delegateResultStatistics(statistics);
}
