/*
 * Registers both styles of the boss fight as mode rows. Each begins with the plain row of its
 * style, has SetUpFight put in what the two share, and then sets its own scene, loop, level
 * chances and songs. That order matters: SetUpFight replaces the whole room, so level chances set
 * before it would be lost, and it edits lists that the plain row has filled.
 */
#include "core/rules/custom_function_songs.h"
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_type.h"
#include "core/sound/music_records.h"
#include "core/sound/sound_effect.h"
#include "core/stage/stage_loader.h"
#include "core/texts/text_enum.h"
#include "modes/boss_fight/boss_fight_channel.h"
#include "platform/device/chance.h"
#include "play/row/mode_row.h"
#include "play/scenes/ingame_bubble_scene_ctrl.h"
#include "play/scenes/ingame_classic_scene_ctrl.h"
#include "play/stage/board/score_classic.h"
#include "play/stage_records.h"
#include "room/start/line_ups.h"

class DefeatMonster_ClassicSceneCtrl : public InGame_ClassicSceneCtrl {
    COMPONENT(DefeatMonster_ClassicSceneCtrl)
};
REFLECT(DefeatMonster_ClassicSceneCtrl, InGame_ClassicSceneCtrl)

class DefeatMonster_BubbleSceneCtrl : public InGame_BubbleSceneCtrl {
    COMPONENT(DefeatMonster_BubbleSceneCtrl)
};
REFLECT(DefeatMonster_BubbleSceneCtrl, InGame_BubbleSceneCtrl)

namespace {

// A level is drawn first.
ModeSongs::Test SongsOfOneLevel(GAMEMODE mode, int bpmBelow, int fewestMissions, int mostMissions) {
    // Drawn once for each call and captured by value, so the returned test holds all songs against
    // the same level.
    int level = CustomFunction::GetLevelByCumulativeProbability(Chance::Int(1, 101), mode);
    return [=](const MusicInfo& song) {
        // The tempo limit is exclusive, the mission limits are inclusive: classic takes 21 to 41
        // missions at less than 250 BPM.
        return song.m_Level == level && song.m_BPM < bpmBelow && song.MissionCount >= fewestMissions &&
               song.MissionCount <= mostMissions;
    };
}

void SetUpFight(ModeRow& row) {
    // The room is assigned as a whole, so whatever is not named here falls back to its default and
    // not to the plain row's value.
    row.room = {
        .looksReady = LineUps::TwoPlayers,
        .others = {{LineUps::TwoPlayers, TextEnum::TitleMatch_Error01}},
        .choice = ModeRoom::Choice::Nothing,
        .stage = StageType::MONSTER,
        .draw = ModeRoom::Draw::AnySong,
    };
    row.launch.background = BGType::DefeatMonster;
    row.launch.clearsSingleGame = true;
    std::erase(row.buildUp.screens, UITYPE::CLASSIC_SCORE);
    row.buildUp.screens.push_back(UITYPE::DEFEAT_MONSTER_UI);  // which has a board and brings the camera
    row.buildUp.boardScreen = UITYPE::DEFEAT_MONSTER_UI;
    row.buildUp.worldScreens.clear();
    // The screen creates the boss camera itself in OnCreate, so the row must not name a second
    // one.
    row.buildUp.camera = nullptr;
    row.buildUp.stage = [] { return StageLoader::Inst()->GetStageID(StageType::MONSTER); };
    row.buildUp.lastPause = 0;
    // These are the seven effects that DefeatMonster_UIManager plays. Keep the list in step with
    // it.
    row.buildUp.sounds = {eSoundEffect::Zombie_Siren,   eSoundEffect::Monster_Land, eSoundEffect::Monster_TimeWatch,
                          eSoundEffect::Monster_Attack, eSoundEffect::SE_BS_Siren,  eSoundEffect::SE_BS_Bomb,
                          eSoundEffect::SE_BS_Save};
    row.rules.hasGradeWords = false;
    row.rules.boardCounter = BoardCounter::None;
    row.rules.pingsAtOnce = true;
    row.rules.showsSceneEarly = true;
    row.rules.resultMode.reset();
    row.rules.hasFever = false;
    row.rules.hasCameraCuts = false;
    row.rules.usesSpotlight = false;
    row.rules.rankedBy = &Score_Classic::m_ZombieModeScore;
    row.rules.ranksAtEachScore = true;
    row.rules.leaderTakesTheTop = false;
    row.rules.leaderLight = LeaderLight::Off;
    row.channel = MakeChannel<BossFightChannel>;
}

ModeRow BossFightClassic() {
    ModeRow row = ModeRow::PlainClassic();
    SetUpFight(row);
    // The first numbers are running totals up to 100: level 7 gets 10 percent, level 10 another
    // 10, level 8 gets 30 and level 9 the remaining 50.
    row.room.levelChances = {{10, 7}, {20, 10}, {50, 8}, {100, 9}};
    // Only the classic row takes this screen out. It goes with hasFever, which SetUpFight has
    // turned off.
    std::erase(row.buildUp.screens, UITYPE::FEVER_EFFECT);
    row.launch.scene = SCENE::INGAME_MONSTER_CLASSIC;
    // These strings, like the loop's below, repeat class names. The compiler does not compare
    // them, so a renamed class must be renamed here as well.
    row.launch.object = row.launch.avatars = "CharManager_DefeatMonster_Classic";
    row.buildUp.loop = "DefeatMonster_ClassicManager";
    row.rules.leadIn = 0;
    row.rules.songEnd = SongEnd::AtItsLength;
    row.songs.fitting = [] { return SongsOfOneLevel(GAMEMODE::MONSTER_CLASSIC, 250, 21, 41); };
    return row;
}

ModeRow BossFightBubble() {
    ModeRow row = ModeRow::PlainBubble();
    SetUpFight(row);
    // Running totals again: level 8 gets 10 percent, level 10 gets 40 and level 9 gets 50.
    row.room.levelChances = {{10, 8}, {50, 10}, {100, 9}};
    row.launch.scene = SCENE::INGAME_MONSTER_BUBBLE;
    row.launch.object = row.launch.avatars = "CharManager_DefeatMonster_Bubble";
    row.buildUp.loop = "DefeatMonster_BubbleManager";
    row.buildUp.hidesExit = true;
    row.rules.hasPeriodicReports = false;
    row.rules.showsDanceTimeBanner = false;
    row.rules.notePanelDepth = 4;
    // With a limit of 999 the tempo hardly matters here; the level and 9 to 20 missions decide.
    row.songs.fitting = [] { return SongsOfOneLevel(GAMEMODE::MONSTER_BUBBLE, 999, 9, 20); };
    return row;
}

const ModeRow::Registration BOSS_FIGHT_ROWS[] = {
    {{GAMEMODE::MONSTER_CLASSIC}, BossFightClassic},
    {{GAMEMODE::MONSTER_BUBBLE}, BossFightBubble},
};

}  // namespace
