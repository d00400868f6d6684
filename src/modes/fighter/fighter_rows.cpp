/*
 * Describes the two duel modes as rows of settings. Each builder starts from the team row of its
 * style, lets SetUpDuel put in what both duels share, and then changes what its own style needs.
 * The order matters, because later steps edit lists and fields that earlier ones have filled.
 */
#include "avatar/animation/animation_types.h"
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "data/tables/binary_data_reader.h"
#include "modes/fighter/fighter_channel.h"
#include "modes/team/team_rows.h"
#include "room/start/line_ups.h"

namespace {

ModeDancers Fighters() {
    using enum DANCETYPE;
    // FighterStage::Ending picks its victory poses by number, 4 and 5 for the stands with two
    // places and the lower ones for the others, so the numbering here and there must stay in step.
    return {.dances = &BinaryDataReader::dicDanceFighterDance,
            .clips = {{"Lose", DF_Lose},
                      {"Win_1", DF_Win_1},
                      {"Win_2", DF_Win_2},
                      {"Win_3", DF_Win_3},
                      {"Tag_L", DF_Tag_L},
                      {"Tag_R", DF_Tag_R},
                      {"Punish_1", DF_Punish_1},
                      {"Punish_2", DF_Punish_2},
                      {"Punish_3", DF_Punish_3},
                      {"Victory_1", DF_Victory_1},
                      {"Victory_2", DF_Victory_2},
                      {"Victory_3", DF_Victory_3},
                      {"Victory_4", DF_Victory_4},
                      {"Victory_5", DF_Victory_5},
                      {"Cheer_1", DF_Cheer_1},
                      {"Cheer_2", DF_Cheer_2}}};
}

void SetUpDuel(ModeRow& row) {
    // Assigns a whole new value, so room settings not named here return to their defaults,
    // whatever the team row had.
    row.room = {.trialTicket = 442, .looksReady = LineUps::TwoOrThreeEach};
    // Does nothing if the list has no such screen, which lets both styles share this line. The
    // duel's own UI is added below and also serves as the board screen.
    std::erase(row.buildUp.screens, UITYPE::TS_CLASSIC_SCORE);
    row.buildUp.screens.insert(row.buildUp.screens.end(),
                               {UITYPE::DANCEFIGHTER_UI, UITYPE::MISSION_JUDGE_EFFECT_DANCEFIGHTER});
    // Replaces the team row's list, whereas the screens above are only extended.
    row.buildUp.worldScreens = {UITYPE::SPOTLIGHT_TS};
    row.buildUp.boardScreen = UITYPE::DANCEFIGHTER_UI;
    row.buildUp.camera = "Camera/CameraAni_DanceFighter";
    row.buildUp.lastPause = 0;  // nobody should miss the opening
    row.buildUp.sounds = {eSoundEffect::SE_BS_Intro, eSoundEffect::SE_BS_Siren, eSoundEffect::SE_BS_Outro,
                          eSoundEffect::SE_SMTB_Win, eSoundEffect::SE_SMTB_End, eSoundEffect::SE_SMTB_Roll,
                          eSoundEffect::DF_Ring};
    row.dancers = Fighters();
    row.teams.wow = {"judge_wow", glm::ivec2(426, 122)};
    row.rules.resultMode.reset();
    row.channel = MakeChannel<FighterChannel>;
}

ModeRow FighterClassic() {
    ModeRow row = TeamClassicRow();
    SetUpDuel(row);
    // Swaps the entry where it stands, so FEVER_EFFECT takes over the position that TEAMJUDGE had
    // in the list.
    std::ranges::replace(row.buildUp.screens, UITYPE::TEAMJUDGE, UITYPE::FEVER_EFFECT);
    row.launch.scene = SCENE::INGAME_DANCEFIGHTER_CLASSIC;
    row.launch.background = BGType::DanceFigter_Classic;
    // Object and avatars name the same manager class. The compiler does not check these strings,
    // so whoever renames a class must change them too.
    row.launch.object = row.launch.avatars = "CharManager_DanceFighter_Classic";
    row.buildUp.loop = "InGameManager_Classic_DanceFighter";
    row.buildUp.afterScreens = LeaveGradesToTheHeads;
    row.rules.hasCameraCuts = false;
    row.rules.usesSpotlight = true;
    row.rules.cheersAllWow = true;
    row.rules.numbersItsReports = true;
    row.rules.songEnd = SongEnd::AtItsLength;
    return row;
}

ModeRow FighterBubble() {
    ModeRow row = TeamBubbleRow();
    SetUpDuel(row);
    // SetUpDuel has just added the duel's own judge effect, and the team's would otherwise stay in
    // the list beside it.
    std::erase(row.buildUp.screens, UITYPE::MISSION_JUDGE_EFFECT_TS);
    row.launch.scene = SCENE::INGAME_DANCEFIGHTER_BUBBLE;
    row.launch.background = BGType::DanceFigter_Bubble;
    row.launch.object = row.launch.avatars = "CharManager_DanceFighter_Bubble";
    row.launch.registersObject = false;
    row.buildUp.hasWowEffect = false;
    row.buildUp.loop = "BubbleManager_DanceFighter";
    row.rules.notePanelDepth = 8;  // above the player's double
    return row;
}

// The builders are listed as functions and not called here, so the table itself holds no finished
// row.
const ModeRow::Registration FIGHTER_ROWS[] = {
    {{GAMEMODE::DANCE_FIGHTER_CLASSIC}, FighterClassic},
    {{GAMEMODE::DANCE_FIGHTER_BUBBLE}, FighterBubble},
};

}  // namespace
