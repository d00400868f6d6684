/*
 * Declares the quiz's requests, the records that carry its results and the events by which they
 * arrive. Listeners subscribe before the requests go out, since the component doesn't keep results
 * for latecomers; of the questions it remembers just the current index.
 */
#pragma once
#include "data/tables/ordered_map.h"
#include "net/request/event_component.h"

// How a question has ended for everybody.
struct QuizTurnResult {
    std::string answer;
    uint8_t quizIndex = 0;
    uint32_t totalReward = 0, prize = 0, totalUser = 0, survivor = 0;
    std::array<std::string, 3> users;  // who were the fastest
};

struct QuizFinalResult {
    uint32_t totalReward = 0, prize = 0, totalUser = 0, survivor = 0;
};

struct QuizStatistics {
    uint8_t quizIndex = 0;
    uint32_t totalAnswer = 0;
    // How often each answer was given, by its text.
    OrderedMap<std::string, uint32_t> answerCount;
};

// What the survival quiz says and hears.
class NetComponent_QuizSurvival : public EventComponent_SuccessOrFailure {
public:
    NetComponent_QuizSurvival();

    void Init();
    void NowQuizIndex(uint8_t index);
    void Decision(const std::string& answer);
    void SelectLuckNum(uint8_t number);

    Event<void(const std::vector<uint32_t>& quizUIDs)> delegateQuizInit;
    Event<void(uint8_t nowIndex)> delegateNowQuizIndex;
    // isSuccess is true only together with isSurvival.
    Event<void(bool isSurvival, bool isSuccess, uint32_t coupon)> delegateDecision;
    Event<void(const QuizTurnResult&)> delegateTurnResult;
    Event<void(const QuizFinalResult&)> delegateResult;
    Event<void(bool isSuccess, uint8_t number)> delegateQuizLuckyNumResult;
    Event<void(const QuizStatistics&)> delegateResultStatistics;
    Event<void()> delegateQuizStart;

private:
    void RecvGame(Packet& packet);
    void RecvResult(Packet& packet);
    void RecvEvent(Packet& packet);
    void RecvDecision(Packet& packet);
    void RecvTurnResult(Packet& packet);
    void RecvStatistics(Packet& packet);

    // Set by NowQuizIndex and also by the server's notice of a question, so Decision answers
    // whichever came last.
    uint8_t m_index = 1;  // of the question that is shown
};
