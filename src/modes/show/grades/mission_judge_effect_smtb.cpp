/*
 * Lights the marks of the teams that were all Wow in a mission and puts them out a second later.
 * m_Team is sorted by team, A first, while the places follow the order on stage, so OnStart has to
 * map one to the other.
 */
#include "modes/show/grades/mission_judge_effect_smtb.h"

#include "events/event_hub.h"
#include "modes/show/show_teams.h"
#include "platform/ui/sprite.h"

REFLECT(MissionJudgeEffect_SMTBClassic, Component, FIELDS(m_Team), METHODS(Hide))

void MissionJudgeEffect_SMTBClassic::OnStart() {
    constexpr float HEIGHT = -190;
    std::vector<TEAM> teams = TeamsOfShow();
    for (size_t i = 0; i < teams.size(); ++i) {
        size_t mark = size_t(teams[i]) - size_t(TEAM::TEAM_A);
        m_Team[mark]->Object().SetLocalPosition({PlaceAcross(teams.size(), i), HEIGHT, 0});
    }
    Hide();
    EventHub::OnRecvTeamJudge.Add(this, &MissionJudgeEffect_SMTBClassic::TeamJudge);
}

void MissionJudgeEffect_SMTBClassic::Hide() {
    for (const Ref<Sprite>& mark : m_Team) mark->SetAlpha(0);
}

void MissionJudgeEffect_SMTBClassic::TeamJudge(bool teamA, bool teamB, bool teamC) {
    const bool areAllWow[] = {teamA, teamB, teamC};
    for (size_t i = 0; i < m_Team.size(); ++i)
        if (areAllWow[i]) m_Team[i]->SetAlpha(1);
    // Each judgement starts the second anew. The pending Hide of the one before would otherwise
    // cut this one short.
    CancelCalls("Hide");
    CallLater("Hide", 1);
}
