#include "core/rules/game_mode.h"
#include "core/screens/ui_type.h"
#include "modes/fighter/fighter_channel.h"
#include "modes/team/team_rows.h"
#include "room/start/line_ups.h"

namespace {

void SetUpDuel(ModeRow& row) {
    row.room = {.trialTicket = 442, .looksReady = LineUps::TwoOrThreeEach};
    std::erase(row.buildUp.screens, UITYPE::TS_CLASSIC_SCORE);
    row.buildUp.screens.insert(row.buildUp.screens.end(),
                               {UITYPE::DANCEFIGHTER_UI, UITYPE::MISSION_JUDGE_EFFECT_DANCEFIGHTER});
    row.buildUp.worldScreens = {UITYPE::SPOTLIGHT_TS};
    row.buildUp.boardScreen = UITYPE::DANCEFIGHTER_UI;
    row.buildUp.camera = "Camera/CameraAni_DanceFighter";
    row.buildUp.lastPause = 0;  // nobody should miss the opening
    row.rules.resultMode.reset();
    row.channel = MakeChannel<FighterChannel>;
}

ModeRow FighterClassic() {
    ModeRow row = TeamClassicRow();
    SetUpDuel(row);
    std::ranges::replace(row.buildUp.screens, UITYPE::TEAMJUDGE, UITYPE::FEVER_EFFECT);
    row.launch.scene = SCENE::INGAME_DANCEFIGHTER_CLASSIC;
    row.launch.background = BGType::DanceFigter_Classic;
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

const ModeRow::Registration FIGHTER_ROWS[] = {
    {{GAMEMODE::DANCE_FIGHTER_CLASSIC}, FighterClassic},
    {{GAMEMODE::DANCE_FIGHTER_BUBBLE}, FighterBubble},
};

}  // namespace
