#pragma once
#include "platform/scene/component.h"

class Sprite;
enum class MISSION_TEAM_JUDGE : int;
enum class TEAM : int;

// What a team song announces over the Classic bar: the player is out, a new round, a team that was all Wow.
class TS_Classic_TeamJudge : public Component {
    COMPONENT(TS_Classic_TeamJudge)
public:
    void OnCreate() override;
    void OnStart() override;

private:
    void TeamWow(TEAM team);
    void MissionTeamJelly(TEAM team, MISSION_TEAM_JUDGE judge, bool playerJudge);
    void NewRound(bool nextMission);
    void OutPlayer();

    Ref<Sprite> Out, Ready, TeamAWow, TeamBWow;
};
