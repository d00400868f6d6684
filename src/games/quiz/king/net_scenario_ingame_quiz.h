#pragma once
#include "platform/scene/callback.h"
#include "play/net/mode_channel.h"

// One player's line in a question's result.
struct QuizUserData {
    uint32_t UID = 0;
    uint32_t amountGold = 0;  // in all
    int increaseGold = 0;     // by this question
    std::string rightAnswer;  // what the player answered
    int rank = 0;             // among those who were right; 0 for a wrong answer or none
};

struct QuizStartData {
    int quizIndex = 0;  // from 1
    bool isChance = false;
    uint32_t chanceUID = 0, chanceID = 0, chanceQuizeID = 0;

    bool operator==(const QuizStartData&) const = default;
};

struct QuizAnswerData {
    std::string answer;
    uint32_t chanceUID = 0;  // who took the chance; 0 for a question to all
    std::vector<QuizUserData> userDatas;
};

// What Quiz King and Team Quiz say and hear.
class NetScenario_IngameQuiz : public ModeChannel {
public:
    using IDs = std::vector<uint32_t>;

    void Info(Callback<void(IDs quizIDs, IDs chanceIDs)> callback);  // which is told once
    void Start(bool chance, int quizIndex);
    void Decision(const std::string& rightAnswer);
    void Spin();

    Callback<void(QuizStartData start)> delegateQuizStart;
    Callback<void(QuizAnswerData result)> delegateQuizResult;
    Callback<void(uint32_t uid)> delegateUseChance;
    Callback<void(uint32_t uid, int order)> delegateQuizOrderUser;
    Callback<void()> delegateSpin;

    void RecvScore(uint8_t subType, Packet& packet) override;

private:
    int ResultRowBytes() const override { return 24; }
    void ReadResultRow(Packet& packet, ResultSlot& row) override;

    Callback<void(IDs, IDs)> delegateInfo;
};
