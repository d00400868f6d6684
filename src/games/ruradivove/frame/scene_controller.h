#pragma once
#include "platform/scene/component.h"

class Camera;

// Drives one screen of the beat runner. The menu stays open for the whole visit; a game's screen is created over it and
// removed again:
//
//   QVE_SceneManager::ChangeScene(RunnerScene::Ingame);
//   auto game = co_await LoadScreen<IngameSceneController>(QVE_SceneManager::ScreenOf(RunnerScene::Ingame),
//                                                          ScreenLife::Independent);
//   co_await Needed([game] { return !game || game->LoadingComplete; });
class SceneController : public Component {
    COMPONENT(SceneController)
public:
    bool LoadingComplete = false;  // the screen has built itself

    void OnStart() override;
    virtual Routine WaitingForSceneLoading();  // sets LoadingComplete at its end
    virtual void GotoNextScene() {}            // closes the screen, or goes on from it
    void OnFrame() override;

    void AdjustScreenView();  // cameras keep the width that they were made for

protected:
    std::vector<Ref<Camera>> cameras;
    std::vector<float> defaultCameraValues;  // of each: its orthographic size or its field of view
    float baseWidth = 1280, baseHeight = 720;

private:
    float currentAspect = 0;
};
