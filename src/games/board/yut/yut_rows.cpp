/*
 * Registers the yut game for its two kinds of stake, gold and beat. Each row tells how the room is
 * set up, which scene and screens are loaded, how the result is shown and which channel talks to
 * the server. One template fills both rows, so a change in it reaches both modes unless it depends
 * on GOODS.
 */
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_type.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_enum.h"
#include "games/board/yut/yut_channel.h"
#include "games/game_records.h"
#include "games/least_money.h"
#include "play/row/mode_row.h"
#include "play/scenes/ingame_classic_scene_ctrl.h"
#include "room/start/line_ups.h"

// Adds nothing to its base but a reflected class name of its own.
class Ingame_YutSceneCtrl : public InGame_ClassicSceneCtrl {
    COMPONENT(Ingame_YutSceneCtrl)
};
REFLECT(Ingame_YutSceneCtrl, InGame_ClassicSceneCtrl)

static std::optional<int> LeastForYut(int players, DiceGoodsType goods) {
    return LeastMoney(TableManager::GetYutMoneyData(players, goods));
}

// The goods are a template argument, so that each instance is a function without parameters, as
// the table below lists them.
template <DiceGoodsType GOODS>
static ModeRow YutRow() {
    ModeRow row;
    row.room = {.looksReady = LineUps::FreeTeams,
                .stake = {LeastForYut, GOODS, TextEnum::YutGame_MoneyEmpty, "yutGame"},
                .keepsTeams = GOODS == DiceGoodsType::Gold,
                .title = "wait_week_board_mode_yut",
                .teamOfSlot = "AAABBB"};
    row.launch = {.scene = SCENE::INGAME_YUT,
                  .background = BGType::QUIZ_Yut,
                  .object = "CharManager_Yut",
                  .avatars = "CharManager_Yut",
                  .records = ModeLaunch::Records::None,
                  .clearsSingleGame = true,
                  .stopsMusic = false};
    // Classes and objects are named by strings here. Whoever renames InGameManager_Yut has to
    // change this one too, as the compiler won't notice.
    row.buildUp = {.screens = {UITYPE::INGAME_SHORTCUT, UITYPE::PLAYLIST_CONTROLLER, UITYPE::EMOTION, UITYPE::YUT_UI},
                   .hasWowEffect = false,
                   .loop = "InGameManager_Yut",
                   .loopObject = "YutGame_Manager",
                   .camera = "Camera/YUT_CameraCtrl"};
    row.buildUp.stageNeed = StageNeed::None;
    row.rules.pingsAtOnce = true;
    row.dancers.partyMotions = ModeDancers::PartyMotions::BoardGame;
    row.windows = {.areOnTop = true, .areKept = true, .awaitEmotes = true};
    // Replaces the whole result, so the changes to single fields have to follow it.
    row.result = ModeResult::OfStakes();
    row.result.hasPlacings = false;
    row.result.loserPaysTotal = true;
    constexpr bool IS_FOR_BEAT = GOODS == DiceGoodsType::Beat;
    row.result.teamGrounds = IS_FOR_BEAT ? std::vector{25, 24, 23, 21} : std::vector{22, 19, 20, 21};
    row.result.goodsTagShift = IS_FOR_BEAT ? -17 : 0;
    // The function itself and not a call: filling the row makes no channel yet.
    row.channel = MakeChannel<YutChannel>;
    return row;
}

// A further kind of stake needs its own mode and its own instance here.
static const ModeRow::Registration YUT_ROWS[] = {
    {{GAMEMODE::QUIZ_YUT_GOLD}, YutRow<DiceGoodsType::Gold>},
    {{GAMEMODE::QUIZ_YUT_BEAT}, YutRow<DiceGoodsType::Beat>},
};
