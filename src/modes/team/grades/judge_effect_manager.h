#pragma once
#include "platform/scene/component.h"

class Sprite;
class TeamCrazyCount;
enum class MISSION_TEAM_JUDGE : int;
enum class TEAM : int;

// How many Crazy hits each team has made in a mission, in the middle of the screen.
class TeamCrazyCounts : public Component {
    COMPONENT(TeamCrazyCounts)
public:
    // An override of these begins with this class's.
    void OnCreate() override;

private:
    void OnTeamCrazy(int crazyCountTeamA, int crazyCountTeamB);
    Routine iCleanCrazyCount();

    Ref<TeamCrazyCount> Team_A_Judge, Team_B_Judge;
};

// What a Bubble team song announces in the middle of the screen: each team's Crazy hits, a round's winners, and that
// the player is out.
class JudgeEffectManager : public TeamCrazyCounts {
    COMPONENT(JudgeEffectManager)
public:
    void OnCreate() override;

private:
    void WinnerTeam(TEAM team);
    void MissionTeamSucces(TEAM team, MISSION_TEAM_JUDGE judge, bool playerJudge);
    void OutPlayer();

    Ref<Sprite> WinnerSprite, OutSprite, MissionSprite, RedTeam_MissionSuccecs, BlueTeam_MissionSuccecs;
};
