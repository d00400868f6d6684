/*
 * Turns a judgement from the server into marks over the listed dancers and team events on the hub.
 * Score_JellyCat keeps the first init record, because TakeAlarm needs the towers' full hit points
 * from it. TakeAlarm also remembers the judgement it is given for the next comparison, so it has
 * to run once for each, whichever teams succeeded.
 */
#include "modes/jelly_cat/hud/jelly_cat_judge.h"

#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "modes/jelly_cat/jelly_cat_records.h"
#include "modes/jelly_cat_types.h"
#include "modes/team/dancers/char_ctrl_ts.h"
#include "play/stage/dancers/char_manager_ingame.h"

REFLECT(JellyCatJudge, Component)

void JellyCatJudge::OnCreate() {
    EventHub::OnRecvJellyCat.Add(this, &JellyCatJudge::Score_JellyCat);
}

void JellyCatJudge::Score_JellyCat(const std::shared_ptr<JellyCatNetData>& data) {
    using enum MISSION_TEAM_JUDGE;
    if (auto init = std::dynamic_pointer_cast<JellyCatNetDataInit>(data); init && !initData) initData = init;
    auto judge = std::dynamic_pointer_cast<JellyCatNetDatajudge>(data);
    Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find();
    if (!judge || !dancers) return;

    std::array<bool, 2> hasTeamMadeIt{true, true};
    bool hasPlayerMadeIt = true;
    for (const JellyCatStanding::User& user : judge->users) {
        Ref<CharCtrl_TS> dancer = dancers->GetCharCtrl(int(user.slot)).As<CharCtrl_TS>();
        if (!dancer) continue;
        dancer->HeadJudge(user.sussecs);
        // One miss clears the flag for the whole team.
        hasTeamMadeIt[TeamIndex(dancer->m_Team)] &= user.sussecs;
        if (IsOwnSlot(int(user.slot))) hasPlayerMadeIt = user.sussecs;
    }
    bool isAlarmed = TakeAlarm(judge);
    for (TEAM team : {TEAM::TEAM_A, TEAM::TEAM_B}) {
        if (!hasTeamMadeIt[TeamIndex(team)]) {
            // Only the player's own team hears of a miss, and the verdict is the player's own:
            // SUCCESS for one who made it in a team that did not.
            if (team == PlayerInfo::Inst()->NowTeam)
                EventHub::MissionTeamJudge(team, hasPlayerMadeIt ? SUCCESS : FAIL, hasPlayerMadeIt);
        } else if (!isAlarmed) {
            EventHub::MissionTeamJudge(team, TEAM_SUCCESS, hasPlayerMadeIt);
        }
    }
}

// A tower that has just passed a mark is the greater news.
bool JellyCatJudge::TakeAlarm(std::shared_ptr<JellyCatNetDatajudge> judge) {
    auto before = std::exchange(prevData, judge);
    // The first judgement has nothing to be compared with, so it raises no alarm.
    if (!before || !initData) return false;
    for (size_t team = 0; team < judge->towers.size(); ++team)
        if (PassedMark(before->towers[team].hp, judge->towers[team].hp, initData->towers[team].hp) > 0) return true;
    return false;
}
