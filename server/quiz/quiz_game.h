#pragma once
#include "server/play/channel_game.h"

namespace Local {

// Quiz King and Team Quiz: twelve questions to all, and between them the chances that players take. The clients ask for
// each step, and the first one who does brings it about soon. Where nobody does, as after a long absence, the game goes
// on by its own clock. It waits for a player who is alone.
class QuizGame : public ChannelGame {
public:
    explicit QuizGame(Room& room);

    void OnMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    void OnSpectatorMessage(const Member& member, uint8_t subType) override;
    void OnLeave(Member& member) override;

    // ---- For tests, which may also change them before they matter
    std::vector<uint32_t> questions, cards;  // in their order
    int asked = 0;                           // questions to all
    double skill = 0.7;                      // of the computer players
    double slowestAnswer = 9.5;              // and the seconds that they take at most
    bool computersTakeChances = true;
    std::map<uint32_t, uint32_t> gold;      // by player
    uint32_t chanceTaker = 0;               // of the chance that is next, or running
    std::optional<uint32_t> nextCard;       // in place of a draw; 0 for a blank
    void TakeChance(const Member& member);  // each player has one

protected:
    void OnStartNamed() override;
    void TellResult() override;

private:
    enum Message : uint8_t { LIST = 1, START, ANSWER, CHANCE_TAKEN, SPIN, ORDER };
    static constexpr int QUESTIONS = 12, MIDDLE = 6;
    static constexpr size_t ANSWER_BYTES = 100, TOLD_ANSWER_BYTES = 200;
    // What the clients show, in seconds, and what it may take longer on some.
    static constexpr double OPENING = 11.5, RESULT = 8, MAP = 2, STANDINGS = 10, WHEEL_COUNT = 5, WHEEL = 10.6,
                            TO_ANSWER = 11.5, GRACE = 2;

    enum class Phase { Between, Wheel, Question };
    struct Answer {
        uint32_t uid;
        std::string text;
    };
    bool IsTeamGame() const { return Mode() == 34; }
    bool IsAlone() const { return HasPeoplePlaying() && room.Players().size() < 2; }  // and waited for
    void TellList(const Member& member) const;
    void Expect(double seconds, void (QuizGame::*step)());  // unless something else has happened by then
    void Apart(void (QuizGame::*step)());                   // not right after the last message that clients count

    void AwaitNext(double clientsNeed);
    void Ask(const Member& member);
    void Next();
    void AskAll();
    void OpenChance();
    void Spin();
    void EndWheel();
    void Take(const Member& member, const std::string& answer);
    void EndIfAllHaveAnswered();
    void Judge();
    void JudgeQuestion(const Row& question);
    void JudgeChance(const Row* question);
    std::map<uint32_t, int> HandOver(int sum, const std::vector<uint32_t>& givers, const std::vector<uint32_t>& takers);
    void TellAnswers(const std::string& right, const std::map<uint32_t, int>& ranks,
                     const std::map<uint32_t, int>& gains);
    int PrizeOf(const Row& question, int place) const;

    Phase m_phase = Phase::Between;
    uint32_t m_question = 0;  // that is open
    uint32_t m_card = 0;
    std::vector<Answer> m_answers;    // in their order
    std::map<uint32_t, int> m_known;  // how many answers of each player were right, without chances
    std::set<uint32_t> m_wantNext, m_haveTakenChance;
    std::vector<uint32_t> m_cardsLeft;
    bool m_isSpun = false;
    int m_step = 0;  // counts what has happened, so that an expectation knows whether it is still one
    int64_t m_lastTold = 0;
    int64_t m_standingsEnd = 0;  // about, on the clients
};

}  // namespace Local
