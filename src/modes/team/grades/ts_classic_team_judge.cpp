/*
 * Shows short announcements by letting one of four sprites stand for a moment and fade. All four
 * are made transparent on creation, OnStart gives the two team sprites the picture from the mode's
 * row if there is one, and after that hub events decide which sprite ShowFor brings up.
 */
#include "modes/team/grades/ts_classic_team_judge.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "modes/jelly_cat_types.h"
#include "modes/team/grades/pop_up.h"
#include "play/row/mode_row.h"

REFLECT(TS_Classic_TeamJudge, Component, FIELDS(Out, Ready, TeamAWow, TeamBWow))

static constexpr float STAYS = 1, OUT_STAYS = 1.5f;

void TS_Classic_TeamJudge::OnCreate() {
    for (const Ref<Sprite>& sprite : {Out, Ready, TeamAWow, TeamBWow}) sprite->SetAlpha(0);
    EventHub::OnNewRound.Add(this, &TS_Classic_TeamJudge::NewRound);
    EventHub::OnTeamWow.Add(this, &TS_Classic_TeamJudge::TeamWow);
    EventHub::OnMissionTeamJudge.Add(this, &TS_Classic_TeamJudge::MissionTeamJelly);
    EventHub::OnOutPlayer.Add(this, &TS_Classic_TeamJudge::OutPlayer);
}

void TS_Classic_TeamJudge::OnStart() {
    std::optional<ModeTeams::Picture> wow = ModeRow::Of(GAMEMODE(SceneManager::GameMode())).teams.wow;
    if (!wow) return;
    for (const Ref<Sprite>& sprite : {TeamAWow, TeamBWow}) {
        sprite->SetSpriteName(wow->sprite);
        // A row without a size leaves the sprite at the picture's own size.
        wow->size ? sprite->SetSize(wow->size->x, wow->size->y) : sprite->MakePixelPerfect();
    }
}

// A value other than the two teams shows nothing here, whereas MissionTeamJelly takes everything
// but TEAM_A as team B.
void TS_Classic_TeamJudge::TeamWow(TEAM team) {
    if (team == TEAM::TEAM_A) ShowFor(TeamAWow, STAYS);
    if (team == TEAM::TEAM_B) ShowFor(TeamBWow, STAYS);
}

void TS_Classic_TeamJudge::MissionTeamJelly(TEAM team, MISSION_TEAM_JUDGE judge, bool) {
    // Observers are left out of this event only; TeamWow does not ask who is watching.
    if (PlayerInfo::Inst()->IsObserver() || judge != MISSION_TEAM_JUDGE::TEAM_SUCCESS) return;
    ShowFor(team == TEAM::TEAM_A ? TeamAWow : TeamBWow, STAYS);
}

void TS_Classic_TeamJudge::NewRound(bool nextMission) {
    if (nextMission) ShowFor(Ready, STAYS);
}

void TS_Classic_TeamJudge::OutPlayer() {
    ShowFor(Out, OUT_STAYS);
}
