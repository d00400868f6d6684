/*
 * Turns the quiz's requests into packets and the server's packets into calls. Each message begins
 * with a subtype; RecvScore reads the rest in a fixed order into plain structs and hands them to
 * the delegate for it. It keeps no game state but the callback that waits for the lists.
 */
#include "games/quiz/king/net_scenario_ingame_quiz.h"

#include "core/screens/ui_manager.h"
#include "platform/device/text.h"
#include "play/net/prize_fields.h"

namespace {

enum QuizPacket : uint8_t { INFO = 1, START, RESULT, USE_CHANCE, SPIN, ORDER };
constexpr uint8_t CHANCE = 1, NORMAL = 2;
constexpr int SENT_ANSWER_BYTES = 100, ANSWER_BYTES = 200;

NetScenario_IngameQuiz::IDs ReadIDs(Packet& packet) {
    NetScenario_IngameQuiz::IDs ids;
    // The count comes first, but the bytes that are there decide: a count of 5 with 10 bytes left
    // gives two IDs.
    for (int left = packet.ReadAsByte(); left > 0 && packet.Left() >= 4; --left) ids.push_back(packet.ReadAsUInt32());
    return ids;
}

QuizStartData ReadStart(Packet& packet) {
    QuizStartData start;
    start.quizIndex = packet.ReadAsByte();
    start.isChance = packet.ReadAsByte() == CHANCE;
    start.chanceUID = packet.ReadAsUInt32();
    start.chanceID = packet.ReadAsUInt32();
    start.chanceQuizeID = packet.ReadAsUInt32();
    return start;
}

QuizAnswerData ReadResult(Packet& packet) {
    // One player's line takes 4 + 4 + 200 + 1 + 4 = 213 bytes; a shorter rest is not read.
    constexpr int PLAYERS_BYTES = ANSWER_BYTES + 13;
    QuizAnswerData result;
    result.answer = packet.ReadAsString(ANSWER_BYTES);
    packet.ReadAsByte();  // says again whether somebody took a chance
    result.chanceUID = packet.ReadAsUInt32();
    for (int left = packet.ReadAsByte(); left > 0 && packet.Left() >= PLAYERS_BYTES; --left) {
        QuizUserData& user = result.userDatas.emplace_back();
        user.UID = packet.ReadAsUInt32();
        user.amountGold = packet.ReadAsUInt32();
        user.rightAnswer = packet.ReadAsString(ANSWER_BYTES);
        user.rank = packet.ReadAsByte();
        user.increaseGold = packet.ReadAsInt32();
    }
    return result;
}

}  // namespace

// ---- Requests

void NetScenario_IngameQuiz::Info(Callback<void(IDs, IDs)> callback) {
    delegateInfo = std::move(callback);
    Send(INFO);
}

void NetScenario_IngameQuiz::Start(bool chance, int quizIndex) {
    Send(START, chance ? CHANCE : NORMAL, uint8_t(quizIndex));
}

void NetScenario_IngameQuiz::Decision(const std::string& rightAnswer) {
    // Two bytes count for each character, so 50 fill the field and the 51st brings up the message.
    if (Text::Length(rightAnswer) * 2 > SENT_ANSWER_BYTES) UIManager::Inst()->Popup_OK("RightAnswer Length OverCount");
    Send(RESULT, FixedText{rightAnswer, SENT_ANSWER_BYTES});
}

void NetScenario_IngameQuiz::Spin() {
    Send(SPIN);
}

// ---- Answers

void NetScenario_IngameQuiz::RecvScore(uint8_t subType, Packet& packet) {
    switch (subType) {
        case INFO: {
            if (!delegateInfo) return;
            IDs quizIDs = ReadIDs(packet), chanceIDs = ReadIDs(packet);
            // Emptied before the call, so a repeated answer is ignored and the callback could ask
            // again without losing its new request.
            return std::exchange(delegateInfo, nullptr)(quizIDs, chanceIDs);
        }
        case START:
            return delegateQuizStart(ReadStart(packet));
        case RESULT:
            return delegateQuizResult(ReadResult(packet));
        case USE_CHANCE:
            return delegateUseChance(packet.ReadAsUInt32());
        case SPIN:
            return delegateSpin();
        case ORDER: {
            // Read in a statement of its own, because the order in which arguments are evaluated
            // isn't fixed.
            uint32_t uid = packet.ReadAsUInt32();
            return delegateQuizOrderUser(uid, packet.ReadAsByte());
        }
    }
}

void NetScenario_IngameQuiz::ReadResultRow(Packet& packet, ResultSlot& row) {
    // These four fields take 10 of the row's 24 bytes; ReadPrize goes on from there.
    row.Slot = packet.ReadAsByte();
    row.Rank = packet.ReadAsByte();
    row.Score = packet.ReadAsUInt32();
    row.Beat = int(packet.ReadAsUInt32());
    ReadPrize(packet, row);
}
