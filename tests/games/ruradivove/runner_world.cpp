#include "runner_world.h"

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/sound/sound_manager.h"
#include "games/lab/lab_game.h"
#include "games/ruradivove/frame/qve_scene_manager.h"
#include "platform/device/device.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "support/served_content.h"

REFLECT(SmallRun, IngameSceneController, METHODS(PlayAgain))

void SmallRun::GotoNextScene() {
    UITYPE screen = QVE_SceneManager::ScreenOf(QVE_SceneManager::Scene);
    IngameSceneController::GotoNextScene();
    LeaveGame(screen);
}

void SmallRun::PlayAgain() {
    Scene::FindFirst<MenuSceneController>()->OnGotoGame();
}

static const std::string s_game =
    R"({"template": "parts/lab_screen", "name": "SmallRun", "components": [{"type": "SmallRun"}],
    "children": [{"name": "Game", "components": [{"type": "Panel", "depth": 5}, {"type": "ScreenFrame"}], "children": [
      {"name": "Ground", "style": "flat solid", "color": "night", "fill": 0},
      {"template": "parts/button", "name": "Quit", "text": "Quit", "position": [-200, 0], "onClick": "GotoNextScene"},
      {"template": "parts/button", "name": "Again", "text": "Again", "position": [200, 0], "onClick": "PlayAgain"}]}]})";

RunnerWorld::RunnerWorld(Luck luck)
    : LobbyWorld({.prepare = [luck](LobbyWorld& world) {
          if (luck.hasSmallGames)
              ServeScreens(*world.content, {{"beat_runner_ingame", s_game},
                                            {"beat_runner_ingame_portrait", s_game},
                                            {"beat_runner_ingame_versus", s_game},
                                            {"beat_runner_ingame_versusai", s_game}});
          world.Own<Local::Belongings>().coins[15] = luck.coins;
      }}) {}

void RunnerWorld::OpenMenu() {
    Touch("MoreMenuButton");
    Touch("QuaveraLab Button");
    Shows("QUAVERA_LAB");
    bench.Step(20);
    auto isOnDevice = [&] { return bench.Get<Sprite>("Cards/Runner/Mark").SpriteName() == "lab_popup_btn_play"; };
    if (!isOnDevice()) {
        Touch("Cards/Runner");
        bench.StepUntil(isOnDevice, 20);
    }
    Touch("Cards/Runner");
    bench.StepUntil([] { return LabGame::Playing() != nullptr; }, 30);
    bench.StepSeconds(0.5);
}

MenuSceneController& RunnerWorld::Menu() {
    return *Scene::FindFirst<MenuSceneController>();
}

std::vector<std::string> RunnerWorld::Titles() {
    std::vector<std::string> titles;
    for (const auto& song : Menu().Songs().Shown()) titles.push_back(song->Title());
    return titles;
}

void RunnerWorld::ChooseSong(int place) {
    Touch(fmt::format("Rows/{}/Song", place));
    bench.StepUntil([this] { return !Menu().Choosing(); }, 20);
}

bool RunnerWorld::IsPlaying() {
    return bench.Shows("SmallRun") && !Menu().NowLoading();
}

bool RunnerWorld::Play() {
    Touch("Menu/Start");
    return bench.StepUntil([this] { return IsPlaying(); }, 30);
}

void RunnerWorld::Leave() {
    Touch("Menu/TopBar/Back");
    bench.StepUntil([] { return !LabGame::Playing(); }, 20);
}

std::string RunnerWorld::WhatIsLeft() {
    bench.Step(3);
    std::string left;
    auto expect = [&](bool isRight, const char* what) { left += isRight ? "" : std::string(what) + " "; };
    expect(!LabGame::Playing() && !PlayerInfo::Inst()->PlayingQuaveraLab, "game");
    expect(!Room(), "room");
    expect(Device::IsLandscape(), "side");
    expect(SoundManager::Inst()->Object().IsActive(), "silence");
    expect(!SoundManager::Inst()->isPause(), "pause");
    expect(UIManager::Inst()->UIRoot().Get<Panel>()->Alpha() == 1, "interface");
    expect(Time::Scale() == 1, "pace");
    return left;
}
