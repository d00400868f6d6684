/*
 * Builds the settings of four modes, a classic and a bubble fight against each of two bosses. Each
 * row starts as the plain row of its style and passes through MeetBoss, which lays down what all
 * four share. The style's own settings come next, then MeetRuzizoz where he is the boss, and
 * LaunchedAs adds the names, scene and ticket. Later steps overwrite or edit what earlier ones
 * left, so their order matters. EXPLORER_ROWS ties each mode to the function that builds its row.
 */
#include "core/rules/custom_function_modes.h"
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_type.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/stage/stage_loader.h"
#include "core/texts/text_enum.h"
#include "modes/explorer/explorer_channel.h"
#include "modes/team/team_rows.h"
#include "play/scenes/ingame_bubble_scene_ctrl.h"
#include "play/scenes/ingame_classic_scene_ctrl.h"
#include "play/stage_records.h"
#include "room/start/line_ups.h"

// What the explorers' scenes build stands in the rows.
#define EXPLORER_SCENE(Name, Base) \
    class Name : public Base {     \
        COMPONENT(Name)            \
    };                             \
    REFLECT(Name, Base)

EXPLORER_SCENE(Explorer_ClassicSceneCtrl, InGame_ClassicSceneCtrl)
EXPLORER_SCENE(Explorer_BubbleSceneCtrl, InGame_BubbleSceneCtrl)
EXPLORER_SCENE(Explorer_Ruzizoz_Classic_SceneCtrl, InGame_ClassicSceneCtrl)
EXPLORER_SCENE(Explorer_Ruzizoz_Bubble_SceneCtrl, InGame_BubbleSceneCtrl)

