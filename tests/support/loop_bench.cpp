/*
 * Builds by hand the objects a play loop needs, in place of the program's own start, and steps a
 * few frames so they can begin. The constructor first forgets what an earlier test left, and the
 * destructor clears the engine and takes back the replaced log-in scene.
 */
#include "support/loop_bench.h"

#include "app/main_scene.h"
#include "app/scene_list.h"
#include "core/screens/ui_manager.h"
#include "core/sound/sound_manager.h"
#include "core/sound/sync_manager.h"
#include "platform/device/settings.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/time.h"
#include "platform/template/templates.h"
#include "support/game_bench.h"

LoopBench::LoopBench(GAMEMODE mode, Bench::Options screen) : bench(screen) {
    GameBench::Forget();
    SceneEntry::Use(SCENE::LOGIN, "QuietSceneCtrl");
    MainScene::Build();
    Templates::Create("Prefab/NetLoading_UI", Scene::Find("UI Root"));
    Scene::Create("UIManager").Add<UIManager>().LoadTable();
    Scene::Create("SoundManager").Add<SoundManager>().LoadDefaultSound();
    SetSoundDelay(0);
    Settings::SetInt("GameMode", int(mode));
    Settings::SetInt("MusicID", SONG);
    bench.Step(3);
}

LoopBench::~LoopBench() {
    Engine::Clear();
    SceneEntry::Use(SCENE::LOGIN, nullptr);
    GameBench::Forget();
}

void LoopBench::SetSoundDelay(int hundredths) {
    Settings::SetInt(SyncManager::KEY_STRING, hundredths);
    Scene::Create("SyncManager").Add<SyncManager>();
}

void LoopBench::Pause(double seconds) {
    Engine::SetPaused(true);
    // The clock moves on while the engine is paused, so no frame is stepped for that time.
    Time::Advance(seconds);
    Engine::SetPaused(false);
}

void LoopBench::Load(const std::vector<UITYPE>& screens) {
    for (UITYPE type : screens) {
        UIManager::Inst()->CreateUI(type);
        // Each screen is loaded before the next is asked for, so they arrive in the order of the
        // list.
        bench.StepUntil([type] { return UIManager::Inst()->Loaded(type); });
    }
}
