#pragma once
#include "modes/team/grades/judge_effect_manager.h"

enum class MISSION_JUDGE : int;

// What is announced after a round of a duel: both dancers' grades, who has won it, and a crowd in the winners' colour.
class JudgeEffectManager_DanceFighter : public TeamCrazyCounts {
    COMPONENT(JudgeEffectManager_DanceFighter)
public:
    void OnCreate() override;

private:
    void WinnerTeam(TEAM team);
    void WinUserCount(TEAM winTeam, int count, const std::vector<uint32_t>& changeUID);
    void ClassicJudge(MISSION_JUDGE judgeA, MISSION_JUDGE judgeB);
    Routine PlayAudience(TEAM team);

    Ref<Sprite> WinnerSprite, KillSprite, KillCount, TeamAWow, TeamBWow, AudienceSprite;
};
