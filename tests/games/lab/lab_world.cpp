/*
 * Builds a lobby whose served games show only a title and a Leave button, and drives it by
 * touches. The constructor's prepare step serves those screens and fills the player's belongings.
 * OpenLab comes first, since the helpers for cards count on the lab being open, and SmallGame's
 * static counter tells Play that a game has appeared.
 */
#include "lab_world.h"

#include <gmock/gmock-matchers.h>

#include "avatar/model/player_info.h"
#include "core/sound/sound_manager.h"
#include "platform/device/device.h"
#include "platform/scene/scene.h"
#include "platform/ui/panel.h"
#include "support/served_content.h"

REFLECT(SmallGame, LabGame)

Routine SmallGame::Prepare() {
    co_await Seconds(0.5);
    m_isReady = true;
}

namespace {

// The frame goes in bare, as a JSON array, while the title lands between quotes and so must need
// no escaping. Doubled braces come out of fmt as single ones.
std::string GameScreen(const char* frame, const char* title) {
    return fmt::format(
        R"({{"template": "parts/lab_screen", "name": "SmallGame", "components": [{{"type": "SmallGame"}}],
        "children": [{{"name": "Game", "components": [{{"type": "Panel"}}, {{"type": "ScreenFrame", "frame": {}}}], "children": [
          {{"name": "Title", "style": "headline", "text": "{}", "position": [0, 100]}},
          {{"template": "parts/button", "name": "Leave", "text": "Leave", "onClick": "Leave"}}]}}]}})",
        frame, title);
}

}  // namespace

LabWorld::LabWorld(Luck luck)
    : LobbyWorld({.prepare = [luck](LobbyWorld& world) {
          // Both are static and outlive a world, so what an earlier world left in them is reset
          // here.
          SmallGame::IsGood = true;
          SmallGame::Shown = 0;
          ServeScreens(*world.content, {{"redizuride_punch", GameScreen("[720, 1280]", "Small Cat")},
                                        {"beat_runner_menu", GameScreen("[1280, 720]", "Small Runner")},
                                        {"beat_runner_ingame", GameScreen("[1280, 720]", "Run")}});
          auto& own = world.Own<Local::Belongings>();
          own.coins[15] = luck.coins;
          own.cash = luck.cash;
      }}) {}

void LabWorld::OpenLab() {
    Touch("MoreMenuButton");
    Touch("QuaveraLab Button");
    Shows("QUAVERA_LAB");
    bench.Step(20);
}

bool LabWorld::CanPlay(const std::string& game) {
    return bench.StepUntil([&] { return Mark(game) == "lab_popup_btn_play"; }, 20);
}

void LabWorld::Download(const std::string& game) {
    Touch("Cards/" + game);
    CanPlay(game);
}

void LabWorld::Play(const std::string& game) {
    // Shown keeps counting across plays, so a second game is noticed only against the number taken
    // before the touch, as in 1 becoming 2.
    int before = SmallGame::Shown;
    Touch("Cards/" + game);
    bench.StepUntil([&] { return SmallGame::Shown > before; });
    bench.Step(10);
}

size_t LabWorld::Requests(const std::string& screen) {
    return size_t(std::ranges::count_if(content->Requests(), [&](const std::string& request) {
        // A substring is enough: "runner_menu" would also count requests for
        // beat_runner_menu.abpack.
        return request.find(screen + ".abpack") != request.npos;
    }));
}

bool LabWorld::IsLobbyAsBefore() {
    bench.Step(2);
    return !LabGame::Playing() && !PlayerInfo::Inst()->PlayingQuaveraLab && Device::IsLandscape() &&
           SoundManager::Inst()->Object().IsActive() && !SoundManager::Inst()->isPause() &&
           UIManager::Inst()->UIRoot().Get<Panel>()->Alpha() == 1;
}
