#include "app/scene_manager.h"
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "games/common/party_cast.h"
#include "games/game_records.h"
#include "games/party/suika/ingame_manager_suika.h"
#include "games/party/suika/net_scenario_ingame_suika.h"
#include "games/party/suika/suika_types.h"
#include "platform/device/culture.h"
#include "platform/ui/panel.h"
#include "play/row/mode_row.h"
#include "play/scenes/ingame_scene_ctrl.h"

// The scene of the merge game. Its loop stands on a screen, with the players' slots.
class Ingame_SuikaSceneCtrl : public InGameSceneCtrl {
    COMPONENT(Ingame_SuikaSceneCtrl)
protected:
    Routine BuildGame() override;
};
REFLECT(Ingame_SuikaSceneCtrl, InGameSceneCtrl)

Routine Ingame_SuikaSceneCtrl::BuildGame() {
    Ref<InGameManager_Suika> game = UIManager::Inst()->UIObj(UITYPE::SUIKA_UI)->Get<InGameManager_Suika>();
    m_loop = game;
    game->SetNetScenario(m_net);
    // A loop that can't load gives the game up by itself, and the scene goes with it.
    co_await Until([game] { return !game->m_NowLoading; });
    Step("start time");
}

namespace {

// The jukebox stays out of sight, and the chat's lines stand below the board, where nothing hangs.
Routine ArrangeScreens(Ref<InGameSceneCtrl>) {
    UIManager& ui = *UIManager::Inst();
    ui.UIObj(UITYPE::PLAYLIST_UI)->SetActive(false);
    ui.UIObj(UITYPE::PLAYLIST_CONTROLLER)->Get<Panel>()->SetAlpha(0);
    ui.UIObj(UITYPE::SHORTCHAT_WINDOW)->FindChild("Strip")->SetLocalPosition({0, -334, 0});
    co_return;
}

// It stands in the text that tells of it, so that it can change without a new build.
std::optional<int> LeastForSuika(int, DiceGoodsType) {
    std::string digits = TextManager::GetText(TextEnum::SuikaMode_Min_Gold);
    std::erase_if(digits, [](char letter) { return letter < '0' || letter > '9'; });
    return Culture::ParseInt(digits).value_or(500);
}

ModeRow SuikaRow() {
    ModeRow row;
    row.room.stake = {LeastForSuika, DiceGoodsType::Gold, TextEnum::SuikaMode_Min_Gold};
    row.launch = {.scene = SCENE::INGAME_SUIKA,
                  .background = BGType::QUIZ_SUIKA,
                  .object = "CharManager_Suika",
                  .avatars = "CharManager_Suika",
                  .records = ModeLaunch::Records::None,
                  .clearsSingleGame = true};
    using enum UITYPE;
    row.buildUp = {.screens = {SUIKA_UI, EMOTION, PLAYLIST_UI, INGAME_SHORTCUT, SHORTCHAT_WINDOW, PLAYLIST_CONTROLLER},
                   .worldScreens = {Ingame_Whale},
                   .hasWowEffect = false,
                   .hidesExit = true,
                   .stageNeed = StageNeed::None,
                   .lastPause = 0,
                   .afterScreens = ArrangeScreens};
    row.buildUp.sounds = {eSoundEffect::Suika_Button, eSoundEffect::Suika_combine, eSoundEffect::Suika_end};
    row.rules.pingsAtOnce = true;
    row.dancers = PartyCast::Motions();
    row.result = ModeResult::OfStakes();
    row.result.entry = -SuikaINI::TEX_GOLD;
    row.channel = MakeChannel<NetScenario_IngameSuika>;
    return row;
}
const ModeRow::Registration SUIKA_ROW({GAMEMODE::QUIZ_SUIKA_GOLD}, SuikaRow);

}  // namespace
