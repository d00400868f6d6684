#pragma once
#include "play/result/result_keeper.h"
#include "room/room_types.h"

class SMTB_ScoreSlot;
class Score_Observer;

// The board of a show: a row for each team, the leaders on top. Beats count first, then the score. It ends the game
// when fewer than two teams are left, and keeps each team's result.
class SMTB_Score : public ResultKeeper {
    COMPONENT(SMTB_Score)
public:
    static Ref<SMTB_Score> Find();
    void OnCreate() override;

    void Init(const std::vector<std::shared_ptr<UserInfo>>& users);
    void EmptySlot(TEAM team);  // it has nobody left

    // Who leads; of equal ones the red team, then the blue one. NONE and nobody when no team is left.
    TEAM GetWinnerTeam() const;
    std::vector<int> GetWinnerSlot() const;  // those who are still there
    std::map<TEAM, int> GetTeamRank() const;
    int TopTeamBeat() const;

    void SetResult(const ResultRows& result) override;
    void Fill(GameResult& screen, const PlayTally& tally) const override;

private:
    void RecvScore(int teamAScore, int teamBScore, int teamCScore, int teamABeat, int teamBBeat, int teamCBeat);
    void UpdatePos();
    Ref<SMTB_ScoreSlot> Leader() const;

    std::vector<Ref<SMTB_ScoreSlot>> TeamSlot;        // by team
    std::vector<Ref<SMTB_ScoreSlot>> m_ScoreSorting;  // from the top; without the empty ones
    Ref<Score_Observer> m_Observer;
    std::map<TEAM, ResultRows> m_results;
};
