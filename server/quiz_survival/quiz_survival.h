#pragma once
#include "server/play/channel_game.h"

namespace Local {

// Twelve questions by the clock. Who gives a wrong answer, or none, is out and watches on; the others share the prize.
// Most players are a crowd that only the numbers tell of.
class QuizSurvival : public ChannelGame {
public:
    static constexpr size_t QUESTIONS = 12;

    explicit QuizSurvival(Room& room);
    void OnMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void OnSpectatorMessage(const Member& member, uint8_t subType) override;
    void OnLeave(Member& member) override;

    size_t Number() const { return m_number; }  // of the question, from 1; 0 before the first
    bool IsOpen() const { return m_isOpen; }    // for answers
    const Row& Question() const { return *m_questions.at(m_number - 1); }
    void SkipTo(size_t number) { m_number = number - 1; }  // it comes next

protected:
    void OnStartNamed() override;
    void TellResult() override;

private:
    struct Answer {
        std::string text;
        double seconds = 0;
    };
    struct Contestant {
        bool isIn = true;
        std::optional<Answer> answer;
        size_t asksFor = 0;  // the question that its client waits for
    };

    void TellQuestions(const Member& member) const;
    void NoteReady(const Member& member, size_t number);
    void NoteAnswer(const Member& member, size_t number, std::string text);
    void GoOnWhenAllAsk();
    void GoOn(size_t from);
    void Preview();
    void Ask();
    void Close();
    std::map<std::string, int> CrowdsAnswers(const Row& question);
    void TellStatistics(const std::map<std::string, int>& counts) const;
    void TellOutcome();
    std::vector<std::string> FastestNames();
    uint32_t Survivors() const;
    uint32_t Share() const;  // of each
    BodyWriter Standing() const;
    void Pay(GameAccount& winner) const;

    std::vector<const Row*> m_questions;
    size_t m_number = 0;
    bool m_isOpen = false;
    bool m_isGoingOn = false;  // the next question is on its way
    bool m_isPlayedOut = false;
    int64_t m_askedAt = 0;
    std::map<uint32_t, Contestant> m_contestants;
    uint32_t m_crowd, m_users;
};

// Each right answer in the event fills the gauge; a full one is a coupon.
struct CouponGauge {
    static constexpr const char* NAME = "couponGauge";
    static constexpr uint32_t FULL = 1000, STEP = 5;
    uint32_t value = 0;
    KEPT(value)

    void Fill(GameWorld& world, GameAccount& account);
};

}  // namespace Local
