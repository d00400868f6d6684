// A song for a title: who wins it is put to the vote.
#include "avatar/animation/animation_types.h"
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/texts/text_enum.h"
#include "data/tables/binary_data_reader.h"
#include "modes/title_match/hud/spin_title.h"
#include "modes/title_match/title_channel.h"
#include "play/row/mode_row.h"
#include "play/scenes/ingame_bubble_scene_ctrl.h"
#include "play/scenes/ingame_classic_scene_ctrl.h"
#include "room/start/line_ups.h"

// What they build stands in the rows.
class InGame_TitleClassicSceneCtrl : public InGame_ClassicSceneCtrl {
    COMPONENT(InGame_TitleClassicSceneCtrl)
};
class InGame_TitleBubbleSceneCtrl : public InGame_BubbleSceneCtrl {
    COMPONENT(InGame_TitleBubbleSceneCtrl)
};
REFLECT(InGame_TitleClassicSceneCtrl, InGame_ClassicSceneCtrl)
REFLECT(InGame_TitleBubbleSceneCtrl, InGame_BubbleSceneCtrl)

namespace {

// Call it on a finished plain row: it adds to the screens that row has, but replaces room, sounds
// and dancers.generic outright. What a style sets for itself comes after.
void SetUpTitle(ModeRow& row) {
    row.room = {.looksReady = LineUps::TwoPlayers, .others = {{LineUps::TwoPlayers, TextEnum::TitleMatch_Error01}}};
    row.launch.background = BGType::Title;
    row.buildUp.screens.push_back(UITYPE::TITLEMATCH_WINDOW);
    row.buildUp.worldScreens.push_back(UITYPE::WIN_SPOT);
    row.buildUp.sounds = {eSoundEffect::SE_Title_Applause, eSoundEffect::SE_Title_FullWow,
                          eSoundEffect::SE_Title_Select1, eSoundEffect::SE_Title_Select2, eSoundEffect::SE_Title_Vote};
    row.rules.boardCounter = BoardCounter::Beads;
    row.dancers.dances = &BinaryDataReader::dicRankdance;
    // Stand1 is taken from a motion by its name, Win by its dance type.
    row.dancers.generic = {"AniCtrl/TitleMatchGeneric",
                           {{"Stand1", {}, ModeClip::Source::Motion, "Stand1"}, {"Win", DANCETYPE::WIN}}};
}

ModeRow TitleClassic() {
    ModeRow row = ModeRow::PlainClassic();
    SetUpTitle(row);
    row.launch.scene = SCENE::INGAME_TITLE_CLASSIC;
    row.launch.clearsSingleGame = true;
    row.launch.storesRoomSong = true;
    // Spelled like the class that REFLECT lists in title_loops.cpp; rename both together.
    row.buildUp.loop = "Ingamemanager_TitleClassic";
    row.buildUp.loopObject = "TitleClassic_Manager";
    // Concerns the rules only: TitleClassicChannel still answers true to HasFever(), so the byte
    // stays in the packets, and the loop's AddCombo sets the count to 0.
    row.rules.hasFever = false;
    // The classic loop's LeadIn passes this to StartGameAfterStart. Tied to the wheel, so that a
    // longer show also moves the start.
    row.rules.leadIn = SpinTitle::SECONDS;
    row.rules.resultMode.reset();
    row.channel = MakeChannel<TitleClassicChannel>;
    return row;
}

// No leadIn is set here, because BubbleManager_Title gives SpinTitle::SECONDS to StartLeadIn
// itself.
ModeRow TitleBubble() {
    ModeRow row = ModeRow::PlainBubble();
    SetUpTitle(row);
    row.launch.scene = SCENE::INGAME_TITLE_BUBBLE;
    row.buildUp.loop = "BubbleManager_Title";
    row.channel = MakeChannel<TitleBubbleChannel>;
    return row;
}

// Nothing names this array again: constructing its entries does the work. The builders are passed
// uncalled.
const ModeRow::Registration TITLE_ROWS[] = {
    {{GAMEMODE::TITLE_CLASSIC}, TitleClassic},
    {{GAMEMODE::TITLE_BUBBLE}, TitleBubble},
};

}  // namespace
