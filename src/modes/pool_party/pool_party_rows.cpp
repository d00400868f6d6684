/*
 * Describes the four pool modes, summer and winter in the classic and the bubble style, as rows of
 * settings. Each row starts from the plain row of its style, SetUpPool then changes what the pool
 * modes share, and PoolClassic or PoolBubble adds the scene, the objects and the loop. The look
 * follows from the screen that is passed in, so no separate flag for winter has to be kept in step
 * with it.
 */
#include "avatar/animation/animation_types.h"
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/texts/text_enum.h"
#include "data/tables/binary_data_reader.h"
#include "modes/pool_party/pool_party_channel.h"
#include "modes/team/team_rows.h"
#include "play/scenes/ingame_bubble_scene_ctrl.h"
#include "play/scenes/ingame_classic_scene_ctrl.h"
#include "play/stage_records.h"
#include "room/start/line_ups.h"

// Adds nothing to its base but a type and a name of its own, under which it is registered.
class PoolParty_ClassicSceneCtrl : public InGame_ClassicSceneCtrl {
    COMPONENT(PoolParty_ClassicSceneCtrl)
};
REFLECT(PoolParty_ClassicSceneCtrl, InGame_ClassicSceneCtrl)

class PoolParty_BubbleSceneCtrl : public InGame_BubbleSceneCtrl {
    COMPONENT(PoolParty_BubbleSceneCtrl)
};
REFLECT(PoolParty_BubbleSceneCtrl, InGame_BubbleSceneCtrl)

