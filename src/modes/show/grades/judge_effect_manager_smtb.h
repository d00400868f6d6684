#pragma once
#include "platform/scene/component.h"

class TeamCrazyCount;
enum class TEAM : int;

// In the Bubble style: each team's Crazy hits in a mission.
class JudgeEffectManager_SMTB : public Component {
    COMPONENT(JudgeEffectManager_SMTB)
public:
    void OnCreate() override;
    void OnStart() override;

private:
    void OnCrazyCount(TEAM winTeam, int teamACrazyCount, int teamBCrazyCount, int teamCCrazyCount);

    std::vector<Ref<TeamCrazyCount>> m_Groups;  // from the left
    std::vector<TEAM> m_team;
};
