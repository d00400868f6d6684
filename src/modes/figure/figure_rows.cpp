/*
 * Registers the mode of Classic songs on ice as one row of settings. FigureClassic starts from the
 * plain Classic row and overwrites what differs: the room, the scene and its objects, the screens,
 * the dancers' clips, the choice of songs and the rules. Classes are given by their names as
 * strings, so renaming one means changing it here too.
 */
#include "avatar/animation/animation_types.h"
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_type.h"
#include "core/sound/music_info_table.h"
#include "core/sound/music_records.h"
#include "core/sound/sound_manager.h"
#include "core/stage/stage_loader.h"
#include "core/texts/text_enum.h"
#include "data/tables/binary_data_reader.h"
#include "modes/figure/figure_channel.h"
#include "modes/team/team_rows.h"
#include "play/scenes/ingame_classic_scene_ctrl.h"
#include "play/stage_records.h"
#include "room/start/line_ups.h"

class Figure_ClassicSceneCtrl : public InGame_ClassicSceneCtrl {
    COMPONENT(Figure_ClassicSceneCtrl)
};
REFLECT(Figure_ClassicSceneCtrl, InGame_ClassicSceneCtrl)

namespace {

// The scenery is hidden from those who have switched stages off, but the podium is needed.
Routine HideScenery(Ref<InGameSceneCtrl> scene) {
    // This runs as soon as the function is called, as it is no coroutine itself; the routine it
    // gives back is that of LeaveGradesToTheHeads, so whoever waits for it waits for the grades
    // alone. A stage without a child called "object" is left as it is.
    Ref<SceneObject> scenery = StageLoader::Inst()->m_Obj->FindChild("object");
    if (scenery) scenery->SetActive(PlayerInfo::Inst()->m_OnBackground);
    return LeaveGradesToTheHeads(scene);
}

ModeDancers Skaters() {
    using enum DANCETYPE;
    // The text on the left is the name by which a clip is asked for, the value beside it the dance
    // that is played. "Opening" is the one entry with a source of its own.
    return {.dances = &BinaryDataReader::dicFigureDance,
            .generic = GenericClips{"AniCtrl/Figure_User",
                                    {{"Win1", Figure_First},
                                     {"Win2", Figure_Second},
                                     {"Win3", Figure_Third},
                                     {"Fail1", Figure_Fail1},
                                     {"Fail2", Figure_Fail2},
                                     {"Ready", Figure_Skating},
                                     {"SpecialDence1", Figure_Spin1},
                                     {"SpecialDence2", Figure_Spin2},
                                     {"Opening", READY, ModeClip::Source::Ready},
                                     {"Figure_Frustrate_1", Figure_Frustrate_1},
                                     {"Figure_Frustrate_2", Figure_Frustrate_2}}}};
}

// Gives back the test and doesn't run it. Both ends count: a song of 120 or 200 BPM fits, one of
// 201 doesn't. The levels 4 to 8 are the same that levelChances lists below, so change the two
// together.
ModeSongs::Test SkatingSongs() {
    return [](const MusicInfo& song) {
        return song.m_BPM >= 120 && song.m_BPM <= 200 && song.m_Level >= 4 && song.m_Level <= 8;
    };
}

ModeRow FigureClassic() {
    constexpr float SECONDS_OF_INTRO = 4;
    ModeRow row = ModeRow::PlainClassic();
    // Assigns the whole room, so a member not named here falls back to its default and not to what
    // PlainClassic has set.
    row.room = {
        .looksReady = LineUps::SixPlayers,
        .others = {{LineUps::SixPlayers, TextEnum::StartGame_Error_Condition}},
        .choice = ModeRoom::Choice::Nothing,
        .stage = StageType::FIGURE,
        .draw = ModeRoom::Draw::AnySong,
        .ownSong = [](GAMEMODE mode) { return SoundManager::MusicInfoTable()->GetRandomInfo_Figure(mode); },
        .levelChances = {{20, 4}, {30, 5}, {40, 6}, {80, 7}, {100, 8}},
        .playCount = {5, "wait_figure_board_base", TextEnum::Figure_Help},
    };
    row.launch.scene = SCENE::INGAME_FIGURE_CLASSIC;
    row.launch.background = BGType::Figure_Classic;
    row.launch.object = row.launch.avatars = "Figure_CharManager_Classic";
    row.launch.clearsSingleGame = true;
    // The score screen is swapped in place, which keeps the order of the list. boardScreen below
    // has to name the same screen.
    std::ranges::replace(row.buildUp.screens, UITYPE::CLASSIC_SCORE, UITYPE::FIGURE_UI);
    row.buildUp.boardScreen = UITYPE::FIGURE_UI;
    row.buildUp.loop = "Figure_ClassicManager";
    row.buildUp.camera = "Camera/M_S_Camera_FigureSkating";
    row.buildUp.stage = [] { return StageLoader::Inst()->GetStageID(StageType::FIGURE); };
    row.buildUp.stageNeed = StageNeed::Always;
    row.buildUp.lastPause = 0;
    // HideScenery calls LeaveGradesToTheHeads itself, since there is just this one hook.
    row.buildUp.afterScreens = HideScenery;
    row.buildUp.endingLight = {};
    row.dancers = Skaters();
    row.songs.fitting = SkatingSongs;
    row.result.hasRecordStars = false;
    row.rules.resultMode = GAMEMODE::FIGURE_CLASSIC;
    row.rules.leadIn = SECONDS_OF_INTRO;
    row.rules.hasFever = false;
    row.rules.isTotalScore = false;
    row.rules.numbersItsReports = true;
    row.rules.hasCameraCuts = false;
    row.rules.boardCounter = BoardCounter::None;
    row.channel = MakeChannel<FigureChannel>;
    return row;
}

// Nothing uses this constant by name: its constructor does the work when the program initializes
// its statics.
const ModeRow::Registration FIGURE_ROW({GAMEMODE::FIGURE_CLASSIC}, FigureClassic);

}  // namespace
