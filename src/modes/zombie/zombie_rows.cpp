/*
 * Describes the zombie mode as two rows of data, one for each style, and registers their builders.
 * Each builder starts from the plain row of its style, lets SetUpZombies change what both share,
 * then sets the scene, names and rules of its own. That order matters, since SetUpZombies edits
 * the screens it finds in the row.
 */
#include "avatar/animation/animation_types.h"
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "data/tables/binary_data_reader.h"
#include "modes/fallen/fallen_channel.h"
#include "play/row/mode_row.h"
#include "play/scenes/ingame_bubble_scene_ctrl.h"
#include "play/scenes/ingame_classic_scene_ctrl.h"
#include "play/stage/board/score_classic.h"
#include "play/stage_records.h"

class InGame_Zombie_ClassicSceneCtrl : public InGame_ClassicSceneCtrl {
    COMPONENT(InGame_Zombie_ClassicSceneCtrl)
};
REFLECT(InGame_Zombie_ClassicSceneCtrl, InGame_ClassicSceneCtrl)

class InGame_Zombie_BubbleSceneCtrl : public InGame_BubbleSceneCtrl {
    COMPONENT(InGame_Zombie_BubbleSceneCtrl)
};
REFLECT(InGame_Zombie_BubbleSceneCtrl, InGame_BubbleSceneCtrl)

namespace {

void SetUpZombies(ModeRow& row, const char* title) {
    row.room = {.stage = StageType::ZOMBIE, .title = title};
    // Swapped in place, so the order of the screens stays; a row without CLASSIC_SCORE would get
    // no zombie screen by this.
    std::ranges::replace(row.buildUp.screens, UITYPE::CLASSIC_SCORE, UITYPE::ZOMBIE_INGAME_UI);
    row.buildUp.hidesExit = true;
    row.buildUp.boardScreen = UITYPE::ZOMBIE_INGAME_UI;
    row.buildUp.sounds = {eSoundEffect::Zombie_Siren, eSoundEffect::Zombie_Scrach};
    row.buildUp.endingLight = {};
    row.dancers.dances = &BinaryDataReader::dicZombieDance;
    // The loops ask LetVillainPose for Ready and Dance by these names, so a change here needs one
    // there.
    row.dancers.generic = {"AniCtrl/ZombieGeneric",
                           {{"Ready", DANCETYPE::ZOMBIE_READY},
                            {"Dance", DANCETYPE::ZOMBIE_DANCE},
                            {"Win", DANCETYPE::WIN},
                            {"Lose", DANCETYPE::LOSE}}};
    // A pointer to a member: it says which score to compare and holds no value itself.
    row.rules.rankedBy = &Score_Classic::m_ZombieModeScore;  // humans above zombies
    row.rules.leaderTakesTheTop = false;
    row.channel = MakeChannel<FallenChannel>;
}

ModeRow ZombieClassic() {
    ModeRow row = ModeRow::PlainClassic();
    SetUpZombies(row, "wait_week_board_mode_zombie_classic");
    row.launch.scene = SCENE::INGAME_ZOMBIE_CLASSIC;
    row.launch.background = BGType::Zombie_Classic;
    // Differs from avatars by one underscore; only avatars is spelled like the class in
    // zombie_cast.cpp.
    row.launch.object = "CharManager_ZombieClassic";
    row.launch.avatars = "CharManager_Zombie_Classic";
    row.buildUp.loop = "IngameManager_Zombie";
    row.buildUp.camera = "Camera/CameraAni_Zombie_Classic";
    row.buildUp.showsRecordedOpponent = true;
    row.rules.leadIn = 7;
    row.rules.numbersItsReports = true;
    row.rules.boardCounter = BoardCounter::None;
    return row;
}

// leadIn stays as PlainBubble has it. BubbleManager_Zombie hands its own two seconds to
// StartLeadIn, but its Intro waits by this leadIn before it releases the camera.
ModeRow ZombieBubble() {
    ModeRow row = ModeRow::PlainBubble();
    SetUpZombies(row, "wait_week_board_mode_zombie_bubble");
    row.launch.scene = SCENE::INGAME_ZOMBIE_BUBBLE;
    row.launch.background = BGType::Zombie_Bubble;
    row.launch.object = "CharManager_ZombieBubble";
    row.launch.avatars = "CharManager_Zombie_Bubble";
    row.buildUp.lastPause = 0;
    row.buildUp.loop = "BubbleManager_Zombie";
    row.buildUp.camera = "Camera/CameraAni_Zombie_Bubble";
    row.rules.hasPeriodicReports = false;
    row.rules.leaderLight = LeaderLight::InFront;
    return row;
}

// Constructing the entries does the work, as nothing names the array again. A further style needs
// its builder listed here.
const ModeRow::Registration ZOMBIE_ROWS[] = {
    {{GAMEMODE::ZOMBIE_CLASSIC}, ZombieClassic},
    {{GAMEMODE::ZOMBIE_BUBBLE}, ZombieBubble},
};

}  // namespace
