/*
 * Describes the team survival modes as data. Each builder takes a plain Classic or Bubble row,
 * overwrites what differs and returns it, and TEAM_ROWS ties the builders to game modes. Other
 * team modes may begin from the same two builders, so a change in them reaches further than
 * survival.
 */
#include "modes/team/team_rows.h"

#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_type.h"
#include "modes/team/team_channel.h"
#include "platform/scene/scene.h"
#include "play/classic/display/judge_rnd_classic.h"
#include "play/scenes/ingame_scene_ctrl.h"
#include "room/start/line_ups.h"

ModeRow TeamClassicRow() {
    ModeRow row = ModeRow::PlainClassic();
    // This replaces the whole struct: a room setting of the plain row that is not named here falls
    // back to its default. In teamOfSlot each letter stands for one slot, the first three for team
    // A and the last three for team B.
    row.room = {
        .looksReady = LineUps::EvenTeams, .title = "wait_week_board_mode_survival_classic", .teamOfSlot = "AAABBB"};
    row.launch.scene = SCENE::INGAME_TS_CLASSIC;
    row.launch.background = BGType::Team_Classic;
    row.launch.object = "CharManager_TS_Classic";
    row.launch.avatars = "CharManager_Classic_TS";
    row.launch.registersObject = false;
    // The list replaces that of the plain row and adds nothing to it, so every screen the mode
    // needs has to stand here, the one named as boardScreen included.
    row.buildUp.screens = {UITYPE::CLASSIC_COMBO,      UITYPE::CLASSIC_JUDGEEFFECT, UITYPE::TS_CLASSIC_SCORE,
                           UITYPE::CLASSIC_KEYNOTEBAR, UITYPE::CLASSIC_INPUT,       UITYPE::CLASSIC_MUSICINFO,
                           UITYPE::INGAME_SHORTCUT,    UITYPE::TEAMJUDGE,           UITYPE::SHORTCHAT_WINDOW};
    // Classic keeps no world screens, whereas the Bubble row puts SPOTLIGHT_TS there.
    row.buildUp.worldScreens.clear();
    row.buildUp.board = "ScoreManager_Classic_TS";
    row.buildUp.boardScreen = UITYPE::TS_CLASSIC_SCORE;
    row.buildUp.loop = "InGameManager_Classic_TS";
    row.buildUp.camera = "Camera/CameraAni_TS";
    row.rules.resultMode = GAMEMODE::TEAM_CLASSIC;
    row.rules.hasFever = false;
    row.rules.isTotalScore = false;
    row.rules.cheersAllWow = false;
    row.rules.usesSpotlight = false;
    row.rules.songEnd = SongEnd::WithTheMusic;
    row.result.scoreGround = 2;
    // The channel has to fit the server's packets: this one reads four team totals,
    // TeamBubbleChannel six.
    row.channel = MakeChannel<TeamClassicChannel>;
    return row;
}

ModeRow TeamBubbleRow() {
    ModeRow row = ModeRow::PlainBubble();
    row.room = {
        .looksReady = LineUps::EvenTeams, .title = "wait_week_board_mode_survival_bubble", .teamOfSlot = "AAABBB"};
    row.launch.scene = SCENE::INGAME_TS_BUBBLE;
    row.launch.background = BGType::Team_Bubble;
    row.launch.object = row.launch.avatars = "CharManager_Bubble_TS";
    row.buildUp.screens = {UITYPE::MISSION_JUDGE_EFFECT_TS, UITYPE::CLASSIC_MUSICINFO, UITYPE::FEVER_EFFECT,
                           UITYPE::INGAME_SHORTCUT,         UITYPE::SHORTCHAT_WINDOW,  UITYPE::TS_CLASSIC_SCORE};
    row.buildUp.worldScreens = {UITYPE::SPOTLIGHT_TS};
    row.buildUp.board = "ScoreManager_Classic_TS";
    row.buildUp.boardScreen = UITYPE::TS_CLASSIC_SCORE;
    row.buildUp.loop = "BubbleManager_TS";
    row.buildUp.camera = "Camera/CameraAni_TS_Bubble";
    row.rules.isTotalScore = false;
    row.rules.hasPeriodicReports = false;
    row.rules.reportsCrazy = true;
    row.rules.cheersAllWow = false;
    row.rules.showsDanceTimeBanner = false;
    row.rules.missionGradeShown = MissionGradeShown::Never;
    row.result.scoreGround = 2;
    row.channel = MakeChannel<TeamBubbleChannel>;
    return row;
}

Routine LeaveGradesToTheHeads(Ref<InGameSceneCtrl>) {
    // Needs a JudgeRnd_Classic in the scene, so it can run only after the screens have been built.
    Scene::FindFirst<JudgeRnd_Classic>(true)->SkipMissionJudge(true);
    co_return;
}

static ModeRow SurvivalBubble() {
    ModeRow row = TeamBubbleRow();
    // Set here and not in TeamBubbleRow, it stays out of other modes that begin from that row.
    row.teams.marksWhoIsOut = false;
    return row;
}

// A mode and its rotation twin share one builder, so they cannot drift apart.
static const ModeRow::Registration TEAM_ROWS[] = {
    {{GAMEMODE::TEAM_CLASSIC, GAMEMODE::ROTATION_TEAM_CLASSIC}, TeamClassicRow},
    {{GAMEMODE::TEAM_BUBBLE, GAMEMODE::ROTATION_TEAM_BUBBLE}, SurvivalBubble},
};
