/*
 * Describes both jelly cat modes to the game as rows of settings. Each builder starts from its
 * style's team row, lets SetUpCats put in what both share, and then sets its own scene, background
 * and loop. The table at the end ties each builder to its game mode.
 */
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "modes/jelly_cat/jelly_cat_channel.h"
#include "modes/team/team_rows.h"

namespace {

void SetUpCats(ModeRow& row) {
    // Added to the team row's screens, whereas the sounds and team settings below replace what was
    // there.
    row.buildUp.screens.push_back(UITYPE::JELLY_CAT_MODE_UI);
    row.buildUp.sounds = {eSoundEffect::jelly_BombEnd, eSoundEffect::jelly_BombStart, eSoundEffect::jelly_catclash};
    row.rules.musicOutlastsGame = true;
    row.result.marksAces = true;
    row.teams = {.hasRounds = false, .hasScores = false, .wow = {{"Jelly_success_all_small"}}};
    row.channel = MakeChannel<JellyCatChannel>;
}

ModeRow JellyCatClassic() {
    ModeRow row = TeamClassicRow();
    SetUpCats(row);
    row.launch.scene = SCENE::INGAME_TEAM_JELLYCAT_CLASSIC;
    row.launch.background = BGType::Team_Jelly_Cat_Classic;
    // The loop is named as text, just as in its REFLECT entry, so the compiler won't notice if
    // only one of them is renamed.
    row.buildUp.loop = "InGameManager_Classic_JellyCat";
    row.rules.resultMode = GAMEMODE::TEAM_JELLY_CAT_CLASSIC;
    row.rules.showsOwnGrade = false;
    row.rules.drawsKeysFirst = true;
    row.rules.numbersItsReports = true;
    return row;
}

ModeRow JellyCatBubble() {
    ModeRow row = TeamBubbleRow();
    SetUpCats(row);
    row.launch.scene = SCENE::INGAME_TEAM_JELLYCAT_BUBBLE;
    row.launch.background = BGType::Team_Jelly_Cat_Bubble;
    row.buildUp.loop = "BubbleManager_JellyCat";
    return row;
}

const ModeRow::Registration JELLY_CAT_ROWS[] = {
    {{GAMEMODE::TEAM_JELLY_CAT_CLASSIC}, JellyCatClassic},
    {{GAMEMODE::TEAM_JELLY_CAT_BUBBLE}, JellyCatBubble},
};

}  // namespace
