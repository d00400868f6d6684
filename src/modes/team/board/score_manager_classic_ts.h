#pragma once
#include "play/result/result_keeper.h"
#include "room/room_types.h"

class TS_Score_Count;
class TS_Score_Team;

// The board of two teams. It says who leads and who has won a round, and keeps each team's result.
class ScoreManager_Classic_TS : public ResultKeeper {
    COMPONENT(ScoreManager_Classic_TS)
public:
    void OnCreate() override;
    void OnStart() override;

    std::vector<int> GetWinnerSlot() const { return GetWinnerSlot(m_WinnerTeam); }  // of the red team when none leads
    std::vector<int> GetWinnerSlot(TEAM team) const;
    int GetCrazyCount(TEAM team) const;
    Ref<TS_Score_Team> Board(TEAM team) const { return team == TEAM::TEAM_B ? m_Blue : m_Red; }

    void SetResult(const ResultRows& result) override;
    void Fill(GameResult& screen, const PlayTally& tally) const override;

    ResultRows m_TeamAResult, m_TeamBResult;
    TEAM m_WinnerTeam = TEAM::NONE;  // or who leads. A mode that decides otherwise sets it before the result is shown.

protected:
    virtual void RecvTeamScore_TS(bool isComplete, const std::vector<int>& score);

private:
    void CheckWinnerTeamSameLife();
    ResultRows Take(const ResultRows& result, TEAM team) const;

    Ref<TS_Score_Count> m_Count;
    Ref<TS_Score_Team> m_Red, m_Blue;
    int TeamACount = 0, TeamBCount = 0;
};
