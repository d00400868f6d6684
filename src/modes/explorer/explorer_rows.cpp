#include "core/stage/stage_loader.h"
#include "modes/explorer/explorer_channel.h"
#include "modes/team/team_rows.h"
#include "play/scenes/ingame_bubble_scene_ctrl.h"
#include "play/scenes/ingame_classic_scene_ctrl.h"
#include "play/stage_records.h"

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

void MeetBoss(ModeRow& row) {
    row.launch.clearsSingleGame = true;
    std::erase(row.buildUp.screens, UITYPE::CLASSIC_SCORE);
    row.buildUp.screens.push_back(UITYPE::EXPLORER_UI);  // which has the camera
    row.buildUp.worldScreens.clear();
    row.buildUp.camera = nullptr;
    row.buildUp.stage = [] { return StageLoader::Inst()->GetStageID(StageType::EXPLORER); };
    row.buildUp.lastPause = 0;
    row.rules.pingsAtOnce = true;
    row.rules.showsSceneEarly = true;
    row.rules.hasFever = false;
    row.rules.hasCameraCuts = false;
    row.rules.usesSpotlight = false;
    row.channel = MakeChannel<ExplorerChannel>;
}

void MeetRuzizoz(ModeRow& row) {
    std::ranges::replace(row.buildUp.screens, UITYPE::EXPLORER_UI, UITYPE::EXPLORER_RUZIZOZ_UI);
    row.buildUp.stage = [] { return StageLoader::Inst()->GetStageID(StageType::RUZIZOZ); };
    row.channel = MakeChannel<ExplorerRuzizozChannel>;
}

ModeRow ExplorerClassic() {
    ModeRow row = ModeRow::PlainClassic();
    MeetBoss(row);
    std::erase(row.buildUp.screens, UITYPE::FEVER_EFFECT);
    row.launch.scene = SCENE::INGAME_EXPLORER_CLASSIC;
    row.launch.background = BGType::Explorer_Classic;
    row.launch.object = row.launch.avatars = "Explorer_CharManager_Classic";
    row.buildUp.loop = "Explorer_ClassicManager";
    row.buildUp.afterScreens = LeaveGradesToTheHeads;
    row.rules.resultMode = EXPLORER_CLASSIC;
    row.rules.leadIn = 0;
    row.rules.songEnd = SongEnd::AtItsLength;
    return row;
}

ModeRow ExplorerBubble() {
    ModeRow row = ModeRow::PlainBubble();
    MeetBoss(row);
    row.launch.scene = SCENE::INGAME_EXPLORER_BUBBLE;
    row.launch.background = BGType::Explorer_Bubble;
    row.launch.object = row.launch.avatars = "Explorer_CharManager_Bubble";
    row.buildUp.loop = "Explorer_BubbleManager";
    row.buildUp.hidesExit = true;
    row.rules.hasPeriodicReports = false;
    row.rules.showsDanceTimeBanner = false;
    row.rules.notePanelDepth = 4;
    return row;
}

ModeRow RuzizozClassic() {
    ModeRow row = ExplorerClassic();
    MeetRuzizoz(row);
    row.launch.scene = SCENE::INGAME_EXPLORER_RUZIZOZ_CLASSIC;
    row.launch.background = BGType::ExplorerRuzizoz_Classic;
    row.launch.object = row.launch.avatars = "Explorer_Ruzizoz_Claasic_CharManager";
    row.buildUp.loop = "Explorer_Ruzizoz_ClassicManager";
    return row;
}

ModeRow RuzizozBubble() {
    ModeRow row = ExplorerBubble();
    MeetRuzizoz(row);
    row.launch.scene = SCENE::INGAME_EXPLORER_RUZIZOZ_BUBBLE;
    row.launch.background = BGType::ExplorerRuzizoz_Bubble;
    row.launch.object = row.launch.avatars = "Explorer_Ruzizoz_Bubble_CharManager";
    row.buildUp.loop = "Explorer_Ruzizoz_BubbleManager";
    return row;
}

const ModeRow::Registration EXPLORER_ROWS[] = {
    {{EXPLORER_CLASSIC}, ExplorerClassic},
    {{EXPLORER_BUBBLE}, ExplorerBubble},
    {{EXPLORER_RUZIZOZ_CLASSIC}, RuzizozClassic},
    {{EXPLORER_RUZIZOZ_BUBBLE}, RuzizozBubble},
};

}  // namespace
