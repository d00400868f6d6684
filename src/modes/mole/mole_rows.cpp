/*
 * Registers how the mole game is launched, built up and ruled. Mole() starts from the plain
 * Classic row and replaces what differs, so a change to that row also reaches the settings that
 * aren't named here. LoadField, which the row carries as its afterScreens step, picks the field by
 * the date and loads it.
 */
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "modes/mole/mole_channel.h"
#include "platform/device/date_time.h"
#include "play/row/mode_row.h"
#include "play/scenes/ingame_classic_scene_ctrl.h"
#include "social/ranking/ranking_manager.h"

// Adds nothing to its base but a type name of its own.
class Mole_ClassicSceneCtrl : public InGame_ClassicSceneCtrl {
    COMPONENT(Mole_ClassicSceneCtrl)
};
REFLECT(Mole_ClassicSceneCtrl, InGame_ClassicSceneCtrl)

namespace {

// Two days of the year have a field of their own.
UITYPE FieldOf(DateTime date) {
    // Checked first, so it wins if the numbers of the other day also give April 1.
    if (date.Month() == 4 && date.Day() == 1) return UITYPE::MOLE_APRIL_UI;
    bool isChickenDay = date.Month() == TextManager::GetNumber(TextEnum::Bonkela_Chicken_Month) &&
                        date.Day() == TextManager::GetNumber(TextEnum::Bonkela_Chicken_Day);
    return isChickenDay ? UITYPE::MOLE_BOKNAL_UI : UITYPE::MOLE_UI;
}

Routine LoadField(Ref<InGameSceneCtrl> scene) {
    RankingManager::Inst()->YourRecord = nullptr;  // the result has hits, which no score of the song compares with
    co_await scene->LoadScreens({FieldOf(TimeManager::GetDateTime())});
}

ModeRow Mole() {
    ModeRow row = ModeRow::PlainClassic();
    row.launch.scene = SCENE::INGAME_MOLE_CLASSIC;
    row.launch.background = BGType::Mole_Classic;
    row.launch.object = row.launch.avatars = "Mole_CharManager";
    row.launch.clearsSingleGame = true;
    row.buildUp.screens = {UITYPE::CLASSIC_SCORE, UITYPE::CLASSIC_MUSICINFO, UITYPE::CLASSIC_KEYNOTEBAR,
                           UITYPE::INGAME_SHORTCUT, UITYPE::SHORTCHAT_WINDOW};
    row.buildUp.worldScreens.clear();
    row.buildUp.hasWowEffect = false;
    // Its OnCreate uses Ingame_MoleManager at once, so that must be in the scene before the loop
    // is created.
    row.buildUp.loop = row.buildUp.loopObject = "Mole_ClassicManager";
    row.buildUp.camera = nullptr;
    row.buildUp.stageNeed = StageNeed::None;
    row.buildUp.lastPause = 0;
    row.buildUp.afterScreens = LoadField;
    row.buildUp.hasKeyNotes = false;
    row.rules.boardCounter = BoardCounter::None;
    row.rules.usesSpotlight = false;
    // Mole_ClassicManager asks m_Net for this very channel type when it sends taps.
    row.channel = MakeChannel<MoleChannel>;
    return row;
}

// Its constructor runs while static objects are set up, so nothing has to call it by name.
const ModeRow::Registration MOLE_ROW({GAMEMODE::MOLE_CLASSIC}, Mole);

}  // namespace
