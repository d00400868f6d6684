/*
 * Describes the four bomb modes as rows of settings and registers them. Each builder starts from
 * the plain row of its style, lets SetUpBomb() lay the bomb's common settings over it and then
 * adds what is special to the style. The fam modes take a finished bomb row and change it once
 * more through SetUpFamMatch(). Later steps overwrite or extend earlier ones, so their order
 * matters.
 */
#include "avatar/animation/animation_types.h"
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/texts/text_enum.h"
#include "data/tables/binary_data_reader.h"
#include "modes/bomb/bomb_ceremonies.h"
#include "modes/bomb/bomb_channel.h"
#include "modes/team/team_rows.h"
#include "room/start/line_ups.h"

namespace {

using enum GAMEMODE;

void SetUpBomb(ModeRow& row, const char* title) {
    row.room = {.looksReady = LineUps::TwoOrThreeEach, .title = title, .teamOfSlot = "AAABBB"};
    row.launch.registersObject = false;
    // Swaps the screen within the plain row's list, so it keeps its place among the others.
    std::ranges::replace(row.buildUp.screens, UITYPE::CLASSIC_SCORE, UITYPE::BOMB_UI);
    row.buildUp.worldScreens = {UITYPE::SPOTLIGHT_TS};
    // BombStage::BeginShow() looks for a ScoreManager_Classic_TS to learn who leads; without one
    // no dance time is staged.
    row.buildUp.board = "ScoreManager_Classic_TS";
    row.buildUp.boardScreen = UITYPE::BOMB_UI;
    row.rules.hasCameraCuts = false;
    row.buildUp.sounds = {eSoundEffect::SE_BS_Intro, eSoundEffect::SE_BS_Bomb, eSoundEffect::SE_BS_Siren,
                          eSoundEffect::SE_BS_Save, eSoundEffect::SE_BS_Outro};
    row.rules.isTotalScore = false;
    row.dancers.dances = &BinaryDataReader::dicBombDance;
    // CharCtrl_Bomb plays these clips by name: the first while holding the bomb, the second after
    // an explosion.
    row.dancers.clips = {{"Bomb_Idle", DANCETYPE::BOMB_IDLE}, {"Bomb", DANCETYPE::BOMB}};
    row.result.scoreGround = 2;
    row.channel = MakeChannel<BombChannel>;
}

// Needs a row that has been through SetUpBomb(), because it appends to the screens and clips set
// there.
void SetUpFamMatch(ModeRow& row, BGType background) {
    // Assigns the whole room anew, so the title and the slots' teams from SetUpBomb() do not
    // survive; fields not named here get their defaults.
    row.room = {.guests = ModeRoom::Guests::FamMembers,
                .looksReady = LineUps::TwoFullFams,
                .others = {{LineUps::TwoFams, TextEnum::StartGame_Error_Condition}}};
    row.launch.background = background;
    row.buildUp.screens.push_back(UITYPE::BOMB_INTRO);
    row.buildUp.worldScreens.push_back(UITYPE::BOMB_ENDING_EFFECT);
    // Added to the style's own lead-in: 3 seconds would become 8. BubbleManager_Bomb::Open()
    // relies on this sum when it works out where the opening ends.
    row.rules.leadIn += BombCeremonies::SECONDS_OF_OPENING;
    // BombStage::Open() plays the first and CharCtrl_Bomb::Close() the second. They are put in
    // front of the bomb's clips, whose order among themselves stays.
    row.dancers.clips.insert(row.dancers.clips.begin(),
                             {{"Opening", DANCETYPE::OPENING}, {"Ending", DANCETYPE::ENDING}});
    row.dancers.openInPose = false;
}

ModeRow BombClassic() {
    ModeRow row = ModeRow::PlainClassic();
    SetUpBomb(row, "wait_week_board_mode_bomb_classic");
    row.launch.scene = SCENE::INGAME_BOMB_CLASSIC;
    row.launch.background = BGType::Bomb_Classic;
    row.launch.object = row.launch.avatars = "CharManager_Bomb_Classic";
    row.buildUp.loop = "InGameManager_BombClassic";
    row.buildUp.camera = "Camera/CameraAni_BS_Classic";
    row.buildUp.afterScreens = LeaveGradesToTheHeads;
    row.rules.resultMode = BOMB_CLASSIC;
    row.rules.hasFever = false;
    row.rules.danceTimeEvery = 10;
    return row;
}

ModeRow BombBubble() {
    ModeRow row = ModeRow::PlainBubble();
    SetUpBomb(row, "wait_week_board_mode_bomb_bubble");
    row.launch.scene = SCENE::INGAME_BOMB_BUBBLE;
    row.launch.background = BGType::Bomb_Bubble;
    row.launch.object = row.launch.avatars = "CharManager_Bubble_Bomb";
    row.buildUp.hasWowEffect = false;
    row.buildUp.lastPause = 0;
    row.buildUp.loop = "BubbleManager_Bomb";
    row.buildUp.camera = "Camera/CameraAni_BS_Bubble";
    row.rules.hasPeriodicReports = false;
    row.rules.cheersAllWow = false;
    row.rules.showsDanceTimeBanner = false;
    row.rules.missionGradeShown = MissionGradeShown::FeverOnly;
    return row;
}

// Everything but the fam's settings comes from BombClassic(), resultMode included, which stays
// BOMB_CLASSIC.
ModeRow FamBombClassic() {
    ModeRow row = BombClassic();
    SetUpFamMatch(row, BGType::FamBomb_Classic);
    return row;
}

ModeRow FamBombBubble() {
    ModeRow row = BombBubble();
    SetUpFamMatch(row, BGType::FamBomb_Bubble);
    return row;
}

// A rotation mode shares the builder of its plain mode, so a change to that builder reaches both,
// and the fam mode built on it as well.
const ModeRow::Registration BOMB_ROWS[] = {
    {{BOMB_CLASSIC, ROTATION_BOMB_CLASSIC}, BombClassic},
    {{BOMB_BUBBLE, ROTATION_BOMB_BUBBLE}, BombBubble},
    {{FAMBOMB_CLASSIC}, FamBombClassic},
    {{FAMBOMB_BUBBLE}, FamBombBubble},
};

}  // namespace