namespace {

using enum GAMEMODE;

// Serves both styles, because the mode it is given decides whether the bubble table or the other
// one is asked.
std::shared_ptr<MusicInfo> LastSong(GAMEMODE mode) {
    return SoundManager::MusicInfoTable()->GetLastMusicInfo(CustomFunction::IsBubbleMode(mode));
}

// Changes the row in place and replaces the whole room, so whatever the plain row held there is
// gone. A room setting that differs between the modes, such as the ticket or the stage, has to be
// written after this call.
void MeetBoss(ModeRow& row) {
    row.room = {
        .looksReady = LineUps::ThreeEach,
        .teams = {{LineUps::MasterHasTicket, TextEnum::CannotStartGame_NoItem},
                  {LineUps::MasterPlays, TextEnum::CannotStartThisMode_Observer},
                  {LineUps::SixPlayers, TextEnum::StartGame_Error_TeamCount},
                  {LineUps::EvenTeams, TextEnum::StartGame_Error_TeamCount}},
        .choice = ModeRoom::Choice::Song,
        .stage = StageType::EXPLORER,
        .ownSong = LastSong,
        .hasClasses = true,
        .hasStars = true,
    };
    row.launch.clearsSingleGame = true;
    // Erasing a screen that isn't in the list does nothing, so the same line serves the plain rows
    // of both styles.
    std::erase(row.buildUp.screens, UITYPE::CLASSIC_SCORE);
    row.buildUp.screens.push_back(UITYPE::EXPLORER_UI);  // which has the camera
    row.buildUp.worldScreens.clear();
    row.buildUp.camera = nullptr;
    // The stage is asked for when this is called, not while the row is being built.
    row.buildUp.stage = [] { return StageLoader::Inst()->GetStageID(StageType::EXPLORER); };
    row.buildUp.lastPause = 0;
    // This assignment drops the plain row's sounds. MeetRuzizoz appends to the eight set here.
    row.buildUp.sounds = {eSoundEffect::Zombie_Siren,    eSoundEffect::Monster_Land, eSoundEffect::Monster_TimeWatch,
                          eSoundEffect::Explorer_Attack, eSoundEffect::SE_BS_Siren,  eSoundEffect::SE_BS_Bomb,
                          eSoundEffect::SE_BS_Save,      eSoundEffect::Explorer_Shield};
    row.dancers.wearTeamBadges = true;
    row.result.showsStarLevel = true;
    row.rules.hasGradeWords = false;
    row.rules.pingsAtOnce = true;
    row.rules.showsSceneEarly = true;
    row.rules.hasFever = false;
    row.rules.hasCameraCuts = false;
    row.rules.usesSpotlight = false;
    row.channel = MakeChannel<ExplorerChannel>;
}

ModeRow MeetRuzizoz(ModeRow row) {
    row.room.stage = StageType::RUZIZOZ;
    // Relies on MeetBoss having put EXPLORER_UI in the list. On a row without it nothing would be
    // replaced, and no error would tell.
    std::ranges::replace(row.buildUp.screens, UITYPE::EXPLORER_UI, UITYPE::EXPLORER_RUZIZOZ_UI);
    row.buildUp.stage = [] { return StageLoader::Inst()->GetStageID(StageType::RUZIZOZ); };
    row.buildUp.sounds.insert(row.buildUp.sounds.end(), {eSoundEffect::Exp_Reset, eSoundEffect::Exp_Shockwave,
                                                         eSoundEffect::Exp_Hammer, eSoundEffect::Exp_Potal});
    row.channel = MakeChannel<ExplorerRuzizozChannel>;
    return row;
}

ModeRow ClassicFight() {
    ModeRow row = ModeRow::PlainClassic();
    MeetBoss(row);
    // The screen list is separate from the rules: MeetBoss turns hasFever off but leaves this
    // screen in.
    std::erase(row.buildUp.screens, UITYPE::FEVER_EFFECT);
    row.buildUp.afterScreens = LeaveGradesToTheHeads;
    // MeetRuzizoz doesn't touch this, so both classic fights carry EXPLORER_CLASSIC here,
    // whichever boss they are against.
    row.rules.resultMode = EXPLORER_CLASSIC;
    row.rules.leadIn = 0;
    row.rules.songEnd = SongEnd::AtItsLength;
    return row;
}

ModeRow BubbleFight() {
    ModeRow row = ModeRow::PlainBubble();
    MeetBoss(row);
    row.buildUp.hidesExit = true;
    row.rules.hasPeriodicReports = false;
    row.rules.showsDanceTimeBanner = false;
    row.rules.notePanelDepth = 4;
    return row;
}

ModeRow LaunchedAs(SCENE scene, BGType background, const char* avatars, const char* loop, int ticket, ModeRow row) {
    row.room.ticket = ticket;
    row.launch.scene = scene;
    row.launch.background = background;
    // One name fills both fields, so the object and the avatars can't differ in these modes.
    row.launch.object = row.launch.avatars = avatars;
    row.buildUp.loop = loop;
    return row;
}

ModeRow ExplorerClassic() {
    return LaunchedAs(SCENE::INGAME_EXPLORER_CLASSIC, BGType::Explorer_Classic, "Explorer_CharManager_Classic",
                      "Explorer_ClassicManager", 260, ClassicFight());
}

ModeRow ExplorerBubble() {
    return LaunchedAs(SCENE::INGAME_EXPLORER_BUBBLE, BGType::Explorer_Bubble, "Explorer_CharManager_Bubble",
                      "Explorer_BubbleManager", 259, BubbleFight());
}

ModeRow RuzizozClassic() {
    // From the inside out: ClassicFight lists EXPLORER_UI, MeetRuzizoz swaps it for his own screen
    // and brings the sounds from eight to twelve, then LaunchedAs sets ticket 276.
    return LaunchedAs(SCENE::INGAME_EXPLORER_RUZIZOZ_CLASSIC, BGType::ExplorerRuzizoz_Classic,
                      "Explorer_Ruzizoz_Claasic_CharManager", "Explorer_Ruzizoz_ClassicManager", 276,
                      MeetRuzizoz(ClassicFight()));
}

ModeRow RuzizozBubble() {
    return LaunchedAs(SCENE::INGAME_EXPLORER_RUZIZOZ_BUBBLE, BGType::ExplorerRuzizoz_Bubble,
                      "Explorer_Ruzizoz_Bubble_CharManager", "Explorer_Ruzizoz_BubbleManager", 275,
                      MeetRuzizoz(BubbleFight()));
}

const ModeRow::Registration EXPLORER_ROWS[] = {
    {{EXPLORER_CLASSIC}, ExplorerClassic},
    {{EXPLORER_BUBBLE}, ExplorerBubble},
    {{EXPLORER_RUZIZOZ_CLASSIC}, RuzizozClassic},
    {{EXPLORER_RUZIZOZ_BUBBLE}, RuzizozBubble},
};

}  // namespace
