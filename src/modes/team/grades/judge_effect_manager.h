#pragma once
#include "platform/scene/component.h"

class Sprite;
class TeamCrazyCount;
enum class MISSION_TEAM_JUDGE : int;
enum class TEAM : int;

// What a Bubble team song announces in the middle of the screen: each team's Crazy hits, a round's winners, and that
// the player is out.
class JudgeEffectManager : public Component {
    COMPONENT(JudgeEffectManager)
public:
    void OnCreate() override;
    void OnDestroy() override;

private:
    void OnTeamCrazy(int crazyCountTeamA, int crazyCountTeamB);
    void WinnerTeam(TEAM team);
    void MissionTeamSucces(TEAM team, MISSION_TEAM_JUDGE judge, bool playerJudge);
    void OutPlayer();
    Routine iCleanCrazyCount();

    Ref<TeamCrazyCount> Team_A_Judge, Team_B_Judge;
    Ref<Sprite> WinnerSprite, OutSprite, MissionSprite, RedTeam_MissionSuccecs, BlueTeam_MissionSuccecs;
};
