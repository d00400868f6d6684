/*
 * Spreads the groups of Crazy counts across the screen, one for each team in play, and fills them
 * when a mission's counts arrive. Layout and event go by the same index, so m_team must keep the
 * order it had in OnStart.
 */
#include "modes/show/grades/judge_effect_manager_smtb.h"

#include "events/event_hub.h"
#include "modes/show/show_teams.h"
#include "modes/team/grades/team_crazy_count.h"
#include "platform/scene/scene_object.h"

REFLECT(JudgeEffectManager_SMTB, Component, FIELDS(m_Groups))

void JudgeEffectManager_SMTB::OnCreate() {
    // An event that comes before OnStart finds m_team empty, and the loop then shows nothing.
    EventHub::OnRecvCrazyCount_SMTB.Add(this, &JudgeEffectManager_SMTB::OnCrazyCount);
}

void JudgeEffectManager_SMTB::OnStart() {
    constexpr float HEIGHT = -170;
    m_team = TeamsOfShow();
    for (size_t i = 0; i < std::min(m_team.size(), m_Groups.size()); ++i)
        m_Groups[i]->Object().SetLocalPosition({PlaceAcross(m_team.size(), i), HEIGHT, 0});
}

// After a draw nobody has won.
void JudgeEffectManager_SMTB::OnCrazyCount(TEAM winTeam, int teamACrazyCount, int teamBCrazyCount,
                                           int teamCCrazyCount) {
    const int counts[] = {teamACrazyCount, teamBCrazyCount, teamCCrazyCount};
    // The counts lie in team order, the groups in stage order: a group of TEAM_B takes counts[1],
    // wherever it stands.
    for (size_t i = 0; i < std::min(m_team.size(), m_Groups.size()); ++i)
        m_Groups[i]->Show(counts[size_t(m_team[i]) - size_t(TEAM::TEAM_A)], m_team[i] == winTeam);
}
