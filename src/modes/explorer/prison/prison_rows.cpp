/*
 * Describes the classic and the bubble prison break as rows of settings and registers them. Each
 * builder takes the plain row of its style, lets BuildPrison lay the common part over it, and then
 * sets its own scene, loop and avatars. Later lines win over earlier ones, so the order matters.
 * Loops and avatar managers are given by class name as text, which has to follow when a class is
 * renamed.
 */
#include "avatar/animation/animation_types.h"
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_type.h"
#include "core/sound/music_info_table.h"
#include "core/sound/music_records.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/stage/stage_loader.h"
#include "core/texts/text_enum.h"
#include "data/tables/binary_data_reader.h"
#include "modes/explorer/prison/prison_channel.h"
#include "modes/team/team_rows.h"
#include "play/scenes/ingame_bubble_scene_ctrl.h"
#include "play/scenes/ingame_classic_scene_ctrl.h"
#include "play/stage_records.h"
#include "room/start/line_ups.h"

// Adds nothing to the plain classic controller but a type and a name of its own.
class ExplorerZodaRazo_ClassicSceneCtrl : public InGame_ClassicSceneCtrl {
    COMPONENT(ExplorerZodaRazo_ClassicSceneCtrl)
};
REFLECT(ExplorerZodaRazo_ClassicSceneCtrl, InGame_ClassicSceneCtrl)

class ExplorerZodaRazo_BubbleSceneCtrl : public InGame_BubbleSceneCtrl {
    COMPONENT(ExplorerZodaRazo_BubbleSceneCtrl)
};
REFLECT(ExplorerZodaRazo_BubbleSceneCtrl, InGame_BubbleSceneCtrl)

namespace {

using enum GAMEMODE;

// Both ends count: levels 4 and 10 pass, 3 and 11 don't.
ModeSongs::Test HarderSongs() {
    return [](const MusicInfo& song) { return song.m_Level >= 4 && song.m_Level <= 10; };
}

// Expects a row that is already filled. The room is replaced as a whole, so a ticket set before
// this call would be lost; both builders set theirs after it.
void BuildPrison(ModeRow& row) {
    constexpr float SECONDS_OF_INTRO = 5;
    row.room = {
        .looksReady = LineUps::SixPlayers,
        .others = {{LineUps::SixPlayers, TextEnum::StartGame_Error_Condition}},
        .choice = ModeRoom::Choice::Song,
        .stage = StageType::PRISON,
        .ownSong = [](GAMEMODE mode) { return SoundManager::MusicInfoTable()->GetRandomInfo_ZodaRazo(mode); },
        .hasStars = true,
    };
    row.launch.background = BGType::ExplorerZodarazo;
    row.launch.clearsSingleGame = true;
    // The screens are edited and not replaced, so the others of the plain row stay.
    std::erase(row.buildUp.screens, UITYPE::CLASSIC_SCORE);
    row.buildUp.screens.push_back(UITYPE::EXPLORER_ZODARAZO_UI);
    row.buildUp.worldScreens = {UITYPE::EXPLORER_ZODARAZO_UI_3D, UITYPE::WIN_SPOT};
    row.buildUp.camera = nullptr;
    row.buildUp.stage = [] { return StageLoader::Inst()->GetStageID(StageType::PRISON); };
    row.buildUp.stageNeed = StageNeed::Always;
    row.buildUp.lastPause = 0;
    row.buildUp.sounds = {eSoundEffect::Zombie_Siren,      eSoundEffect::Exp_Reset,   eSoundEffect::Explorer_Shield,
                          eSoundEffect::Monster_TimeWatch, eSoundEffect::SE_BS_Outro, eSoundEffect::Meeting_Fail,
                          eSoundEffect::SE_BS_Bomb,        eSoundEffect::Exp_Gaugeup};
    row.dancers.dances = &BinaryDataReader::dicPrisonDance;
    // "Run" is the name that PrisonDancers plays when a player leaves the cell, so the two must
    // agree.
    row.dancers.generic = {"AniCtrl/ZodaRazoGeneric", {{"Run", DANCETYPE::PRISON_RUN}}};
    row.songs = {.fitting = HarderSongs, .areAllFitting = true};
    row.result.showsStarLevel = true;
    row.result.countsSeconds = true;
    // PrisonLoop::Begin takes this off the time to the locks, and the classic loop also starts the
    // song by it.
    row.rules.leadIn = SECONDS_OF_INTRO;
    row.rules.songEnd = SongEnd::AtItsLength;
    row.rules.hasFever = false;
    row.rules.hasCameraCuts = false;
    row.rules.usesSpotlight = false;
    // The loops ask the net for this very channel type, so the mode has to make it.
    row.channel = MakeChannel<ZodaRazoChannel>;
}

ModeRow PrisonClassic() {
    ModeRow row = ModeRow::PlainClassic();
    BuildPrison(row);
    row.room.ticket = 327;
    // Without fever in the rules its effect screen has no use.
    std::erase(row.buildUp.screens, UITYPE::FEVER_EFFECT);
    row.launch.scene = SCENE::INGAME_EXPLORER_ZODARAZO_CLASSIC;
    row.launch.object = row.launch.avatars = "ExplorerZodaRazo_CharManager_Classic";
    row.buildUp.loop = "ExplorerZodaRazo_ClassicManager";
    row.buildUp.afterScreens = LeaveGradesToTheHeads;
    row.rules.resultMode = EXPLORER_ZODARAZO_CLASSIC;
    return row;
}

ModeRow PrisonBubble() {
    ModeRow row = ModeRow::PlainBubble();
    BuildPrison(row);
    row.room.ticket = 326;
    row.launch.scene = SCENE::INGAME_EXPLORER_ZODARAZO_BUBBLE;
    row.launch.object = row.launch.avatars = "ExplorerZodaRazo_CharManager_Bubble";
    row.buildUp.loop = "ExplorerZodaRazo_BubbleManager";
    row.buildUp.hidesExit = true;
    row.rules.pingsAtOnce = true;
    row.rules.cheersAllWow = false;
    row.rules.hasPeriodicReports = false;
    row.rules.showsDanceTimeBanner = false;
    row.rules.leaderLight = LeaderLight::Off;
    // The bubble loop ends a mission with its grade in Judged, and only for a player who is
    // already free.
    row.rules.missionGradeShown = MissionGradeShown::OnRequest;
    return row;
}

const ModeRow::Registration PRISON_ROWS[] = {
    {{EXPLORER_ZODARAZO_CLASSIC}, PrisonClassic},
    {{EXPLORER_ZODARAZO_BUBBLE}, PrisonBubble},
};

}  // namespace
