/*
 * Registers the frozen world in its two styles, Classic and Bubble. Each builder starts from the
 * plain row of its style, has SetUpFrozenWorld write what both share, and then adds its own scene,
 * cast, loop and levels. Scenes, casts and loops are tied to their classes by name only.
 */
#include "avatar/animation/animation_types.h"
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/stage/stage_loader.h"
#include "core/texts/text_enum.h"
#include "data/tables/binary_data_reader.h"
#include "modes/fallen/fallen_channel.h"
#include "modes/team/team_rows.h"
#include "play/scenes/ingame_bubble_scene_ctrl.h"
#include "play/scenes/ingame_classic_scene_ctrl.h"
#include "play/stage_records.h"

class FrozenWorld_ClassicSceneCtrl : public InGame_ClassicSceneCtrl {
    COMPONENT(FrozenWorld_ClassicSceneCtrl)
};
REFLECT(FrozenWorld_ClassicSceneCtrl, InGame_ClassicSceneCtrl)

class FrozenWorld_BubbleSceneCtrl : public InGame_BubbleSceneCtrl {
    COMPONENT(FrozenWorld_BubbleSceneCtrl)
};
REFLECT(FrozenWorld_BubbleSceneCtrl, InGame_BubbleSceneCtrl)

namespace {

ModeDancers FrozenDancers() {
    using enum DANCETYPE;
    // These names are asked for elsewhere: "Hit" and "Fail" by CharCtrl_FrozenWorld, "Idle" by
    // FrozenStage, "Idle1" by FrozenLoop and "Attack1" by QueenFreeze. The numbers don't line up:
    // "Attack1" plays Npc_Frozen_Attack2, and "Idle1" plays Npc_Frozen_Attack1.
    return {
        .dances = &BinaryDataReader::dicFrozenDance,
        .generic = GenericClips{"AniCtrl/FrozenWorld_User", {{"Fail", Frozen_Fail}, {"Hit", Frozen_Hit}, {"Win", WIN}}},
        .genericOfNpcs = GenericClips{"AniCtrl/FrozenWorld_NPC",
                                      {{"Idle", Npc_Frozen_idle},
                                       {"Idle1", Npc_Frozen_Attack1},
                                       {"Attack1", Npc_Frozen_Attack2},
                                       {"Idle2", Npc_Frozen_Attack3}}}};
}

void SetUpFrozenWorld(ModeRow& row) {
    // Replaces the whole room, and with it whatever was set there before. The builders must
    // therefore set songLevels after this call.
    row.room = {.choice = ModeRoom::Choice::Nothing,
                .stage = StageType::FROZEN,
                .playCount = {3, "wait_frozen_board_base", TextEnum::Frozen_Help}};
    row.launch.background = BGType::FrozenWorld;
    row.launch.clearsSingleGame = true;
    // Where a style's list has no CLASSIC_SCORE, this changes nothing.
    std::ranges::replace(row.buildUp.screens, UITYPE::CLASSIC_SCORE, UITYPE::FROZEN_WORLD_UI);
    row.buildUp.boardScreen = UITYPE::FROZEN_WORLD_UI;
    row.buildUp.camera = "Camera/M_S_Camera_Frozen";
    row.buildUp.stage = [] { return StageLoader::Inst()->GetStageID(StageType::FROZEN); };
    row.buildUp.lastPause = 0;
    row.buildUp.endingLight = {};
    row.buildUp.sounds = {eSoundEffect::Frozen_Ice};
    row.dancers = FrozenDancers();
    row.rules.isIcy = true;
    row.rules.boardCounter = BoardCounter::None;
    // The Classic loop gives the same 4 seconds in SecondsOfIntro.
    row.rules.leadIn = 4;
    row.rules.hasCameraCuts = false;
    row.rules.leaderTakesTheTop = false;
    row.channel = MakeChannel<FallenChannel>;
}

// The easiest level for experts is a template argument, so that each version is a plain function
// of the player's level. A player of level 5 gets 1 to 4, one of level 10 gets 5 to 8, and from
// level 11 on it is 5 to 10 in Classic and 7 to 10 in Bubble.
template <int EASIEST_FOR_EXPERTS>
ModeRoom::SongLevels LevelsFor(int playersLevel) {
    if (playersLevel < 6) return {1, 4};
    return playersLevel < 11 ? ModeRoom::SongLevels{5, 8} : ModeRoom::SongLevels{EASIEST_FOR_EXPERTS, 10};
}

ModeRow FrozenWorldClassic() {
    ModeRow row = ModeRow::PlainClassic();
    SetUpFrozenWorld(row);
    row.room.songLevels = LevelsFor<5>;
    // Classic alone swaps the key note bar as well; the score screen has been swapped for both
    // styles already.
    std::ranges::replace(row.buildUp.screens, UITYPE::CLASSIC_KEYNOTEBAR, UITYPE::FROZEN_KEYNOTEBAR);
    row.launch.scene = SCENE::INGAME_FROZEN_WORLD_CLASSIC;
    row.launch.object = row.launch.avatars = "FrozenWorld_CharManager_Classic";
    row.buildUp.loop = "FrozenWorld_ClassicManager";
    row.buildUp.afterScreens = LeaveGradesToTheHeads;
    row.rules.numbersItsReports = true;
    return row;
}

ModeRow FrozenWorldBubble() {
    ModeRow row = ModeRow::PlainBubble();
    SetUpFrozenWorld(row);
    row.room.songLevels = LevelsFor<7>;
    row.launch.scene = SCENE::INGAME_FROZEN_WORLD_BUBBLE;
    row.launch.object = row.launch.avatars = "FrozenWorld_CharManager_Bubble";
    row.buildUp.loop = "FrozenWorld_BubbleManager";
    row.buildUp.hidesExit = true;
    row.rules.pingsAtOnce = true;
    row.rules.hasPeriodicReports = false;
    row.rules.leaderLight = LeaderLight::Off;
    return row;
}

// Each entry ties a game mode to the function that builds its row, so a further style needs its
// builder and a line here.
const ModeRow::Registration FROZEN_WORLD_ROWS[] = {
    {{GAMEMODE::FROZEN_WORLD_CLASSIC}, FrozenWorldClassic},
    {{GAMEMODE::FROZEN_WORLD_BUBBLE}, FrozenWorldBubble},
};

}  // namespace
