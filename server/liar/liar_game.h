#pragma once
#include "server/play/stake_game.h"

namespace Local {

// All but one know the word. In each round the liar bets, everybody explains the word in turn and votes, and the liar
// wins or loses what was bet from or to the pot. At the end those who aren't bankrupt share what is left in it.
//
// Clients show everything by the moments that the answers carry, and move from one speaker to the next by themselves.
// The server keeps the same times, and waits only for what a client must have sent.
class LiarGame : public StakeGame {
public:
    static constexpr uint32_t LEAST_BET = 100;
    static constexpr int FEWEST_PLAYERS = 3;

    explicit LiarGame(Room& room);
    void OnMessage(const Member& member, uint8_t subType, BodyReader& body) override;
    bool Hears(const Member& member) const override;
    void OnLeave(Member& member) override;

    enum class Phase { ChoosingVoteTime, AwaitingClients, Opening, Talking, Voting, Ending };
    struct Gambler {
        uint32_t uid = 0;
        int slot = 0;
        bool isPerson = false;
        int32_t won = 0;   // in this game, without the stake
        int32_t gain = 0;  // in all, at the end
        bool isBankrupt = false;
        // Of the round:
        uint8_t turn = 0;
        std::string talk;
        std::optional<uint8_t> bet;
        std::optional<uint32_t> vote;  // 0: for nobody
        bool isWaiting = false;        // its client has asked for the next round
    };

    Phase phase = Phase::ChoosingVoteTime;
    std::vector<Gambler> gamblers;  // by slot
    uint32_t fund = 0;              // the pot
    double voteSeconds = 60;
    uint16_t round = 0, lastRound = 5;
    uint32_t liarUid = 0, speakerUid = 0;
    std::string topic, word;
    // Whom a draw will meet; 0 leaves it to chance.
    uint32_t nextLiarUid = 0;
    int insight = 50;  // of a hundred computer players, so many see through the liar

protected:
    void OnStartNamed() override;
    void TellResult() override;

private:
    BodyWriter Moment() const;  // now, as clients read it
    void Enter(Phase next);
    void Later(double seconds, std::function<void()> task);  // unless another phase or speaker has come by then
    Gambler* Find(uint32_t uid);
    uint32_t& GoldOf(const Gambler& gambler);
    bool HasPeople() const { return std::ranges::any_of(gamblers, &Gambler::isPerson); }
    bool AllPeople(const std::function<bool(const Gambler&)>& condition) const;
    int CountSolvent() const { return int(std::ranges::count(gamblers, false, &Gambler::isBankrupt)); }

    void TakeVoteTime(const Member& member, uint32_t milliseconds);
    void SetVoteTime(uint32_t milliseconds);
    void AwaitClients(double secondsOfShow);
    void StartRoundIfAllWait();

    void StartRound();
    void DrawLiar();
    void DrawWord();
    void TellRound(const Member& member);
    void TakeBet(Gambler& gambler, uint8_t type);
    void AnnounceBetIfAllHaveSent();
    void AnnounceBet();

    void GiveWordAfter(uint8_t turn, double pause);
    void TypeHint(const std::string& hint, size_t letters);
    std::string HintFor(const Gambler& computer) const;
    void TakeTalk(Gambler& speaker, bool isDone, const std::string& text);
    void TellTalk(const Gambler& speaker, bool isDone);
    void EndTurn(Gambler& speaker);

    void BeginVote(double pause);
    void TakeVote(Gambler& voter, uint32_t suspect);
    uint32_t SuspectOf(const Gambler& computer) const;
    void CountVotesIfAllHaveVoted();
    void CountVotes();
    bool IsLiarCaught() const;
    void MoveGold(bool isLiarWin);

    void TellState(bool isEnd, bool isRestart, bool isNextTalker, uint32_t talker = 0);
    void GoOnWithout(uint32_t leaver);
    void PassWordOn();
    void EndGame();
    void FinishAfter(double secondsOfShow);
    void ShareFund();

    int m_step = 0;
    uint8_t m_turn = 0;       // the speaker's
    int64_t m_turnStart = 0;  // it may still lie ahead
    uint8_t m_bet = 0;
    uint32_t m_betMoney = 0;
    BodyWriter m_betNotice;
};

}  // namespace Local
