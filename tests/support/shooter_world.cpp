#include "support/shooter_world.h"

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/sound/sound_manager.h"
#include "games/shooter/cat/spectrum_playerprefs.h"
#include "platform/audio/audio_source.h"
#include "platform/device/device.h"
#include "platform/device/settings.h"
#include "platform/physics/physics2d.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"

using Store = Spectrum_Playerprefs;

static void StoreCats(const std::vector<StoredCat>& cats) {
    for (const StoredCat& cat : cats) {
        int index = Store::AddCat(int(&cat - cats.data()) % Spectrum_Define::CAT_TYPES, cat.name);
        Store::SetCatLevel(index, cat.level);
        Store::SetCatDead(index, cat.isDead);
        for (int type = 1; type <= Spectrum_Define::BULLET_TYPES; ++type) Store::SetCatBulletLevel(index, type, 0);
        for (auto [type, level] : cat.items) Store::SetCatBulletLevel(index, type + 1, level);
    }
    if (cats.empty()) return;
    Store::SetRegist();
    Store::SetLastSelectedCatIndex(1);
    Settings::Save();
}

ShooterWorld::ShooterWorld(std::vector<StoredCat> cats)
    : LobbyWorld({.prepare = [cats](LobbyWorld&) { StoreCats(cats); }}) {}

void ShooterWorld::TouchGame() {
    Touch("MoreMenuButton");
    Touch("QuaveraLab Button");
    Shows("QUAVERA_LAB");
    bench.Step(20);
    auto canPlay = [&] {
        return bench.Get<Sprite>("Cards/Cat/Mark").SpriteName() == "lab_popup_btn_play";
    };
    if (!canPlay()) Touch("Cards/Cat");
    bench.StepUntil(canPlay, 20);
    Touch("Cards/Cat");
}

void ShooterWorld::Open() {
    TouchGame();
    bench.StepUntil([] { return LabGame::Playing() != nullptr; }, 20);
    bench.Step(10);
}

void ShooterWorld::StartSong(const std::string& title) {
    Touch("Menu/Start");
    bench.Step(20);
    bench.Touch(title);
    bench.StepUntil([&] { return Player().Music()->IsPlaying(); }, 20);
    bench.Step(5);
    Touch("Chosen/Play");
    bench.Step(5);
}

bool ShooterWorld::FlyUntil(const std::function<bool()>& condition, double limit) {
    return bench.StepUntil(
        [&] {
            Spectrum_Cat& cat = Cat();
            if (!cat.IsDeath() && cat.CurrentHP() < cat.MaxHP() / 2) cat.UpgradeItem(CatItems::HEAL_ALL);
            return condition();
        },
        limit);
}

void ShooterWorld::Hit(int damage) {
    bench.StepUntil([&] { return !Cat().IsUnbeatable(); });
    Cat().ReduceHP(damage);
}

Spectrum_MusicPlayer& ShooterWorld::Player() {
    return *Scene::FindFirst<Spectrum_MusicPlayer>();
}

Spectrum_Cat& ShooterWorld::Cat() {
    return *Scene::FindFirst<Spectrum_Cat>();
}

bool ShooterWorld::IsLobbyAsBefore() {
    bench.Step(2);
    return !LabGame::Playing() && !PlayerInfo::Inst()->PlayingQuaveraLab && Device::IsLandscape() &&
           Device::TargetFrameRate() == 60 &&
           Physics2D::DoLayersMeet(Spectrum_Define::playerLayer, Spectrum_Define::areaLayer) &&
           SoundManager::Inst()->Object().IsActive() && !SoundManager::Inst()->isPause() &&
           UIManager::Inst()->UIRoot().Get<Panel>()->Alpha() == 1;
}