namespace {

using enum GAMEMODE;

ModeDancers Bathers(bool isWinter) {
    using enum DANCETYPE;
    // Pairs the clip names of the animation controller with the dance types that fill them. The
    // names are plain strings, so a misspelt one is not noticed when this is built.
    std::vector<ModeClip> clips = {{"Idle0", PP_Idle1},   {"Idle1", PP_Idle2},  {"Idle2", PP_Idle3},
                                   {"Idle3", PP_Idle4},   {"Win", PP_Win},      {"Attack1", PP_Huk4},
                                   {"Attack2", PP_Alive}, {"Attack3", PP_Fail}, {"Fail1", PP_Flying1},
                                   {"Fail2", PP_Flying2}};
    // Winter has a fifth idle clip; everything else about the dancers is the same in both looks.
    if (isWinter) clips.push_back({"Idle4", PP_Idle5});
    return {.dances = &BinaryDataReader::dicPoolPartyDance,
            .generic = GenericClips{"AniCtrl/PoolParty", clips},
            .havePoses = false};
}

// Expects a row that already holds the plain settings of its style, because it replaces some of
// them and leaves the others standing.
void SetUpPool(ModeRow& row, UITYPE screen) {
    // As long as the intro in PoolPartyUI, which takes 3 seconds of recording and two fades of
    // half a second. Change both together, or the frame is still there when the lead-in is over,
    // or gone too early.
    constexpr float SECONDS_OF_INTRO = 4;
    bool isWinter = screen == UITYPE::WINTER_SURVIVAL_UI;
    // Assigned as a whole, so nothing of the plain row's room is left, not even in the fields that
    // are not named here.
    row.room = {
        .looksReady = LineUps::SixPlayers,
        .others = {{LineUps::SixPlayers, TextEnum::StartGame_Error_Condition}},
        .choice = ModeRoom::Choice::Nothing,
        .stage = isWinter ? StageType::WINTER_SURVIVAL : StageType::POOL,
        .draw = ModeRoom::Draw::ForBestPlayer,
        .playCount = {3, isWinter ? "wait_wintersurvival_board_base" : "wait_pool_board_base",
                      isWinter ? TextEnum::WinterSurvival_Help : TextEnum::PoolPartyHelp},
    };
    row.launch.clearsSingleGame = true;
    // Puts the pool's screen into the place of the score and keeps the order of the list. If the
    // list had no such entry, nothing would be added.
    std::ranges::replace(row.buildUp.screens, UITYPE::CLASSIC_SCORE, screen);
    row.buildUp.worldScreens.clear();
    row.buildUp.camera = nullptr;  // the dancers bring the cameras
    row.buildUp.stageNeed = StageNeed::Always;
    row.buildUp.lastPause = 0;
    // The sounds that the alarm, the splash, the melon and the losing banner play; a new effect in
    // one of them belongs in this list too.
    row.buildUp.sounds = {eSoundEffect::SE_BS_Siren, eSoundEffect::PP_Splash, eSoundEffect::PP_Watermelon1,
                          eSoundEffect::PP_Watermelon2, eSoundEffect::RPS_bankrupt};
    row.dancers = Bathers(isWinter);
    row.result.pointsMask = isWinter ? "result_wintersurvival_board_mask" : "result_pool_board_mask";
    row.rules.resultMode.reset();
    row.rules.leadIn = SECONDS_OF_INTRO;
    row.rules.hasFever = false;
    row.rules.hasCameraCuts = false;
    row.rules.usesSpotlight = false;
    // The loops ask the net for this very channel type when they report a melon, so both styles
    // need it.
    row.channel = MakeChannel<PoolPartyChannel>;
}

ModeRow PoolClassic(SCENE scene, BGType background, const char* object, UITYPE screen) {
    ModeRow row = ModeRow::PlainClassic();
    // Has to follow the plain row, which would otherwise overwrite the settings of the pool.
    SetUpPool(row, screen);
    row.launch.scene = scene;
    row.launch.background = background;
    row.launch.object = object;
    // Both looks use the same avatars here, while the object above differs between them.
    row.launch.avatars = "CharManager_PoolParty_Classic";
    // The name of the component as REFLECT registers it. Renaming the class means changing this
    // string as well.
    row.buildUp.loop = "PoolParty_ClassicManager";
    row.buildUp.loopObject = "PoolParty_Classic_Manager";
    row.buildUp.afterScreens = LeaveGradesToTheHeads;
    return row;
}

ModeRow PoolBubble(SCENE scene, BGType background, const char* object, UITYPE screen) {
    ModeRow row = ModeRow::PlainBubble();
    SetUpPool(row, screen);
    row.launch.scene = scene;
    row.launch.background = background;
    row.launch.object = object;
    row.launch.avatars = "CharManager_PoolParty_Bubble";
    row.buildUp.loop = "PoolParty_BubbleManager";
    // These three switches concern the bubble style alone; the classic row keeps its plain values
    // for them.
    row.rules.hasPeriodicReports = false;
    row.rules.showsDanceTimeBanner = false;
    row.rules.leaderLight = LeaderLight::Off;
    return row;
}

// Each entry pairs a mode with a function that builds its row, so the row is made when that
// function is called and not together with this array.
const ModeRow::Registration POOL_ROWS[] = {
    {{DANGEROUS_POOL_CLASSIC},
     [] {
         return PoolClassic(SCENE::INGAME_POOL_CLASSIC, BGType::PoolParty_Classic, "CharManager_PoolParty_Classic",
                            UITYPE::POOL_PARTY_UI);
     }},
    {{DANGEROUS_POOL_BUBBLE},
     [] {
         return PoolBubble(SCENE::INGAME_POOL_BUBBLE, BGType::PoolParty_Bubble, "CharManager_PoolParty_Bubble",
                           UITYPE::POOL_PARTY_UI);
     }},
    {{WINTER_SURVIVAL_CLASSIC},
     [] {
         return PoolClassic(SCENE::INGAME_WINTER_SURVIVAL_CLASSIC, BGType::WinterSurvival_Classic,
                            "CharManager_WinterSurvival_Classic", UITYPE::WINTER_SURVIVAL_UI);
     }},
    {{WINTER_SURVIVAL_BUBBLE},
     [] {
         return PoolBubble(SCENE::INGAME_WINTER_SURVIVAL_BUBBLE, BGType::WinterSurvival_Bubble,
                           "CharManager_WinterSurvival_Bubble", UITYPE::WINTER_SURVIVAL_UI);
     }},
};

}  // namespace
