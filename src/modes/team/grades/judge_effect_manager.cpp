/*
 * Shows team results as the hub reports them. The base class puts up both teams' Crazy hits and
 * has the counts cleared a little later; the derived one announces the round's winners, mission
 * results and that the player is out. Its sprites wait at alpha 0, and PopUp and ShowFor bring
 * them up and fade them again, so nothing here has to hide them afterwards.
 */
#include "modes/team/grades/judge_effect_manager.h"

#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "modes/jelly_cat_types.h"
#include "modes/team/grades/pop_up.h"
#include "modes/team/grades/team_crazy_count.h"
#include "play/bubble/bubble_manager.h"

REFLECT(TeamCrazyCounts, Component, FIELDS(Team_A_Judge, Team_B_Judge))
REFLECT(JudgeEffectManager, TeamCrazyCounts,
        FIELDS(WinnerSprite, OutSprite, MissionSprite, RedTeam_MissionSuccecs, BlueTeam_MissionSuccecs))

// ---- Crazy hits

void TeamCrazyCounts::OnCreate() {
    EventHub::OnTeamCrazy.Add(this, &TeamCrazyCounts::OnTeamCrazy);
}

// Equal teams have both won.
void TeamCrazyCounts::OnTeamCrazy(int crazyCountTeamA, int crazyCountTeamB) {
    Team_A_Judge->Show(crazyCountTeamA, crazyCountTeamA >= crazyCountTeamB);
    Team_B_Judge->Show(crazyCountTeamB, crazyCountTeamB >= crazyCountTeamA);
    iCleanCrazyCount();
}

// The rows' own counts have been added up. Once the next mission has begun, they count that one.
Routine TeamCrazyCounts::iCleanCrazyCount() {
    co_await Seconds(1.1);
    Ref<BubbleManager> loop = BubbleManager::Inst();
    // Looked up and tested after the wait, because the loop may have moved on or gone in those 1.1
    // seconds.
    if (loop && !loop->GetTouchedKeynote()) EventHub::InitCrazyCount();
}

// ---- Announcements

void JudgeEffectManager::OnCreate() {
    // Without this call the Crazy hits would not be subscribed to.
    TeamCrazyCounts::OnCreate();
    for (const Ref<Sprite>& sprite :
         {WinnerSprite, OutSprite, MissionSprite, RedTeam_MissionSuccecs, BlueTeam_MissionSuccecs})
        sprite->SetAlpha(0);
    EventHub::OnWinnerTeam.Add(this, &JudgeEffectManager::WinnerTeam);
    EventHub::OnMissionTeamJudge.Add(this, &JudgeEffectManager::MissionTeamSucces);
    EventHub::OnOutPlayer.Add(this, &JudgeEffectManager::OutPlayer);
}

void JudgeEffectManager::WinnerTeam(TEAM team) {
    WinnerSprite->SetSpriteName(team == TEAM::TEAM_A ? "win_red" : "win_blue");
    PopUp(WinnerSprite);
}

void JudgeEffectManager::MissionTeamSucces(TEAM team, MISSION_TEAM_JUDGE judge, bool playerJudge) {
    auto announce = [](Ref<Sprite> sprite, const char* picture) {
        sprite->SetSpriteName(picture);
        sprite->MakePixelPerfect();
        PopUp(sprite);
    };
    // An observer has no result of their own, though NowTeam may still hold a team from before.
    bool isOwn = !PlayerInfo::Inst()->IsObserver() && team == PlayerInfo::Inst()->NowTeam;
    if (isOwn) announce(MissionSprite, playerJudge ? "Jelly_success" : "Jelly_fail");
    // Comes after the player's own result, which is thus shown even when the team as a whole has
    // not succeeded. If it has, the team's sprite pops up as well.
    if (judge != MISSION_TEAM_JUDGE::TEAM_SUCCESS) return;
    if (team == TEAM::TEAM_A) announce(RedTeam_MissionSuccecs, "Jelly_success_all_small");
    if (team == TEAM::TEAM_B) announce(BlueTeam_MissionSuccecs, "Jelly_success_all_small");
}

void JudgeEffectManager::OutPlayer() {
    // Full alpha for 1.5 seconds without PopUp's shrinking, then a fade of 0.2.
    ShowFor(OutSprite, 1.5f);
}
