/*
 * Describes the two styles of a show as mode rows. Each builder starts from the plain row of its
 * style, lets SetUpShow write what both shows share, and then sets its own scene, screens, loop
 * and channel. The order counts: SetUpShow edits what the plain row holds, and the later lines of
 * a style build on its result.
 */
#include "avatar/animation/animation_types.h"
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "data/tables/binary_data_reader.h"
#include "modes/show/show_channel.h"
#include "modes/team/team_rows.h"
#include "play/stage/board/music_info_classic.h"
#include "room/start/line_ups.h"

namespace {

using enum GAMEMODE;

void SetUpShow(ModeRow& row, const char* title) {
    // The whole part is replaced, so fields not named here get their defaults, not the plain row's
    // values. Slots 0 and 1 are team A, 2 and 3 team B, 4 and 5 team C.
    row.room = {.looksReady = LineUps::Pairs, .title = title, .teamOfSlot = "AABBCC"};
    row.launch.registersObject = false;
    // The show's screen takes over the position of the score screen in the list. Where that one is
    // not listed, nothing changes.
    std::ranges::replace(row.buildUp.screens, UITYPE::CLASSIC_SCORE, UITYPE::SMTB_UI);
    row.buildUp.worldScreens = {UITYPE::SPOTLIGHT_TS};
    row.buildUp.boardScreen = UITYPE::SMTB_UI;
    row.buildUp.camera = "Camera/CameraAni_SMTB";
    row.rules.hasCameraCuts = false;
    row.rules.isTotalScore = false;
    row.rules.pingsAtOnce = true;
    row.rules.showsSceneEarly = true;
    row.buildUp.endingLight = {-0.4f, 0.1f, 0.5f};
    row.buildUp.sounds = {eSoundEffect::SE_SMTB_Win, eSoundEffect::SE_SMTB_End, eSoundEffect::SE_SMTB_Roll,
                          eSoundEffect::SE_SMTB_Intro};
    row.dancers.dances = &BinaryDataReader::dicSMTBdance;
    // HonourPair plays the clip by this very name, so the two strings must stay alike.
    row.dancers.generic = {"AniCtrl/ShoeMeTheBeatGeneric",
                           {{"CoupleWin", DANCETYPE::COUPLEWIN, ModeClip::Source::ByCouple}}};
    row.result.scoreGround = 3;
}

// It lies under the couples' board.
Routine LowerSongInfo(Ref<InGameSceneCtrl>) {
    // This has to wait until the screens are built, since the song info must exist by then; hence
    // its place in afterScreens.
    UIManager::Inst()->UIObj(UITYPE::CLASSIC_MUSICINFO)->Get<MusicInfo_Classic>()->SetDepth(0);
    co_return;
}

ModeRow ShowClassic() {
    ModeRow row = ModeRow::PlainClassic();
    SetUpShow(row, "wait_week_board_mode_smtb_classic");
    row.launch.scene = SCENE::INGAME_SMTB_CLASSIC;
    row.launch.background = BGType::SMTB_Classic;
    row.launch.object = "CharManager_SMTB_Classic";
    row.launch.avatars = "CharManager_SMTBClassic";
    // Added to the list, so the screens from the plain row and SetUpShow stay.
    row.buildUp.screens.push_back(UITYPE::JUDGEEFFECT_SMTBClassic);
    // This is the name of the component in its REFLECT line, and a renamed class needs the change
    // here too.
    row.buildUp.loop = "IngameManager_SMTBClassic";
    row.buildUp.loopObject = "SMTBClassic_Manager";
    row.buildUp.afterScreens = LeaveGradesToTheHeads;
    row.buildUp.lastPause = 0;
    row.rules.hasFever = false;
    row.rules.danceTimeEvery = 10;
    row.rules.resultMode.reset();
    row.channel = MakeChannel<ShowClassicChannel>;
    return row;
}

ModeRow ShowBubble() {
    ModeRow row = ModeRow::PlainBubble();
    SetUpShow(row, "wait_week_board_mode_smtb_bubble");
    row.launch.scene = SCENE::INGAME_SMTB_BUBBLE;
    row.launch.background = BGType::SMTB_Bubble;
    // One name serves both fields here, while the Classic style has two.
    row.launch.object = row.launch.avatars = "CharManager_Bubble_SMTB";
    row.buildUp.screens.push_back(UITYPE::JUDGEEFFECT_SMTB);
    row.buildUp.loop = "BubbleManager_SMTB";
    row.buildUp.afterScreens = LowerSongInfo;
    row.buildUp.lastPause = 0;
    row.rules.hasPeriodicReports = false;
    row.rules.reportsCrazy = true;
    row.rules.cheersAllWow = false;
    row.rules.showsDanceTimeBanner = false;
    row.rules.missionGradeShown = MissionGradeShown::FeverOnly;
    // This channel expects 12 bytes of Crazy counts in each outcome that the Classic one does not
    // read, so the two cannot be swapped.
    row.channel = MakeChannel<ShowBubbleChannel>;
    return row;
}

// Both modes of an entry share one builder, so a change to it reaches the rotation mode as well.
const ModeRow::Registration SHOW_ROWS[] = {
    {{SMTB_CLASSIC, ROTATION_SMTB_CLASSIC}, ShowClassic},
    {{SMTB_BUBBLE, ROTATION_SMTB_BUBBLE}, ShowBubble},
};

}  // namespace
